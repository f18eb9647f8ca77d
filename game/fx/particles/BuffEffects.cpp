#include "game/fx/particles/BuffEffects.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/fx/ISounds.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BuffEffects)

void BuffEffects::Entry::Fields(FieldList& fields)
{
    fields("buffId", buffId)("sound", sound);
    look.Fields(fields);
}

void BuffEffects::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("buffs", m_buffs);
}

void BuffEffects::StepCreate()
{
    for (Entry& entry : m_buffs)
        entry.look.CheckPoints(Here());
}

void BuffEffects::Reaction(Message message, Params& parameters)
{
    if (message != Message::EffectRequest || PickByValue<EffectTarget>(parameters) != EffectTarget::None)
        return;
    auto entry = std::ranges::find(m_buffs, PickByValue<int>(parameters), &Entry::buffId);
    if (entry == m_buffs.end())
        return;
    bool play = PickByValue<bool>(parameters, 0);
    entry->look.Play(PickByValue<bool>(parameters, 1), play);
    if (play && m_sounds)
        m_sounds->Play(entry->sound, Here().Position()).Start();
}
}
