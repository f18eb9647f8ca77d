#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/fx/sounds/SoundContinuousState.h"
#include "game/interfaces/fx/ISoundSettings.h"
#include "game/interfaces/fx/SoundContinuousType.h"

namespace KV
{
class ISocialSettings;
class ISounds;

/// The states that follow one value of a vehicle.
struct SoundContinuous
{
    std::string name;
    SoundContinuousType type = SoundContinuousType::None;
    std::vector<SoundContinuousState> states;
    bool loop = false;

    void Init(const engine::Ref<ISounds>& sounds);
    void Check(float value, engine::Component& parent);
    void Fields(engine::FieldList& fields);
};

/// The table of a vehicle's continuous sounds. SoundRequest brings their values.
class SoundSettingsContinuous final : public SubscriberComponent<>, public virtual ISoundSettings
{
public:
    void Play(float value, SoundContinuousType type);
    /// Stores the value, and returns whether it differs from the last one of its kind.
    bool CheckValue(SoundContinuousType type, float value);
    const std::map<SoundContinuousType, float>& Values() const { return m_values; }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    std::vector<SoundContinuous> m_continuous;
    std::map<SoundContinuousType, float> m_values;
    engine::Injected<ISounds> m_sounds{engine::Optional};
    engine::Injected<ISocialSettings> m_socialSettings{engine::Optional};
};
}
