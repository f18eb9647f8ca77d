/*
 * Measures the outline of a vehicle and builds two obstacles from it, one of the true size and one
 * 2.5 times as large. MakeObstacles has to run before MoveObstacles, which uses both obstacles
 * unchecked.
 */
#include "game/vehicles/control/VehicleFootprint.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/bots/navigation/IGabaritPointsCalculator.h"
#include "game/interfaces/bots/navigation/ObstaclePolygon.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
const std::vector<Vec3>& VehicleFootprint::Points() const { return m_points->Calculate(m_vehicle); }

const std::vector<Vec3>& VehicleFootprint::PointsMove() const { return m_pointsMove->Calculate(m_vehicle); }

float VehicleFootprint::Size(Vec3 axis) const
{
    const std::vector<Vec3>& outline = Points();
    // Corner 0 is front right, 2 front left and 3 rear right. If both x and z are positive, x
    // wins; an axis with neither is logged and gives 0.
    if (axis.x > 0)
        return Distance(outline.at(2), outline.at(0));
    if (axis.z > 0)
        return Distance(outline.at(3), outline.at(0));
    Log::Error("Метод получения размера юнита по заданной оси не дописан. Осторожно!");
    return 0;
}

void VehicleFootprint::MakeObstacles()
{
    constexpr float outerScale = 2.5f;
    const Vec3 position = m_vehicle.Position();
    const Vec3 forward = m_vehicle.Transform()->Forward();
    // A copy, because the swap and the scaling below must not alter the calculator's own list.
    std::vector<Vec3> outline = Points();
    // Afterwards the corners run front right, front left, rear left, rear right, so the polygon's
    // edges go round and don't cross.
    if (outline.size() == 4)
        std::swap(outline[1], outline[2]);   // the corners come crosswise
    m_obstacle = New<Navigation::ObstaclePolygon>(outline, forward);
    for (Vec3& point : outline)
        point = position + (point - position) * outerScale;
    m_obstacleOuter = New<Navigation::ObstaclePolygon>(outline, forward);
}

void VehicleFootprint::MoveObstacles()
{
    const Vec3 position = m_vehicle.Position();
    const Vec3 forward = m_vehicle.Transform()->Forward();
    m_obstacle->Move(position, forward);
    m_obstacleOuter->Move(position, forward);
}
}
