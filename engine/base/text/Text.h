#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine
{
/// The shortest text that reads back as the same number: "25", "2.5".
std::string ToText(float number);
std::string ToText(double number);

// Decodes the UTF-8 character at `place` and advances past it. Invalid bytes read as U+FFFD.
char32_t NextCodePoint(std::string_view text, size_t& place);
std::u32string CodePoints(std::string_view text);
std::string ToUtf8(std::u32string_view codePoints);
size_t CountCharacters(std::string_view text);
/// Returns a substring by character positions. It is shorter when the text ends earlier.
std::string Characters(std::string_view text, size_t first, size_t count = std::string::npos);

/// Converts Latin, Greek and Cyrillic letters to lower case.
std::string Lower(std::string_view text);
std::string Upper(std::string_view text);
bool SameInAnyCase(std::string_view a, std::string_view b);

/// Removes leading and trailing blanks and line ends.
std::string_view Trimmed(std::string_view text);
/// Splits at each separator and keeps empty pieces.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string>& texts, std::string_view separator);
std::string Replaced(std::string_view text, std::string_view what, std::string_view with);
}
