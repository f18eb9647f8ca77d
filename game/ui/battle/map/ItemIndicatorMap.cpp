/*
 * Gives the map items their shared field, their removal through the view and their placement on
 * the minimap.
 */
#include "game/ui/battle/map/ItemIndicatorMap.h"

#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/ui/battle/map/WndBattleMiniMap.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
void ItemIndicatorMap::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("patchSprites", m_patchSprites);
}

void ItemIndicatorMap::Destroy() { View().Kill(); }

void ItemIndicatorMap::UpdateItemPosition()
{
    // An indicator must be set before this call, as its position is read without a check.
    Rect().SetAnchoredPosition(WndBattleMiniMap::ToMinimap(m_indicator->Position()));
}
}
