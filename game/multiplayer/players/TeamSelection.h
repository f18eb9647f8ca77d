#pragma once

#include "game/interfaces/multiplayer/IPlayerListInfo.h"

namespace KV::NET
{
using Teams = engine::OrderedMap<int, IPlayerListInfo::Players>;   // holds the teams 0 and 1

constexpr int noTeam = -1;
constexpr bool IsTeam(int team) { return team == 0 || team == 1; }
constexpr int GetAnotherTeam(int team) { return team < 1 ? 1 : 0; }

int GetSmallestTeam(const Teams& teams);   // team 0 on a tie
int GetBiggestTeam(const Teams& teams);   // team 1 on a tie

struct TeamChoice
{
    int team = 0;
    std::vector<int> clanmatesToMove;   // ids of the players who change to that team as well
};

/// Picks the team for a player.
using TeamSelectStrategy = TeamChoice (*)(const Teams& teams, const IUIPlayer& player);

/// Gives everybody the smaller team, whatever the clans.
TeamChoice GetMinOne(const Teams& teams, const IUIPlayer& player);
/// Keeps the members of a clan together, with at most one such group in a team. Everybody else gets the smaller team.
TeamChoice ClanStrategyForTwo(const Teams& teams, const IUIPlayer& player);
}
