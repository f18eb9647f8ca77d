/*
 * Keeps the points of one stretch and an index into them that moves forward a step at a time.
 * Recalculation asks the calculator for new points and starts again from the first.
 */
#include "game/bots/movement/PathSection.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
// Without a calculator the given points are dropped, so the section stays empty and each
// Recalculate returns false.
PathSection::PathSection(Ref<ICalculatorPath> calculatorPath, std::vector<Vec3> path) : m_calculatorPath(calculatorPath)
{
    if (calculatorPath)
        m_path = std::move(path);
    else
        Log::Error("Передан пустой калькулятор путей");
}

Vec3 PathSection::CurrentWaypoint() const
{
    if (m_indexPoint < std::ssize(m_path))
        return m_path[m_indexPoint];
    Log::Error(Format(
        "Попытка получить точку с индексом {0}, выходящим за количество точек {1}", m_indexPoint, int(m_path.size())));
    return Vec3::Zero;
}

std::optional<Vec3> PathSection::NextWaypoint() const
{
    return m_indexPoint + 1 < std::ssize(m_path) ? std::optional(m_path[m_indexPoint + 1]) : std::nullopt;
}

bool PathSection::TakeNextPoint()
{
    // Stops the index at the last point, so a refused step leaves CurrentWaypoint unchanged.
    if (!NextWaypoint())
        return false;
    ++m_indexPoint;
    return true;
}

bool PathSection::Recalculate(const IBotMovable& unit) { return Recalculate(unit, unit.Transform()->Position()); }

bool PathSection::Recalculate(const IBotMovable& unit, Vec3 fromPoint, Vec3 target)
{
    if (!m_calculatorPath)
        return false;
    // Reset before the search, so after a failed one the old points are driven from their start
    // again. The target passed in serves this call only; m_target stays.
    m_indexPoint = 0;
    std::vector<Vec3> corners = m_calculatorPath->Calculate(unit, fromPoint, target);
    if (corners.empty())
        return false;
    m_path = std::move(corners);
    m_calculated = true;
    return true;
}
}
