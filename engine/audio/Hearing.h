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
    Vec3 Direction;   // as the listener sees it; the shorter it is, the more the sound comes from all sides
    float CutOff = LowPass::Open;
};
}
