/*
 * Looks for a way round an obstacle by testing directions in a fixed order and returning a point
 * on the first free one, or nothing. A direction is free if the navigation mesh is open along its
 * whole length and two rays, one along each side of the vehicle, meet no obstacle.
 */
#include "game/bots/obstacles/SeekerPointAvoidance.h"

#include "engine/navigation/NavMesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
namespace
{
Vec3 TurnedRight(Vec3 v) { return {v.z, v.y, -v.x}; }
}

std::optional<Vec3> SeekerPointAvoidance::GetPointAvoidanceObstacle(const IBotMovable& unit)
{
    Vec3 position = unit.Transform()->Position();
    Vec3 ahead = unit.SeeAhead() - position;
    Vec3 right = TurnedRight(ahead);
    // Both vectors are equally long on level ground, so their sums lie at 45 degrees: ahead (0, 0,
    // 2) and right (2, 0, 0) give (2, 0, 2). The right side is tried first in front.
    for (Vec3 diagonal : {ahead + right, ahead - right, right - ahead, -right - ahead})
        if (Vec3 direction = Normalised(diagonal); IsFree(unit, direction))
            return position + direction * m_settings->DistanceSeeAhead();
    return std::nullopt;
}

bool SeekerPointAvoidance::IsFree(const IBotMovable& unit, Vec3 direction) const
{
    float length = m_settings->DistanceSeeAhead();
    Vec3 position = unit.Transform()->Position();
    if (NavMesh::Blocked(position, position + direction * length, unit.AreaMask()))
        return false;
    Vec3 side = TurnedRight(direction) * (unit.Size(Vec3::Right) / 2);
    return !MeetsVehicle(unit, position + side + Vec3::Up, direction) &&
        !MeetsVehicle(unit, position - side + Vec3::Up, direction);
}

/// The ray starts inside the unit and may leave through its nose, so the unit's own colliders do not count.
bool SeekerPointAvoidance::MeetsVehicle(const IBotMovable& unit, Vec3 from, Vec3 direction) const
{
    std::array<Hit, 16> hits;
    int count = Physics::RayAll(from, direction, m_settings->DistanceSeeAhead(), m_mask, hits);
    return std::ranges::any_of(std::span(hits).first(count), [&](const Hit& hit) {
        Ref<IMovable> vehicle = hit.What->Here().GetAbove<IMovable>();
        // A collider without a vehicle above it blocks the way as well.
        return !vehicle || &*vehicle != &unit;
    });
}
}
