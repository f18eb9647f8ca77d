#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Speaks with the game server about clans. It has no operations: screens send it ClanAction messages.
class IClanController : public virtual ISender, public virtual ISubscriber
{
};
}
