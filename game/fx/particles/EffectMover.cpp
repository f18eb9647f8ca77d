/*
 * Copies the target's position and turn onto its own object in every frame; without a target the
 * object stays where it is.
 */
#include "game/fx/particles/EffectMover.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectMover)

void EffectMover::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("target", m_target);
}

void EffectMover::StepFrame()
{
    if (m_target)
        Here().SetPose(m_target->Position(), m_target->Turn());
}
}
