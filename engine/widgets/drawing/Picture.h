#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Texture;

/// A part of a texture, to be drawn.
struct Picture
{
    Ref<Texture> texture;
    Vec2 min, max;   // shares of the texture, from its upper left corner
    int width = 0, height = 0;   // in pixels

    /// The point that lies at a share of the picture.
    Vec2 At(Vec2 share) const { return min + (max - min) * share; }
};
}
