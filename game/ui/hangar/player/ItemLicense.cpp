/*
 * When its text changes, it sets the vertical scroll position to 1, the top, and keeps the
 * horizontal one; without a scroll view it does nothing.
 */
#include "game/ui/hangar/player/ItemLicense.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/ui/framework/text/XTextBox.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemLicense)

void ItemLicense::Fields(FieldList& fields)
{
    XTextBox::Fields(fields);
    fields("scrollRect", m_scrollRect);
}

void ItemLicense::OnTextChanged(int)
{
    if (m_scrollRect)
        m_scrollRect->SetPosition({m_scrollRect->Position().x, 1});
}
}
