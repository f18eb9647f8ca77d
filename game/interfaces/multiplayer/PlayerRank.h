#pragma once

#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

namespace KV
{
/// Orders the players of a result, the best first: by most wrecks, fewest own losses and most damage. In a Deathmatch
/// the damage decides the battle, so it comes first. Of equals the own player stands above the others.
inline std::array<int, 4> RankOf(const IUIPlayer& player)
{
    const auto total = [&](StatisticParameter parameter) { return player.GetStatisticItem(parameter, 0); };
    const int wrecks = -total(StatisticParameter::Kills), losses = total(StatisticParameter::Deaths);
    const int damage = -total(StatisticParameter::Damage);
    if (GameData::IsTeamMode())
        return {wrecks, losses, damage, !player.IsMe()};
    return {damage, wrecks, losses, !player.IsMe()};
}
}
