#pragma once

#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"

namespace KV
{
/// A delayed event of the interface.
struct KELDelayedEvent
{
    KELEvent e;
    engine::Ref<KELParams> param;
    float delay;   // seconds of game time
    double timeLeft;
};
}
