/*
 * Decodes and encodes UTF-8 and builds counting, cutting, case changes and caseless comparison on
 * that. The decoder moves a byte position onward and yields U+FFFD for what it can't read, so
 * broken input still gives valid UTF-8 when encoded again. Trimming, splitting, joining and
 * replacing work on bytes instead, without decoding.
 */
#include "engine/base/text/Text.h"

#include <charconv>

namespace engine
{
namespace
{
constexpr char32_t unreadable = 0xFFFD;

template<class Number> std::string Shortest(Number number)
{
    Number size = std::abs(number);
    // Within these bounds fixed notation keeps 100000 from becoming 1e+05; outside them general
    // notation avoids long rows of zeros. Infinity and NaN fail the comparisons and are written
    // the second way.
    bool isPlain = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
    char text[64];
    return {text,
        std::to_chars(text, std::end(text), number, isPlain ? std::chars_format::fixed : std::chars_format::general)
            .ptr};
}

// Expects a valid code point and checks nothing. For U+00E9, 0xE9 >> 6 is 3 and the low six bits
// are 0x29, which gives the bytes C3 A9.
void Append(std::string& text, char32_t c)
{
    if (c < 0x80)
        text += char(c);
    else if (c < 0x800)
        text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    else if (c < 0x10000)
        text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    else
        text += {
            char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
}

/// Letters whose two cases lie a fixed distance apart.
struct LetterRow
{
    char32_t firstUpper, lastUpper;
    int toLower;
};
// The gaps between the rows leave out characters that aren't such letters, for example U+00D7, the
// multiplication sign.
constexpr LetterRow letterRows[] = {
    {'A', 'Z', 32},
    {0xC0, 0xD6, 32},
    {0xD8, 0xDE, 32},
    {0x391, 0x3A1, 32},   // Greek
    {0x3A3, 0x3AB, 32},
    {0x400, 0x40F, 80},   // Cyrillic
    {0x410, 0x42F, 32},
};

/// Returns whether the character is in a Unicode range where each capital directly precedes its lower-case letter.
/// `isCapitalOdd` tells whether the capitals have the odd code points.
bool StandsInPairs(char32_t c, bool& isCapitalOdd)
{
    isCapitalOdd = (c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17E);
    return isCapitalOdd || (c >= 0x100 && c <= 0x137 && c != 0x130 && c != 0x131) || (c >= 0x14A && c <= 0x177) ||
        (c >= 0x460 && c <= 0x481) || (c >= 0x48A && c <= 0x4BF) || (c >= 0x4D0 && c <= 0x52F);
}

char32_t LowerLetter(char32_t c)
{
    for (const LetterRow& row : letterRows)
        if (c >= row.firstUpper && c <= row.lastUpper)
            return c + row.toLower;
    bool isCapitalOdd;
    // StandsInPairs sets the flag before it is read. U+0100 is even where capitals are even, so it
    // becomes U+0101, which itself stays.
    return StandsInPairs(c, isCapitalOdd) && (c % 2 == 1) == isCapitalOdd ? c + 1 : c;
}

char32_t UpperLetter(char32_t c)
{
    for (const LetterRow& row : letterRows)
        if (c >= row.firstUpper + row.toLower && c <= row.lastUpper + row.toLower)
            return c - row.toLower;
    bool isCapitalOdd;
    return StandsInPairs(c, isCapitalOdd) && (c % 2 == 1) != isCapitalOdd ? c - 1 : c;
}

std::string Changed(std::string_view text, char32_t (*change)(char32_t))
{
    std::string result;
    for (size_t place = 0; place < text.size();)
        Append(result, change(NextCodePoint(text, place)));
    return result;
}
}

std::string ToText(float number) { return Shortest(number); }
std::string ToText(double number) { return Shortest(number); }

// Needs `place` to be inside the text and moves it by at least one byte, so that loops over it
// end. After a bad sequence it moves by just one, and the bytes behind are read anew: a cut-off E2
// 82 gives U+FFFD twice.
char32_t NextCodePoint(std::string_view text, size_t& place)
{
    unsigned char first = text[place++];
    if (first < 0x80)
        return first;
    int following = first >= 0xF0 && first < 0xF5 ? 3
        : first >= 0xE0 && first < 0xF0           ? 2
        : first >= 0xC2 && first < 0xE0           ? 1
                                                  : 0;
    char32_t codePoint = first & (0x3F >> following);
    for (int i = 0; i < following; ++i)
    {
        if (place + i >= text.size() || (text[place + i] & 0xC0) != 0x80)
            return unreadable;
        codePoint = codePoint << 6 | (text[place + i] & 0x3F);
    }
    // Indexed by `following`. A smaller result means an overlong encoding: E0 80 80 gives 0, below
    // 0x800, and is refused.
    constexpr char32_t smallest[] = {0x80, 0x80, 0x800, 0x10000};
    bool isSurrogate = codePoint >= 0xD800 && codePoint < 0xE000;
    if (following == 0 || codePoint < smallest[following] || isSurrogate || codePoint > 0x10FFFF)
        return unreadable;
    place += following;
    return codePoint;
}

std::u32string CodePoints(std::string_view text)
{
    std::u32string codePoints;
    for (size_t place = 0; place < text.size();)
        codePoints += NextCodePoint(text, place);
    return codePoints;
}

std::string ToUtf8(std::u32string_view codePoints)
{
    std::string text;
    for (char32_t c : codePoints)
        Append(text, c);
    return text;
}

size_t CountCharacters(std::string_view text) { return CodePoints(text).size(); }

std::string Characters(std::string_view text, size_t first, size_t count)
{
    std::u32string taken;
    size_t place = 0;
    // Characters before `first` must be decoded too, since their lengths in bytes vary. Reading
    // stops once enough are taken.
    for (size_t number = 0; place < text.size() && taken.size() < count; ++number)
        if (char32_t codePoint = NextCodePoint(text, place); number >= first)
            taken += codePoint;
    return ToUtf8(taken);
}

std::string Lower(std::string_view text) { return Changed(text, LowerLetter); }

std::string Upper(std::string_view text) { return Changed(text, UpperLetter); }

bool SameInAnyCase(std::string_view a, std::string_view b)
{
    size_t placeA = 0;
    size_t placeB = 0;
    while (placeA < a.size() && placeB < b.size())
        if (LowerLetter(NextCodePoint(a, placeA)) != LowerLetter(NextCodePoint(b, placeB)))
            return false;
    return placeA == a.size() && placeB == b.size();
}

std::string_view Trimmed(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    size_t begin = std::min(text.find_first_not_of(blanks), text.size());
    // For blanks only, `begin` is the size and npos + 1 is 0; substr clips the wrapped count,
    // which leaves an empty view.
    return text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

// Gives one piece more than there are separators, so an empty text yields one empty piece. The
// separator must not be empty, as the text would then never get shorter.
std::vector<std::string> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    while (true)
    {
        size_t end = text.find(separator);
        pieces.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos)
            return pieces;
        text.remove_prefix(end + separator.size());
    }
}

std::string Join(const std::vector<std::string>& texts, std::string_view separator)
{
    std::string joined;
    for (size_t i = 0; i < texts.size(); ++i)
        joined.append(i == 0 ? "" : separator).append(texts[i]);
    return joined;
}

// What is put in isn't searched again: replacing "aa" by "b" in "aaa" gives "ba".
std::string Replaced(std::string_view text, std::string_view what, std::string_view with)
{
    return Join(Split(text, what), with);
}
}
