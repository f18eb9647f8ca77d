#pragma once

#include "engine/base/maths/Math.h"

#include <optional>
#include <vector>

namespace Navigation
{
class IMovable;

/// Finds points of the navigation mesh near a vehicle.
class ISeekerPointOnNavMesh
{
public:
    virtual ~ISeekerPointOnNavMesh() = default;

    virtual std::optional<engine::Vec3> GetFirstPointOnNavMesh(const IMovable& unit, int areaMask) = 0;
    virtual std::vector<engine::Vec3> GetPointsOnNavMesh(const IMovable& unit, int areaMask) = 0;   // of its outline
};
}
