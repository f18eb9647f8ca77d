/*
 * Lays out the equipment slots of the hangar's lower panel and shows what the selected vehicle has
 * in them. Init builds the groups and slots once; later, UpdateUI only refills m_items, finding
 * each slot's consumable by the id kept as its view's index. Game events refresh the contents, and
 * page changes show, fade out or disable the panel. A click on a slot is passed on as an event,
 * and the battle button opens the matchmaker page. That button keeps pulsing because the end of
 * one animation starts the next.
 */
#include "game/ui/hangar/vehicle/WndEquipment.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/pages/LowerPanels.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/vehicle/ItemEquipment.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndEquipment)

/// View indices in the template.
enum class WndEquipment::Button
{
    Battle = 0,
};

struct WndEquipment::Animation
{
    // Of the window
    static constexpr auto fadeOut = KELAnimationEvent::Cease;
    static constexpr auto fadeIn = KELAnimationEvent::Actuate;
    // Of the battle button
    static constexpr auto brighten = KELAnimationEvent::Custom1;
    static constexpr auto dim = KELAnimationEvent::Custom2;
};

void WndEquipment::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("slotsTotalAreaWidth", m_slotsTotalAreaWidth)("groupSpacingClamp", m_groupSpacingClamp);
    fields("slotSize", m_slotSize)("slotSpacing", m_slotSpacing);
    fields("wideScreenStartY", m_wideScreenStartY)("wideScreenY", m_wideScreenY);
    fields("blocker", m_blocker)("panel", m_panel)("btnBattle", m_btnBattle);
}

// Its slots

void WndEquipment::Init()
{
    FitWideScreen();
    Here().MoveToIndex(std::max(0, KELGUI::GetWindowSiblingIndex(KELWindow::PanelBot) - 1));   // just behind it
    // The slots must exist before UpdateUI, which goes through m_items.
    AddGroups();
    UpdateUI();
}

void WndEquipment::FitWideScreen()
{
    if (!KELGUI::ResolutionParameters()->clampedY)
        return;
    m_panel->View().SetAnimationValue(KELAnimationEvent::Open, KELAnimation::Type::Move, {0, m_wideScreenY, 0, 0});
    m_panel->Rect().SetAnchoredPosition({0, m_wideScreenStartY});
}

int WndEquipment::GroupWidth(ConsumableSlotType type) const
{
    // Types other than Consumables get a width of 0, and AddGroups skips them.
    const int slots = type == ConsumableSlotType::Consumables ? m_maindata->Slots().Count(type) : 0;
    // Three slots of 100 with a spacing of 10 take 300 + 20 = 320.
    return slots == 0 ? 0 : slots * m_slotSize + (slots - 1) * m_slotSpacing;
}

void WndEquipment::AddGroups()
{
    const std::vector<ConsumableSlotType>& types = m_maindata->ConsumableTypes();
    int rest = m_slotsTotalAreaWidth;
    for (ConsumableSlotType type : types)
        rest -= GroupWidth(type);
    // At least 1, so that a single type does not lead to a division by zero.
    const int gaps = std::max(1, int(types.size()) - 1);
    // Groups wider than the area make the rest negative; the limits still hold the gap within its
    // configured range.
    m_groupSpacing = int(Limit(float(rest / gaps), m_groupSpacingClamp.x, m_groupSpacingClamp.y));

    // The left edge of the next group, measured from the panel's middle. With an area of 1000 and
    // a group of 320 it starts at -500, the group's centre is -340, and the next edge is -180 plus
    // the gap.
    int x = -m_slotsTotalAreaWidth / 2;
    for (ConsumableSlotType type : types)
        if (const int width = GroupWidth(type))
        {
            AddGroup(type, x + width / 2);
            // Halving and doubling drops an odd unit, so a width of 321 advances by 320.
            x += width / 2 * 2 + m_groupSpacing;
        }
}

void WndEquipment::AddGroup(ConsumableSlotType type, int centre)
{
    constexpr float height = 106;
    Ref<VNController> group =
        m_panel->AddChild(KELItem::EquipGroup, {}, "group" + NameOf(type), false).As<VNController>();
    // Taken before the group is added, so the first one gets 0.
    group->View().SetIndex(int(m_groups.size()));
    group->SetPosition({float(centre), 0, 0});
    m_groups.push_back(group);
    group->View().SetWidget("Text", "UI_" + NameOf(type));

    const int slots = m_maindata->Slots().Count(type);
    // One spacing more at either end than GroupWidth counts: three slots of 100 with a spacing of
    // 10 give 300 + 40 = 340.
    group->Rect().SetSizeDelta({float(slots * m_slotSize + (slots + 1) * m_slotSpacing), height});
    for (int i = 0; i < slots; ++i)
        AddSlot(*group, type, i);
}

void WndEquipment::AddSlot(VNController& group, ConsumableSlotType type, int number)
{
    constexpr int tutorialSlot = 1;
    Ref<ItemEquipment> slot = group.AddChild(KELItem::Equipment).As<ItemEquipment>();
    // The slot's id serves as the view's index: UpdateUI finds the contents by it, and
    // OnChildClick sends it with the event.
    slot->View().SetIndex(m_maindata->Slots().IdOf(type, number));
    if (number == 0)
        slot->SetTutorialID(tutorialSlot);
    // Centres the row on the group. With three slots 110 apart the middle is 1 and they stand at
    // -110, 0 and 110; with two it is 0.5 and they stand at -55 and 55.
    const float middle = float(m_maindata->Slots().Count(type) - 1) / 2;
    slot->Here().SetLocalPosition({(float(number) - middle) * float(m_slotSize + m_slotSpacing), 0, 0});
    slot->Rect().SetSizeDelta({float(m_slotSize), float(m_slotSize)});
    m_items.push_back(slot);
}

void WndEquipment::UpdateUI()
{
    for (const Ref<ItemEquipment>& slot : m_items)
        slot->Setup({GetForSlot(slot->View().Index())});
}

Ref<IUIConsumable> WndEquipment::GetForSlot(int slot) const
{
    Ref<IUIUnit> vehicle = m_maindata->SelectedHangarUnit().As<IUIUnit>();
    // Without a selected vehicle each slot receives null and shows itself empty.
    if (!vehicle)
        return {};
    // The hidden consumable is passed over, so another one with the same slot id can still be
    // found.
    for (const Ref<IUIConsumable>& installed : vehicle->Consumables())
        if (installed->ID() != ItemEquipment::hiddenConsumable && installed->SlotID() == slot)
            return installed;
    return {};
}

// Events

void WndEquipment::KELEventHandler(KELEvent event, KELParams& param)
{
    constexpr float bankCloses = 0.6f;   // s
    switch (event)
    {
    case KELEvent::Page:
        return OnPage(param.Get<VNPage>());
    case KELEvent::UnitHangarSelected:
    case KELEvent::BalanceChanged:
    case KELEvent::ConsumableBought:
    case KELEvent::ConsumableDeath:
        return UpdateUI();
    case KELEvent::BankSpecialTransition:
        // The number is a position in m_items, not a slot's id. It is checked when the delay is
        // over, and a negative one becomes a huge size_t that fails the check as well.
        return DelayedFunction(bankCloses, [this, slot = size_t(param.Int())] {
            if (slot < m_items.size())
                m_items[slot]->View().Click();
        });
    default:
        return;
    }
}

void WndEquipment::OnPage(VNPage page)
{
    // The crew page is treated like a shop page, whatever LowerPanelsOn would say.
    const LowerPanels panels = page == VNPage::Crew ? LowerPanels::Shop : LowerPanelsOn(page);
    if (panels == LowerPanels::Hidden)
        View().Disable();
    else if (panels == LowerPanels::Shop)
        View().PlayAnimation(Animation::fadeOut);
    else if (panels == LowerPanels::Shown)
    {
        View().Enable();
        View().PlayAnimation(Animation::fadeIn);
        // Contents are refilled and old selections dropped each time the panel is shown.
        UpdateUI();
        for (const Ref<ItemEquipment>& slot : m_items)
            slot->View().Deselect();
    }
    m_blocker->View().Perform(page == VNPage::Hangar ? KELViewEvent::Enable : KELViewEvent::Disable);
}

void WndEquipment::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Equipment)
        KELGUI::Event(KELEvent::EquipmentSlotSelected, {e.Index()});
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Battle)
        NIMBOManager::Layout(VNPage::MatchMaker);
}

/// The battle button pulses from the moment it has appeared, as long as it is enabled.
void WndEquipment::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller == this && event == Animation::fadeOut)
        Here().SetActive(false);
    // A disabled battle button stops the pulse here; the end of its Enable animation starts it
    // again.
    if (&controller != &*m_btnBattle || !m_btnBattle->View().IsEnabled())
        return;
    // Brighten and dim follow each other in turn, while Open and Enable only lead into the loop.
    if (event == Animation::brighten)
        controller.View().PlayAnimation(Animation::dim);
    else if (event == Animation::dim || event == KELAnimationEvent::Open || event == KELAnimationEvent::Enable)
        controller.View().PlayAnimation(Animation::brighten);
}
}
