#pragma once

#include "engine/base/Math.h"
#include "engine/base/Object.h"

#include <vector>

namespace engine
{
/// Finds paths from its place on the navigation mesh. It doesn't move by itself.
class NavAgent final : public Object
{
public:
    float Speed = 0;   // these two are kept for whoever moves it
    float TurnSpeed = 0;
    int Type = 0;   // the id of an agent type
    int Areas = 1;

    /// Snaps to the mesh; false when there is none within a metre.
    bool Place(Vec3 point);
    Vec3 Position() const { return m_position; }
    /// The corners of the way, its start first; none without a way. What can't be reached gives the way to the nearest
    /// point that can.
    std::vector<Vec3> PathTo(Vec3 goal) const;

private:
    Vec3 m_position;
};
}
