#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/bots/navigation/ISeekerPointOnNavMesh.h"

namespace Navigation
{
class ICheckerNavMesh;

/// Finds the points of a vehicle's plain or outer outline that lie on the navigation mesh.
class SeekerByObstacle : public engine::Object, public virtual ISeekerPointOnNavMesh
{
public:
    explicit SeekerByObstacle(bool byOuterObstacle);

    std::optional<engine::Vec3> GetFirstPointOnNavMesh(const IMovable& unit, int areaMask) override;
    std::vector<engine::Vec3> GetPointsOnNavMesh(const IMovable& unit, int areaMask) override;

private:
    bool m_byOuterObstacle;
    engine::Injected<ICheckerNavMesh> m_checker;
};

/// Takes its first point from just ahead of the vehicle instead of from the outline.
class SeekerWithoutObstacles final : public SeekerByObstacle
{
public:
    using SeekerByObstacle::SeekerByObstacle;

    std::optional<engine::Vec3> GetFirstPointOnNavMesh(const IMovable& unit, int areaMask) override;
};

/// Never finds a point.
class SeekerPointOnNavMeshFake final : public engine::Object, public virtual ISeekerPointOnNavMesh
{
public:
    std::optional<engine::Vec3> GetFirstPointOnNavMesh(const IMovable& unit, int areaMask) override { return {}; }
    std::vector<engine::Vec3> GetPointsOnNavMesh(const IMovable& unit, int areaMask) override { return {}; }
};
}
