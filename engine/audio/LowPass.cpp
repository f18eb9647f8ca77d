/*
 * Names the cut-off frequency as a field, after those of the base component.
 */
#include "engine/audio/LowPass.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(LowPass)

void LowPass::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("cutOff", CutOff);
}
}
