/*
 * Asks the navigation mesh about a bare point or about a whole vehicle, always within an area
 * mask. The vehicle queries come in pairs, one taking a point to move to and the other a
 * direction.
 */
#pragma once

#include "engine/base/maths/Math.h"

#include <vector>

namespace Navigation
{
class IMovable;
// Only declared here, so code that uses the returned vectors needs the full definition first.
struct PotentialCollision;

/// Tells which points lie on the navigation mesh.
class ICheckerNavMesh
{
public:
    virtual ~ICheckerNavMesh() = default;

    virtual bool Check(engine::Vec3 point, int areaMask) = 0;
    virtual bool Check(const IMovable& unit, int areaMask, engine::Vec3 pointToMove) = 0;
    virtual bool CheckDirection(const IMovable& unit, int areaMask, engine::Vec3 direction) = 0;
    virtual std::vector<PotentialCollision> PotentialCollisions(
        const IMovable& unit, int areaMask, engine::Vec3 pointToMove) = 0;
    virtual std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IMovable& unit, int areaMask, engine::Vec3 direction) = 0;
};
}
