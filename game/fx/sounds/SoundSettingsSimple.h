#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/ISoundSettings.h"

namespace KV
{
class ISounds;

/// Sounds for one purpose, of which one is drawn each time.
struct SoundPositioner
{
    static constexpr const char* KeyField = "target";

    std::vector<int> randomSounds;
    EffectTarget target = EffectTarget::None;

    void Play(ISounds& sounds, engine::Vec3 position) const;
    void Fields(engine::FieldList& fields);
};

/// The table of one-shot sounds of a vehicle, shell or bonus. It plays them on EffectRequest, whether that switches an
/// effect on or off.
class SoundSettingsSimple final : public SubscriberComponent<>, public virtual ISoundSettings
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    std::vector<SoundPositioner> m_selectors;
    engine::Injected<ISounds> m_sounds{engine::Optional};
};
}
