#include "server/Text.h"

using namespace engine;

namespace server
{

namespace
{

struct Range
{
    char32_t First;
    char32_t Last;

    bool Has(char32_t c) const { return c >= First && c <= Last; }
};

constexpr Range Controls[]{{0, 0x1F}, {0x7F, 0x9F}, {0x2028, 0x2029}};

/// Format characters, variation selectors, letters without a shape or of private use, and all blanks but the common
/// one.
constexpr Range Formats[]{{0xA0, 0xA0}, {0xAD, 0xAD}, {0x34F, 0x34F}, {0x61C, 0x61C}, {0x115F, 0x1160},
    {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x2000, 0x200F}, {0x202A, 0x202F}, {0x205F, 0x206F},
    {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0},
    {0xFFF0, 0xFFFB}, {0xE000, 0xF8FF}, {0xFFFE, 0xFFFF}, {0x13430, 0x13455}, {0x16FE4, 0x16FE4}, {0x1BCA0, 0x1BCA3},
    {0x1D173, 0x1D17A}, {0xE0000, 0x10FFFF}};

bool IsControl(char32_t c)
{
    return std::ranges::any_of(Controls, [c](const Range& range) { return range.Has(c); });
}

bool IsUnseen(char32_t c)
{
    return IsControl(c) || std::ranges::any_of(Formats, [c](const Range& range) { return range.Has(c); });
}

}

std::string NameKey(std::string_view name)
{
    std::u32string key;
    for (char32_t c : CodePoints(Lower(name)))
        if (!IsUnseen(c) && !(c == U' ' && key.ends_with(U' ')))
            key += c;
    return std::string(Trimmed(ToUtf8(key)));
}

std::optional<std::string> AcceptedName(std::string_view typed, int shortest, int longest)
{
    const std::string_view name = Trimmed(typed);
    const int length = Length(name);
    if (length < shortest || length > longest || std::ranges::any_of(CodePoints(typed), IsUnseen))
        return std::nullopt;
    return std::string(name);
}

bool HasControlCharacters(std::string_view text) { return std::ranges::any_of(CodePoints(text), IsControl); }

}
