/*
 * Keeps the slots in step with the player's current vehicle. TakeUnit moves the bus subscription
 * to that vehicle and refills the slots; Reaction and KELEventHandler later call UpdateUI, which
 * hands each ItemConsumableBattle its consumable and whether the vehicle is new. Presses go the
 * other way, as key events, and change nothing here by themselves. The subscription behind
 * m_currentUnit has to end before the bar does, so ToHangar and StepDestroy give it up. The two
 * bars at the end differ in when they hide and in their layout.
 */
#include "game/ui/battle/controls/BattleConsumablesClass.h"

#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/IUIBuff.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/controls/ItemConsumableBattle.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleConsumables)
ENGINE_CLASS(WndBattleConsumablesCompact)

namespace
{
// The order counts: the index is the slot, the place in m_items and the button's index at once.
// ShowKeys needs an item for each key, or `at` throws.
constexpr ButtonKey slotKeys[] = {ButtonKey::Slot_3, ButtonKey::Slot_4, ButtonKey::Slot_5};
}

void BattleConsumablesClass::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("items", m_items);
}

void BattleConsumablesClass::Init()
{
    Here().MoveToIndex(-1);
    ShowKeys();
    TakeUnit(m_battleController->CurrentUnit());
}

void BattleConsumablesClass::StepDestroy()
{
    VNController::StepDestroy();
    ListenInstead(m_currentUnit, {});
}

void BattleConsumablesClass::TakeUnit(const Ref<IUnitBehaviour>& unit)
{
    // Without a unit nothing is listened to, and GetForSlot then leaves the slots empty.
    ListenInstead(m_currentUnit, unit ? unit->UnitBattle().As<IUIUnit>() : nullptr);
    UpdateUI(/*newInit*/ true);
}

void BattleConsumablesClass::ShowKeys()
{
    for (int slot = 0; ButtonKey key : slotKeys)
        m_items.at(slot++)->View().SetWidget("Text", SignOf(key));
}

// With newInit an item resets its consumable's timers; without it, the item keeps them and picks
// up one that has just started.
void BattleConsumablesClass::UpdateUI(bool newInit)
{
    for (int slot = 0; const Ref<ItemConsumableBattle>& item : m_items)
        item->Setup({GetForSlot(slot++), newInit});
}

Ref<IUIConsumable> BattleConsumablesClass::GetForSlot(int slot) const
{
    Ref<IUnitBehaviour> unit = m_ui->CurrentBattleUnit();
    if (!m_currentUnit || !unit || slot >= m_maindata->Slots().Count(ConsumableSlotType::Consumables))
        return {};
    // `slot` counts from 0 among the consumable slots alone, while InstalledInSlot compares the
    // table's IDs, so IdOf translates.
    return InstalledInSlot(
        unit->InstalledBattleConsumables(), m_maindata->Slots().IdOf(ConsumableSlotType::Consumables, slot));
}

void BattleConsumablesClass::Reaction(Message message, Params& parameters)
{
    if (message != Message::ConsumableUsed || PickByValue<bool>(parameters))   // by a bot
        return;
    KELDebug::Log(KELDebug::Source::Temp, "ConsumableUsed");
    // Other slots may be in the middle of a countdown, which a new init would reset.
    UpdateUI(/*newInit*/ false);
}

void BattleConsumablesClass::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::ToHangar)
        ListenInstead(m_currentUnit, {});
    else if (event == KELEvent::UnitBattleCreated && param.Get<IUnitBehaviour>()->IsMine())
        TakeUnit(param.Get<IUnitBehaviour>());
    else if (event == KELEvent::InputTypeChanged)
        ShowKeys();
    else if (event == KELEvent::DeBuff && m_currentUnit)
    {
        // A buff on the own vehicle may block or free consumables.
        Ref<IUIBuff> buff = param.Get<IUIBuff>();
        if (buff && buff->Notification() && buff->Indicator() && buff->Indicator()->IsMine())
            UpdateUI(/*newInit*/ false);
    }
}

void BattleConsumablesClass::OnChildMouseDown(const KELViewEventArgs& e)
{
    // A negative index turns into a huge size_t and so fails the range check too.
    if (e.Item() == KELItem::Button && size_t(e.Index()) < std::size(slotKeys))
        KELGUI::Event(KELEvent::Button, {slotKeys[e.Index()], ButtonMode::Down});
}

// This only disables, and both bars ask again at each activation. With the compact bar chosen on a
// touch screen, the wide one passes false, differs from the option and goes. Without a touch
// screen neither is hidden here.
void BattleConsumablesClass::HideUnlessChosen(bool isCompact)
{
    if (m_input->IsMobile() && m_options->CompactConsumables() != isCompact)
        View().Disable();
}

void WndBattleConsumables::StepActivate()
{
    VNController::StepActivate();
    HideUnlessChosen(/*isCompact*/ false);
}

void WndBattleConsumablesCompact::StepActivate()
{
    VNController::StepActivate();
    HideUnlessChosen(/*isCompact*/ true);
}

void WndBattleConsumablesCompact::OnStart()
{
    constexpr float width = 360;
    // Slot 0 keeps its place; slots 1 and 2 get a new x and keep their y.
    constexpr std::pair<size_t, float> places[] = {{1, 180}, {2, 310}};
    if (!m_input->IsMobile())
        return;
    KELWidget& bar = *View().GetWidget("Image");
    bar.SetSize({width, bar.Size().y});
    for (auto [slot, x] : places)
        Items().at(slot)->Rect().SetAnchoredPosition({x, Items()[slot]->Rect().AnchoredPosition().y});
}
}
