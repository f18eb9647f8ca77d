#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the player wants to do with another player or a clan.
ENGINE_ENUM(PlayerActionRequest, None = 0, AddFriend = 1, RemoveFriend = 2, Ban = 3, BlackList = 4, Stat = 5,
    JoinClan = 6, RateGame = 7, OurGame = 8, InviteToClan = 9, RemoveFromClan = 10, JoinClanRequest = 11,
    OpenClans = 12, PostponeClan = 13, RefuseClan = 14, AcceptClan = 15, ClanAwardReceive = 16)
}
