#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
class IUnitBehaviour;

/// Returns whether two vehicles may damage and target each other: by team in a team battle, else by the player list.
bool AreEnemies(const IUnitBehaviour& one, const IUnitBehaviour& other);

/// The direction without its vertical part, of length 1. Zero for a vertical direction.
inline engine::Vec3 HorizontalDirection(engine::Vec3 direction)
{
    return engine::Normalised(engine::Vec3{direction.x, 0, direction.z});
}

/// The angle in degrees by which `from` has to turn about `axis` to face `to`.
inline float AngleAbout(engine::Vec3 from, engine::Vec3 to, engine::Vec3 axis)
{
    return std::atan2(Dot(axis, Cross(from, to)), Dot(from, to)) * engine::toDegrees;
}
}
