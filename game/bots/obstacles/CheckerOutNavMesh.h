#pragma once

#include "engine/navigation/NavAgent.h"
#include "game/bots/obstacles/PotentialCollision.h"
#include "game/interfaces/bots/navigation/ICheckerNavMesh.h"

namespace Navigation
{
/// Tests points and vehicle outlines against the navigation mesh.
class CheckerOutNavMesh final : public engine::Object, public virtual ICheckerNavMesh
{
public:
    explicit CheckerOutNavMesh(bool byOuterObstacle) : m_byOuterObstacle(byOuterObstacle) {}

    /// Whether the point is on the mesh.
    bool Check(engine::Vec3 point, int areaMask) override;
    /// These two return whether the plain outline and the centre are all off the mesh.
    bool Check(const IMovable& unit, int areaMask, engine::Vec3 pointToMove) override;
    bool CheckDirection(const IMovable& unit, int areaMask, engine::Vec3 direction) override;
    /// These two return the outline points that are off the mesh.
    std::vector<PotentialCollision> PotentialCollisions(
        const IMovable& unit, int areaMask, engine::Vec3 pointToMove) override;
    std::vector<PotentialCollision> PotentialCollisionsDirection(
        const IMovable& unit, int areaMask, engine::Vec3 direction) override;

private:
    bool m_byOuterObstacle;
    engine::NavAgent m_agent;
};
}
