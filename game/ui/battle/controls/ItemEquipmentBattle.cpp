/*
 * Setup drives this slot: OnSetup takes a consumable or none, shows its picture, and hands
 * ammunition on to ShowShells for the count and the frame colour. Without a consumable, Clear
 * empties the widgets and alpha 0 hides the slot. m_selectedOldState carries the loaded state from
 * one setup to the next, so that a sound marks only a change.
 */
#include "game/ui/battle/controls/ItemEquipmentBattle.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemEquipmentBattle)

void ItemEquipmentBattle::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("colorSelected", m_colorSelected)("colorDeSelected", m_colorDeSelected);
}

void ItemEquipmentBattle::OnSetup(KELParams& param)
{
    Ref<IUIConsumable> content = param.Get<IUIConsumable>();
    SetAlpha(content ? 1 : 0);   // during a battle nobody can fill an empty slot
    const bool isShells = content && content->SlotType() == ConsumableSlotType::Ammunition;
    View().EnableWidget("Key", isShells && !m_input->IsMobile());
    if (!content)
        return Clear();
    View().SetWidget("Image", content->Sprite());
    View().ShowWidget("Image");
    if (isShells)
        ShowShells(*content);
}

void ItemEquipmentBattle::ShowShells(const IUIConsumable& shells)
{
    View().SetWidget("Text", m_lesson ? "∞" : Format("{0}", shells.Amount()->Current()));
    View().SetWidget("Frame", shells.IsActive() ? m_colorSelected : m_colorDeSelected);
    // OnViewSelect has already set the old state to true, so shells selected through the view make
    // no sound when the next setup finds them loaded.
    const bool hasChanged = std::exchange(m_selectedOldState, shells.IsActive()) != shells.IsActive();
    // The exchange stands first so that the flag is set even when nothing has changed.
    if (std::exchange(m_onSound, true) && hasChanged)
        NIMBOTools::PlaySound(Sound());
}

void ItemEquipmentBattle::Clear()
{
    View().SetWidget("Text", "");
    View().HideWidget("Frame");
    View().HideWidget("Image");
    m_selectedOldState = false;
}
}
