#pragma once

#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"

namespace KV
{
/// A UI event that waits in the manager's queue until its delay has passed.
struct KELDelayedEvent
{
    KELEvent e;
    engine::Ref<KELParams> param;
    float delay;   // seconds of game time
    double timeLeft;
};
}
