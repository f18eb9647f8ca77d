#pragma once

#include "engine/base/objects/Injected.h"

namespace KV
{
class ILogger;
class IProfile;
class IRoutineManager;
class ISender;

/// The dependencies of owned consumables. A player has a thousand of them, recreated on every change, so their
/// definition resolves these once for all.
struct ItemServices
{
    engine::Injected<IProfile> profile;
    engine::Injected<IRoutineManager> routineManager;
    engine::Injected<ILogger> logger{"buffs"};
    engine::Injected<ISender> senderCoolDown{"SenderConsumablesCoolDown"};
};
}
