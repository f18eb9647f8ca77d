/*
 * Offers the click action as a field, next to those that Selectable has.
 */
#include "game/devtools/aids/PushButton.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PushButton)

void PushButton::Fields(FieldList& fields)
{
    Selectable::Fields(fields);
    fields("clicked", Clicked);
}
}
