/*
 * Draws timed debug lines whose ends are moved sideways by a random shift. The up and down
 * variants all end in DrawRandInDirection(), and recent shifts are remembered across calls so that
 * lines from one point stay apart.
 */
#include "game/devtools/aids/DebugLineDrawer.h"

#include "engine/base/Global.h"
#include "engine/base/maths/Random.h"
#include "engine/render/DebugDraw.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr size_t usedShiftsMemorySize = 25;
Global<std::deque<Vec3>> lastUsedRandomShifts;
}

void DebugLineDrawer::DrawRandInDirection(Vec3 position, Vec3 direction, Colour color, float length, float duration)
{
    // Only the end moves: a line of length 10 lands within 1 unit of its target along x and z.
    DebugDraw::Line(position, position + direction * length + GenerateNewRandomShift(length / 10), color, duration);
}

void DebugLineDrawer::DrawRandUp(Vec3 position, Colour color, float length, float duration)
{
    DrawRandInDirection(position, Vec3::Up, color, length, duration);
}

void DebugLineDrawer::DrawRandDown(Vec3 position, Colour color, float length, float duration)
{
    DrawRandInDirection(position, -Vec3::Up, color, length, duration);
}

void DebugLineDrawer::DrawRandUp(const SceneObject& from, Colour color, float length, float duration)
{
    DrawRandUp(from.Position(), color, length, duration);
}

void DebugLineDrawer::DrawRandDown(const SceneObject& from, Colour color, float length, float duration)
{
    DrawRandDown(from.Position(), color, length, duration);
}

Vec3 DebugLineDrawer::GenerateNewRandomShift(float deltaLength)
{
    Vec3 shift;
    // The spacing is a tenth of the range, small enough that the remembered shifts cannot fill the
    // square and the loop can find a free place. A range of 0 makes nothing too near and ends it
    // at once.
    auto isTooNear = [&](Vec3 used) { return Distance(used, shift) < deltaLength / 10; };
    while (std::ranges::any_of(*lastUsedRandomShifts, isTooNear))
        shift = {
            Random::Global().Range(-deltaLength, deltaLength), 0, Random::Global().Range(-deltaLength, deltaLength)};
    // Tested before the push, so the memory levels off at 26 entries.
    if (lastUsedRandomShifts->size() > usedShiftsMemorySize)
        lastUsedRandomShifts->pop_front();
    lastUsedRandomShifts->push_back(shift);
    return shift;
}
}
