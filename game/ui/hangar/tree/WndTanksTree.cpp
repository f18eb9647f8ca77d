/*
 * Runs the window of the research tree, which shows either the vehicles of one tab or a preview of
 * the chosen vehicle. UpdateUI throws the old tree away and starts a routine that builds the new
 * one, while changes of price or ownership redraw the existing cards. Clicking a card leads to
 * UnitClicked, which sets m_currentUnit, the vehicle that the panels, the action button and the
 * preview share. The preview ends when a TankTreePreview event with false arrives, and the tree is
 * then built anew.
 */
#include "game/ui/hangar/tree/WndTanksTree.h"

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/TankOwner.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/tree/ItemTankTree.h"
#include "game/ui/hangar/vehicle/VehicleAction.h"
#include "game/ui/hangar/vehicle/parameters/PanelVehicleParametrs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndTanksTree)

namespace
{
enum class TreeButton
{
    Action = 0,
    PremiumInfo = 9,
    ClosePremiumInfo = 10,
    RestoreSize = 100,
};

constexpr const char* lastTabKey = "LastTankTreeTab";
constexpr double slideTime = 0.3;   // s
constexpr KELAnimationEvent premiumRowShows = KELAnimationEvent::Custom1;
constexpr KELAnimationEvent premiumRowHides = KELAnimationEvent::Custom2;

// The lambdas hold the area by reference, so the tween is bound to it. Only the upper anchor
// moves, and its x is 1 at the end.
Tween SlideTop(LayoutRect& area, float anchor)
{
    return Tween::To<Vec2>(
        [&area] { return area.AnchorMax(); }, [&area](Vec2 value) { area.SetAnchorMax(value); }, {1, anchor}, slideTime)
        .Ease(Ease::Linear)
        .Bound(area);
}
}

void WndTanksTree::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("spacing", m_spacing)("itemSize", m_itemSize)("tutorialVehicle", m_tutorialVehicle);
    m_wires.Fields(fields);
    fields("rankTemplate", m_rankTemplate)("ranksParent", m_ranksParent)("ranksContent", m_ranksContent);
    fields("itemsParent", m_itemsParent)("tanksScrollRect", m_tanksScrollRect)("ranksScrollRect", m_ranksScrollRect);
    fields("tanksCont", m_tanksCont)("ranksCont", m_ranksCont)("vipButton", m_vipButton)("vipInfo", m_vipInfo);
    fields("vehicleParam", m_vehicleParam)("weaponsParam", m_weaponsParam);
    fields("buttonAction", m_buttonAction)("bottomPanel", m_bottomPanel);
}

void WndTanksTree::OnSetup(KELParams& param)
{
    // Unless both parameters are there, neither the tab nor the forced vehicle changes.
    if (!param.Contains<TankOwner>() || !param.Contains<int>())
        return;
    *m_lastTab = int(param.Get<TankOwner>());
    m_forceTank = param.Int();
    KELDebug::Log(KELDebug::Source::Temp, "Tank tree force tank: {0} {1}", **m_lastTab, m_forceTank);
}

void WndTanksTree::Init()
{
    // The saved tab counts only while m_lastTab is empty. OnSetup runs first and may have filled
    // it, and UpdateUI does so on each call.
    m_currentTab = m_lastTab->value_or(Prefs::Int(lastTabKey));
    for (const Ref<PanelVehicleParametrs>& panel : {m_vehicleParam, m_weaponsParam})
    {
        panel->EnableEvents(true);
        panel->View().Disable();
    }
    m_bottomPanel->View().Disable();
    m_tanksScrollRect->Moved.Add(Bind<&WndTanksTree::OnScroll>(this));
    m_vipButton->OnJoySelect().Add(Bind<&WndTanksTree::OnVipSelect>(this));
    UpdateUI();
}

void WndTanksTree::UpdateUI()
{
    // The running build belongs to the tree that is being replaced, so it has to stop before the
    // lists are emptied.
    StopRoutine(m_build);
    // The wires fade out in their own time, whereas the cards below go at once.
    m_wires.Retire();
    for (const Ref<ItemTankTree>& item : std::exchange(m_items, {}))
        item->View().Kill();

    const std::vector<Ref<IUIUnit>> vehicles = m_maindata->GetUnitsByCountry(m_currentTab);
    View().EnableWidget("Soon", vehicles.empty());
    View().EnableWidget("SoonArt", vehicles.empty());
    if (vehicles.empty())
    {
        CloseParam();
        m_ranksCont->View().Close();
    }
    else if (!m_isPreviewMode)
        m_ranksCont->View().Open();
    *m_lastTab = vehicles.empty() ? 0 : m_currentTab;
    // An empty tab was stored as 0 above, so the window doesn't return to it at the next start.
    // The comparison spares a save when the value is the same.
    if (Prefs::Int(lastTabKey) != **m_lastTab)
    {
        Prefs::Set(lastTabKey, **m_lastTab);
        Prefs::Save();
    }

    Grid grid = Group(vehicles);
    // This is the default for a fresh tree; PreviewMode replaces it after its call.
    m_focusTank = m_forceTank;
    m_itemsParent->View().PlayAnimation(grid.hasPremiumRow ? premiumRowShows : premiumRowHides);
    m_vipButton->Here().SetActive(grid.hasPremiumRow);
    m_build = RunRoutine(AddChildrenRoutine(std::move(grid)));
}

// What the player does

void WndTanksTree::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
        OnButton(e.Index());
    else if (e.Item() == KELItem::TankTree)
    {
        Ref<ItemTankTree> card = Ref(e.controller).As<ItemTankTree>();
        // The exchange empties m_forcedCard at the first click on any card. A later click on the
        // same card therefore counts as the player's own.
        const bool isForced = std::exchange(m_forcedCard, {}) == card;
        if (isForced)   // what the player clicks stays under his finger
            ScrollTo(*card);
        // This opens the preview by itself for a vehicle on sale, hence the test of
        // m_isPreviewMode that follows.
        UnitClicked(*card);
        // A gamepad can't reach the card's eye, and the coach points at the preview's button next.
        if ((NIMBOManager::IsGamepad() || NIMBOManager::IsTutorial()) && !m_isPreviewMode && !isForced)
            PreviewMode(card, true);
    }
    else if (e.Item() == KELItem::Tab && e.Index() != m_currentTab)
    {
        m_currentTab = e.Index();
        UpdateUI();
    }
}

void WndTanksTree::OnButton(int index)
{
    switch (TreeButton(index))
    {
    case TreeButton::Action:
        if (m_currentUnit)
            KELGUI::Event(KELEvent::BuyUnit, {m_currentUnit->ID()});
        return;
    case TreeButton::PremiumInfo:
        // The panel has to be active before it opens, because it is deactivated each time its
        // closing animation completes.
        m_vipInfo->Here().SetActive(true);
        return m_vipInfo->View().Open();
    case TreeButton::ClosePremiumInfo:
        return m_vipInfo->View().Close();
    case TreeButton::RestoreSize:
        return CloseParam();
    }
}

void WndTanksTree::UnitClicked(ItemTankTree& item)
{
    // UpdateButton and the lines below read this field, so it is set first.
    m_currentUnit = item.Content();
    for (const Ref<PanelVehicleParametrs>& panel : {m_vehicleParam, m_weaponsParam})
        panel->Setup({m_currentUnit->UIParameters(true, true), KELWindow::TavroTree, m_currentUnit});
    m_vehicleParam->View().SetWidget("Numb", m_currentUnit->Level());
    UpdateButton();
    // The event below is raised after the preview has opened, so its listeners hear of the preview
    // first.
    if (OpensPreview(*m_currentUnit))
        PreviewMode(item, true);
    KELGUI::Event(KELEvent::TreeUnitSelected, {m_currentUnit->ID()});
}

bool WndTanksTree::OpensPreview(const IUIUnit& vehicle)
{
    // A sale price alone isn't enough: a vehicle that the player owns doesn't open the preview,
    // even if it has one.
    return vehicle.SalePrice() && vehicle.Status() != Status::Bought;
}

void WndTanksTree::OnItemSelect(VNController& item) { ScrollTo(*Ref(item).As<ItemTankTree>()); }

// Position 0 is the left end and 1 the top, since the height counts from below.
void WndTanksTree::OnVipSelect(VNController&) { ScrollTo(Vec2{0, 1}); }

void WndTanksTree::OnItemEyeToggled(ItemTankTree& item, bool on)
{
    if (!on)
        return;
    // The click can lead through UnitClicked into the preview already, so the mode is tested after
    // it.
    item.View().Click();
    if (!m_isPreviewMode)
        PreviewMode(item, true);
}

void WndTanksTree::PreviewMode(const Ref<ItemTankTree>& item, bool on)
{
    // UpdateUI reads this flag and opens the rank labels only outside the preview, so it has to be
    // set first.
    m_isPreviewMode = on;
    for (KELView* view : {&m_vehicleParam->View(), &m_weaponsParam->View(), &m_bottomPanel->View()})
        view->Perform(on ? KELViewEvent::Enable : KELViewEvent::Disable);
    for (KELView* view : {&m_tanksCont->View(), &m_ranksCont->View()})
        view->Perform(on ? KELViewEvent::Disable : KELViewEvent::Enable);
    // Only this branch reads the item. KELEventHandler passes an empty one to leave the preview.
    if (on)
        KELGUI::Event(KELEvent::TankTreePreview, {true, item->Content()->ID()});
    else
    {
        // A vehicle that opens the preview by itself isn't forced here, as selecting it again
        // would lead straight back into the preview.
        if (m_currentUnit && !OpensPreview(*m_currentUnit))
            m_forceTank = m_currentUnit->ID();   // the player finds the tree where he left it
        // UpdateUI sets m_focusTank to the forced vehicle, so the current one has to be put in
        // afterwards.
        UpdateUI();
        if (m_currentUnit)
            m_focusTank = m_currentUnit->ID();
    }
    m_bottomPanel->View().PlayAnimation(on ? KELAnimationEvent::Open : KELAnimationEvent::Close);
    if (on)
        m_buttonAction->View().Open();
    UpdateButton();
}

void WndTanksTree::UpdateButton()
{
    constexpr int lockedSound = 297, purchaseSound = 5, clickSound = 1;
    if (!m_currentUnit)
        return;
    const Status status = m_currentUnit->Status();
    const bool isOwned = status == Status::Bought;
    // An owned vehicle counts as not reduced, even if it has a sale price, so neither the cross
    // nor a second price shows.
    Ref<CurrencyValue> reduced = isOwned ? nullptr : m_currentUnit->SalePrice();
    KELView& button = m_buttonAction->View();
    // Without an amount, the icon and the text are emptied, so nothing remains of the vehicle
    // shown before.
    auto show = [&](const char* icon, const char* value, const Ref<CurrencyValue>& amount) {
        button.SetWidget(icon, amount ? NIMBOTools::GetPriceIcon(amount->Type()) : NIMBOTools::EmptySprite());
        button.SetWidget(value, amount ? KELTools::CurrencyFormat(amount->Amount()) : "");
    };
    if (reduced)
        KELDebug::Log(KELDebug::Source::Temp, "sale {0} {1} {2}", m_currentUnit->Name(), reduced->Amount().ToText(),
            reduced->Type());
    if (isOwned)
        show("Icon", "Value", nullptr);
    else
        NIMBOTools::ShowPriceInfo(
            *button.GetWidget("Icon"), *button.GetWidget("Value"), reduced ? *reduced : *m_currentUnit->CurrentPrice());
    // During a sale the first pair of widgets shows the reduced price and this one the regular
    // price. Otherwise this pair is emptied.
    show("Icon2", "Time", reduced ? m_currentUnit->CurrentPrice() : nullptr);   // crossed out, so not what it costs
    button.EnableWidget("Cross", bool(reduced));

    button.SetWidget("Text", isOwned ? "" : VehicleActionKey(status));
    button.EnableWidget("Box", !isOwned);
    button.SetWidget("Sell", isOwned ? VehicleActionKey(status) : "");
    button.SetWidget("Background", NIMBOTools::LoadSprite(isOwned ? "buttonBlue" : "buttonYellow"));
    ShowNextStep();
    // The price and texts above are set for a locked vehicle too; only the button's use and its
    // sound differ.
    button.Perform(status == Status::Locked ? KELViewEvent::Disable : KELViewEvent::Enable);
    m_buttonAction->SetSound(status == Status::Locked ? lockedSound
            : status == Status::Examined              ? purchaseSound
                                                      : clickSound);
}

/// What stands above the button, which asks for experience first: the money that the vehicle costs afterwards, or what
/// it takes to unlock the vehicle.
void WndTanksTree::ShowNextStep()
{
    KELView& panel = m_bottomPanel->View();
    const Ref<IUIUnit> missing = MissingVehicle(*m_maindata, *m_currentUnit);
    // PriceAfterResearch is read only in this state, so the icon and the value stay hidden in
    // others.
    const bool hasPrice = m_currentUnit->Status() == Status::Unlocked;
    panel.EnableWidget("NextStep", missing || hasPrice);
    // A missing vehicle takes precedence in the caption, since it has to be researched before the
    // price matters.
    panel.SetWidget(
        "NextCaption", missing ? KELGUI::Localize("UI_ResearchFirst", missing->Name()) : "UI_PriceAfterResearch");
    panel.EnableWidget("NextIcon", hasPrice);
    panel.EnableWidget("NextValue", hasPrice);
    if (hasPrice)
        NIMBOTools::ShowPriceInfo(
            *panel.GetWidget("NextIcon"), *panel.GetWidget("NextValue"), *m_currentUnit->PriceAfterResearch());
}

/// Another page, such as the bank, ends the preview too.
void WndTanksTree::OnViewClose()
{
    // The flag is cleared before the event goes out. This window's own handler then finds no
    // preview and doesn't rebuild a tree that is closing.
    if (std::exchange(m_isPreviewMode, false))
        KELGUI::Event(KELEvent::TankTreePreview, {false});
}

// What happens elsewhere

void WndTanksTree::KELEventHandler(KELEvent event, KELParams& param)
{
    // A TankTreePreview event counts only if it carries false while the preview is on. The
    // window's own event for opening it and a repeated one for closing it have no effect here.
    if (event == KELEvent::UnitBought)
        OnUnitChanged(*param.Get<IUIUnit>());
    else if (event == KELEvent::TankTreePreview && !param.Bool() && m_isPreviewMode)
        PreviewMode({}, false);
    else if (event == KELEvent::DiscountExpired || event == KELEvent::FullScreenSale ||
        event == KELEvent::BankItemsChanged)
        RefreshCards();
}

void WndTanksTree::OnUnitChanged(const IUIUnit& unit)
{
    // The vehicle may have no card here, for instance when it belongs to another tab. Removal and
    // wires are then skipped, but the cards are still refreshed, as the balance may have changed.
    auto card = std::ranges::find_if(m_items, [&](const auto& item) { return item->Content()->ID() == unit.ID(); });
    // A hidden vehicle has a place in the tree only while the player owns it.
    if (card != m_items.end() && unit.IsHidden() && unit.Status() != Status::Bought)
    {
        (*card)->View().Kill();
        // The card leaves the list before the event below, because the end of the preview runs
        // UpdateUI, which kills the cards that are still listed.
        m_items.erase(card);
        if (m_isPreviewMode && m_currentUnit->ID() == unit.ID())
            KELGUI::Event(KELEvent::TankTreePreview, {false});   // it can't be bought back
        return CloseParam();
    }
    // Only the wires that lead away from this card change. The status Unlocked leaves their tint
    // as it is.
    if (card != m_items.end() && unit.Status() != Status::Unlocked)
        m_wires.ShowState(**card, unit.Status() == Status::Locked);
    RefreshCards();
}

void WndTanksTree::RefreshCards()
{
    for (const Ref<ItemTankTree>& item : m_items)
        item->UpdateUI();
    // The button shows price and status of the current vehicle as well, so it is redrawn together
    // with the cards.
    UpdateButton();
}

void WndTanksTree::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    m_wires.OnAnimationCompleted(controller, event);
    // Deactivating the panel any earlier would cut its closing animation short.
    if (&controller == &*m_vipInfo && event == KELAnimationEvent::Close)
        m_vipInfo->Here().SetActive(false);
}

// Scrolling

/// Brings the card as near to the middle as the tree's ends allow.
void WndTanksTree::ScrollTo(const ItemTankTree& item)
{
    const Vec2 viewport{m_tanksScrollRect->View().Width(), m_tanksScrollRect->View().Height()};
    // This is the part of the tree that doesn't fit into the viewport, in each direction. It is
    // zero or negative where the whole tree fits.
    const Vec2 hidden = m_itemsParent->Rect().SizeDelta() - viewport;
    // This is the viewport's upper left corner if the card stood exactly in the middle. A card's
    // pos is the middle of its left edge, so half a width is added in x and nothing in y.
    const Vec2 corner = Vec2{item.pos.x + m_itemSize.x / 2, std::abs(item.pos.y)} - viewport / 2;
    // Where nothing is hidden, the share is 0, which also avoids a division by zero.
    auto share = [](float way, float whole) { return whole > 0 ? Limit01(way / whole) : 0; };
    // A tree 3000 wide in a viewport of 1000 hides 2000. A card with its middle at 1500 has its
    // corner at 1000 and gets position 0.5; one at 300 has -200, which is limited to 0. The
    // vertical share is turned round, because position 1 is the top.
    ScrollTo(Vec2{share(corner.x, hidden.x), 1 - share(corner.y, hidden.y)});
}

void WndTanksTree::ScrollTo(Vec2 position)
{
    ScrollView& view = *m_tanksScrollRect;
    Tween::To<Vec2>(
        [&view] { return view.Position(); }, [&view](Vec2 value) { view.SetPosition(value); }, position, slideTime)
        .Bound(view);
}

// The labels follow the tree sideways only; their height stays at the top.
void WndTanksTree::OnScroll(Vec2 position) { m_ranksScrollRect->SetPosition({position.x, 1}); }

/// Gives the tree and its labels their full height back.
void WndTanksTree::CloseParam()
{
    constexpr float treeTop = 0.75f, labelsTop = 0.74f;
    SlideTop(m_tanksCont->Rect(), treeTop);
    // The slide changes the layout at each step, so the view's rectangle is brought up to date
    // before the position is set again. The x is kept between 0 and 1, and the y stays as it was.
    SlideTop(m_ranksCont->Rect(), labelsTop).OnStep([&view = *m_tanksScrollRect] {
        view.Rect().UpdateNow();
        view.SetPosition({Limit01(view.Position().x), view.Position().y});
    });
}
}
