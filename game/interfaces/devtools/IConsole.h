#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The developers' console. Services that take commands subscribe here and react to Cheat.
class IConsole : public virtual ISender, public virtual ISubscriber
{
};
}
