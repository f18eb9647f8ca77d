#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Sends the clan requests to the game server. It has no operations: screens send it ClanAction messages.
class IClanController : public virtual ISender, public virtual ISubscriber
{
};
}
