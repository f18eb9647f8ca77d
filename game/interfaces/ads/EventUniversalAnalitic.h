#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Events for the analytics services, which get them by these names.
ENGINE_ENUM(EventUniversalAnalitic, None = 0, Login = 1, OpenWebPageClanInfo = 2, LevelUpUser = 3, VipPurchase = 4)
}
