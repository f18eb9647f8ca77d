/*
 * Keeps who a player is in public fields that any holder may write, and his counters in a private
 * map. Stats gives read access only, so callers change a counter through ChangeStatParameter.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/statistics/ISimpleStat.h"

#include <string>

namespace KV
{
/// The record of one player in a battle.
class PlayerStat final : public engine::Object, public virtual ISimpleStat
{
public:
    PlayerStat() = default;
    PlayerStat(int playerId, int teamId, int playerLevel, std::string playerName, int innerId, std::string clanName,
        int unitID);

    int PlayerID = 0;
    int Team = 0;
    std::string Nick;
    std::string ClanName;
    int Level = 0;
    int UnitID = 0;
    int InnerID = 0;   // on the game server

    const engine::OrderedMap<StatisticParameter, int>& Stats() override;
    // Takes the difference to apply, not the new total.
    void ChangeStatParameter(StatisticParameter paramName, int delta);
    std::string ToString();

private:
    engine::OrderedMap<StatisticParameter, int> m_stats;
};
}
