#pragma once

#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The sounds that an object makes itself. It plays them when it is sent an EffectRequest or a SoundRequest.
class ISoundSettings : public virtual ISubscriber
{
};
}
