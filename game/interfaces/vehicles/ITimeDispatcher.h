#pragma once

#include "game/core/bus/ISender.h"

namespace KV
{
/// Slow motion in a battle.
class ITimeDispatcher : public virtual ISender
{
public:
    /// Returns false while another slow motion runs. The fades are in seconds for one unit of time scale, `stay` is in
    /// real seconds.
    virtual bool Slomo(float fadeIn, float target, float stay, float fadeOut) = 0;
    virtual void StopSlomo() = 0;
};
}
