#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/fx/particles/EffectPositioner.h"
#include "game/interfaces/fx/IEffectsSettings.h"

namespace KV
{
class ISounds;

/// A vehicle's effects and sounds for the buffs that have no EffectTarget. It plays them on an EffectRequest that
/// carries a buff's id. A buff without an entry shows nothing.
class BuffEffects final : public SubscriberComponent<>, public virtual IEffectsSettings
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    struct Entry
    {
        int buffId = 0;
        int sound = 0;   // played when the buff begins
        EffectPositioner look;

        void Fields(engine::FieldList& fields);
    };

    std::vector<Entry> m_buffs;
    engine::Injected<ISounds> m_sounds{engine::Optional};
};
}
