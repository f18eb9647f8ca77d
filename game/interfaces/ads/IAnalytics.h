#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IAnalytics : public virtual ISender, public virtual ISubscriber
{
};
}
