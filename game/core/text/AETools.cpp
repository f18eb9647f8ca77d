/*
 * Cuts marked pieces out of a text, with an index that moves on from call to call.
 */
#include "game/core/text/AETools.h"

namespace AETools
{
std::optional<std::string> GetParam(std::string_view source, int& startIndex, std::string_view end)
{
    const size_t from = size_t(startIndex);   // -1 lies behind every text
    const size_t to = source.find(end, from);
    if (to == std::string_view::npos)
        return std::nullopt;
    startIndex = int(to + end.size());
    return std::string(source.substr(from, to - from));
}

std::optional<std::string> GetParam(
    std::string_view source, int& startIndex, std::string_view start, std::string_view end)
{
    // Reading up to `start` only moves the index: in "a[b]c" it goes from 0 to 2, then "b" is
    // returned and it becomes 4.
    if (GetParam(source, startIndex, start))
        return GetParam(source, startIndex, end);
    startIndex = -1;
    return std::nullopt;
}
}
