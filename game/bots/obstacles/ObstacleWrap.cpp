/*
 * Groups obstacles that stand close together around a centre obstacle, and hands out either the
 * centre's own outline or one rectangle around the group. The centre is set first, then SetAsJoint
 * or ExtendJoint adds members. Joining and separating change only the member list and the type, so
 * UpdateJoint has to run afterwards to refit the rectangle.
 */
#include "game/bots/obstacles/ObstacleWrap.h"

#include "engine/base/Log.h"
#include "game/interfaces/bots/navigation/IMovable.h"
#include "game/interfaces/bots/navigation/ObstaclePolygon.h"

using namespace engine;

namespace Navigation
{
namespace
{
// The three placeholder corners only satisfy the polygon's minimum. They vanish at the first
// successful ToMerge, which is called with deleteThis set.
Ref<IObstacle> NewMergeTarget() { return New<ObstaclePolygon>(std::vector<Vec3>(3), Vec3::Zero); }
}

ObstacleWrap::ObstacleWrap(float sqrDistanceUnionObstacles, int id)
    : m_id(id),
      m_sqrDistanceUnionObstacles(sqrDistanceUnionObstacles),
      m_jointObstacle(NewMergeTarget())
{
}

void ObstacleWrap::SetAsStatic(Ref<IObstacle> obstacle)
{
    if (!obstacle)
        return Log::Error("Попытка добавить пустое препятствие");
    SetCenter(TypeWrap::Static, obstacle, -1);
}

void ObstacleWrap::SetAsDynamic(Ref<IMovable> unit)
{
    if (!unit)
        return Log::Error("Попытка добавить препятствие пустого юнита");
    SetCenter(TypeWrap::Dynamic, unit->ObstacleOuter(), unit->ID());
}

void ObstacleWrap::SetCenter(TypeWrap type, Ref<IObstacle> obstacle, int64_t unitID)
{
    m_type = m_typeCenterObstacle = type;
    m_obstacle = obstacle;
    m_unitID = unitID;
    m_components.clear();
}

void ObstacleWrap::SetAsJoint(const Wraps& wraps)
{
    if (wraps.empty())
        return Log::Error("Пустой список оберток для препятствий");
    // The type must change first, because ExtendJoint ignores a wrap that is not joint.
    m_type = TypeWrap::Joint;
    ExtendJoint(wraps);
}

void ObstacleWrap::ExtendJoint(const Wraps& wraps)
{
    if (!IsJoint())
        return;
    for (const Ref<ObstacleWrap>& wrap : wraps)
    {
        // Keeps the member list flat. If this wrap holds A and takes in B, which holds C and D,
        // the list becomes A, C, D, B, and B is no longer joint.
        std::ranges::copy(wrap->ToSeparate(), std::back_inserter(m_components));
        m_components.push_back(wrap);
    }
}

bool ObstacleWrap::UpdateJoint()
{
    if (!IsJoint())
        return false;
    // A member contributes just its own outline to the rectangle, so whatever a joint member had
    // gathered would be missing from it.
    if (std::ranges::any_of(m_components, [](const Ref<ObstacleWrap>& wrap) { return wrap->IsJoint(); }))
    {
        Log::Error("Нельзя объединить объединенное препятствие с другими");
        return false;
    }
    return m_jointObstacle->ToMerge(MemberObstacles(std::nullopt), true);
}

ObstacleWrap::Wraps ObstacleWrap::ToSeparate()
{
    m_type = m_typeCenterObstacle;
    return std::exchange(m_components, {});
}

ObstacleWrap::Wraps ObstacleWrap::ToSeparateWrapsByDistance()
{
    Wraps separated;
    // The exchange empties the member list before the loop, which can then put the near wraps
    // back. Distance counts from the centre obstacle, not between members: with a limit of 25, a
    // wrap at 25 stays and one at 26 is released.
    for (const Ref<ObstacleWrap>& wrap : std::exchange(m_components, {}))
    {
        bool isFar = m_obstacle->SqrDistance(*wrap->Obstacle()) > m_sqrDistanceUnionObstacles;
        (isFar ? separated : m_components).push_back(wrap);
    }
    if (m_components.empty())
        m_type = m_typeCenterObstacle;
    return separated;
}

bool ObstacleWrap::UnitFormsAnObstacle(const IMovable& unit) const
{
    return unit.ID() == m_unitID ||
        std::ranges::any_of(m_components, [&](const Ref<ObstacleWrap>& wrap) { return wrap->UnitID() == unit.ID(); });
}

std::vector<Ref<IObstacle>> ObstacleWrap::ObstaclesIgnoreUnit(const IMovable& unit) const
{
    if (!UnitFormsAnObstacle(unit))
        return {IsJoint() ? m_jointObstacle : m_obstacle};
    if (!IsJoint())
        return {};
    // A separate target leaves the shared rectangle untouched for other units. If unit 7 is joined
    // with 8 and 9, unit 8 gets a rectangle around 7 and 9.
    Ref<IObstacle> others = NewMergeTarget();
    others->ToMerge(MemberObstacles(unit.ID()), true);
    return {others};
}

std::vector<Ref<IObstacle>> ObstacleWrap::MemberObstacles(std::optional<int64_t> exceptUnit) const
{
    std::vector<Ref<IObstacle>> obstacles;
    for (const Ref<ObstacleWrap>& wrap : m_components)
        if (wrap->UnitID() != exceptUnit)
            obstacles.push_back(wrap->Obstacle());
    if (m_unitID != exceptUnit)
        obstacles.push_back(m_obstacle);
    return obstacles;
}
}
