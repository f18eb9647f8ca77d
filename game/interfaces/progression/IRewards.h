#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUIDailyAwards;

/// Keeps the calendar of the daily bonus.
class IRewards : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::Ref<IUIDailyAwards> DailyRewards() const = 0;   // none before the options have loaded
};
}
