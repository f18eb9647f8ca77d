/*
 * Keeps a player's battle counters beside his identity, fills them with zeros on first use and
 * prints them for the log.
 */
#include "game/interfaces/battle/statistics/PlayerStat.h"

#include "engine/base/Format.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

using namespace engine;

namespace KV
{
PlayerStat::PlayerStat(
    int playerId, int teamId, int playerLevel, std::string playerName, int innerId, std::string clanName, int unitID)
    : PlayerID(playerId),
      Team(teamId),
      Nick(std::move(playerName)),
      ClanName(std::move(clanName)),
      Level(playerLevel),
      UnitID(unitID),
      InnerID(innerId)
{
}

const OrderedMap<StatisticParameter, int>& PlayerStat::Stats()
{
    if (m_stats.IsEmpty())
        m_stats = {{StatisticParameter::Kills, 0}, {StatisticParameter::Deaths, 0}, {StatisticParameter::Damage, 0},
            {StatisticParameter::Experience, 0}};
    return m_stats;
}

void PlayerStat::ChangeStatParameter(StatisticParameter paramName, int delta)
{
    // The sum is made in double, where two ints cannot overflow. Stats() has to run before Set: a
    // first entry in an empty map would keep the other zeros from being filled in.
    m_stats.Set(paramName, Cut(double(Stats().Get(paramName)) + delta));
}

std::string PlayerStat::ToString()
{
    std::string counters;
    for (const auto& [parameter, value] : Stats())
        counters += Format("\n{0}: {1}", parameter, value);
    return Format("[{0}] {1}:{2}", PlayerID, Nick, counters);
}
}
