#pragma once

#include "game/bots/obstacles/BotCheckerObstacles.h"
#include "game/bots/obstacles/CheckerOutNavMesh.h"

namespace Navigation
{
/// Tests a bot's outer outline against the navigation mesh.
class BotCheckerOutNavMesh final : public BotCheckerObstacles
{
public:
    /// Unlike in the other checkers, true means clear: the outer outline and the centre are all on the mesh.
    bool CheckDirection(const IBotMovable& unit, engine::Vec3 direction) override
    {
        return PotentialCollisionsDirection(unit, direction).empty() &&
            m_checker.Check(unit.Transform()->Position(), unit.AreaMask());
    }
    std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IBotMovable& unit, engine::Vec3 direction) override
    {
        return m_checker.PotentialCollisionsDirection(unit, unit.AreaMask(), direction);
    }

private:
    CheckerOutNavMesh m_checker{true};
};
}
