#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The kind of data in a ServerDataReceived message.
ENGINE_ENUM(ServerDataType, None = 0, Slots = 1, SummaryData = 2, ProfileData = 3, BonusesData = 4, RewardsData = 5,
    Notifications = 6)
}
