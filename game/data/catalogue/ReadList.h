#pragma once

#include "game/core/json/Extract.h"

namespace KV
{
/// Reads a list of ids, given as numbers or texts. Throws for anything else.
inline std::vector<int> ReadIds(const engine::Json& list)
{
    std::vector<int> ids;
    ids.reserve(list.Count());
    for (const engine::Json& entry : list.Items())
    {
        std::optional<int> id = Convert<int>(entry);
        if (!id)
            throw std::invalid_argument("in a list of ids stands " + entry.Write());
        ids.push_back(*id);
    }
    return ids;
}

/// The numbers in a list, one for each level. What is no number counts as 0.
template<class T> std::vector<T> ReadNumbers(const engine::Json& list)
{
    std::vector<T> numbers;
    for (const engine::Json& entry : list.Items())
        numbers.push_back(Convert<T>(entry).value_or(T()));
    return numbers;
}
}
