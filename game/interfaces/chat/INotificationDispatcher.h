#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Decides which buttons of the hangar carry a badge. Vehicles tell it about their upgrades.
class INotificationDispatcher : public virtual ISender, public virtual ISubscriber
{
};
}
