/*
 * Shows the vehicle's slots of the listed types and sends a press on as the event of that slot's
 * key, so the shells are not switched here. A battle unit found in Init or announced by
 * UnitBattleCreated goes through Initialize, which changes the listening and rebuilds the row in
 * Refresh. After that, UpdateUI only refills the slots that exist. StopListening ends the
 * listening when the unit or the window is destroyed.
 */
#include "game/ui/battle/controls/WndBattleAmmunition.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleAmmunition)

namespace
{
ButtonKey KeyOf(int slot) { return slot == 0 ? ButtonKey::Slot_1 : ButtonKey::Slot_2; }
}

void WndBattleAmmunition::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    // The slot types come from here; with an empty list Refresh makes no slots.
    m_groups.Fields(fields);
    fields("slotsTotalAreaWidth", m_slotsTotalAreaWidth)("groupSpacingClamp", m_groupSpacingClamp);
    fields("panel", m_panel)("panelPos", m_panelPos);
}

void WndBattleAmmunition::Init()
{
    PlacePanel();
    // The player's unit may not exist yet; then the row stays empty until UnitBattleCreated.
    if (Ref<IUnitBehaviour> unit = m_battleController->GetUnitByPlayerID(m_maindata->PlayerListInfo().MyPlayer()->ID()))
        Initialize(unit);
}

void WndBattleAmmunition::StepDestroy()
{
    VNController::StepDestroy();
    StopListening();
}

void WndBattleAmmunition::PlacePanel()
{
    constexpr float besideCompactBar = -60, besideFullBar = 100;
    if (!m_input->IsMobile())
        return;
    LayoutRect& panel = LayoutRect::Of(*m_panel);
    panel.SetAnchors(m_panelPos, m_panelPos);
    panel.SetAnchoredPosition(
        {m_options->CompactConsumables() ? besideCompactBar : besideFullBar, panel.AnchoredPosition().y});
}

void WndBattleAmmunition::Initialize(const Ref<IUnitBehaviour>& unit)
{
    ListenInstead(m_currentBattleUnit, unit);
    ListenInstead(m_currentHangarUnit, m_ui->CurrentUnit());
    Refresh();
}

void WndBattleAmmunition::StopListening()
{
    ListenInstead(m_currentBattleUnit, {});
    ListenInstead(m_currentHangarUnit, {});
}

void WndBattleAmmunition::Refresh()
{
    constexpr float groupHeight = 32;
    m_groups.Clear();
    // The row begins at the left edge, as positions count from the middle. In a width of 700, a
    // group of two slots of 80 with a gap of 10 is 170 wide, and its centre lies at -350 + 85 =
    // -265.
    int left = -m_slotsTotalAreaWidth / 2;
    for (ConsumableSlotType type : m_groups.Types())
    {
        const int halfWidth = m_groups.Width(m_maindata->Slots().Count(type)) / 2;
        KELController& group = m_groups.AddGroup(*this, *m_panel, type, *m_maindata, 0);
        group.Rect().SetAnchoredPosition({float(left + halfWidth), groupHeight});
        group.View().SetIsRadioGroup(true);
        left += 2 * halfWidth + GroupSpacing();
    }
    ShowKeys();
    UpdateUI();
}

void WndBattleAmmunition::ShowKeys()
{
    for (int slot = 0; slot < int(Slots().size()); ++slot)
        Slots()[slot].item->View().SetWidget("TextButton", SignOf(KeyOf(slot)));
}

// Shares the width that the groups leave over among the gaps. Two groups of 170 leave 360 of 700;
// a single gap would get 360 and is limited to the most, 100. When the groups are too wide, the
// result is negative and becomes the least, 25, so the row then runs past the area.
int WndBattleAmmunition::GroupSpacing() const
{
    int freeWidth = m_slotsTotalAreaWidth;
    for (ConsumableSlotType type : m_groups.Types())
        freeWidth -= m_groups.Width(m_maindata->Slots().Count(type));
    // The size is cast before the subtraction, since an unsigned 0 would wrap; at least 1 keeps
    // the division defined.
    const int gaps = std::max(int(m_maindata->ConsumableTypes().size()) - 1, 1);
    return Cut(Limit(float(freeWidth / gaps), m_groupSpacingClamp.x, m_groupSpacingClamp.y));
}

void WndBattleAmmunition::UpdateUI()
{
    for (int slot = 0; slot < int(Slots().size()); ++slot)
        Slots()[slot].item->Setup({GetForSlot(slot)});
}

// Without a current unit every slot gets null, and the slots are set up as empty.
Ref<IUIConsumable> WndBattleAmmunition::GetForSlot(int slot) const
{
    Ref<IUnitBehaviour> unit = m_battleController->CurrentUnit();
    if (!unit)
        Log::Error("[WndBattleAmmunition] Unit == NULL", this);
    return unit && slot < int(Slots().size()) ? InstalledInSlot(unit->InstalledBattleConsumables(), Slots()[slot].id)
                                              : nullptr;
}

void WndBattleAmmunition::Reaction(Message message, Params& parameters)
{
    // The slots stay on the screen; only the listening ends, until a new unit of the player is
    // announced.
    if (message == Message::UnitBattleDestroyed && PickByValue<IUnitBehaviour>(parameters) == m_currentBattleUnit)
        StopListening();
    else if (message == Message::ConsumableUsed && !PickByValue<bool>(parameters))   // not by a bot
        UpdateUI();
}

void WndBattleAmmunition::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitBattleCreated && param.Get<IUnitBehaviour>()->IsMine())
        Initialize(param.Get<IUnitBehaviour>());
    else if (event == KELEvent::SettingsChanged)
        PlacePanel();
    else if (event == KELEvent::InputTypeChanged)
        ShowKeys();
}

void WndBattleAmmunition::OnChildMouseDown(const KELViewEventArgs& e)
{
    // The index runs on across the groups, so it gives the same key here as in ShowKeys.
    if (e.Item() == KELItem::EquipmentBattle)
        KELGUI::Event(KELEvent::Button, {ButtonMode::Down, KeyOf(e.Index())});
}
}
