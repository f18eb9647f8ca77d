/*
 * Keeps a list of effects, each with its own parenting flag, and starts one by its index through
 * the operation "Call". Effects are only started here, never switched off.
 */
#include "game/fx/particles/EffectsForCallingFromAnimation.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectsForCallingFromAnimation)

void EffectsForCallingFromAnimation::PositionerAndSettings::Fields(FieldList& fields)
{
    fields("Positioner", Positioner)("SetParent", SetParent);
}

void EffectsForCallingFromAnimation::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_effects", m_effects).Operation("Call", this, &EffectsForCallingFromAnimation::Call);
}

void EffectsForCallingFromAnimation::Call(int index)
{
    // With three entries, 0 to 2 play; other indices are ignored.
    if (index >= 0 && index < int(m_effects.size()))
        m_effects[size_t(index)].Positioner.Play(m_effects[size_t(index)].SetParent, true);
}
}
