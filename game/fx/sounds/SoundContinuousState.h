#pragma once

#include "engine/base/Enum.h"
#include "game/core/values/Clamper.h"
#include "game/fx/sounds/SoundContinuousStateBase.h"

namespace engine
{
class Component;
class FieldList;
}

namespace KV
{
/// Whether a state sounds at any change of its value, or only while the value moves away from 0 or towards it.
ENGINE_ENUM(SoundAcceleration, All = 0, Positive = 1, Negative = 2)

/// A sound that is on while a value lies in its band.
class SoundContinuousState final : public SoundContinuousStateBase
{
public:
    using SoundContinuousStateBase::Play;
    void Play(float currentValue, engine::Component& parent, bool loop);

    void Fields(engine::FieldList& fields);

private:
    Clamper m_value;   // the band: above its minimum, up to its maximum
    SoundAcceleration m_acceleration = SoundAcceleration::All;
    float m_oldValue = 0;
};
}
