/*
 * Adds to ItemUI's fields the operation "Click", bound to the same virtual method that
 * PointerClicked calls.
 */
#include "game/ui/framework/items/ItemButton.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

namespace KV::UI
{
ENGINE_CLASS(ItemButton)

void ItemButton::Fields(engine::FieldList& fields)
{
    ItemUI::Fields(fields);
    fields.Operation("Click", this, &ItemButton::Click);
}
}
