/*
 * Matches an EffectRequest to a buff's entry, then switches its look and its sounds. The same path
 * serves the beginning and the end of a buff, told apart by the "plays" flag. At the end, a
 * single-use look does nothing, while a multi-use one is switched off.
 */
#include "game/fx/particles/BuffEffects.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/SoundRequestType.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BuffEffects)

void BuffEffects::Entry::Fields(FieldList& fields)
{
    fields("buffId", buffId)("sound", sound)("endSound", endSound)("continuousSound", continuousSound);
    look.Fields(fields);
}

void BuffEffects::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("buffs", m_buffs);
}

void BuffEffects::StepCreate()
{
    // An entry without points gets this object as its point, so its look has somewhere to show.
    for (Entry& entry : m_buffs)
        entry.look.CheckPoints(Here());
}

void BuffEffects::Reaction(Message message, Params& parameters)
{
    // Only requests with the target None concern buffs; one for EngineSmoke, for example, is
    // ignored.
    if (message != Message::EffectRequest || PickByValue<EffectTarget>(parameters) != EffectTarget::None)
        return;
    auto entry = std::ranges::find(m_buffs, PickByValue<int>(parameters), &Entry::buffId);
    if (entry == m_buffs.end())
        return;
    // The request carries two flags of type bool, which only their names can tell apart.
    bool play = PickByName<Message::EffectRequest, bool>(parameters, "plays");
    entry->look.Play(PickByName<Message::EffectRequest, bool>(parameters, "setsParent"), play);
    PlaySounds(*entry, play);
}

void BuffEffects::PlaySounds(const Entry& entry, bool begins)
{
    int sound = begins ? entry.sound : entry.endSound;
    if (m_sounds && sound != ResourceSelector::None)
        m_sounds->Play(sound, Here().Position()).Start();
    // The continuous sound goes through the unit above this object, with 1 at the beginning and 0
    // at the end. Without a unit it is skipped, but the single sound above still plays.
    if (Ref<IUnitBehaviour> unit = Here().GetAbove<IUnitBehaviour>();
        unit && entry.continuousSound != SoundContinuousType::None)
        unit->SendMessageToFX(
            Message::SoundRequest, {SoundRequestType::Continuous, entry.continuousSound, begins ? 1.f : 0.f});
}
}
