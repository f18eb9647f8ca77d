#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine
{
/// Cuts a text into groups of three characters, counted from its end.
std::string InGroups(std::string_view text, std::string_view separator);
/// Writes a number as people read it: "-1 234 567".
std::string Grouped(int64_t number, std::string_view separator = " ");
}
