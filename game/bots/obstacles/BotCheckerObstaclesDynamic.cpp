/*
 * Tests points against the outlines of living vehicles nearby, which are fetched from the battle
 * controller on each query. The single-point check and the motion query share the search in
 * Collisions; the motion query passes the unit's own outline, so that a bot does not collide with
 * itself.
 */
#include "game/bots/obstacles/BotCheckerObstaclesDynamic.h"

#include "engine/base/Log.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace Navigation
{
// Null leaves no vehicle out, since the search compares it with non-null outlines only.
bool BotCheckerObstaclesDynamic::Check(Vec3 point) const { return !Collisions({point}, nullptr).empty(); }

bool BotCheckerObstaclesDynamic::CheckDirection(const IBotMovable& unit, Vec3 direction)
{
    // A unit without outline points yields no collisions but still counts as blocked here.
    return !PotentialCollisionsDirection(unit, direction).empty() || unit.GabaritPoints().empty();
}

std::vector<PotentialCollision> BotCheckerObstaclesDynamic::PotentialCollisionsDirection(
    const IBotMovable& unit, Vec3 direction)
{
    // A vehicle that neither turns nor drives has an outline but no motion points. That is no error.
    if (unit.GabaritPoints().empty())
    {
        Log::Error("Отсутствуют габаритные точки");
        return {};
    }
    return Collisions(unit.GabaritPointsMove(), unit.Obstacle());
}

std::vector<PotentialCollision> BotCheckerObstaclesDynamic::Collisions(
    const std::vector<Vec3>& points, Ref<IObstacle> own) const
{
    constexpr float farthest = 30;   // metres from the first point to a vehicle that holds any of them
    std::vector<PotentialCollision> collisions;
    for (const auto& [playerId, vehicle] : m_battleController->Units())
    {
        // The order matters: null is tested before the vehicle is used, and emptiness before
        // front(), which is undefined on an empty vector.
        if (!vehicle || vehicle->IsDestroyed() || points.empty() ||
            Distance(vehicle->Position(), points.front()) > farthest)
            continue;
        Ref<IMovable> movable = vehicle.As<IMovable>();
        Ref<IObstacle> obstacle = movable ? movable->Obstacle() : nullptr;
        if (!obstacle || obstacle == own)
            continue;
        // A vehicle is listed once for each point it holds, so it can appear several times.
        for (Vec3 point : points)
            if (obstacle->Check(point))
                collisions.push_back({point, obstacle});
    }
    return collisions;
}
}
