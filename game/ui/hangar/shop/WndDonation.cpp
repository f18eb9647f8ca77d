/*
 * Runs the bank window: tabs by product type, a scrolling row of cards and a details panel. Init
 * creates the tabs that have products and fills the row; OnSetup chooses the tab and may run
 * before or after that. ChangeTab discards the cards, whereas UpdateItems refreshes those of the
 * open tab in place. m_list and m_items run in parallel, and a card's index is its position in
 * both, which is how a click finds its product.
 */
#include "game/ui/hangar/shop/WndDonation.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Tween.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/parts/ScrollTween.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/shop/ItemDonation.h"
#include "game/ui/hangar/shop/PriceLabel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndDonation)

namespace
{
constexpr int closeDetailsIndex = 100;
// The same two custom events have different meanings on two views: these are played on the
// window's view, the two below on the Actions tab.
constexpr KELAnimationEvent premiumTimeShows = KELAnimationEvent::Custom1;
constexpr KELAnimationEvent premiumTimeHides = KELAnimationEvent::Custom2;
constexpr KELAnimationEvent offersTabRests = KELAnimationEvent::Custom1;
constexpr KELAnimationEvent offersTabPulses = KELAnimationEvent::Custom2;
}

void WndDonation::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("title", m_title)("content", m_content)("grid", m_grid)("scrollRect", m_scrollRect);
    fields("parameters", m_parameters)("lines", m_lines)("lineTemplate", m_lineTemplate)("tabTemplate", m_tabTemplate);
}

WndDonation::Products WndDonation::GetTabList(DonationType tab) const
{
    Products products = tab == DonationType::Actions ? m_bank->SaleItems() : m_bank->Items();
    // Actions takes every active sale item whatever its type, while other tabs take their own type
    // and Units only premium vehicles. The Kit list is always empty, so kits get no tab and can
    // appear only among the sale items.
    std::erase_if(products, [tab](const Ref<IUIBankItem>& product) {
        const bool fits = tab == DonationType::Actions ||
            (product->Type() == tab && (tab != DonationType::Units || product->IsPremium()));
        return tab == DonationType::Kit || !fits || !product->IsActive();
    });
    return products;
}

void WndDonation::OnSetup(KELParams& param)
{
    if (param.Contains<DonationType>())
        m_currentTab = param.Get<DonationType>();
    // Before Init there are no tabs yet; the type chosen above is kept, and Init opens it.
    if (m_tabs.IsEmpty())
        return;
    ChangeTab(m_currentTab, true);
    if (Ref<KELController> tab = m_tabs.Get(m_currentTab))
        tab->View().Select();
}

void WndDonation::Init()
{
    // Comes first because it may replace m_currentTab with a tab that exists.
    AddTabs();
    View().EnableWidget("Nothing", m_tabs.IsEmpty());
    if (!m_tabs.IsEmpty())
        ChangeTab(m_currentTab, true);
    ShowTimes();
    EnableUpdate(true);
}

void WndDonation::AddTabs()
{
    for (DonationType type : Members<DonationType>())
    {
        if (GetTabList(type).empty())
            continue;
        Ref<KELController> tab = m_title->AddChild(m_tabTemplate);
        // The index is the type itself; OnChildSelect casts it back.
        tab->View().SetIndex(int(type));
        tab->View().SetWidget("Icon", NIMBOTools::LoadSprite("DonationType_" + NameOf(type)));
        tab->View().SetWidget("Text", "UI_Donation_" + NameOf(type));
        m_tabs.Set(type, tab);
    }
    if (m_tabs.IsEmpty())
        return;
    // The wanted type may have no products and so no tab; the first tab then takes its place, and
    // the At below cannot miss.
    if (!m_tabs.Has(m_currentTab))
        m_currentTab = m_tabs.Keys().front();
    m_tabs.At(m_currentTab)->View().SetSelectedOnStart(true);
    if (Ref<KELController> offers = m_tabs.Get(DonationType::Actions))
        offers->View().PlayAnimation(offersTabPulses);
}

void WndDonation::ChangeTab(DonationType tab, bool force)
{
    // Stores the new tab before ShowPremiumState, which reads m_currentTab, and still tells
    // whether it differs from the old one.
    const bool isOther = std::exchange(m_currentTab, tab) != tab;
    ShowPremiumState();
    if (tab != DonationType::Premium)
        CloseDetails();
    // Selecting the open tab again keeps its cards and scroll position.
    if (!force && !isOther)
        return;
    KeepCards(0);
    m_grid->SetAnchoredPosition({0, 0});
    UpdateItems();
}

/// Cards stay while their tab is open, with what the player is about to press on them.
void WndDonation::UpdateItems()
{
    // The bank's events can arrive while the window has nothing to sell.
    if (m_tabs.IsEmpty())
        return;
    const Products products = GetTabList(m_currentTab);
    // Returns before m_list is replaced, so cards still on screen keep matching their products.
    if (products.empty())
        return KELGUI::Event(KELEvent::NoMoreBankItems);   // the window is replaced by one without this tab
    m_list = products;
    KeepCards(m_list.size());
    // Existing cards are reused: going from 3 products to 5 adds two cards, and going from 5 to 3
    // has already dropped the last two. All remaining cards are then set up again, since a product
    // may have moved to another position.
    while (m_items.size() < m_list.size())
        AddCard();
    for (size_t i = 0; i < m_list.size(); ++i)
        m_items[i]->Setup({m_list[i]});
    PlaceRow();
}

void WndDonation::KeepCards(size_t count)
{
    // Removing from the back keeps the indices of the remaining cards at 0 to count - 1.
    for (; m_items.size() > count; m_items.pop_back())
    {
        m_items.back()->Here().SetActive(false);   // out of the layout at once
        Destroy(m_items.back()->Here());
    }
}

void WndDonation::AddCard()
{
    Ref<ItemDonation> card = m_content->AddChild(KELItem::Donation, m_grid->Here()).As<ItemDonation>();
    card->View().SetIndex(int(m_items.size()));
    card->BuyButton().OnJoySelect().Add(this, [this, card](VNController&) { ScrollTo(*card); });
    m_items.push_back(card);
}

/// A row that fits on the screen stands in the middle. A longer one stays where it was scrolled to.
void WndDonation::PlaceRow()
{
    // The width read below must already include cards that were just added or removed.
    m_grid->UpdateNow();
    // A row of 800 in an area of 1200 leaves 400 to spare and is moved in by 200. A row of 1500
    // gives -300, so scrolling is switched on and the position is held between 0 and 1.
    const float spare = m_scrollRect->Rect().Width() - m_grid->Width();
    m_scrollRect->SetHorizontal(spare < 0);
    if (spare < 0)
        m_scrollRect->SetPosition({Limit01(m_scrollRect->Position().x), m_scrollRect->Position().y});
    else
        m_grid->SetAnchoredPosition({spare / 2, 0});
}

void WndDonation::ScrollTo(const KELController& card) { ScrollToMiddle(*m_scrollRect, card.Rect()); }

void WndDonation::KELEventHandler(KELEvent event, KELParams&)
{
    // A purchase or a change in the bank can add or remove products, so the row is filled again. A
    // new resolution changes the share of the width that the panel needs, so the edge is worked
    // out anew.
    if (event == KELEvent::UnitBought || event == KELEvent::BankItemsChanged)
        UpdateItems();
    else if (event == KELEvent::VIPStateChanged || event == KELEvent::BalanceChanged)
        ShowPremiumState();
    else if (event == KELEvent::DiscountExpired)
        NIMBOManager::NavigateBack();
    else if (event == KELEvent::ResolutionChanged)
        SlideRowEdge();
}

void WndDonation::OnChildSelect(const KELViewEventArgs& e, bool selected)
{
    if (selected && e.Item() == KELItem::Tab)
        ChangeTab(DonationType(e.Index()), false);
}

// Details

void WndDonation::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Donation)
        OnCardClicked(e.Index());
    else if (e.Index() == closeDetailsIndex)
        CloseDetails();
}

void WndDonation::OnCardClicked(int index)
{
    // A second click on the same card does nothing while its details are open. The index is stored
    // in any case, because ShowDetails needs it.
    if (std::exchange(m_currentIndex, index) == index && m_parameters->View().IsOpened())
        return;
    const Ref<IUIBankItem>& product = m_list.at(size_t(index));
    // Kits are tested before ContainsInfo, so they open their own page even if they have details.
    // A product with neither is just scrolled to the middle.
    if (product->Type() == DonationType::Kit)
        NIMBOManager::Layout(VNPage::Kit, KELParams::New({product}));
    else if (product->ContainsInfo())
        ShowDetails(*product);
    else
        ScrollTo(*m_items[size_t(index)]);
}

void WndDonation::ShowDetails(const IUIBankItem& product)
{
    // Has to open before SlideRowEdge, which reads the panel's state to find its target.
    m_parameters->View().Open();
    m_parameters->View().SetWidget("Title", product.InfoTitle());
    for (const Ref<SceneObject>& line : m_lines->Children())
        Destroy(*line);
    for (const std::string& line : product.InfoDescription())
        Container().Create(m_lineTemplate, {.parent = m_lines})->Get<Text>()->SetContent(KELGUI::Localize(line));
    // Scrolls only after the slide, when the visible width is final. The card is held by reference
    // and tested because the row may be rebuilt in the meantime.
    SlideRowEdge().OnDone([this, card = m_items[size_t(m_currentIndex)]] {
        if (card)   // the panel may have covered it
            ScrollTo(*card);
    });
}

void WndDonation::CloseDetails()
{
    // ChangeTab calls this without checking, so a closed panel must not start another slide.
    if (!m_parameters->View().IsOpened())
        return;
    m_parameters->View().Close();
    SlideRowEdge();
}

/// The cards make room for the details panel, or take it back.
Tween WndDonation::SlideRowEdge()
{
    constexpr double time = 0.2;   // s
    // The right edge as a share of the window: a panel of 480 in a window of 1920 gives 1 - 0.25 =
    // 0.75, and a closed panel gives 1.
    const float share = m_parameters->View().IsOpened() ? 1 - m_parameters->Rect().Width() / Rect().Width() : 1;
    LayoutRect& area = m_scrollRect->Rect();
    // Starts from the current edge, so a slide begun halfway through another does not jump. Each
    // step changes the visible width, hence the call to PlaceRow. The tween is bound to the window
    // because its callbacks use the window's members.
    return Tween::To<float>([&area] { return area.AnchorMax().x; },
        [&area](float x) {
            area.SetAnchorMax({x, area.AnchorMax().y});
        },
        share, time)
        .Ease(Ease::OutSine)
        .OnStep([this] { PlaceRow(); })
        .Bound(*this);
}

// Times

void WndDonation::ShowPremiumState()
{
    // The premium time shows only on the Premium tab and only while it runs, so both a tab change
    // and a change of state lead here.
    View().PlayAnimation(
        m_profile->IsVip() && m_currentTab == DonationType::Premium ? premiumTimeShows : premiumTimeHides);
}

void WndDonation::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        ShowTimes();
}

// Init calls this once so that the times are there before the first tick. The Actions tab may not
// exist, and its time is blank once no sale time is left.
void WndDonation::ShowTimes()
{
    if (m_profile->IsVip())
        View().SetWidget("VIP",
            KELGUI::Localize("UI_VIP_EndsIn") + " " +
                KELTools::GetTimeString(m_profile->VIPTime(), {.periodsCount = 4, .alwaysTwoDigits = false}));
    if (Ref<KELController> offers = m_tabs.Get(DonationType::Actions))
        offers->View().SetWidget("Time", m_ui->SaleMinTime() > 0 ? CountdownText(m_ui->SaleMinTime()) : "");
}

void WndDonation::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (Ref(controller) != m_tabs.Get(DonationType::Actions))
        return;
    // Each animation starts the other when it ends, beginning with the pulse from AddTabs. With no
    // sale time left the chain stops at rest.
    if (event == offersTabPulses)
        controller.View().PlayAnimation(offersTabRests);
    else if (event == offersTabRests && m_ui->SaleMinTime() > 0)
        controller.View().PlayAnimation(offersTabPulses);
}
}
