#include "server/Text.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>
#include <unicode/uspoof.h>

using namespace engine;
using icu::UnicodeString;

namespace server
{

namespace
{

bool HasType(char32_t c, uint32_t types) { return (U_GET_GC_MASK(UChar32(c)) & types) != 0; }

bool IsControl(char32_t c) { return HasType(c, U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK); }

/// Accents and the like, which are drawn over or under the letter before them.
bool IsMark(char32_t c) { return HasType(c, U_GC_MN_MASK | U_GC_ME_MASK); }

/// Marks that any letter can carry. Those of one alphabet have their places around its letters.
bool IsAccent(char32_t c)
{
    UErrorCode error = U_ZERO_ERROR;
    return IsMark(c) && uscript_getScript(UChar32(c), &error) == USCRIPT_INHERITED;
}

/// True for what has no shape, and for all blanks but the common one.
bool IsUnseen(char32_t c)
{
    constexpr char32_t emptyBraille = 0x2800;
    return HasType(c, U_GC_C_MASK | U_GC_Z_MASK)
        ? c != U' '
        : c == emptyBraille || u_hasBinaryProperty(UChar32(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

/// The Unicode consortium's prototype of all letters that look like these.
UnicodeString Prototype(const UnicodeString& letters)
{
    UErrorCode error = U_ZERO_ERROR;
    static USpoofChecker* const checker = uspoof_open(&error);
    UnicodeString prototype;
    uspoof_getSkeletonUnicodeString(checker, 0, letters, prototype, &error);
    return prototype;
}

/// What a letter looks like, the same for its small and its capital form: a common letter that one of them can't be
/// told from, if there is any.
UnicodeString LookOf(UChar32 letter)
{
    const auto isCommon = [](const UnicodeString& text) {
        return std::ranges::all_of(
            text.getBuffer(), text.getBuffer() + text.length(), [](char16_t c) { return c < 128; });
    };
    for (UChar32 form : {letter, u_tolower(letter), u_toupper(letter)})
        if (UnicodeString look = Prototype(form); isCommon(look))
            return Prototype(look.toLower()).findAndReplace("i", "l");   // the capital I looks like a small L
    return Prototype(u_tolower(letter));
}

}

std::string NameLetters(std::string_view name)
{
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2& normalizer = *icu::Normalizer2::getNFKDInstance(error);
    std::string plain;   // apart from their accents, and full-width or bold ones as common ones
    normalizer.normalize(UnicodeString::fromUTF8({name.data(), int(name.size())}), error).toUTF8String(plain);

    std::string letters = "\n";
    for (char32_t c : CodePoints(plain))
        if (!IsUnseen(c) && !IsMark(c) && !(c == U' ' && letters.ends_with(" \n")))
            LookOf(UChar32(c)).toUTF8String(letters) += '\n';
    return letters;
}

std::string NameKey(std::string_view name)
{
    std::string key = NameLetters(name);
    std::erase(key, '\n');
    return std::string(Trimmed(key));
}

std::optional<std::string> AcceptedName(std::string_view typed, int shortest, int longest)
{
    const std::string_view name = Trimmed(typed);
    const int length = Length(name);
    if (length < shortest || length > longest || !StaysInLine(name) || std::ranges::any_of(CodePoints(typed), IsUnseen))
        return std::nullopt;
    return std::string(name);
}

bool IsInFont(std::string_view text)
{
    return std::ranges::all_of(CodePoints(text), [](char32_t c) {
        const bool isCoptic = c >= 0x3e2 && c < 0x3f0;
        const bool isMoreLatinOrGreek = c >= 0x1e00 && c < 0x20bf;   // with the punctuation and most currencies
        return (c < 0x530 && !isCoptic) || isMoreLatinOrGreek || c == U'№';
    });
}

bool StaysInLine(std::string_view text)
{
    constexpr int mostAccents = 2, mostMarks = 4;   // some languages need so many
    int accents = 0, marks = 0;
    for (char32_t c : CodePoints(text))
    {
        marks += IsMark(c);
        accents += IsAccent(c);
        if (!IsMark(c) && (!IsUnseen(c) || c == U' '))
            accents = marks = 0;
        if (IsControl(c) || accents > mostAccents || marks > mostMarks)
            return false;
    }
    return true;
}

}
