#pragma once

#include "engine/base/Enum.h"
#include "engine/resources/Layers.h"

#include <initializer_list>

namespace Korvane::LiteralKeys::Layer
{
/// The layers that code refers to. Their numbers are the project's, looked up by name.
ENGINE_ENUM(
    Key, Default, Player, Friend, Enemy, Bonus, Terrain, Water, ParallelWorld, TankBumper, OutOfMap, IgnoreRaycast)
ENGINE_ENUM_NAME(Key, IgnoreRaycast, "Ignore Raycast")

/// Returns the layer's number, or -1 when the project has no such layer.
inline int Number(Key key) { return engine::Layers::Number(engine::NameOf(key)); }

/// Returns the mask of these layers. A layer that the project lacks sets bit 31.
inline engine::LayerMask Mask(std::initializer_list<Key> keys)
{
    engine::LayerMask mask;
    for (Key key : keys)
        mask = mask | engine::LayerMask(1u << (Number(key) & 31));
    return mask;
}
}
