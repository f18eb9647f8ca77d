#include "game/core/values/LevelCalculator.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int additional = 500;
constexpr double factor = 2;   // levels per doubling
constexpr double dividend = 1000;
}

int LevelCalculator::ExperienceForLevel(int level)
{
    return level < 2 ? 0 : Cut(std::exp2(level / factor - 1) * dividend) - additional;
}

int LevelCalculator::LevelForExperience(int expa)
{
    return Cut((std::log2((double(expa) + additional) / dividend) + 1) * factor);
}

int LevelCalculator::GetLevelFromExpa(int expa) const
{
    return expa <= -additional ? 1 : Limit(LevelForExperience(expa), 1, MaxLevel);
}

void LevelCalculator::SetExperience(int expa)
{
    m_expa = expa;
    m_level = GetLevelFromExpa(expa);
    if (!m_clamper)
        m_clamper = New<KV::Clamper>();
    m_clamper->Set(float(ExperienceForLevel(m_level)), float(expa), float(ExperienceForLevel(m_level + 1)));
}

Ref<Clamper> LevelCalculator::GetExpFromLevel(int level) const
{
    float low = float(ExperienceForLevel(level));
    float most = float(ExperienceForLevel(level + 1)) - low;
    return New<KV::Clamper>(0, Limit(float(m_expa) - low, 0.f, most), most);
}
}
