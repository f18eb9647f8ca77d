#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/inject/Services.h"
#include "game/bots/obstacles/BotCheckerObstacles.h"
#include "game/bots/obstacles/ObstacleWrap.h"

namespace KV
{
class IBattleController;
class IBotSettings;
}

namespace Navigation
{
/// Finds the nearest obstacle that a bot's look-ahead segment crosses. It keeps a table of the living vehicles' outer
/// outlines, in which vehicles that are close together are joined into one obstacle.
class BotCheckerObstaclesAvoidance final : public BotCheckerObstacles, public virtual engine::ITick
{
public:
    float SqrDistanceIgnorObstacle() const;

    using BotCheckerObstacles::Check;
    bool Check(engine::Vec3 point) const { return true; }
    bool CheckDirection(const IBotMovable& unit, engine::Vec3 direction) override;
    std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IBotMovable& unit, engine::Vec3 direction) override;

    void Tick() override;

private:
    void UpdateUnits();
    void SeparateWraps();
    void JoinWraps();
    ObstacleWrap::Wraps TakeGroupOf(size_t index);

    ObstacleWrap::Wraps m_wraps;   // in the order they entered play; joined wraps are out of play
    std::vector<int64_t> m_idUnits;   // of the vehicles that have a wrap
    int m_lastIdWrap = 0;

    engine::Injected<KV::IBotSettings> m_settings;
    engine::Injected<KV::IBattleController> m_battleController;
};
}
