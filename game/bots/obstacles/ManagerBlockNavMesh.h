#pragma once

#include "game/interfaces/bots/navigation/IObstacle.h"

namespace Navigation
{
/// The obstacles that movers have reported as blocking their way. The list grows until the battle ends.
class ManagerBlockNavMesh final : public engine::Object
{
public:
    void Block(engine::Ref<IObstacle> obstacle) { m_obstacles.push_back(obstacle); }
    const std::vector<engine::Ref<IObstacle>>& Obstacles() const { return m_obstacles; }

private:
    std::vector<engine::Ref<IObstacle>> m_obstacles;
};
}
