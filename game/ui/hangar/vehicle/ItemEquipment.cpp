/*
 * Draws one equipment slot from whatever its parameters carry: a bare sprite is shown as it is, a
 * consumable by its picture and, for shells and consumables, its count. A missing or hidden
 * consumable leads to Clear, which shows the empty slot.
 */
#include "game/ui/hangar/vehicle/ItemEquipment.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemEquipment)

void ItemEquipment::OnSetup(KELParams& param)
{
    if (Ref<Sprite> sprite = param.Get<Sprite>())
        return View().SetWidget("Image", sprite, true);
    // Stored before the check, so Item() still returns a hidden consumable while its slot looks
    // empty.
    m_item = param.Get<IUIConsumable>();
    if (!m_item || m_item->ID() == hiddenConsumable)
        return Clear();

    if (Ref<Sprite> preview = m_item->SpritePreview())
        View().SetWidget("Image", preview, true);
    else
        View().SetWidget("Image", m_item->Sprite());
    View().SetWidget("Image", Vec2{94, 92});
    const bool isCounted =
        m_item->SlotType() == ConsumableSlotType::Ammunition || m_item->SlotType() == ConsumableSlotType::Consumables;
    View().SetWidget("Text", isCounted ? Format("{0}", m_item->Amount()->Current()) : "");
}

void ItemEquipment::Clear()
{
    // Resets the view alone; m_item keeps what OnSetup stored.
    View().SetWidget("Image", NIMBOTools::LoadSprite("Equipment_Empty_Car"), true);
    View().SetWidget("Text", "");
}
}
