/*
 * Keeps the numbered places of a map in one shared registry, which StepCreate must fill before a
 * place is drawn or locked. GetRandomPoint only picks a free place and does not reserve it. The
 * caller passes the number to LockPoint for that, and to UnlockPoint to free the place again.
 */
#include "game/battle/bonuses/BonusPoints.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/MiscTools.h"

#include <charconv>

using namespace engine;

ENGINE_CLASS(BonusPoints)

namespace
{
/// Reads from the first digit to the end of the name. Returns 0 when that is no number.
int PointNumber(const std::string& name)
{
    const char* end = name.data() + name.size();
    int number = 0;
    // "Point12" gives 12. "Point3b" stops before the end and gives 0, as does a name without
    // digits. A number too large for int leaves the initial 0.
    auto read = std::from_chars(name.data() + std::min(name.find_first_of("0123456789"), name.size()), end, number);
    return read.ptr == end ? number : 0;
}
}

void BonusPoints::StepCreate()
{
    m_instance = Ref(*this);
    // When two children share a number, the first keeps it and the second is only logged.
    for (const Ref<SceneObject>& point : Here().Children())
        if (int number = PointNumber(point->Name); !m_points.emplace(number, point).second)
            Log::Error(Format("Invalid bonus point number ({0})", number), &*point);
}

std::optional<Vec3> BonusPoints::GetRandomPoint(int& number)
{
    BonusPoints& registry = **m_instance;
    std::vector<int> free;
    for (const auto& [candidate, point] : registry.m_points)
        if (!registry.m_occupied.contains(candidate))
            free.push_back(candidate);
    if (free.empty())
        return std::nullopt;
    number = KV::MiscTools::GetRandomItem(free);
    return registry.m_points[number]->Position();
}

void BonusPoints::LockPoint(int number) { (*m_instance)->m_occupied.insert(number); }

void BonusPoints::UnlockPoint(int number)
{
    if (*m_instance)
        (*m_instance)->m_occupied.erase(number);
}
