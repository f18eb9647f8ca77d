/*
 * Answers effect messages with one-shot sounds. StepCreate first drops the entries that have no
 * sounds. Reaction then plays a random sound of each entry whose target was requested, at the
 * place where the object is at that moment.
 */
#include "game/fx/sounds/SoundSettingsSimple.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/collections/ListTools.h"
#include "game/interfaces/fx/ISounds.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SoundSettingsSimple)

void SoundPositioner::Fields(FieldList& fields) { fields("randomSounds", randomSounds)("target", target); }

void SoundPositioner::Play(ISounds& sounds, Vec3 position) const
{
    sounds.Play(ListTools::GetRandom(randomSounds), position).Start();
}

void SoundSettingsSimple::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("selectors", m_selectors);
}

void SoundSettingsSimple::StepCreate()
{
    // Play draws from the list without testing it for emptiness, so empty entries must go before
    // the first request.
    if (std::erase_if(m_selectors, [](const SoundPositioner& entry) { return entry.randomSounds.empty(); }))
        Log::Error("An entry of the sound table has no sounds", this);
}

void SoundSettingsSimple::Reaction(Message message, Params& parameters)
{
    if (message != Message::EffectRequest || !m_sounds)
        return;
    // Several entries may share a target, and each of them then plays a draw of its own.
    for (const SoundPositioner& entry : m_selectors)
        if (entry.target == PickByValue<EffectTarget>(parameters))
            entry.Play(*m_sounds, Here().Position());
}
}
