/*
 * Stores the settings of a light and keeps it in the live list while it is active, which is where
 * Lamps looks for it.
 */
#include "engine/render/Light.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Live.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(Light)

void Light::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("kind", Kind)("color", Tint)("power", Power)("reach", Reach)("lights", Lights);
}

void Light::StepActivate() { Live<Light>().Add(*this); }

void Light::StepDeactivate() { Live<Light>().Remove(*this); }
}
