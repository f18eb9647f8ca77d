/*
 * Decides whether a point is on the navigation mesh by placing an agent there and comparing where
 * it ended up. The outline queries repeat this for their points. The agent is shared, and each
 * check overwrites its area mask and may move it, so nothing can be carried over from one check to
 * the next.
 */
#include "game/bots/obstacles/CheckerOutNavMesh.h"

#include "engine/scene/SceneObject.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/navigation/IMovable.h"

using namespace engine;

namespace Navigation
{
bool CheckerOutNavMesh::Check(Vec3 point, int areaMask)
{
    constexpr float sqrTolerance = 0.1f;
    m_agent.Areas = areaMask;
    // The tolerance is a squared 2D distance: a shift of 0.3 gives 0.09 and passes, 0.4 gives 0.16
    // and fails.
    return m_agent.Place(point) && SqrLength(VectorHelp2D3D::From3DTo2D(m_agent.Position() - point)) <= sqrTolerance;
}

bool CheckerOutNavMesh::Check(const IMovable& unit, int areaMask, Vec3 pointToMove)
{
    return CheckDirection(unit, areaMask, pointToMove - unit.Transform()->Position());
}

bool CheckerOutNavMesh::CheckDirection(const IMovable& unit, int areaMask, Vec3 direction)
{
    std::vector<Vec3> points = unit.Obstacle()->Points();
    points.push_back(unit.Transform()->Position());
    // A single point on the mesh makes this false, so a vehicle that only hangs over the edge does
    // not count as out.
    return std::ranges::none_of(points, [&](Vec3 point) { return Check(point, areaMask); });
}

std::vector<PotentialCollision> CheckerOutNavMesh::PotentialCollisions(
    const IMovable& unit, int areaMask, Vec3 pointToMove)
{
    return PotentialCollisionsDirection(unit, areaMask, pointToMove - unit.Transform()->Position());
}

std::vector<PotentialCollision> CheckerOutNavMesh::PotentialCollisionsDirection(
    const IMovable& unit, int areaMask, Vec3 direction)
{
    std::vector<PotentialCollision> collisions;
    // The flag set at construction picks the outline here, whereas CheckDirection takes the plain
    // one regardless.
    for (Vec3 point : (m_byOuterObstacle ? unit.ObstacleOuter() : unit.Obstacle())->Points())
        if (!Check(point, areaMask))
            collisions.push_back({point});
    return collisions;
}
}
