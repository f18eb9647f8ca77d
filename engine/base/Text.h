#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine
{
/// The shortest text that reads back as the same number: "25", "2.5".
std::string ToText(float number);
std::string ToText(double number);

// Texts are UTF-8. Bytes that are none read as U+FFFD.
/// Reads the character that begins at `place` and moves behind it.
char32_t NextCodePoint(std::string_view text, size_t& place);
std::u32string CodePoints(std::string_view text);
std::string ToUtf8(std::u32string_view codePoints);
size_t CountCharacters(std::string_view text);
/// So many characters from the first one on; less when the text ends before.
std::string Characters(std::string_view text, size_t first, size_t count = std::string::npos);

/// Latin, Greek and Cyrillic letters.
std::string Lower(std::string_view text);
std::string Upper(std::string_view text);
bool SameInAnyCase(std::string_view a, std::string_view b);

/// Without blanks and line ends around it.
std::string_view Trimmed(std::string_view text);
/// As many pieces as separators, and one more.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string>& texts, std::string_view separator);
std::string Replaced(std::string_view text, std::string_view what, std::string_view with);
}
