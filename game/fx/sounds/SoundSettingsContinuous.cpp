/*
 * Turns the value messages of a vehicle into continuous sounds. Reaction filters the requests by
 * kind, CheckValue compares each value with the last one of its type, and only a first or changed
 * value travels on to the states of that type's sounds. StepCreate hands those states the sound
 * service beforehand.
 */
#include "game/fx/sounds/SoundSettingsContinuous.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/SoundRequestType.h"
#include "game/interfaces/social/ISocialSettings.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SoundSettingsContinuous)

void SoundContinuous::Fields(FieldList& fields) { fields("name", name)("type", type)("states", states)("loop", loop); }

void SoundContinuous::Init(const Ref<ISounds>& sounds)
{
    for (SoundContinuousState& state : states)
    {
        state.Init(sounds);
        if (state.Clips().empty())
            Log::Error("A state of the continuous sound '" + name + "' has no clips");
    }
}

void SoundContinuous::Check(float value, Component& parent)
{
    // Every state gets the value and none is picked out here, so the choice is left to
    // SoundContinuousState::Play.
    for (SoundContinuousState& state : states)
        state.Play(value, parent, loop);
}

void SoundSettingsContinuous::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("sounds", m_continuous);
}

void SoundSettingsContinuous::StepCreate()
{
    for (SoundContinuous& sound : m_continuous)
        sound.Init(m_sounds);
}

void SoundSettingsContinuous::Reaction(Message message, Params& parameters)
{
    // Without social settings the build does not count as a browser build.
    if (message != Message::SoundRequest || (m_socialSettings && m_socialSettings->IsWebPlatform()))
        return;   // a browser build plays no continuous sounds
    if (PickByValue<SoundRequestType>(parameters) == SoundRequestType::Continuous)
        Play(PickByValue<float>(parameters), PickByValue<SoundContinuousType>(parameters));
}

bool SoundSettingsContinuous::CheckValue(SoundContinuousType type, float value)
{
    // A first value counts as changed although try_emplace has just stored it: 0 gives true, a
    // second 0 gives false, and a 5 after that gives true.
    auto [stored, isFirst] = m_values.try_emplace(type, value);
    return std::exchange(stored->second, value) != value || isFirst;
}

void SoundSettingsContinuous::Play(float value, SoundContinuousType type)
{
    if (!CheckValue(type, value))
        return;
    for (SoundContinuous& sound : m_continuous)
        if (sound.type == type)
            sound.Check(value, *this);
}
}
