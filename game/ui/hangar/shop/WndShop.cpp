/*
 * Coordinates the shop's category tabs, the row of slots and the auto-refill toggle. The index
 * m_currentTab decides the category: TabClicked stores it, opens or closes the parts that category
 * uses, and has UpdateUI resize the row and then fill it. What a slot contains is read from m_ui
 * by slot ID each time it is needed. Events from elsewhere reach OnGoodsChosen and OnSlotsChanged,
 * which move the selection and report the new position through events of their own. Init ends up
 * in TabClicked through AddTabs, so a category is set from the start.
 */
#include "game/ui/hangar/shop/WndShop.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/vehicle/ItemEquipment.h"
#include "game/ui/hangar/vehicle/modules/PanelModuleInfo.h"
#include "game/ui/hangar/vehicle/parameters/PanelParameters.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndShop)

namespace
{
/// What the tab of a category shows.
struct TabParts
{
    // The module info panel and the parameters panel, which open and close together.
    bool panels = true;
    // Where this is false, UpdateUI also shrinks the row to no slots.
    bool slotRow = true;
    // Only permits the toggle; it is shown when at least one slot is filled as well.
    bool refillToggle = false;
};

// The table names only what differs from the defaults, so body kits keep their panels but lose the
// slot row. A category that is not listed gets panels and slots but no toggle.
TabParts PartsOf(ConsumableSlotType category)
{
    static const std::map<ConsumableSlotType, TabParts> special = {
        {ConsumableSlotType::Ammunition, {.panels = false, .slotRow = false}},
        {ConsumableSlotType::Consumables, {.refillToggle = true}},
        {ConsumableSlotType::BodyKits, {.slotRow = false}},
        {ConsumableSlotType::Camouflages, {.slotRow = false}},
        {ConsumableSlotType::Upgrade, {.slotRow = false}},
    };
    return special.contains(category) ? special.at(category) : TabParts();
}

// ResizeRow sets the delay and target of a slot's slide under this event and then plays it, so the
// three calls must use the same one.
constexpr KELAnimationEvent slotSlides = KELAnimationEvent::Custom1;
// Distance between the centres of neighbouring slots.
constexpr float slotPitch = 114;

// Centres the row on 0. Three slots stand at -114, 0 and 114; four stand at -171, -57, 57 and 171.
float SlotX(int position, int count) { return (float(position) - float(count - 1) / 2) * slotPitch; }

void SetOpen(KELController& part, bool open) { part.View().Perform(open ? KELViewEvent::Open : KELViewEvent::Close); }
}

void WndShop::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("title", m_title)("slotsParent", m_slotsParent)("toggle", m_toggle)("globalDelaySlot", m_globalDelaySlot);
    fields("panelModuleInfo", m_panelModuleInfo)("panelParameters", m_panelParameters)("slotTemplate", m_slotTemplate);
}

// Before the first tab is chosen the index is -1, which becomes a huge size_t, and at() throws.
ConsumableSlotType WndShop::Category() const { return m_maindata->ConsumableTypes().at(size_t(m_currentTab)); }

void WndShop::Init()
{
    m_panelModuleInfo->EnableEvents(true);
    m_panelParameters->EnableEvents(true);
    KELGUI::SetWindowSiblingIndex(KELWindow::Shop, KELGUI::GetWindowSiblingIndex(KELWindow::PanelBot) - 1);
    AddTabs();
    if (m_profile->HangarTutorialCompleted())
        return;
    // The order matters: the layout has to place the new tabs once before it is switched off,
    // since nothing arranges them afterwards.
    m_title->Rect().UpdateNow();   // the tutorial points at tabs that must not move
    m_title->Here().Get<LayoutGroup>()->SwitchOn(false);
}

// Makes the tabs in list order, so that a tab's view index is also its index in ConsumableTypes.
// The first tab is chosen if the wanted category is not in the list.
void WndShop::AddTabs()
{
    constexpr int firstTabTutorialStep = 4;
    const std::vector<ConsumableSlotType>& categories = m_maindata->ConsumableTypes();
    const bool isFromSlot = m_ui->CurrentSlotID() != none;   // else by the upgrades button
    const auto wanted =
        std::ranges::find(categories, isFromSlot ? m_ui->CurrentSlotType() : ConsumableSlotType::Upgrade);
    const int start = wanted == categories.end() ? 0 : int(wanted - categories.begin());
    for (int index = 0; index < int(categories.size()); ++index)
    {
        Ref<VNController> tab = m_title->AddChild(KELItem::Tab).As<VNController>();
        const std::string name = NameOf(categories[size_t(index)]);
        tab->View().SetIndex(index);
        tab->View().SetSelectedOnStart(index == start);
        tab->View().SetWidget("Icon", NIMBOTools::LoadSprite("Shop_" + name));
        tab->View().SetWidget("Text", "UI_" + name);
        if (index == 0)
            tab->SetTutorialID(firstTabTutorialStep);
    }
    // Has to wait until all tabs exist, because their number decides the width of each.
    FitTabs();
    // The loop only marks the tab as selected; this call shows its parts and sends the first
    // ShopTab event.
    TabClicked(start);
}

void WndShop::FitTabs()
{
    const Ref<RowLayout> row = m_title->Here().Get<RowLayout>();
    if (!row->SwitchedOn())   // during the tutorial
        return;
    const std::vector<Ref<SceneObject>> tabs = m_title->Here().Children();
    const float gap = row->Spacing();
    // There is one gap fewer than there are tabs, so one gap is added to the width before dividing
    // and taken off each share. With a width of 590, a gap of 10 and 6 tabs, a share is 600 / 6 -
    // 10 = 90, and 6 * 90 + 5 * 10 fills the 590 again.
    const float share = (m_title->Rect().Width() + gap) / float(tabs.size()) - gap;
    for (const Ref<SceneObject>& tab : tabs)
        LayoutRect::Of(*tab).SetSizeAlong(0, share);
}

void WndShop::TabClicked(int index)
{
    // The index is replaced first because Category reads it in the lines below. The old value
    // tells whether any tab was open before.
    const bool isFirst = std::exchange(m_currentTab, index) == none;
    const TabParts parts = PartsOf(Category());
    SetOpen(*m_panelModuleInfo, parts.panels);
    SetOpen(*m_panelParameters, parts.panels);
    SetOpen(*m_slotsParent, parts.slotRow);
    UpdateUI();
    // Sent last, so that handlers find the row already changed to the new category.
    KELGUI::Event(KELEvent::ShopTab, {Category(), isFirst});
}

void WndShop::KELEventHandler(KELEvent event, KELParams&)
{
    switch (event)
    {
    case KELEvent::BottomItemClicked:
        return OnGoodsChosen();
    case KELEvent::ConsumableBought:
    case KELEvent::ConsumableDeath:
        return OnSlotsChanged();
    case KELEvent::UnitHangarSelected:
        return UpdateUI();
    case KELEvent::ResolutionChanged:
        return FitTabs();
    case KELEvent::Page:
    case KELEvent::BackNavigation:
        // Once the page is left, the window stops taking events.
        return EnableEvents(false);
    default:
        return;
    }
}

void WndShop::OnViewClose()
{
    for (KELView* view : {&m_toggle->View(), &m_panelParameters->View(), &m_panelModuleInfo->View()})
        view->Close();
}

void WndShop::OnChildClick(const KELViewEventArgs& e)
{
    // Adding 3 turns these indices into kinds from 0: -3 gives 0 and -1 gives 2. Slots use their
    // IDs as indices, so the sign separates the two sorts of equipment button.
    constexpr int camouflageKinds = 3;   // their buttons have the indices -3 to -1
    if (e.Item() == KELItem::Tab && m_maindata->ConsumableTypes().at(size_t(e.Index())) != m_ui->CurrentSlotType())
        TabClicked(e.Index());
    else if (e.Item() == KELItem::Equipment && e.Index() < 0)
        KELGUI::Event(KELEvent::CamouflageType, {e.Index() + camouflageKinds});
    else if (e.Item() == KELItem::Equipment)
        OnSlotClicked(e.Index());
}

// The row of slots

void WndShop::UpdateUI()
{
    // Resizing comes first, because HandlingBuyConsumable fills only the slots that exist. With an
    // empty row it returns false, which hides the toggle too.
    ResizeRow(PartsOf(Category()).slotRow ? m_maindata->Slots().Count(Category()) : 0);
    EnableToggleInConsumables(HandlingBuyConsumable());
}

// Brings the row to this many slots: surplus ones leave from the right end, the others slide to
// their newly centred places, and new ones are added on the right. If the number stays the same,
// nothing moves.
void WndShop::ResizeRow(int count)
{
    const int before = int(m_slots.size());
    for (; int(m_slots.size()) > count; m_slots.pop_back())
    {
        KELView& leaving = m_slots.back()->View();
        // This is the distance by which the remaining slots shift, so that leaving ones keep pace.
        // From 5 slots to 3 it is 2 * 114 / 2 = 114, while slot 0 goes from -228 to -114. The
        // count is taken before the loop, so each leaving slot gets the same value.
        leaving.SetAnimationValue(
            KELAnimationEvent::Kill, KELAnimationType::Move, {float(before - count) * slotPitch / 2, 0, 0, 0});
        leaving.Kill();
    }
    for (int position = 0; position < count && count != before; ++position)
    {
        if (position >= before)
        {
            m_slots.push_back(m_slotsParent->AddChild(m_slotTemplate).As<ItemEquipment>());
            // A new slot starts invisible and half a pitch to the right of its place, and slides
            // left into it.
            m_slots.back()->SetAlpha(0);
            m_slots.back()->SetPosition({SlotX(position, count) + slotPitch / 2, 0, 0});
        }
        KELView& slot = m_slots[size_t(position)]->View();
        // Only a row that was empty waits. Otherwise the delay is set back to 0, since a slot may
        // still have the one from its first appearance.
        slot.SetAnimationGlobalDelay(slotSlides, before == 0 ? m_globalDelaySlot : 0);
        slot.SetAnimationValue(slotSlides, KELAnimationType::Move, {SlotX(position, count), 0, 0, 0});
        slot.PlayAnimation(slotSlides);
    }
}

/// Shows what the vehicle carries in each slot. Returns whether any slot holds something.
bool WndShop::HandlingBuyConsumable()
{
    bool isAnyFilled = false;
    for (int position = 0; position < int(m_slots.size()); ++position)
    {
        const int slotID = m_maindata->Slots().IdOf(Category(), position);
        // Slots are reused when the tab changes, so their IDs are renewed each time. The searches
        // below and the click handler find a slot's content through this index.
        m_slots[size_t(position)]->View().SetIndex(slotID);
        m_slots[size_t(position)]->Setup({ItemIn(slotID)});
        isAnyFilled |= AmmunationInTank(slotID);
    }
    return isAnyFilled;
}

bool WndShop::AmmunationInTank(int slotID) const { return bool(ItemIn(slotID)); }

Ref<IUIConsumable> WndShop::ItemIn(int slotID) const { return m_ui->GetSlotConsumable(slotID); }

// Turns a slot ID into a position in the row, or nothing if the open tab has no such slot.
std::optional<int> WndShop::SelectingSlot(int slotID) const
{
    auto found = std::ranges::find_if(m_slots, [=](const auto& slot) { return slot->View().Index() == slotID; });
    return found == m_slots.end() ? std::nullopt : std::optional(int(found - m_slots.begin()));
}

// Finds the leftmost empty slot, or nothing if all are filled.
std::optional<int> WndShop::SelectingClearSlot() const
{
    auto found =
        std::ranges::find_if(m_slots, [this](const auto& slot) { return !AmmunationInTank(slot->View().Index()); });
    return found == m_slots.end() ? std::nullopt : std::optional(int(found - m_slots.begin()));
}

/// The slot that holds the goods already, that was chosen last, or that is free. The slot chosen last may belong to
/// another tab.
int WndShop::PositionForChosenGoods() const
{
    // On the first choice this is skipped, so the goods go to the slot from which the shop was
    // opened, if this tab has it.
    const Ref<IUIConsumable> owned = m_firstOpen ? m_ui->CurrentUnitConsumable() : nullptr;
    return SelectingSlot(owned ? owned->SlotID() : m_ui->CurrentSlotID()).value_or(SelectingClearSlot().value_or(0));
}

void WndShop::OnGoodsChosen()
{
    if (m_ui->CurrentSlotType() == ConsumableSlotType::Ammunition ||
        m_ui->CurrentSlotType() == ConsumableSlotType::Upgrade)
        return;
    // Categories without a row, such as camouflages, report position 0.
    m_currentSlot = m_slots.empty() ? 0 : PositionForChosenGoods();
    if (!m_slots.empty())
        m_slots[size_t(m_currentSlot)]->View().Select();
    // Set only after the position has been worked out, because PositionForChosenGoods reads it.
    m_firstOpen = true;
    KELGUI::Event(KELEvent::ShopSlotForced, {Category(), m_currentSlot});
}

/// When an empty slot has been filled, the selection moves on to the next empty one.
void WndShop::OnSlotsChanged()
{
    // Compares what each slot was last given with what the vehicle carries now. This must happen
    // before the next statement refreshes the slots, or no difference would be left to find.
    const bool wasFilled = std::ranges::any_of(
        m_slots, [this](const auto& slot) { return !slot->Item() && ItemIn(slot->View().Index()); });
    EnableToggleInConsumables(HandlingBuyConsumable());
    if (!wasFilled)
        return;
    // The search starts from the left: if slots 1 and 3 of four are empty and 3 gets filled, the
    // selection goes to 1. With no empty slot left it stays where it is.
    m_currentSlot = SelectingClearSlot().value_or(m_currentSlot);
    // The cast also rules out -1, the value before any slot was chosen.
    if (size_t(m_currentSlot) < m_slots.size())
        m_slots[size_t(m_currentSlot)]->View().Select();
    KELGUI::Event(KELEvent::ShopSlotClicked, {Category(), m_currentSlot});
    KELGUI::Event(KELEvent::ShopSlotForced, {Category(), m_currentSlot});
}

void WndShop::OnSlotClicked(int slotID)
{
    // The click brings a slot ID, while the events carry a position. An ID that is not in the row
    // keeps the old position.
    m_currentSlot = SelectingSlot(slotID).value_or(m_currentSlot);
    KELGUI::Event(KELEvent::ShopSlotClicked, {Category(), m_currentSlot});
}

// Auto-refill

void WndShop::EnableToggleInConsumables(bool isAnySlotFilled)
{
    m_toggle->Here().SetActive(isAnySlotFilled && PartsOf(Category()).refillToggle);
    // A hidden toggle may be out of date; it is matched when it is next shown.
    if (m_toggle->Here().IsActive())
        SelectedToggle();
}

/// Matches the toggle to the vehicle, without its animation.
void WndShop::SelectedToggle()
{
    const auto choices = m_ui->CurrentUnit()->GetAutoBuy(ConsumableSlotType::Consumables);
    // The first consumables slot speaks for the whole row, and a vehicle without stored choices
    // counts as off.
    const bool isOn = choices && choices->Get(m_maindata->Slots().IdOf(ConsumableSlotType::Consumables, 0));
    if (isOn == m_toggle->View().IsSelected())
        return;
    // Perform can lead to OnChildSelect, which would write the value back to the vehicle as if the
    // player had switched it. The flag prevents that and must be cleared right afterwards.
    m_isMirroring = true;
    m_toggle->View().SetAnimationTime(isOn ? KELAnimationEvent::Select : KELAnimationEvent::Deselect, 0);
    m_toggle->View().Perform(isOn ? KELViewEvent::Select : KELViewEvent::Deselect, *KELParams::New({true}));
    m_isMirroring = false;
}

void WndShop::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    constexpr float switchTime = 0.2f;   // s
    // SelectedToggle sets the animation time to 0 for its own change. Once that has finished, the
    // normal time is put back, so that a click by the player is animated.
    if (&controller == &*m_toggle && (event == KELAnimationEvent::Select || event == KELAnimationEvent::Deselect))
        m_toggle->View().SetAnimationTime(event, switchTime);
}

void WndShop::OnChildSelect(const KELViewEventArgs& e, bool selected)
{
    if (e.Item() != KELItem::Toggle)
        return;
    // A change is also ignored while the UI's current slot type differs from the open tab's
    // category, so the setting is not stored for the wrong one.
    const bool isByCode = m_isMirroring || m_ui->CurrentSlotType() != Category();
    KELDebug::Log(KELDebug::Source::Temp, "TOGGLE CLICK; программный клик {0}", isByCode);
    if (!isByCode)
        m_ui->CurrentUnit()->SetAutoBuy(Category(), selected, e.Index());
}
}
