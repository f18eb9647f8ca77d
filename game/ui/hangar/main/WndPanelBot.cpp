/*
 * Fills the strip of cards from m_content and turns clicks on them into events, pages and the
 * choice of a vehicle. SetMode picks what is listed; UpdateItems rebuilds m_content, matches card
 * i to entry i and then clicks the card chosen last, so a rebuild ends on the same path as a click
 * by the player. Events raised during a click can make a listener rebuild the strip, so the click
 * methods copy what they need beforehand. OnPage shows, disables or resizes the panel as pages
 * change.
 */
#include "game/ui/hangar/main/WndPanelBot.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/BattleSlotsMode.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIUnitSlot.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/LowerPanels.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/main/CardStrip.h"
#include "game/ui/hangar/main/UpgradesButton.h"
#include "game/ui/hangar/vehicle/ItemBottom.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndPanelBot)

void WndPanelBot::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("strip", m_strip)("scrollBar", m_scrollBar)("btnUpgrades", m_btnUpgrades)("btnBattle", m_btnBattle);
    fields("scroll", m_scroll)("showPopupAt", m_showPopupAt);
    // Registered by name for the template; nothing in this class calls OnScroll itself.
    fields.Operation("OnScroll", this, &WndPanelBot::OnScroll);
}

void WndPanelBot::Init()
{
    // This already clicks the last choice while the strip is unopened; a closed card acts on its
    // click when it opens.
    ShowVehicles();
    m_strip->View().Open();
}

void WndPanelBot::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::Page:
        // Both values are of type VNPage, so the type alone can't tell them apart and they are
        // picked by name.
        return OnPage(
            PickByName<KELEvent::Page, VNPage>(param, "page"), PickByName<KELEvent::Page, VNPage>(param, "previous"));
    case KELEvent::ShopTab:
        return SetMode(param.Get<ConsumableSlotType>());
    case KELEvent::ShopSlotClicked:
        return PickSuitableForCurrentSlot();
    case KELEvent::DataInited:
    case KELEvent::SlotBought:
        return ShowVehicles();
    case KELEvent::PlatformUserPreLoginned:
        m_first = true;   // the same car of another player is a new choice
        return;
    case KELEvent::UnitBought:
        // In the shop, or with the panel disabled, there is nothing to renew: BackToHangar lists
        // the vehicles again on return. UpdateItems, unlike ShowVehicles, keeps m_enableSlots.
        if (m_mode == ConsumableSlotType::None && View().IsEnabled())
            UpdateItems();
        return;
    case KELEvent::ConsumableBought:
    case KELEvent::ConsumableDeath:
        return RefreshConsumables(param.Get<std::vector<Ref<IUIConsumable>>>());
    case KELEvent::ModuleBought:
        // Repeats the event for the card clicked last, without the other steps of ClickItem. The
        // index starts at -1 and may lie beyond a list that has become shorter, hence the test.
        if (HasItem(m_currentIndex))
            KELGUI::Event(KELEvent::BottomItemClicked, {m_currentIndex, m_content[size_t(m_currentIndex)]});
        return;
    case KELEvent::NotificationUpdate:
        if (Ref<INotification> note = param.Get<INotification>())
            UpdateNotification(*note);
        return;
    case KELEvent::BankSpecialTransition:
        // 1 stands for BodyKits, every other number leads to Camouflages.
        return OpenShopForOffer(param.Int() == 1 ? ConsumableSlotType::BodyKits : ConsumableSlotType::Camouflages);
    case KELEvent::ForceSelectItemBottom:
        // The event carries both a type and an index. The index is checked against m_content,
        // which has as many entries as there are cards.
        if (param.Get<ConsumableSlotType>() == ConsumableSlotType::Upgrade && HasItem(param.Int()))
            Items()[size_t(param.Int())]->View().Click();
        return;
    default:
        return;
    }
}

// Pages

void WndPanelBot::OnPage(VNPage page, VNPage previous)
{
    switch (LowerPanelsOn(page))
    {
    case LowerPanels::Shown:
        return BackToHangar(previous);
    case LowerPanels::Hidden:
        return View().Disable();
    case LowerPanels::Shop:
        // Only the Shop page itself uses the wide panel. Other pages of this group disable the
        // strip but not the whole view. BackToHangar undoes either.
        EnableButtons(false);
        return page == VNPage::Shop ? ChangePanelSize(BottomPanelMode::Full, false) : m_strip->View().Disable();
    case LowerPanels::Unchanged:
        return;
    }
}

/// Follows the bank's offer of paints or decals, unless the player goes elsewhere first. The equipment window can't:
/// the bank has closed it, and it has cards for supplies only.
void WndPanelBot::OpenShopForOffer(ConsumableSlotType type)
{
    constexpr float bankCloses = 0.6f;   // s
    // The slot is looked up now, the page only when the delay is over. The function captures the
    // slot and not this, so it reads no member of the panel.
    DelayedFunction(bankCloses, [slot = m_maindata->Slots().IdOf(type, 0)] {
        if (NIMBOManager::Instance()->Page() == VNPage::Hangar)
            KELGUI::Event(KELEvent::EquipmentSlotSelected, {slot});
    });
}

void WndPanelBot::BackToHangar(VNPage previous)
{
    View().Enable();
    EnableButtons(true);
    // Narrowing is animated only on the way back from the shop; from other pages it happens at
    // once.
    ChangePanelSize(BottomPanelMode::Clamp, previous != VNPage::Shop);
    m_strip->View().Enable();
    // Before the data exists there is nothing to list; DataInited fills the strip later.
    if (m_ui->DataExists())
        ShowVehicles();
}

void WndPanelBot::EnableButtons(bool enable)
{
    // Pointers, since an initializer list can't hold references.
    for (KELView* button : {&m_btnBattle->View(), &m_btnUpgrades->View()})
        button->Perform(enable ? KELViewEvent::Enable : KELViewEvent::Disable);
}

void WndPanelBot::ChangePanelSize(BottomPanelMode mode, bool instant)
{
    constexpr auto widen = KELAnimationEvent::Custom1;
    constexpr auto narrow = KELAnimationEvent::Custom2;
    constexpr auto narrowAtOnce = KELAnimationEvent::Custom3;
    // Stores the new size and compares the old one in a single step, so a size that is already set
    // plays no animation. As m_panelSize starts as Clamp, a first return to the hangar without a
    // visit to the shop changes nothing. For Full, instant has no effect.
    if (std::exchange(m_panelSize, mode) == mode)
        return;
    if (mode == BottomPanelMode::Full)
        View().PlayAnimation(widen);
    else
        View().PlayAnimation(instant ? narrowAtOnce : narrow);
}

// Cards

const std::vector<Ref<VNController>>& WndPanelBot::Items() const { return m_strip->Cards(); }
void WndPanelBot::OnScroll(Vec2) { m_strip->ActivateVisible(); }
float WndPanelBot::ScrollTo(int target) { return m_strip->ScrollTo(target); }

void WndPanelBot::SetMode(ConsumableSlotType mode)
{
    // Ammunition isn't kept as a mode. It becomes None, so each test for None covers it too, and
    // m_enableSlots alone tells the two lists of vehicles apart.
    const bool isAmmunition = mode == ConsumableSlotType::Ammunition;
    m_enableSlots = !isAmmunition;
    m_mode = isAmmunition ? ConsumableSlotType::None : mode;
    UpdateItems();
}

void WndPanelBot::UpdateItems()
{
    if (m_mode == ConsumableSlotType::None)
    {
        m_content = BoughtCars(*m_ui);
        // Places go after the cars. ClickPlace relies on this when it takes the last card for the
        // one that sells a slot.
        if (m_enableSlots)
            std::ranges::move(PlacesForCars(*m_profile), std::back_inserter(m_content));
    }
    else
    {
        m_content = GoodsForCar(*m_ui, m_mode);
        // The ID that m_ui remembers may belong to another tab. Then the first goods the car lacks
        // take its place, before LastChoice reads it below. With goods 11, 12, 13, a car that has
        // 11 and a remembered 40, the ID becomes 12 and card 1 is clicked. If the car has them
        // all, the ID stays and LastChoice falls back to card 0.
        const bool isOtherTab = std::ranges::count(m_content, m_ui->ShopConsumableID(), &IUIItem::ID) == 0;
        if (std::optional<int> missing = FirstMissing(); missing && isOtherTab)
            m_ui->SetShopConsumableID(m_content[size_t(*missing)]->ID());
    }

    // Cards are reused: with 5 cards and 3 entries two are removed and three set again; with 3
    // cards and 5 entries three are set and two added. Afterwards there is one card per entry,
    // which the code that indexes Items() by HasItem depends on.
    m_strip->RemoveCardsFrom(int(m_content.size()));
    for (int i = 0; i < int(m_content.size()); ++i)
        if (i < int(Items().size()))
            SetItem(i, m_content[size_t(i)]);
        else
            AddItem(m_content[size_t(i)]);
    // Has to come before the click below, since a click scrolls the strip to its card.
    m_strip->FitWidth();
    UpdateVisibleItems(LastChoice());
}

void WndPanelBot::SetItem(int index, const Ref<IUIItem>& item)
{
    Items()[size_t(index)]->Set(*KELParams::New({item, m_mode}));
    Items()[size_t(index)]->View().SetIsSelectable(!item.As<IUIUnitSlot>());   // the car stays the chosen one
}

void WndPanelBot::AddItem(const Ref<IUIItemBottom>& item)
{
    constexpr int tutorialItem = 2;   // the first card is a step of the tutorial
    // The card has to be in the strip before SetItem, which finds it through Items().
    Ref<VNController> card = m_strip->AddCard();
    const int index = card->View().Index();
    if (index == 0)
        card->SetTutorialID(tutorialItem);
    SetItem(index, item);
    // Bound here and not in SetItem, which runs again for each reused card and would bind the
    // handler once more.
    card->OnJoySelect().Add(Bind<&WndPanelBot::OnItemSelect>(this));
}

void WndPanelBot::UpdateVisibleItems(int autoSelect)
{
    m_strip->ActivateAll();
    // For an empty list LastChoice still returns 0; this test keeps that from reaching a card that
    // isn't there.
    if (HasItem(autoSelect))
        Items()[size_t(autoSelect)]->View().Click();
}

/// A click, or the gamepad's focus, has reached a card.
void WndPanelBot::OnItemSelect(VNController& item)
{
    // The gamepad's focus comes here without ClickItem, so m_currentItem may be another card than
    // m_currentIndex, which only a click changes.
    m_currentItem = Ref<VNController>(item).As<ItemBottom>();
    ScrollTo(item.View().Index());
}

int WndPanelBot::FindItem(int id) const
{
    // An unknown ID and the first card both give 0. A caller that has to know the difference must
    // look for itself, as UpdateItems does.
    const auto found = std::ranges::find(m_content, id, &IUIItem::ID);
    return found == m_content.end() ? 0 : int(found - m_content.begin());
}

/// The card of the current car, or of the goods that the player has looked at last.
int WndPanelBot::LastChoice() const
{
    if (m_mode != ConsumableSlotType::None)
        return FindItem(m_ui->ShopConsumableID());
    Ref<IUIUnit> car = m_ui->CurrentUnit();
    return car ? FindItem(car->ID()) : 0;
}

/// The first goods that the car doesn't have.
std::optional<int> WndPanelBot::FirstMissing() const
{
    // Empty when the car has everything, and also when nothing is listed.
    const auto missing = std::ranges::find_if(
        m_content, [this](const Ref<IUIItemBottom>& item) { return !m_ui->UnitConsumablesContains(item->ID()); });
    return missing == m_content.end() ? std::nullopt : std::optional(int(missing - m_content.begin()));
}

void WndPanelBot::PickSuitableForCurrentSlot()
{
    KELDebug::Log(KELDebug::Source::Temp, "ПОДБОР РАСХОДКИ ПОД СЛОТ {0}", m_ui->CurrentSlotID());
    // Without this, the fallback to index 0 below would read past an empty list.
    if (m_content.empty())
        return;
    Ref<IUIConsumable> installed = m_ui->GetCurrentSlotConsumable();
    // The goods in the slot come first, then the first that the car lacks, else card 0. For an
    // empty slot, goods 11, 12, 13 and a car that has 11, this gives index 1.
    const int index = installed ? FindItem(installed->ID()) : FirstMissing().value_or(0);
    // A copy, because the click below can lead to a rebuild of m_content.
    const Ref<IUIItemBottom> item = m_content[size_t(index)];
    Items()[size_t(index)]->View().Click();   // one that is closed does so when it opens
    KELGUI::Event(KELEvent::BottomItemForced, {index, item});
}

void WndPanelBot::RefreshConsumables(const std::vector<Ref<IUIConsumable>>& changed)
{
    if (m_mode == ConsumableSlotType::None)
    {
        // Among vehicles only the current card is redrawn, and only if ammunition has changed.
        if (m_currentItem && std::ranges::count(changed, ConsumableSlotType::Ammunition, &IUIConsumable::SlotType) > 0)
            m_currentItem->UpdateUI();
        return;
    }
    // A card whose goods have changed gets the new object; the others are redrawn with what they
    // have.
    for (int i = 0; i < int(m_content.size()); ++i)
        if (auto item = std::ranges::find(changed, m_content[size_t(i)]->ID(), &IUIItem::ID); item != changed.end())
            SetItem(i, *item);
        else
            Items()[size_t(i)].As<ItemBottom>()->UpdateUI();
}

// Clicks

void WndPanelBot::OnChildClick(const KELViewEventArgs& e)
{
    // The kind of item decides what the index means: 0 is the Upgrades button for Button, but the
    // first card for Bottom.
    if (e.Item() == KELItem::Button)
        ClickButton(e.IndexAs<Button>());
    else if (e.Item() == KELItem::Bottom && HasItem(e.Index()))
        ClickItem(e.Index());
}

void WndPanelBot::ClickButton(Button button)
{
    if (button == Button::Upgrades)
    {
        // Cleared before the page is laid out, so the shop doesn't start from goods or a slot
        // chosen earlier.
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
    // Index and item are stored before any event goes out, as a listener may replace m_content.
    // From then on the method works with its own copy of the item.
    m_currentIndex = index;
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
    if (HasItem(index))   // else a listener has rebuilt the strip
        OnItemSelect(*Items()[size_t(index)]);
}

void WndPanelBot::TellChoice(int index) const
{
    // Modes that are neither listed here nor Upgrade send no event of their own; for them
    // BottomItemClicked from ClickItem is all.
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
        // Takes the module by the card's index, so the upgrade cards must stand in the same order
        // as UnitModules.
        Ref<IUIModule> module = m_ui->UnitModules().at(size_t(index));
        KELGUI::Event(KELEvent::ModuleTypeSelected, {index, module->Type(), module->UIParameters()});
    }
}

/// The last card sells another slot, unless the player has the maximum.
void WndPanelBot::ClickPlace(int index) const
{
    // With 3 cars and 2 places the cards run from 0 to 4: card 4 raises BuySlot, card 3 opens the
    // tree. With the maximum of slots both open the tree.
    const bool isLast = index == int(m_content.size()) - 1;
    if (isLast && !m_profile->HasMaxSlots())
        KELGUI::Event(KELEvent::BuySlot);
    else
        NIMBOManager::Layout(VNPage::Tree);
}

void WndPanelBot::ClickVehicle(int id)
{
    Ref<IUIUnit> current = m_ui->CurrentUnit();
    // Each rebuild clicks the current car again, and without this test it would be announced as a
    // new choice every time. m_first lets one such click through.
    if (!current || current->ID() != id || m_first)
    {
        // Reset before the event: a listener that rebuilds the strip clicks the same card again
        // and would otherwise find the flag still set.
        m_first = false;
        KELGUI::Event(KELEvent::UnitHangarSelected, {id});
    }
    // Runs for an unchanged car too, so the button is also renewed after a mere rebuild.
    m_btnUpgrades->ShowCar();
}

// The upgrades button

void WndPanelBot::UpdateNotification(const INotification& note)
{
    KELDebug::Log(KELDebug::Source::Temp, "NotificationUpdate {0} {1} {2} {3} {4}", note.Type(), note.State(),
        note.FloatValue(), note.IntValue(), note.ClamperValue() ? note.ClamperValue()->ToString() : "");
    // Other types pass by here; those of type Actions are shown by the tiles of WndHangar.
    if (note.Type() == NotificationType::Module && m_btnUpgrades)   // none while the window is taken apart
        m_btnUpgrades->ShowBadge(note);
}

void WndPanelBot::UpdateNotificator() { m_btnUpgrades->ShowProgress(); }
}
