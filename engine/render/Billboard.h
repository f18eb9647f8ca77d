#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"

#include <vector>

namespace engine
{
/// The built-in textures of billboards. Puff and Flame are cut like stones; the scene's light falls on a Puff.
ENGINE_ENUM(BillboardLook, Puff, Glow, Flash, Spark, Ring, Cross, Chip, Flame)

/// A camera-facing sprite in the scene: round, or stretched between two points.
struct Billboard
{
    Vec3 From, To;   // equal for a round sprite
    float Size = 1;   // width in metres
    float Turn = 0;   // degrees
    Colour Tint;
    BillboardLook Look = BillboardLook::Puff;
    bool IsLight = false;   // additive blending
};

using BillboardList = std::vector<Billboard>;
}
