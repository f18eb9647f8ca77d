/*
 * Collects the positions of a team's tagged markers once, at construction, and then walks them in
 * a ring.
 */
#include "game/bots/population/DispatcherStartPoints.h"

#include "engine/base/maths/Random.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
DispatcherStartPoints::EnumeratorStartPoints::EnumeratorStartPoints(int team)
{
    for (const Ref<SceneObject>& marker : FindAllByTag("BotPoint" + std::to_string(team)))
        m_points.push_back(marker->Position());
    m_currentIndex = Random::Global().Range(0, int(m_points.size()) - 1);
}

Vec3 DispatcherStartPoints::EnumeratorStartPoints::Next()
{
    // Needs at least one point, since the modulo would divide by zero; GetPoint checks this.
    m_currentIndex = (m_currentIndex + 1) % m_points.size();
    return m_points[m_currentIndex];
}
}
