#pragma once

#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// The effects that an object shows itself. It plays them when it is sent an EffectRequest.
class IEffectsSettings : public virtual ISubscriber
{
};
}
