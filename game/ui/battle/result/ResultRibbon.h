#pragma once

#include "game/interfaces/battle/BattleResult.h"

namespace KV
{
/// The sprites of the title band that tell a victory from the other results.
struct ResultRibbon
{
    const char* ends;
    const char* frame;

    /// None for BattleResult::None, which keeps the template's sprites.
    static std::optional<ResultRibbon> Of(BattleResult result)
    {
        if (result == BattleResult::None)
            return std::nullopt;
        return result == BattleResult::Victory ? ResultRibbon{"ribbon_blue", "window_top"}
                                               : ResultRibbon{"ribbon_red", "ribbon_top"};
    }
};
}
