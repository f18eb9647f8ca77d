#pragma once

#include "engine/base/maths/Math.h"
#include "engine/navigation/AgentType.h"

#include <optional>

/// Navigation queries in the active scene. They use the mesh of the first agent type that the scene lists under
/// "navigation". `areas` is a bit mask of the allowed areas; the ground is area 0.
namespace engine::NavMesh
{
/// Returns the nearest point of the mesh within `radius`.
std::optional<Vec3> Nearest(Vec3 point, float radius, int areas);
/// Casts a ray on the mesh and returns whether it leaves the mesh. `stop` receives that point, or else `to`.
bool Blocked(Vec3 from, Vec3 to, int areas, Vec3* stop = nullptr);

int AgentTypeCount();
AgentType AgentTypeAt(int index);
}
