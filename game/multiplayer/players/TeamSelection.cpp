/*
 * Picks team 0 or 1 from the present lists and the players' clans. Nothing is moved here: the
 * caller carries out the returned TeamChoice. The clan strategy falls back to the smaller team
 * when the player has no clan or no clanmate is found.
 */
#include "game/multiplayer/players/TeamSelection.h"

#include "engine/base/Log.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

using namespace engine;

namespace KV::NET
{
namespace
{
struct ClansOfTeam
{
    std::vector<int> clanmates;
    std::optional<int> clanGroup;   // the clan that has two or more members in the team
};

ClansOfTeam FindClanmatesAndGroups(int myClan, const IPlayerListInfo::Players& players)
{
    ClansOfTeam found;
    std::set<int> seenClans;
    for (const Ref<IUIPlayer>& player : players)
    {
        // Players without a clan must not count as a group of their own.
        if (player->ClanID() < 0)
            continue;
        if (player->ClanID() == myClan)
            found.clanmates.push_back(player->ID());
        // A failed insert means the clan was seen before: clans 4, 7, 4 make 4 the group.
        if (seenClans.insert(player->ClanID()).second)
            continue;
        if (found.clanGroup)
            Log::Error("Something goes wrong! Already have a clan for this team");
        else
            found.clanGroup = player->ClanID();
    }
    return found;
}
}

int GetSmallestTeam(const Teams& teams) { return teams.At(1).size() < teams.At(0).size() ? 1 : 0; }

int GetBiggestTeam(const Teams& teams) { return GetAnotherTeam(GetSmallestTeam(teams)); }

TeamChoice GetMinOne(const Teams& teams, const IUIPlayer&) { return {GetSmallestTeam(teams)}; }

TeamChoice ClanStrategyForTwo(const Teams& teams, const IUIPlayer& player)
{
    if (player.ClanID() < 0)
        return GetMinOne(teams, player);
    for (const auto& [team, players] : teams)
    {
        ClansOfTeam clans = FindClanmatesAndGroups(player.ClanID(), players);
        if (clans.clanmates.empty())
            continue;
        // For a player of clan 7, a team with clans 4, 4, 7 is taken by 4, so he and the other 7
        // go to the opposite team.
        if (clans.clanGroup && *clans.clanGroup != player.ClanID())
            return {GetAnotherTeam(team), clans.clanmates};
        return {team};
    }
    return GetMinOne(teams, player);
}
}
