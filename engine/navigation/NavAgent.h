#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <vector>

namespace engine
{
/// Finds paths from its place on the navigation mesh. It doesn't move by itself.
class NavAgent final : public Object
{
public:
    float Speed = 0;   // Speed and the next field are only stored, for the code that moves the agent
    float TurnSpeed = 0;
    int Type = 0;   // the id of an agent type
    int Areas = 1;

    /// Snaps to the mesh; false when there is none within a metre.
    bool Place(Vec3 point);
    Vec3 Position() const { return m_position; }
    /// Returns the path's corners, beginning with the start, or none without a path. For an unreachable goal the path
    /// leads to the nearest reachable point.
    std::vector<Vec3> PathTo(Vec3 goal) const;

private:
    Vec3 m_position;
};
}
