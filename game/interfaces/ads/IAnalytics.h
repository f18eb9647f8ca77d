#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Hears what happens to the profile, for the analytics services.
class IAnalytics : public virtual ISender, public virtual ISubscriber
{
};
}
