/*
 * Writes the configured brightness to the object's flare in each frame, so a change from elsewhere
 * does not last; a missing flare is added at creation.
 */
#include "game/fx/world/LensScale.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Flare.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(LensScale)

void LensScale::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("nearSize", m_nearSize);
}

void LensScale::StepCreate() { m_lens = Here().GetOrAdd<Flare>(); }
void LensScale::StepFrame() { m_lens->Brightness = m_nearSize; }
}
