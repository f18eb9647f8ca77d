/*
 * Puts a ready text into the label bound as "value" in Fields.
 */
#include "game/ui/framework/items/ItemMatchMaker.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Text.h"

namespace KV::UI
{
ENGINE_CLASS(ItemMatchMaker)

void ItemMatchMaker::Fields(engine::FieldList& fields)
{
    ItemUI::Fields(fields);
    fields("value", m_value);
}

// The caller formats the number, and the string is shown unchanged.
void ItemMatchMaker::Set(const std::string& count) { m_value->SetContent(count); }
}
