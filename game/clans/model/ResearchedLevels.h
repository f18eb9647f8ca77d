/*
 * Hands out the levels of a units database entry as clan bonus levels, either all of them or one
 * by its zero-based index.
 */
#pragma once

#include "game/interfaces/data/UnitsDB.h"

namespace KV
{
inline std::vector<engine::Ref<IUIClanBonusLevel>> LevelsOf(const UnitsDB::IImproveable& entry)
{
    return {entry.Levels().begin(), entry.Levels().end()};
}

/// None outside the table.
inline engine::Ref<IUIClanBonusLevel> LevelOf(const UnitsDB::IImproveable& entry, int level)
{
    return level >= 0 && level < int(entry.Levels().size()) ? entry.Levels()[level] : nullptr;
}
}
