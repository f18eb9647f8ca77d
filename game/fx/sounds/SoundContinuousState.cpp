/*
 * Turns a changing number into on or off for the base class, from its band and the direction of
 * its last change.
 */
#include "game/fx/sounds/SoundContinuousState.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void SoundContinuousState::Fields(FieldList& fields)
{
    SoundContinuousStateBase::Fields(fields);
    fields("value", m_value)("acceleration", m_acceleration);
}

void SoundContinuousState::Play(float currentValue, Component& parent, bool loop)
{
    float previous = std::exchange(m_oldValue, currentValue);
    bool hasMoved = m_acceleration == SoundAcceleration::Positive ? previous < currentValue : currentValue < previous;
    // For Positive, 3 to 5 and -3 to -5 both pass: below 0 a falling value moves away from 0.
    bool onAcceleration = m_acceleration == SoundAcceleration::All || (currentValue < 0) != hasMoved;
    Play(onAcceleration && m_value.Content(currentValue), parent, loop);
}
}
