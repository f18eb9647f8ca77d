#pragma once

#include "engine/inject/Injected.h"

namespace KV
{
class ILogger;
class IProfile;
class IRoutineManager;
class ISender;

/// What owned consumables work with. A player has a thousand of them, all new with every change: their definition asks
/// the container once for all.
struct ItemServices
{
    engine::Injected<IProfile> profile;
    engine::Injected<IRoutineManager> routineManager;
    engine::Injected<ILogger> logger{"buffs"};
    engine::Injected<ISender> senderCoolDown{"SenderConsumablesCoolDown"};
};
}
