#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/fx/particles/EffectPositioner.h"
#include "game/interfaces/fx/IEffectsSettings.h"
#include "game/interfaces/fx/SoundContinuousType.h"

namespace KV
{
class ISounds;

/// What a vehicle shows and sounds like while a buff acts on it. It reacts to an EffectRequest that carries the buff's
/// id. A buff without an entry shows nothing.
class BuffEffects final : public SubscriberComponent<>, public virtual IEffectsSettings
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    struct Entry
    {
        static constexpr const char* KeyField = EffectPositioner::KeyField;

        int buffId = 0;
        int sound = ResourceSelector::None;   // played when the buff begins
        int endSound = ResourceSelector::None;
        SoundContinuousType continuousSound = SoundContinuousType::None;   // plays until the buff ends
        EffectPositioner look;

        void Fields(engine::FieldList& fields);
    };

    void PlaySounds(const Entry& entry, bool begins);

    std::vector<Entry> m_buffs;
    engine::Injected<ISounds> m_sounds{engine::Optional};
};
}
