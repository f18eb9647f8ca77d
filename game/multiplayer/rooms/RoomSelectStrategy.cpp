#include "game/multiplayer/rooms/RoomSelectStrategy.h"

#include "game/interfaces/multiplayer/RoomKey.h"

using namespace engine;

namespace KV::NET
{
namespace
{
constexpr int clanPlayersMaxCount = 2;

int CountClanmates(const RoomInfo& room, int myClan)
{
    return myClan < 1 ? 0 : int(std::ranges::count(room.properties.Get(RoomKey::Clans).Or(std::vector<int>()), myClan));
}
}

bool IsRoomSuitable(const RoomInfo& room, int myClan) { return CountClanmates(room, myClan) < clanPlayersMaxCount; }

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
