#include "game/bots/obstacles/SeekerPointAvoidance.h"

#include "engine/navigation/NavMesh.h"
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
    Hit hit;
    return !Physics::Ray(position + side + Vec3::Up, direction, length, m_mask, hit) &&
        !Physics::Ray(position - side + Vec3::Up, direction, length, m_mask, hit);
}
}
