/*
 * Offers points on the navigation mesh near a vehicle, either outline corners that pass the mesh
 * check or the mesh point nearest to a spot ahead. The flag given to the constructor picks both
 * the outline and the checker, and the two must belong together.
 */
#include "game/bots/obstacles/SeekerPointOnNavMesh.h"

#include "engine/navigation/NavMesh.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/PotentialCollision.h"
#include "game/interfaces/bots/navigation/ICheckerNavMesh.h"
#include "game/interfaces/bots/navigation/IMovable.h"

using namespace engine;

namespace Navigation
{
SeekerByObstacle::SeekerByObstacle(bool byOuterObstacle)
    : m_byOuterObstacle(byOuterObstacle),
      m_checker(byOuterObstacle ? "CheckerOutNavMeshByOuterObstacle" : "CheckerOutNavMeshByObstacle")
{
}

std::optional<Vec3> SeekerByObstacle::GetFirstPointOnNavMesh(const IMovable& unit, int areaMask)
{
    std::vector<Vec3> points = GetPointsOnNavMesh(unit, areaMask);
    return points.empty() ? std::nullopt : std::optional(points.front());
}

std::vector<Vec3> SeekerByObstacle::GetPointsOnNavMesh(const IMovable& unit, int areaMask)
{
    std::vector<Vec3> points = (m_byOuterObstacle ? unit.ObstacleOuter() : unit.Obstacle())->Points();
    // Corners are removed by equality, so this relies on the checker reporting the same
    // coordinates as the outline. The list is a copy, and the obstacle keeps its corners.
    for (const PotentialCollision& offMesh : m_checker->PotentialCollisionsDirection(unit, areaMask, Vec3::Zero))
        std::erase(points, offMesh.Point);
    return points;
}

std::optional<Vec3> SeekerWithoutObstacles::GetFirstPointOnNavMesh(const IMovable& unit, int areaMask)
{
    constexpr float probeAhead = 1.5f;
    constexpr float searchRadius = 1.1f;
    const SceneObject& transform = *unit.Transform();
    return NavMesh::Nearest(transform.Position() + transform.Forward() * probeAhead, searchRadius, areaMask);
}
}
