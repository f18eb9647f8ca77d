#pragma once

#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"

namespace KV
{
/// An event of the interface that waits.
struct KELDelayedEvent
{
    KELEvent e;
    engine::Ref<KELParams> param;
    float delay;   // seconds of game time
    double timeLeft;
};
}
