#pragma once

#include "game/core/values/Clamper.h"
#include "game/core/values/ILevelCalculator.h"

namespace KV
{
class LevelCalculator final : public engine::Object, public virtual ILevelCalculator
{
public:
    static constexpr int MaxLevel = 34;

    int Level() const override { return m_level; }
    engine::Ref<KV::Clamper> Clamper() const override { return m_clamper; }
    int Expa() const override { return m_expa; }
    void SetExperience(int expa) override;
    int GetLevelFromExpa(int expa) const override;
    engine::Ref<KV::Clamper> GetExpFromLevel(int level) const override;

    static int LevelForExperience(int expa);   // not clamped to 1..MaxLevel
    static int ExperienceForLevel(int level);

private:
    int m_level = 0;
    int m_expa = 0;
    engine::Ref<KV::Clamper> m_clamper;
};
}
