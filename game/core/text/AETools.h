#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace AETools
{
/// Returns the text from `startIndex` up to the marker `end`, and moves the index past the marker. Without the marker
/// it returns none and leaves the index.
std::optional<std::string> GetParam(std::string_view source, int& startIndex, std::string_view end);
/// Returns the text between the next two markers. Without `start` the index becomes -1; without `end` it stays just
/// past `start`.
std::optional<std::string> GetParam(
    std::string_view source, int& startIndex, std::string_view start, std::string_view end);
}
