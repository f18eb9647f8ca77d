#pragma once

#include "engine/audio/LowPass.h"
#include "engine/base/maths/Math.h"

namespace engine
{
/// Gain, pitch and direction of a sound at the listener.
struct Hearing
{
    float Gain = 1;
    float Pitch = 1;
    Vec3 Direction;   // in the listener's space; a shorter vector is panned less
    float CutOff = LowPass::Open;
};
}
