/*
 * Passes a share on to the fill amount of the image bound in Fields.
 */
#include "game/ui/framework/items/ItemCaptureBase.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Image.h"

namespace KV::UI
{
ENGINE_CLASS(ItemCaptureBase)

void ItemCaptureBase::Fields(engine::FieldList& fields)
{
    ItemUI::Fields(fields);
    fields("image", m_image);
}

// Nothing is clamped here, so the range is the caller's concern.
void ItemCaptureBase::Fill(float share) { m_image->SetFillAmount(share); }
}
