/*
 * Keeps the hangar's upper strip in step with the account, the current page and the windows opened
 * over it. A page event goes through OnPage to ShowPage, which takes the page's look from LookOf
 * and sets title, balances and buttons. SetText records the page in m_page, and OnWindowClosed
 * later compares against it to decide which title to restore. Clicks come in through OnChildClick
 * and lead to pages, data requests or the back and home logic, where m_isHome, set by ShowPage,
 * decides what the home button does.
 */
#include "game/ui/hangar/main/WndPanelTop.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/PickByName.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/ui/BattleSlotsMode.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/tree/WndTanksTree.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndPanelTop)

/// View indices in the template.
enum class WndPanelTop::Button
{
    Back = 0,
    Settings = 1,
    Statistics = 2,
    Premium = 3,
    Experience = 4,
    Gold = 5,
    Silver = 6,
    // The values skip 7 and 10; a click with an index not listed here matches no case in
    // OnChildClick.
    Chat = 8,
    HomeOrMenu = 9,
    Support = 11,
    OurGames = 12,
};

/// Animation sets of the panel's view.
struct WndPanelTop::Animation
{
    // SetText plays one of these two on each call; the set a page names in its look is played
    // after it by ShowPage.
    static constexpr auto hideTitle = KELAnimationEvent::Cease;
    static constexpr auto showTitle = KELAnimationEvent::Actuate;
    static constexpr auto beginPreview = KELAnimationEvent::Custom1;
    static constexpr auto endPreview = KELAnimationEvent::Custom2;
    static constexpr auto yieldToPage = KELAnimationEvent::Custom3;   // the page has a head of its own
    static constexpr auto returnToHangar = KELAnimationEvent::Custom4;
};

/// What the panel shows on one page. The defaults are those of an ordinary inner page.
struct WndPanelTop::PageLook
{
    enum class Balances
    {
        Shown,
        Hidden,
        // Leaves the balances as the previous page had them: an ordinary page opened from the
        // hangar shows them, the same page opened from the chat does not.
        Unchanged,
    };

    bool title = true;
    Balances balances = Balances::Unchanged;
    bool backButton = true;
    bool chatButton = true;
    std::optional<KELAnimationEvent> animation;
};

// Pages without an entry get the defaults of PageLook, and an entry names only what differs from
// them. A new page needs a line here only if it departs from an ordinary inner page.
WndPanelTop::PageLook WndPanelTop::LookOf(VNPage page)
{
    using enum PageLook::Balances;
    constexpr auto yield = Animation::yieldToPage;
    static const std::map<VNPage, PageLook> looks = {
        {VNPage::Hangar, {.title = false, .balances = Shown, .animation = Animation::returnToHangar}},
        {VNPage::BattleLoader, {.title = false}},
        {VNPage::Donation, {.balances = Shown}},   // the chat and the clan, which hide them, lead there too
        {VNPage::MatchMaker, {.balances = Hidden}},
        {VNPage::Chat, {.balances = Hidden, .backButton = false, .chatButton = false, .animation = yield}},
        {VNPage::Rating, {.title = false, .balances = Hidden, .backButton = false, .animation = yield}},
        {VNPage::Clan, {.title = false, .balances = Hidden, .animation = yield}},
    };
    auto found = looks.find(page);
    return found == looks.end() ? PageLook() : found->second;
}

namespace
{
void EnableParts(std::initializer_list<Ref<VNController>> parts, bool enable)
{
    for (const Ref<VNController>& part : parts)
        part->View().Perform(enable ? KELViewEvent::Enable : KELViewEvent::Disable);
}

void OpenBank(DonationType type) { NIMBOTools::DataRequest({DataType::UI, DataKey::GetBankItems, type, true}); }

// Finds the page to return to when the player card closes. If several of these windows exist, the
// chat wins over the rating and the rating over the clans.
VNPage PageBelowPlayerCard()
{
    if (KELGUI::WindowExists(KELWindow::Chat))
        return VNPage::Chat;
    if (KELGUI::WindowExists(KELWindow::Rating))
        return VNPage::Rating;
    return KELGUI::WindowExists(KELWindow::Clans) ? VNPage::Clan : VNPage::Hangar;
}
}

// Pairs names with the members they fill. The two icons are absent because Init loads them itself.
void WndPanelTop::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("btnBack", m_btnBack)("btnStat", m_btnStat)("user", m_user)("vip", m_vip)("exp", m_exp);
    fields("silver", m_silver)("gold", m_gold)("otherMenu", m_otherMenu)("bar", m_bar)("btnOther", m_btnOther);
    fields("btnChat", m_btnChat)("noteNewMessagesClanChat", m_noteNewMessagesClanChat);
    fields("colorVIPActual", m_colorVIPActual)("colorVIPDefault", m_colorVIPDefault);
}

void WndPanelTop::Init()
{
    SetAlphaBtnBackBG(0);
    m_iconHome = NIMBOTools::LoadSprite("icon_home");
    m_iconMenu = NIMBOTools::LoadSprite("icon_other");
    EnableUpdate(true);

    // A player's name is not a text key like those given to SetWidget for titles, so it goes
    // through SetPlainWidget.
    m_user->View().SetPlainWidget("Text", m_profile->PlayerName());
    UpdateProgress();
    UpdateBalance();
    m_otherMenu->View().Disable();
    UpdateVIP();
    // A currency the bank does not sell keeps its value on show but loses its button.
    if (!m_bank->TypeExists(DonationType::Silver))
        m_silver->View().EnableWidget("Button", false);
    if (!m_bank->TypeExists(DonationType::Gold))
        m_gold->View().EnableWidget("Button", false);
}

// What the player has

bool WndPanelTop::BankIsInited() const { return m_bank->IsInitializedProgress(); }

void WndPanelTop::UpdateProgress()
{
    m_user->View().SetWidget("Vehicle", m_profile->LevelCalculator().Level());
    // Without a clamper the bar is drawn empty.
    Ref<Clamper> level = m_profile->LevelCalculator().Clamper();
    m_bar->View().SetWidget("FillingBg", level ? level->Percent() : 0.f);
}

void WndPanelTop::UpdateBalance()
{
    Currency& balance = m_profile->Balance();
    m_gold->View().SetWidget("Value", KELTools::CurrencyFormat(balance.Gold()));
    m_silver->View().SetWidget("Value", KELTools::CurrencyFormat(balance.Silver()));
    m_exp->View().SetWidget("Value", KELTools::CurrencyFormat(balance.Expa()));
}

// Shows either the remaining time or the button, never both, and colours the icon to match.
void WndPanelTop::UpdateVIP()
{
    const bool isVip = m_profile->IsVip();
    KELView& vip = m_vip->View();
    vip.EnableWidget("VIPTime", isVip);
    vip.EnableWidget("Button", !isVip);
    vip.SetWidget("VIPTime", isVip ? KELTools::GetTimeString(m_profile->VIPTime(), TimeFormat::Short(1)) : "");
    vip.SetWidget("Icon", isVip ? m_colorVIPActual : m_colorVIPDefault);
}

// Redraws the remaining time every second, which also brings the button back once the premium time
// has run out.
void WndPanelTop::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        UpdateVIP();
}

// Events

void WndPanelTop::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::WindowOpened:
        return OnWindowOpened(param.Get<KELWindow>());
    case KELEvent::WindowClosed:
        return OnWindowClosed(param.Get<KELWindow>());
    case KELEvent::Page:
        return OnPage(param);
    case KELEvent::BalanceChanged:
        UpdateProgress();   // another account has another level, and a video's reward may hold experience
        return UpdateBalance();
    case KELEvent::LevelLoaded:
        if (param.Get<IMapEntity>()->MapType() == MapType::Hangar)
            UpdateVIP();
        return;
    case KELEvent::Preview:
        return OnPreview(param.Bool());
    case KELEvent::NickChanged:
        return m_user->View().SetPlainWidget("Text", m_profile->PlayerName());
    case KELEvent::PlatformUserPreLoginned:
        m_socialJustLinked = true;
        return;
    case KELEvent::NotificationNewEventInHangar:
        // The event can concern other windows too; only the chat has a mark here. Zero closes it,
        // any other number opens it.
        if (param.Get<KELWindow>() == KELWindow::Chat)
            m_noteNewMessagesClanChat->View().Perform(param.Int() != 0 ? KELViewEvent::Open : KELViewEvent::Close);
        return;
    default:
        return;
    }
}

void WndPanelTop::OnPreview(bool isPreview)
{
    m_isPreview = isPreview;
    View().PlayAnimation(isPreview ? Animation::beginPreview : Animation::endPreview);
}

// Adapts the panel to a window that opens without a page change. The chat button hidden for
// StatPlayer comes back through ShowPage in OnWindowClosed, unless the page below is the chat
// itself.
void WndPanelTop::OnWindowOpened(KELWindow window)
{
    using enum KELWindow;
    // For these windows the panel changes its place among its siblings instead of its title.
    // Social is left out while the battle result exists.
    const bool isUnderPanel = window == GlobalMap || (window == Social && !KELGUI::WindowExists(BattleResult));
    if (isUnderPanel)
        Here().MoveToIndex(-1);
    else if (window == Hangar)
        View().SetWidget("Text", "");
    else if (window == PickServer)
        View().SetWidget("Text", "UI_PickServer_Title");
    else if (window == StatPlayer)
        m_btnChat->Here().SetActive(false);
}

/// Restores the title of the page that the closed window covered.
void WndPanelTop::OnWindowClosed(KELWindow window)
{
    using enum KELWindow;
    // The checks of m_page keep a window that closes after the panel has moved on from overwriting
    // the new page's title. StatPlayer needs the whole ShowPage, not just SetText, because the
    // chat button and balances must also suit the page below.
    if (window == Social)
    {
        // Social can lie over the statistics or the settings. If m_page is already Social, the
        // existence of the settings window tells that the settings are what lies below.
        if (m_page == VNPage::Stat)
            SetText(VNPage::Stat);
        else if (m_page == VNPage::Settings || (m_page == VNPage::Social && KELGUI::WindowExists(Settings)))
            SetText(VNPage::Settings);
    }
    else if (window == PickServer && m_page == VNPage::Settings)
        SetText(VNPage::Settings);
    else if (window == Kit && m_page == VNPage::Kit)
        SetText(VNPage::Donation);
    else if (window == StatPlayer && m_page == VNPage::Stat)
        ShowPage(PageBelowPlayerCard());
    else if (window == Mail && (!m_socialJustLinked || m_page == VNPage::Mail))
        SetText(VNPage::Social);
}

// Pages

void WndPanelTop::OnPage(const KELParams& param)
{
    if (m_isPreview)
        OnPreview(false);
    // MatchMaker hides the balances and an ordinary page leaves them unchanged, so without this
    // they would stay hidden on the way from MatchMaker to Settings. It comes before ShowPage so
    // that a page which hides them, such as Chat, has the last word.
    if (PickByName<KELEvent::Page, VNPage>(param, "previous") == VNPage::MatchMaker)
        ShowBalances(true);
    // The mode becomes the end of the title key, as in UI_Page_BattleSlots_AvailableTavro.
    ShowPage(PickByName<KELEvent::Page, VNPage>(param, "page"),
        param.Contains<BattleSlotsMode>() ? NameOf(param.Get<BattleSlotsMode>()) : "");
}

void WndPanelTop::ShowPage(VNPage page, const std::string& titleAddon)
{
    const PageLook look = LookOf(page);
    SetText(page, titleAddon);
    // Played after SetText, which has already started the title's own animation.
    if (look.animation)
        View().PlayAnimation(*look.animation);
    if (look.balances != PageLook::Balances::Unchanged)
        ShowBalances(look.balances == PageLook::Balances::Shown);
    m_btnChat->Here().SetActive(look.chatButton);
    m_btnBack->Here().SetActive(look.backButton);

    // In the hangar the back button is invisible but stays active: its hot key asks whether to quit.
    m_isHome = page != VNPage::Hangar;
    SetAlphaBtnBackBG(m_isHome ? 1 : 0);
    m_btnOther->View().SetWidget("Image", m_isHome ? m_iconHome : m_iconMenu, true);
    m_user->View().EnableWidget("Avatar", !m_isHome);
    // The menu belongs to the hangar, so moving to another page closes it.
    if (m_isHome)
        m_otherMenu->View().Disable();
}

// Changes the title, m_page and the parts that only the hangar shows, but not the balances or
// buttons, which are left to ShowPage. OnWindowClosed uses it alone where only the title was
// replaced.
void WndPanelTop::SetText(VNPage page, const std::string& addon)
{
    m_page = page;
    EnableParts({m_btnStat, m_user}, page == VNPage::Hangar);
    const bool hasTitle = LookOf(page).title;
    if (hasTitle)
        View().SetWidget("Text", "UI_Page_" + NameOf(page) + (addon.empty() ? "" : "_" + addon));
    else if (page != VNPage::Hangar)   // there it fades out
        View().SetWidget("Text", "");
    View().PlayAnimation(hasTitle ? Animation::showTitle : Animation::hideTitle);
}

// The premium part is shown and hidden together with the currencies.
void WndPanelTop::ShowBalances(bool shown) { EnableParts({m_vip, m_exp, m_silver, m_gold}, shown); }

// Works by scale, not by transparency: 0 shrinks the two pictures to nothing while the button
// itself stays active. A picture the view lacks is skipped.
void WndPanelTop::SetAlphaBtnBackBG(float val)
{
    for (const char* name : {"Background", "Image"})
        if (Ref<KELWidget> widget = m_btnBack->View().GetWidget(name))
            widget->SetScale({val, val});
}

// Clicks

void WndPanelTop::OnChildClick(const KELViewEventArgs& e)
{
    if (m_otherMenu->IsParentOf(e.controller))   // an entry, or the ground beside them
        m_otherMenu->View().Disable();
    switch (e.IndexAs<Button>())
    {
    case Button::Back:
        return GoBack();
    case Button::Settings:
        return NIMBOManager::Layout(VNPage::Settings);
    case Button::Statistics:
        return NIMBOTools::DataRequest({DataType::UI, DataKey::PlayerStat, m_profile->ID()});
    case Button::Premium:
        return OpenBank(DonationType::Premium);
    case Button::Experience:
        return KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::Notification, "UI_MB_Experience_Title", "UI_MB_Experience_Text", "UI_OK"});
    case Button::Gold:
        return OpenBank(DonationType::Gold);
    case Button::Silver:
        return OpenBank(DonationType::Silver);
    case Button::Chat:
        return NIMBOManager::Layout(VNPage::Chat);
    case Button::HomeOrMenu:
        return GoHomeOrToggleMenu();
    case Button::Support:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::Support});
    case Button::OurGames:
        return NIMBOManager::Layout(VNPage::OurGames);
    }
}

/// Returns whether the research tree was showing a preview.
bool WndPanelTop::EndTankPreview()
{
    const Ref<WndTanksTree> tree = NIMBOManager::FindWindow<WndTanksTree>(KELWindow::TavroTree);
    // False tells GoBack that there was nothing to end, so that it goes on to leave the page.
    if (!tree || !tree->IsPreviewMode())
        return false;
    KELGUI::Event(KELEvent::TankTreePreview, {false});
    return true;
}

/// Closes a dialog that covers the page, as Esc does. Returns whether there was one.
bool WndPanelTop::CloseDialog()
{
    // Looks through the existing windows for an active, enabled controller that is a monopolist
    // and has Esc among its hot keys. The first one found is clicked and the search stops, so one
    // call closes one dialog at most.
    for (KELWindow window : Members<KELWindow>())
        if (KELGUI::WindowExists(window))
            for (const Ref<VNController>& control :
                KELGUI::GetWindowController(window)->Here().AllBelow<VNController>(Inactive::Skip))
                if (control->Monopolist() && control->View().IsEnabled() &&
                    std::ranges::count(control->GamePadHotKeys(), ButtonKey::Esc))
                {
                    control->View().Click();
                    return true;
                }
    return false;
}

// Undoes one layer per press: first the open menu, then a dialog, then the tree's preview, and
// only when none of these was there, the page itself.
void WndPanelTop::GoBack()
{
    if (m_otherMenu->View().IsEnabled())
        return m_otherMenu->View().Disable();
    if (!CloseDialog() && !EndTankPreview())
        NIMBOManager::NavigateBack();
}

// In the hangar this opens the menu; GoBack, a click inside the menu or a change of page closes
// it. Elsewhere the result of EndTankPreview is ignored, unlike in GoBack, because the way leads
// home in either case.
void WndPanelTop::GoHomeOrToggleMenu()
{
    if (!m_isHome)
        return m_otherMenu->View().Enable(true);
    EndTankPreview();
    NIMBOManager::NavigateBack();
    NIMBOManager::Layout(VNPage::Hangar);
}
}
