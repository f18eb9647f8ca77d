#pragma once

#include "engine/base/objects/Injected.h"
#include "game/bots/obstacles/BotCheckerObstacles.h"

namespace KV
{
class IBattleController;
}

namespace Navigation
{
/// Finds the other living vehicles that a bot's motion is about to sweep into.
class BotCheckerObstaclesDynamic final : public BotCheckerObstacles
{
public:
    using BotCheckerObstacles::Check;
    /// Whether the point lies inside the outline of any living vehicle.
    bool Check(engine::Vec3 point) const;
    bool CheckDirection(const IBotMovable& unit, engine::Vec3 direction) override;
    std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IBotMovable& unit, engine::Vec3 direction) override;

private:
    std::vector<PotentialCollision> Collisions(
        const std::vector<engine::Vec3>& points, engine::Ref<IObstacle> own) const;

    engine::Injected<KV::IBattleController> m_battleController;
};
}
