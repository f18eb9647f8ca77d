/*
 * Chooses a room by the clans of the players inside. ClanStrategy puts each candidate's clans to
 * HasPlaceForClan, which the matchmaker also uses to check a room before and after entering.
 */
#include "game/multiplayer/rooms/RoomSelectStrategy.h"

#include "engine/base/Log.h"
#include "game/interfaces/multiplayer/RoomKey.h"

using namespace engine;

namespace KV::NET
{
namespace
{
constexpr int clanTeamMaxCount = 2;   // one for each side

bool HasPlaceForAnotherPair(const std::vector<int>& clans)
{
    // It is a set because both members of a pair come by in the loop. Clans {7, 7, 5} give one
    // pair and leave a place, {7, 7, 9, 9, 5} give two and leave none.
    std::set<int> pairs;
    for (int clan : clans)
        if (HasPairOf(clans, clan))
            pairs.insert(clan);
    if (pairs.size() >= clanTeamMaxCount)
    {
        Log::Info("Нашей команды нет, но с обеих сторон уже есть клановые комнды. Подключение невозможно");
        return false;
    }
    if (!pairs.empty())
        Log::Info("Нашей команды нет, но есть другой клан и возможность создать команду");
    return true;
}

bool HasClanmate(const std::vector<int>& clans, int myClan)
{
    // Players without a clan have numbers below 1, and must not pass for clanmates of each other.
    return myClan >= 1 && std::ranges::count(clans, myClan) > 0;
}
}

std::vector<int> ClansIn(const RoomInfo& room) { return room.properties.Get(RoomKey::Clans).Or(std::vector<int>()); }

bool HasPairOf(const std::vector<int>& clans, int clan) { return clan >= 1 && std::ranges::count(clans, clan) > 1; }

bool HasPlaceForClan(const std::vector<int>& clans, int myClan)
{
    // The limit on pairs matters only to someone who would complete one. Among {7, 7, 9, 9, 5} a
    // player of clan 5 is refused, but one of clan 3 may enter.
    return !HasPairOf(clans, myClan) && (!HasClanmate(clans, myClan) || HasPlaceForAnotherPair(clans));
}

const RoomInfo* ClanStrategy(const RoomCandidates& rooms, int myClan)
{
    const RoomInfo* first = nullptr;
    for (const RoomInfo* room : rooms)
    {
        const std::vector<int> clans = ClansIn(*room);
        if (!HasPlaceForClan(clans, myClan))
            continue;
        if (HasClanmate(clans, myClan))
            return room;
        // The earliest suitable room is the fallback, so the order of the candidates counts, yet a
        // later room with a clanmate still wins.
        if (!first)
            first = room;
    }
    return first;
}

const RoomInfo* GetFirstOne(const RoomCandidates& rooms, int) { return rooms.empty() ? nullptr : rooms.front(); }
}
