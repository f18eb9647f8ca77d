/*
 * Fills the hangar's bottom strip with cards for vehicles, consumables or modules, depending on
 * m_mode, and handles what the player does with them. UpdateItems rebuilds m_content and then fits
 * m_items to it, so that one index addresses both lists, and ends by clicking the wanted card.
 * Clicks arrive in OnChildClick, go out as events and scroll the strip, while gamepad focus only
 * scrolls. OnScroll switches cards on and off by comparing the scroll position with the range last
 * stored in m_leftVisibleItem and m_rightVisibleItem.
 */
#include "engine/base/Format.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SortConsumables.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/BattleSlotsMode.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/UIUnitSlot.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "game/ui/hangar/vehicle/ItemBottom.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int tutorialItem = 2;   // the first card is a step of the tutorial
constexpr int freePlaceCount = -1;   // UIUnitSlot::Count of a place for a vehicle
constexpr int buyPlaceCount = 0;
constexpr float scrollSeconds = 0.3f;
}

// What is listed

void WndPanelBot::UpdateItems()
{
    if (m_mode == ConsumableSlotType::None)
        m_content = Vehicles();
    else if (m_mode != ConsumableSlotType::Upgrade)
        m_content = Consumables();
    else
    {
        std::vector<Ref<IUIModule>> modules = m_ui->UnitModules();
        m_content.assign(modules.begin(), modules.end());
    }

    while (m_items.size() > m_content.size())
    {
        Ref<VNController> surplus = m_items.back();
        m_items.pop_back();
        surplus->View().Kill();
    }
    // Existing cards are refilled in place and keep their index, position and subscription; only
    // the shortfall is added.
    for (int i = 0; i < int(m_content.size()); ++i)
        if (i < int(m_items.size()))
            SetItem(i, m_content[size_t(i)]);
        else
            AddItem(m_content[size_t(i)]);
    // There is one gap fewer than there are cards, and a margin at both ends: 10 cards of 180 with
    // spacing 20 and margin 15 give 2000 - 20 + 30 = 2010.
    m_grid->SetSizeAlong(0, float(int(m_items.size()) * (m_itemSize + m_spacing) - m_spacing + 2 * m_margin));
    Canvas::UpdateAll();
    UpdateVisibleItems(WantedItem());
}

// ClickPlace relies on this order: bought vehicles, then free places, and last the card that sells
// a slot, present only below the maximum.
std::vector<Ref<IUIItemBottom>> WndPanelBot::Vehicles() const
{
    std::vector<Ref<IUIItemBottom>> list;
    for (const Ref<IUIUnit>& unit : m_ui->Units())
        if (unit->Status() == Status::Bought)
            list.push_back(unit);
    if (!m_enableSlots)
        return list;
    for (int i = 0; i < m_profile->EmptySlots(); ++i)
        list.push_back(New<UIUnitSlot>("UI_BuyTank", freePlaceCount));
    if (!m_profile->HasMaxSlots())
        list.push_back(
            New<UIUnitSlot>(m_profile->HangarSlotPrice()->AmountWhole() < 0 ? "" : "UI_BuySlot", buyPlaceCount));
    return list;
}

std::vector<Ref<IUIItemBottom>> WndPanelBot::Consumables()
{
    Ref<IUIUnit> unit = m_ui->CurrentUnit();
    std::vector<Ref<IUIConsumable>> list = m_ui->Consumables();
    std::erase_if(list, [&](const Ref<IUIConsumable>& consumable) {
        const auto& units = consumable->Units();
        const bool isForAll = units.empty();
        return consumable->SlotType() != m_mode || (!isForAll && !std::ranges::count(units, unit->Unit()));
    });
    if (m_mode == ConsumableSlotType::BodyKits || m_mode == ConsumableSlotType::Camouflages)
        Sort(list, *unit);
    // With no pick yet (-1), the first listed entry that the unit does not carry becomes the
    // shop's consumable: of 4, 7 and 9 with 4 carried, that is 7. If all are carried it stays -1
    // and WantedItem falls back to card 0.
    for (const Ref<IUIConsumable>& consumable : list)
        if (m_ui->ShopConsumableID() == -1 && !m_ui->UnitConsumablesContains(consumable->ID()))
            m_ui->SetShopConsumableID(consumable->ID());
    return {list.begin(), list.end()};
}

void WndPanelBot::SetItem(int index, const Ref<IUIItem>& item)
{
    m_items[size_t(index)]->Set(*KELParams::New({item, m_mode}));
}

void WndPanelBot::AddItem(const Ref<IUIItemBottom>& item)
{
    const int index = int(m_items.size());
    Ref<VNController> card = m_scrollRect->AddChild(KELItem::Bottom, m_grid->Here()).As<VNController>();
    card->View().SetIndex(index);
    // No layout places the cards: it would close the gaps of those that are deactivated out of view.
    card->Rect().SetAnchoredPosition({float(m_margin + index * (m_itemSize + m_spacing)), 0});
    if (index > VisibleCount())   // only the first cards appear one after another
        card->View().SetAnimationIBDDelay(KELAnimationEvent::Open, 0);
    // The card must be in the list before SetItem runs, which finds it by index.
    m_items.push_back(card);
    if (index == 0)
        card->SetTutorialID(tutorialItem);
    SetItem(index, item);
    // Subscribed once, when the card is made; refilling a card through SetItem adds no second
    // handler.
    card->OnJoySelect().Add(Bind<&WndPanelBot::OnItemSelect>(this));
}

// Returns the first match, or 0 if there is none, so callers cannot tell a missing ID from the
// first card. On an empty strip even 0 is out of range.
int WndPanelBot::FindItem(int id) const
{
    for (int i = 0; i < int(m_content.size()); ++i)
        if (m_content[size_t(i)]->ID() == id)
            return i;
    return 0;
}

int WndPanelBot::WantedItem() const
{
    if (m_mode != ConsumableSlotType::None)
        return m_ui->ShopConsumableID() == -1 ? 0 : FindItem(m_ui->ShopConsumableID());
    Ref<IUIUnit> current = m_ui->CurrentUnit();
    return current ? FindItem(current->ID()) : 0;
}

// Cards outside the view are deactivated, which keeps the shop's long lists fast.

void WndPanelBot::UpdateVisibleItems(int autoSelect)
{
    // All cards are switched on first, because a reused one may still be off from earlier
    // scrolling.
    for (const Ref<VNController>& item : m_items)
        item->Here().SetActive(true);
    if (HasItem(autoSelect))
        m_items[size_t(autoSelect)]->View().Click();
    if (m_mode == ConsumableSlotType::None)
        return;
    m_leftVisibleItem = LeftVisible();
    m_rightVisibleItem = m_leftVisibleItem + VisibleCount();
}

// Gives the first card to keep on. The grid's x falls as the strip scrolls, and cards stay on for
// another 500 units past the left edge: with a step of 200 and x at -1500 the result is 1000 / 200
// = 5.
int WndPanelBot::LeftVisible() const
{
    constexpr float margin = 500;
    return int(std::max(0.f, -(m_grid->AnchoredPosition().x + margin) / float(m_spacing + m_itemSize)));
}

int WndPanelBot::VisibleCount() const
{
    // Also makes up for the cards that LeftVisible keeps beyond the left edge. A width of 1920 and
    // a step of 200 give 9 + 3 = 12.
    constexpr int beyondEdges = 3;
    return KELGUI::ResolutionParameters()->ActiveWidth() / (m_spacing + m_itemSize) + beyondEdges;
}

void WndPanelBot::SetVisible(int index, bool visible)
{
    if (!HasItem(index))
        return;
    m_items[size_t(index)]->Here().SetActive(visible);
    if (NIMBOManager::IsGamepad() && m_items[size_t(index)]->Selectable())
        m_items[size_t(index)]->Selectable()->SetInteractable(visible);
}

void WndPanelBot::OnScroll(Vec2)
{
    const int left = LeftVisible();
    // Each step hides a card on the left and shows one on the right: moving from 0 to 2 with right
    // at 12 hides 0 and 1 and shows 13 and 14. On a jump wider than the range, a card shown early
    // is hidden again once i reaches it.
    for (int i = m_leftVisibleItem; i < left; ++i)
    {
        SetVisible(i, false);
        SetVisible(i - m_leftVisibleItem + m_rightVisibleItem + 1, true);
    }
    for (int i = m_leftVisibleItem; i > left; --i)
    {
        SetVisible(i - 1, true);
        SetVisible(i - m_leftVisibleItem + m_rightVisibleItem, false);
    }
    if (left == m_leftVisibleItem)
        return;
    m_leftVisibleItem = left;
    m_rightVisibleItem = left + VisibleCount();
}

float WndPanelBot::ScrollTo(int target)
{
    constexpr int width = 1920;
    const int count = int(m_items.size());
    const int step = m_spacing + m_itemSize;
    const int half = width / step / 2;
    const float centre = float(width) / float(step) * 0.5f;
    const float pivot = m_items.empty() ? 0 : m_items[0]->Rect().Pivot().x;

    // The position runs from 0 at the start to 1 at the end. With cards of 180, spacing 20, 20
    // cards and pivot 0, half is 4 and centre 4.8: targets up to 4 give 0, those from 16 give 1,
    // and 10 gives 5.7 / 10.4, about 0.55.
    float position = 0;
    // The last case is reached only with at least 2 * half + 2 cards, which is more than 2 *
    // centre, so its divisor stays positive.
    if (target >= count - half)
        position = 1;
    else if (target > half)
        position = ((float(target) - float(count) * 0.5f) * float(m_spacing) / float(m_itemSize) + (0.5f - pivot) +
                       float(target) - centre) /
            (float(count) - 2 * centre);

    Ref<ScrollView> scroll = m_scrollRect->Here().Get<ScrollView>();
    // A running tween would go on pulling towards its old target, so it ends even when no new one
    // starts.
    if (m_scrolling)
        m_scrolling->Kill();
    if (scroll && scroll->Position().x != position)
        m_scrolling = Tween::To<float>([scroll] { return scroll->Position().x; },
            [scroll](float x) {
                scroll->SetPosition({x, scroll->Position().y});
            },
            Limit01(position), scrollSeconds);
    return position;
}

void WndPanelBot::OnItemSelect(VNController& item)
{
    m_currentItem = Ref<VNController>(item).As<ItemBottom>();
    ScrollTo(item.View().Index());
}

// Clicks

void WndPanelBot::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
        ClickButton(e.IndexAs<Button>());
    else if (e.Item() == KELItem::Bottom && HasItem(e.Index()))
        ClickItem(e.Index());
}

void WndPanelBot::ClickButton(Button button)
{
    if (button == Button::Upgrades)
    {
        if (m_moduleUpgradeTime.Minimum())
        {
            m_notificator->View().EnableWidget("Icon", true);
            m_notificator->View().SetWidget("Value", "");
        }
        // Cleared before the shop opens, so that Consumables finds -1 and picks afresh instead of
        // keeping the earlier choice.
        m_ui->SetShopConsumableID(-1);
        m_ui->SetCurrentSlotID(-1);
        NIMBOManager::Layout(VNPage::Shop);
    }
    else if (button == Button::Battle)
        NIMBOManager::Layout(VNPage::MatchMaker);
    else if (button == Button::BattleSlots)
        KELGUI::Event(KELEvent::LayoutRequest, {VNPage::BattleSlots, BattleSlotsMode::AvailableTavro});
}

void WndPanelBot::ClickItem(int index)
{
    m_currentIndex = index;
    // Keeps its own reference, since listeners to the events below may rebuild m_content.
    const Ref<IUIItemBottom> item = m_content[size_t(index)];
    TellChoice(index);
    KELGUI::Event(KELEvent::BottomItemClicked, {index, item});
    if (m_mode == ConsumableSlotType::None)
    {
        if (item.As<IUIUnitSlot>())
            ClickPlace(index);
        else
            ClickVehicle(item->ID());
    }
    if (!HasItem(index))   // a listener has rebuilt the strip
        return;
    m_currentItem = m_items[size_t(index)].As<ItemBottom>();
    ScrollTo(index);
}

void WndPanelBot::TellChoice(int index) const
{
    static const std::map<ConsumableSlotType, KELEvent> events = {
        {ConsumableSlotType::BodyKits, KELEvent::DecalSelected},
        {ConsumableSlotType::Camouflages, KELEvent::CamouflageSelected},
        {ConsumableSlotType::Wheels, KELEvent::WheelsSelected},
        {ConsumableSlotType::VisualModules, KELEvent::VisualModuleSelected},
    };
    if (auto event = events.find(m_mode); event != events.end())
        KELGUI::Event(event->second, {m_content[size_t(index)]->ID()});
    else if (m_mode == ConsumableSlotType::Upgrade)
    {
        // The index fits because UpdateItems filled m_content from the same list in the same
        // order.
        Ref<IUIModule> module = m_ui->UnitModules().at(size_t(index));
        KELGUI::Event(KELEvent::ModuleTypeSelected, {index, module->Type(), module->UIParameters()});
    }
}

/// The last card sells another slot, unless the player has the maximum.
void WndPanelBot::ClickPlace(int index) const
{
    // With 3 vehicles and 2 free places below the maximum, cards 3 and 4 open the tree and card 5
    // buys a slot. At the maximum there is no card 5, and card 4, though last, opens the tree.
    const bool isLast = index == int(m_content.size()) - 1;
    if (isLast && !m_profile->HasMaxSlots())
        KELGUI::Event(KELEvent::BuySlot);
    else
        NIMBOManager::Layout(VNPage::Tree);
}

void WndPanelBot::ClickVehicle(int id)
{
    Ref<IUIUnit> current = m_ui->CurrentUnit();
    // Clicking the vehicle that is already current sends no event, except on the first click, when
    // listeners have yet to be told.
    if (!current || current->ID() != id || m_first)
    {
        m_first = false;
        KELGUI::Event(KELEvent::UnitHangarSelected, {id});
    }
    ShowUpgrades();
    PulseUpgrades();
}

// Chooses the card of the consumable installed in the slot; if the slot is empty, the first card
// that the unit does not already have for this slot type; failing both, card 0.
void WndPanelBot::PickSuitableForCurrentSlot()
{
    KELDebug::Log(KELDebug::Source::Temp, "ПОДБОР РАСХОДКИ ПОД СЛОТ {0}", m_ui->CurrentSlotID());
    if (m_items.empty())
        return;
    int index = 0;
    if (Ref<IUIConsumable> installed = m_ui->GetCurrentSlotConsumable())
    {
        for (int i = 0; i < int(m_content.size()); ++i)
            if (m_content[size_t(i)]->ID() == installed->ID())
                index = i;
    }
    else
    {
        const auto owned = m_ui->GetUnitConsumablesOfType(m_ui->CurrentSlotType());
        auto found = std::ranges::find_if(m_content, [&](const Ref<IUIItemBottom>& item) {
            return std::ranges::none_of(owned, [&](const auto& consumable) { return consumable->ID() == item->ID(); });
        });
        if (found != m_content.end())
            index = int(found - m_content.begin());
    }
    m_items[size_t(index)]->View().Click();   // one that is closed does so when it opens
    KELGUI::Event(KELEvent::BottomItemForced, {index, m_content[size_t(index)]});
}
}
