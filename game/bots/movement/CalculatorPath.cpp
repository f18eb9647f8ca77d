/*
 * Computes a path in two stages: it first looks for a usable start and end along the straight line
 * between the two places, then lets one navigation agent, set up for the unit, find the way
 * between them. An empty result means that there is no path. The raycast variant stands apart from
 * this and finds a missing end with one ray.
 */
#include "game/bots/movement/CalculatorPath.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/navigation/NavMesh.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/movement/NavMeshHelper.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"

using namespace engine;

namespace Navigation
{
namespace
{
std::optional<Vec3> SampleMesh(const IBotMovable& unit, Vec3 point)
{
    return NavMesh::Nearest(point, unit.RadiusSearchPointOnNavmesh(), unit.AreaMask());
}
}

std::vector<Vec3> CalculatorPath::Calculate(const IBotMovable& unit, Vec3 target)
{
    return Calculate(unit, unit.Transform()->Position(), target);
}

std::vector<Vec3> CalculatorPath::Calculate(const IBotMovable& unit, Vec3 fromPoint, Vec3 target)
{
    // Infinite or NaN coordinates end here, before the line is divided into steps.
    if (!std::isfinite(Distance(fromPoint, target)))
        return {};
    // The agent is kept between calls, so the last unit's values have to be replaced.
    m_agent.Speed = unit.MaxVelocity();
    m_agent.TurnSpeed = unit.MaxVelocityRotate();
    m_agent.Type = NavMeshHelper::GetAgentTypeID(unit.TypeAgentName());
    m_agent.Areas = unit.AreaMask();

    Vec3 start = GetNearestPointOnLinePath(unit, fromPoint, target, false);
    // Probes backwards from the target, so a target off the mesh gives way to a mesh point on its
    // near side.
    Vec3 end = GetNearestPointOnLinePath(unit, fromPoint, target, true);
    if (SameAs(start, end) || !m_agent.Place(start))
        return {};
    return m_agent.PathTo(end);
}

Vec3 CalculatorPath::GetNearestPointOnLinePath(const IBotMovable& unit, Vec3 start, Vec3 end, bool nearestToEnd) const
{
    constexpr int mostProbes = 1000;   // more than lie on any map. A place far outside would hold up the game
    if (nearestToEnd)
        std::swap(start, end);
    float lengthOfStep = m_settings->LengthOfStepForFindPointOnNavMesh();
    Vec3 step = Normalised(end - start) * lengthOfStep;
    // A distance of 10 with a step of 2.5 gives 4 probes, at 0, 2.5, 5 and 7.5; the far end is
    // tested after the loop. A step of 0 or less skips the loop and avoids the division.
    int probes = lengthOfStep > 0 ? std::min(Cut(Distance(start, end) / lengthOfStep), mostProbes) : 0;
    for (int i = 0; i < probes; ++i)
        if (std::optional<Vec3> hit = SampleMesh(unit, start + step * float(i)))
            return *hit;
    return SampleMesh(unit, end) ? end : start;
}

std::optional<CalculatorPath::Ends> CalculatorPath::CalculatePointOnLinePathByRaycast(
    const IBotMovable& unit, Vec3 start, Vec3 end)
{
    std::optional<Vec3> first = SampleMesh(unit, start);
    std::optional<Vec3> last = SampleMesh(unit, end);
    if (!first && !last)
    {
        Log::Error(Format("Не удалось расчиттать путь. Точки {0} и {1} не на навмеше.", start, end));
        return std::nullopt;
    }
    // The ray starts at the end that is on the mesh. The emplace makes the other one hold a value
    // before the call, so it can be read whatever the ray returns.
    if (!first)
        NavMesh::Blocked(*last, start, unit.AreaMask(), &first.emplace());
    else if (!last)
        NavMesh::Blocked(*first, end, unit.AreaMask(), &last.emplace());
    return Ends{*first, *last};
}
}
