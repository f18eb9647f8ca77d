#pragma once

#include "engine/base/Math.h"
#include "engine/navigation/AgentType.h"

#include <optional>

/// Where agents can go in the active scene. There is one mesh for each agent type that the scene lists under
/// "navigation"; here the first one answers. `areas` has a bit for each area that counts; the ground is area 0.
namespace engine::NavMesh
{
/// Returns the nearest point of the mesh within `radius`.
std::optional<Vec3> Nearest(Vec3 point, float radius, int areas);
/// Whether the straight way leaves the mesh before its end; `stop` is then where, otherwise the end.
bool Blocked(Vec3 from, Vec3 to, int areas, Vec3* stop = nullptr);

int AgentTypeCount();
AgentType AgentTypeAt(int index);
}
