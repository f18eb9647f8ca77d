#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"

namespace KV
{
class IUnitBehaviour;
}

namespace Navigation
{
class IGabaritPointsCalculator;
class IObstacle;
}

namespace KV
{
/// The ground that a vehicle covers, as bots drive round it.
class VehicleFootprint
{
public:
    explicit VehicleFootprint(IUnitBehaviour& vehicle) : m_vehicle(vehicle) {}

    const std::vector<engine::Vec3>& Points() const;   // front right, rear left, front left, rear right
    const std::vector<engine::Vec3>& PointsMove() const;   // what the vehicle is about to sweep
    float Size(engine::Vec3 axis) const;   // the width along x, else the length along z

    void MakeObstacles();
    void MoveObstacles();   // to where the vehicle is now
    engine::Ref<Navigation::IObstacle> Obstacle() const { return m_obstacle; }
    engine::Ref<Navigation::IObstacle> ObstacleOuter() const { return m_obstacleOuter; }   // the same, enlarged

private:
    IUnitBehaviour& m_vehicle;
    engine::Ref<Navigation::IObstacle> m_obstacle;
    engine::Ref<Navigation::IObstacle> m_obstacleOuter;
    engine::Injected<Navigation::IGabaritPointsCalculator> m_points{"GabaritPointsCalculatorFour"};
    engine::Injected<Navigation::IGabaritPointsCalculator> m_pointsMove{"GabaritPointsCalculatorByMove"};
};
}
