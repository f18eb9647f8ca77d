#pragma once

#include "game/core/json/JsonPrefs.h"
#include "game/data/catalogue/TankModuleInfos.h"

namespace KV
{
/// An authoring aid: loads the module tables from the first entry of the list at `key`, if there is one.
inline void ImportComponentsModuleInfos(TankModuleInfos& modules, const engine::Json& data, const std::string& key)
{
    const std::vector<engine::Json> entries = JsonPrefs(data).ValueObjectList(key);
    if (!entries.empty())
        modules.LoadFromDictionary(entries.front());
}
}
