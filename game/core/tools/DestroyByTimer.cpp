/*
 * Makes the lifetime a serialized field, so that templates can replace the default of 4 seconds.
 */
#include "game/core/tools/DestroyByTimer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DestroyByTimer)

void DestroyByTimer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("timer", timer);
}
}
