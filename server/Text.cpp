#include "server/Text.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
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

std::string NameKey(std::string_view name)
{
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2& normalizer = *icu::Normalizer2::getNFKDInstance(error);
    std::string letters;   // apart from their accents, and full-width or bold ones as common ones
    normalizer.normalize(UnicodeString::fromUTF8({name.data(), int(name.size())}), error).toUTF8String(letters);

    std::string key;
    for (char32_t c : CodePoints(letters))
        if (!IsUnseen(c) && !IsMark(c) && !(c == U' ' && key.ends_with(' ')))
            LookOf(UChar32(c)).toUTF8String(key);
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

bool StaysInLine(std::string_view text)
{
    constexpr int mostMarks = 2;   // some languages need two
    int marks = 0;
    for (char32_t c : CodePoints(text))
    {
        if (IsMark(c))
            ++marks;
        else if (!IsUnseen(c) || c == U' ')
            marks = 0;
        if (IsControl(c) || marks > mostMarks)
            return false;
    }
    return true;
}

}
