/*
 * Gets a whole path from the calculator, cuts it into sections and steps through their waypoints.
 * BeginMove must come first, since it sets the unit and target that the recalculations use. Each
 * full recalculation replaces the sections and starts again at the first.
 */
#include "game/bots/movement/PathManager.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
PathManager::PathManager(
    const KV::IBotSettings& settings, Ref<ICalculatorPath> calculatorPath, bool autoRecalculateSections)
    : m_calculatorPath(calculatorPath),
      m_maxDistanceSection(settings.MaxDistanceSectionPath()),
      m_autoRecalculateSections(autoRecalculateSections)
{
}

Vec3 PathManager::UnitPosition() const { return m_unit->Transform()->Position(); }

bool PathManager::BeginMove(Ref<IBotMovable> unit, Vec3 target)
{
    m_unit = unit;
    m_target = target;
    return Recalculate();
}

// The result is false when no section came out or, with automatic recalculation on, when the first
// section found no path of its own.
bool PathManager::Recalculate(std::optional<Vec3> fromPoint)
{
    Vec3 from = fromPoint.value_or(UnitPosition());
    m_indexSection = 0;
    SplitPath(m_calculatorPath->Calculate(*m_unit, from, m_target));
    m_isEmptyPath = m_sections.empty();
    if (m_isEmptyPath)
        return false;
    m_currentSection = m_sections.front();
    return !m_autoRecalculateSections || m_currentSection->Recalculate(*m_unit, from);
}

/// A section ends at the first corner where its length reaches the limit. The next one starts with that same corner.
void PathManager::SplitPath(const std::vector<Vec3>& corners)
{
    m_sections.clear();
    size_t first = 0;
    float length = 0;
    // With a limit of 10 and corners at 0, 4, 12 and 15 on a line, the sections are {0, 4, 12} and
    // {12, 15}. The last corner closes a section however short it is. Fewer than two corners give
    // none, which Recalculate treats as an empty path.
    for (size_t i = 1; i < corners.size(); ++i)
    {
        length += Distance(corners[i - 1], corners[i]);
        if (length < m_maxDistanceSection && i + 1 < corners.size())
            continue;
        m_sections.push_back(
            New<PathSection>(m_calculatorPath, std::vector(corners.begin() + first, corners.begin() + i + 1)));
        m_sections.back()->SetTarget(corners[i]);
        first = i;
        length = 0;
    }
}

bool PathManager::RecalculateCurrentSection(std::optional<Vec3> fromPoint)
{
    return m_currentSection && m_currentSection->Recalculate(*m_unit, fromPoint.value_or(UnitPosition()));
}

bool PathManager::TakeNextSection()
{
    if (!HasNextSection())
        return false;
    // Read before the switch, because CurrentWaypoint answers from the current section.
    m_prevWaypoint = CurrentWaypoint();
    m_currentSection = m_sections[++m_indexSection];
    return true;
}

bool PathManager::TakeNextPoint()
{
    if (!m_currentSection)
        return false;
    // Kept aside, as the step below moves the index. It becomes the previous waypoint only if the
    // step succeeds within the section; otherwise TakeNextSection sets that.
    Vec3 reached = CurrentWaypoint();
    if (!m_currentSection->TakeNextPoint())
        return TakeNextSection() && m_currentSection->TakeNextPoint();
    m_prevWaypoint = reached;
    return true;
}

std::optional<Vec3> PathManager::NextWaypoint() const
{
    if (!m_currentSection)
        return std::nullopt;
    std::optional<Vec3> next = m_currentSection->NextWaypoint();
    return !next && HasNextSection() ? m_sections[m_indexSection + 1]->Target() : next;
}

std::vector<Vec3> PathManager::Path() const
{
    // Without a section the list holds one zero point, in line with CurrentWaypoint and
    // IndexPoint, which then give zero as well.
    return m_currentSection ? m_currentSection->Path() : std::vector{Vec3::Zero};
}

std::vector<Vec3> PathManager::Sections() const
{
    std::vector<Vec3> ends;
    for (const Ref<PathSection>& section : m_sections)
        ends.push_back(section->Target());
    return ends;
}
}
