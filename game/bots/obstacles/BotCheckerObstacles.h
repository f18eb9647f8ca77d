/*
 * Lets a concrete obstacle checker implement the direction queries alone: the base subtracts the
 * unit's position from the target point and forwards the difference to the subclass through
 * virtual calls. The fake gives callers a checker that reports a free way.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/PotentialCollision.h"
#include "game/interfaces/bots/navigation/IBotCheckerObstacles.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

namespace Navigation
{
/// Base of the obstacle checkers: answers the queries about a point with the queries about its direction.
class BotCheckerObstacles : public engine::Object, public virtual IBotCheckerObstacles
{
public:
    bool Check(const IBotMovable& unit, engine::Vec3 pointToMove) override
    {
        // The difference is not normalised, so its length is the distance to go: from (1, 0, 2) to
        // (4, 0, 6) it is (3, 0, 4), 5 long.
        return CheckDirection(unit, pointToMove - unit.Transform()->Position());
    }
    std::vector<PotentialCollision> PotentialCollisions(const IBotMovable& unit, engine::Vec3 pointToMove) override
    {
        return PotentialCollisionsDirection(unit, pointToMove - unit.Transform()->Position());
    }
};

/// Never finds anything in the way.
class BotCheckerObstaclesFake final : public BotCheckerObstacles
{
public:
    using BotCheckerObstacles::Check;
    // An overload declared here hides the inherited Check that takes a unit, hence the using
    // declaration.
    bool Check(engine::Vec3 point) const { return false; }
    bool CheckDirection(const IBotMovable& unit, engine::Vec3 direction) override { return false; }
    std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IBotMovable& unit, engine::Vec3 direction) override
    {
        return {};
    }
};
}
