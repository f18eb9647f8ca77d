#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Chooses and plays the music. It goes by the messages of the services that it is subscribed to.
class IMusicDispatcher : public virtual ISender, public virtual ISubscriber
{
};
}
