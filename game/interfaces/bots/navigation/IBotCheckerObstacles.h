/*
 * Gives either a plain yes or no or the list of possible collisions, for a point or for a
 * direction. The direction calls need names of their own, since both arguments are a Vec3 and
 * overloads would clash.
 */
#pragma once

#include "engine/base/maths/Math.h"

#include <vector>

namespace Navigation
{
class IBotMovable;
struct PotentialCollision;

/// Tells whether something is in a bot's way.
class IBotCheckerObstacles
{
public:
    virtual ~IBotCheckerObstacles() = default;

    virtual bool Check(const IBotMovable& unit, engine::Vec3 pointToMove) = 0;
    virtual bool CheckDirection(const IBotMovable& unit, engine::Vec3 direction) = 0;
    virtual std::vector<PotentialCollision> PotentialCollisions(const IBotMovable& unit, engine::Vec3 pointToMove) = 0;
    virtual std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IBotMovable& unit, engine::Vec3 direction) = 0;
};
}
