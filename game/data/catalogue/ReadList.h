#pragma once

#include "game/core/json/AnswerReaders.h"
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
            throw std::invalid_argument("a list of ids contains " + entry.Write());
        ids.push_back(*id);
    }
    return ids;
}

/// Reads a list of server settings. Throws when one of them can't be read.
inline std::vector<engine::Ref<SettingServer>> ReadSettings(const engine::Json& list)
{
    std::vector<engine::Ref<SettingServer>> settings = GetSettings(list);
    if (settings.size() != list.Items().size())
        throw std::invalid_argument("a list of settings has an entry that can't be read");
    return settings;
}

/// Throws unless the entry of the named list is an object or null.
inline const engine::Json& ObjectOrNull(const engine::Json& entry, const std::string& list)
{
    if (!entry.IsObject() && !entry.IsNull())
        throw std::invalid_argument("the list of " + list + " contains " + entry.Write());
    return entry;
}

/// Reads a list of numbers. Other entries count as 0, so that the later ones keep their index.
template<class T> std::vector<T> ReadNumbers(const engine::Json& list)
{
    std::vector<T> numbers;
    for (const engine::Json& entry : list.Items())
        numbers.push_back(Convert<T>(entry).value_or(T()));
    return numbers;
}
}
