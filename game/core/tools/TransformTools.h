#pragma once

#include "engine/scene/SceneObject.h"

namespace KV
{
class Clamper;

// Each of these replaces one coordinate of the world position or of the local position.
void SetX(engine::SceneObject& object, float x);
void SetY(engine::SceneObject& object, float y);
void SetZ(engine::SceneObject& object, float z);
void SetLocalX(engine::SceneObject& object, float x);
void SetLocalY(engine::SceneObject& object, float y);
void SetLocalZ(engine::SceneObject& object, float z);

/// Turns the object about an axis of its own.
void TurnAbout(engine::SceneObject& object, engine::Vec3 axis, float degrees);
/// Moves the object along its parent's z axis for one frame, at `speed` units a second, within the constraint's range.
void MoveTransform(engine::SceneObject& object, const Clamper& constraint, float speed);

/// Returns the unit vector of the direction on the ground plane, or zero for a vertical one.
inline engine::Vec3 GetHorizontalIdentity(engine::Vec3 v) { return engine::Normalised(engine::Vec3{v.x, 0, v.z}); }
/// Returns up or down, or zero for a horizontal direction.
inline engine::Vec3 GetVerticalIdentity(engine::Vec3 v) { return engine::Normalised(engine::Vec3{0, v.y, 0}); }
}
