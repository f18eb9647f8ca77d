#pragma once

#include "game/core/values/Settings.h"
#include "game/interfaces/battle/buffs/IImpact.h"

namespace KV
{
/// Changes a plain parameter set by shares of its maximums. Buffs in battle don't use these classes.
class Impact : public engine::Object, public virtual IImpact
{
public:
    /// The target is the first Settings among the parameters.
    void Begin(const engine::ValueList& parameters) override
    {
        SetTarget(engine::PickByValue<Settings>(parameters));
        Apply();
        End();
    }
    void Apply() override { m_target->AdditionByPercent(*m_delta); }
    void End() override {}

    virtual void Replace(const Settings& value) { m_target->Replace(value); }
    virtual void SetTarget(engine::Ref<Settings> target) { m_target = target; }
    virtual std::string ToString() const = 0;

protected:
    explicit Impact(engine::Ref<Settings> delta) : m_delta(delta) {}

    engine::Ref<Settings> m_delta;
    engine::Ref<Settings> m_target;
};
}
