#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <vector>

namespace engine
{
/// The soft pictures that sprites are made of.
ENGINE_ENUM(BillboardLook, Puff, Glow, Flash, Spark, Ring, Cross, Chip)

/// A soft picture in the scene that turns towards the camera: a round one, or a stripe from one place to another.
struct Billboard
{
    Vec3 From, To;   // the same for a round one
    float Size = 1;   // width in metres
    float Turn = 0;   // degrees
    Colour Tint;
    BillboardLook Look = BillboardLook::Puff;
    bool IsLight = false;   // adds to what is behind it instead of covering it
};

using BillboardList = std::vector<Billboard>;
}
