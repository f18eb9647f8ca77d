/*
 * Changes single coordinates of an object's position, turns it, and moves it along its local z
 * axis. The setters read the whole position, replace one coordinate through a pointer to member
 * and write the position back, which leaves the other two as they were. MoveTransform() ends in
 * SetLocalZ().
 */
#include "game/core/tools/TransformTools.h"

#include "engine/scene/World.h"
#include "game/core/values/Clamper.h"

using namespace engine;

namespace KV
{
namespace
{
Vec3 WithCoordinate(Vec3 position, float Vec3::*coordinate, float value)
{
    position.*coordinate = value;
    return position;
}
}

void SetX(SceneObject& object, float x) { object.SetPosition(WithCoordinate(object.Position(), &Vec3::x, x)); }

void SetY(SceneObject& object, float y) { object.SetPosition(WithCoordinate(object.Position(), &Vec3::y, y)); }

void SetZ(SceneObject& object, float z) { object.SetPosition(WithCoordinate(object.Position(), &Vec3::z, z)); }

void SetLocalX(SceneObject& object, float x)
{
    object.SetLocalPosition(WithCoordinate(object.LocalPosition(), &Vec3::x, x));
}

void SetLocalY(SceneObject& object, float y)
{
    object.SetLocalPosition(WithCoordinate(object.LocalPosition(), &Vec3::y, y));
}

void SetLocalZ(SceneObject& object, float z)
{
    object.SetLocalPosition(WithCoordinate(object.LocalPosition(), &Vec3::z, z));
}

void TurnAbout(SceneObject& object, Vec3 axis, float degrees)
{
    // Multiplying on the right makes the axis one of the object's own. Normalising keeps rounding
    // errors from building up over many small turns.
    object.SetLocalTurn(Normalised(object.LocalTurn() * Rotation::About(axis, degrees)));
}

void MoveTransform(SceneObject& object, const Clamper& constraint, float speed)
{
    const float z = object.LocalPosition().z;
    // Equals z + speed * frame time: from 2 at speed 10, a frame of 0.02 s leads to 2.2.
    const float moved = Lerp(z, z + speed, Time().FrameTime());
    // Only the bounds of the constraint count, not its current number. If they are reversed, the
    // maximum wins, unlike in Clamper::Clamp().
    SetLocalZ(object, std::min(std::max(moved, constraint.Min()), constraint.Max()));
}
}
