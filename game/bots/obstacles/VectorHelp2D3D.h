#pragma once

#include "engine/base/maths/Math.h"

/// Converts between 3D space and the plane that navigation works in, which is the ground plane unless UseAxes changes.
namespace Navigation::VectorHelp2D3D
{
/// The two components above 0 mark the axes of the plane.
engine::Vec3 UseAxes();
void SetUseAxes(engine::Vec3 axes);

/// Flattens the vector into the plane.
engine::Vec3 ToZero(engine::Vec3 v);
engine::Vec2 From3DTo2D(engine::Vec3 v);
/// `value` goes on the axis that is not in use.
engine::Vec3 From2DTo3D(engine::Vec2 p, float value = 0);
}
