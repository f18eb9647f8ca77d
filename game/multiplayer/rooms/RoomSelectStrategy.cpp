#include "game/multiplayer/rooms/RoomSelectStrategy.h"

#include "engine/base/Log.h"
#include "game/interfaces/multiplayer/RoomKey.h"

using namespace engine;

namespace KV::NET
{
namespace
{
constexpr int clanPlayersMaxCount = 2;
constexpr int clanTeamMaxCount = 2;   // one for each side

/// The clan of each player in the room; below 1 for those without.
std::vector<int> ClansIn(const RoomInfo& room) { return room.properties.Get(RoomKey::Clans).Or(std::vector<int>()); }

int CountClanmates(const RoomInfo& room, int myClan)
{
    return myClan < 1 ? 0 : int(std::ranges::count(ClansIn(room), myClan));
}

bool HasPlaceForAnotherClan(const RoomInfo& room)
{
    std::set<int> clans;
    for (int clan : ClansIn(room))
        if (clan >= 1)
            clans.insert(clan);
    if (clans.size() >= clanTeamMaxCount)
    {
        Log::Info("Нашей команды нет, но с обеих сторон уже есть клановые комнды. Подключение невозможно");
        return false;
    }
    if (!clans.empty())
        Log::Info("Нашей команды нет, но есть другой клан и возможность создать команду");
    return true;
}
}

bool IsRoomSuitable(const RoomInfo& room, int myClan)
{
    const int clanmates = CountClanmates(room, myClan);
    return clanmates == 0 ? myClan < 1 || HasPlaceForAnotherClan(room) : clanmates < clanPlayersMaxCount;
}

const RoomInfo* ClanStrategy(const RoomCandidates& rooms, int myClan)
{
    const RoomInfo* first = nullptr;
    for (const RoomInfo* room : rooms)
    {
        if (!IsRoomSuitable(*room, myClan))
            continue;
        if (CountClanmates(*room, myClan) > 0)
            return room;
        if (!first)
            first = room;
    }
    return first;
}

const RoomInfo* GetFirstOne(const RoomCandidates& rooms, int) { return rooms.empty() ? nullptr : rooms.front(); }
}
