#pragma once

#include "game/core/bus/ISender.h"

namespace KV
{
/// Slow motion in a battle.
class ITimeDispatcher : public virtual ISender
{
public:
    /// False while one runs. The fades are seconds for one unit of time scale, stay is real seconds.
    virtual bool Slomo(float fadeIn, float target, float stay, float fadeOut) = 0;
    virtual void StopSlomo() = 0;
};
}
