#pragma once

#include "engine/audio/LowPass.h"
#include "engine/base/Math.h"

namespace engine
{
/// How a sound reaches the listener.
struct Hearing
{
    float Gain = 1;
    float Pitch = 1;
    Vec3 Direction;   // in the listener's space; a shorter vector is panned less
    float CutOff = LowPass::Open;
};
}
