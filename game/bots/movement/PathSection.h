#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/bots/navigation/ICalculatorPath.h"

namespace Navigation
{
/// A stretch of a path, with the index of the waypoint that is being driven to.
class PathSection final : public engine::Object
{
public:
    explicit PathSection(engine::Ref<ICalculatorPath> calculatorPath, std::vector<engine::Vec3> path = {});

    engine::Vec3 Target() const { return m_target; }
    void SetTarget(engine::Vec3 target) { m_target = target; }
    const std::vector<engine::Vec3>& Path() const { return m_path; }
    int IndexPoint() const { return m_indexPoint; }
    bool Calculated() const { return m_calculated; }   // the points come from a recalculation of this section
    engine::Vec3 CurrentWaypoint() const;
    std::optional<engine::Vec3> NextWaypoint() const;
    bool TakeNextPoint();

    /// The index returns to 0. When no path is found, the old points stay and the result is false.
    bool Recalculate(const IBotMovable& unit);
    bool Recalculate(const IBotMovable& unit, engine::Vec3 fromPoint) { return Recalculate(unit, fromPoint, m_target); }
    bool Recalculate(const IBotMovable& unit, engine::Vec3 fromPoint, engine::Vec3 target);

private:
    engine::Ref<ICalculatorPath> m_calculatorPath;
    std::vector<engine::Vec3> m_path;
    int m_indexPoint = 0;
    engine::Vec3 m_target;
    bool m_calculated = false;
};
}
