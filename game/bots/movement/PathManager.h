#pragma once

#include "game/bots/movement/PathSection.h"

namespace KV
{
class IBotSettings;
}

namespace Navigation
{
/// Holds the path of one mover, cut into sections, and walks along its waypoints. After a failed recalculation the
/// waypoint queries still answer from the section that was being driven.
class PathManager final : public engine::Object
{
public:
    PathManager(const KV::IBotSettings& settings, engine::Ref<ICalculatorPath> calculatorPath,
        bool autoRecalculateSections = false);

    bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target);
    /// Without a point these two start from the unit's position.
    bool Recalculate(std::optional<engine::Vec3> fromPoint = std::nullopt);
    bool RecalculateCurrentSection(std::optional<engine::Vec3> fromPoint = std::nullopt);

    bool TakeNextSection();
    /// At the end of a section it goes on to the second point of the next, since the first is the shared corner.
    bool TakeNextPoint();
    /// At the end of a section this is the end of the next section.
    std::optional<engine::Vec3> NextWaypoint() const;

    std::vector<engine::Vec3> Path() const;   // of the current section
    engine::Vec3 CurrentWaypoint() const
    {
        return m_currentSection ? m_currentSection->CurrentWaypoint() : engine::Vec3::Zero;
    }
    engine::Vec3 PrevWaypoint() const { return m_prevWaypoint; }
    engine::Vec3 WaypointCurrentSection() const { return m_currentSection->Target(); }
    int IndexSection() const { return m_indexSection; }
    int IndexPoint() const { return m_currentSection ? m_currentSection->IndexPoint() : 0; }
    std::vector<engine::Vec3> Sections() const;   // their end points
    bool IsEmptyPath() const { return m_isEmptyPath; }

private:
    void SplitPath(const std::vector<engine::Vec3>& corners);
    bool HasNextSection() const { return m_indexSection + 1 < std::ssize(m_sections); }
    engine::Vec3 UnitPosition() const;

    engine::Ref<ICalculatorPath> m_calculatorPath;
    float m_maxDistanceSection;
    bool m_autoRecalculateSections;

    engine::Ref<IBotMovable> m_unit;
    engine::Vec3 m_target;
    std::vector<engine::Ref<PathSection>> m_sections;
    engine::Ref<PathSection> m_currentSection;
    int m_indexSection = 0;
    bool m_isEmptyPath = false;
    engine::Vec3 m_prevWaypoint;
};
}
