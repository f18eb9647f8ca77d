#pragma once

#include "game/interfaces/bots/navigation/IObstacle.h"

namespace Navigation
{
/// An entry of the avoidance table: a static obstacle, a vehicle's outer outline, or one of these joined with its close
/// neighbours into their bounding rectangle.
class ObstacleWrap final : public engine::Object
{
public:
    using Wraps = std::vector<engine::Ref<ObstacleWrap>>;

    enum class TypeWrap
    {
        None,
        Static,
        Dynamic,
        Joint,
    };

    ObstacleWrap(float sqrDistanceUnionObstacles, int id);

    int ID() const { return m_id; }
    int64_t UnitID() const { return m_unitID; }   // -1 for a static obstacle
    engine::Ref<IObstacle> Obstacle() const { return m_obstacle; }   // its own, without the joined ones
    engine::Ref<IObstacle> JointObstacle() const { return IsJoint() ? m_jointObstacle : nullptr; }
    bool IsStatic() const { return m_type == TypeWrap::Static; }
    bool IsDynamic() const { return m_type == TypeWrap::Dynamic; }
    bool IsJoint() const { return m_type == TypeWrap::Joint; }

    void SetAsStatic(engine::Ref<IObstacle> obstacle);
    void SetAsDynamic(engine::Ref<IMovable> unit);
    void SetAsJoint(const Wraps& wraps);
    /// A wrap that is joint itself is taken apart first.
    void ExtendJoint(const Wraps& wraps);
    /// Fits the joint obstacle around the current outlines of its members.
    bool UpdateJoint();
    /// Releases and returns all joined wraps.
    Wraps ToSeparate();
    /// Releases and returns the joined wraps that have drifted beyond the union distance.
    Wraps ToSeparateWrapsByDistance();

    bool UnitFormsAnObstacle(const IMovable& unit) const;
    /// What the unit must avoid of this wrap. Its own outline is never part of it.
    std::vector<engine::Ref<IObstacle>> ObstaclesIgnoreUnit(const IMovable& unit) const;

private:
    void SetCenter(TypeWrap type, engine::Ref<IObstacle> obstacle, int64_t unitID);
    std::vector<engine::Ref<IObstacle>> MemberObstacles(std::optional<int64_t> exceptUnit) const;

    int m_id;
    float m_sqrDistanceUnionObstacles;
    engine::Ref<IObstacle> m_obstacle;
    TypeWrap m_type = TypeWrap::None;
    TypeWrap m_typeCenterObstacle = TypeWrap::None;   // what it returns to when it stops being joint
    int64_t m_unitID = 0;
    Wraps m_components;
    engine::Ref<IObstacle> m_jointObstacle;
};
}
