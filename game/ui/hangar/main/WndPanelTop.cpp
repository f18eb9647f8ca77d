#include "game/ui/hangar/main/WndPanelTop.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMapEntity.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/MapType.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/ui/BattleSlotsMode.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndPanelTop)

namespace
{
void Enable(std::initializer_list<Ref<VNController>> parts, bool enable)
{
    for (const Ref<VNController>& part : parts)
        if (enable)
            part->View().Enable();
        else
            part->View().Disable();
}

void SetActive(std::initializer_list<Ref<VNController>> parts, bool active)
{
    for (const Ref<VNController>& part : parts)
        part->Here().SetActive(active);
}

void OpenBank(DonationType type) { NIMBOTools::DataRequest({DataType::UI, DataKey::GetBankItems, type, true}); }
}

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
    m_iconBack = NIMBOTools::LoadSprite("Icon_Back");
    SetAlphaBtnBackBG(0);
    m_iconHome = NIMBOTools::LoadSprite("icon_home");
    m_iconMenu = NIMBOTools::LoadSprite("icon_other");
    EnableUpdate(true);

    m_user->View().SetPlainWidget("Text", m_profile->PlayerName());
    m_user->View().SetWidget("Vehicle", m_profile->LevelCalculator().Level());
    UpdateProgress();
    UpdateBalance();
    m_otherMenu->View().Disable();
    UpdateVIP();
    if (!m_bank->TypeExists(DonationType::Silver))
        m_silver->View().EnableWidget("Button", false);
    if (!m_bank->TypeExists(DonationType::Gold))
        m_gold->View().EnableWidget("Button", false);
}

// What the player has

bool WndPanelTop::BankIsInited() const { return m_bank->IsInitializedProgress(); }

void WndPanelTop::UpdateProgress()
{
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

void WndPanelTop::UpdateVIP()
{
    const bool isVip = m_profile->IsVip();
    KELView& vip = m_vip->View();
    vip.EnableWidget("VIPTime", isVip);
    vip.SetWidget("VIPTime", isVip ? KELTools::GetTimeString(m_profile->VIPTime(), TimeFormat::Short(1)) : "");
    vip.SetWidget("Icon", isVip ? m_colorVIPActual : m_colorVIPDefault);
}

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
        return UpdateBalance();
    case KELEvent::LevelLoaded:
        if (param.Get<IMapEntity>()->MapType() == MapType::Hangar)
            UpdateVIP();
        return;
    case KELEvent::Preview:
        return OnPreview(param.Bool());
    case KELEvent::NickChanged:
        return m_user->View().SetPlainWidget("Text", m_profile->PlayerName());
    case KELEvent::TankTreePreview:
        m_isPreviewTank = param.Bool();
        return;
    case KELEvent::PlatformUserPreLoginned:
        m_socialJustLinked = true;
        return;
    case KELEvent::NotificationNewEventInHangar:
        if (param.Get<KELWindow>() != KELWindow::Chat)
            return;
        if (param.Int() != 0)
            m_noteNewMessagesClanChat->View().Open();
        else
            m_noteNewMessagesClanChat->View().Close();
        return;
    default:
        return;
    }
}

void WndPanelTop::OnPreview(bool isPreview)
{
    m_isPreview = isPreview;
    View().PlayAnimation(isPreview ? KELAnimationEvent::Custom1 : KELAnimationEvent::Custom2);
}

void WndPanelTop::OnWindowOpened(KELWindow window)
{
    using enum KELWindow;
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

/// The title of what is seen again.
void WndPanelTop::OnWindowClosed(KELWindow window)
{
    using enum KELWindow;
    if (window == Social)
    {
        if (m_page == VNPage::Stat)
            SetText(VNPage::Stat);
        else if (m_page == VNPage::Settings || (m_page == VNPage::Social && KELGUI::WindowExists(Settings)))
            SetText(VNPage::Settings);
    }
    else if (window == PickServer && m_page == VNPage::Settings)
        SetText(VNPage::Settings);
    else if (window == StatPlayer && KELGUI::WindowExists(Chat))
    {
        m_btnBack->Here().SetActive(false);
        SetText(VNPage::Chat);
    }
    else if (window == StatPlayer)
        SetText(KELGUI::WindowExists(Rating)  ? VNPage::Rating
                : KELGUI::WindowExists(Clans) ? VNPage::Clan
                                              : VNPage::Hangar);
    else if (window == Mail && !m_socialJustLinked)
        SetText(VNPage::Social);
}

// Pages

void WndPanelTop::SetText(VNPage page, const std::string& addon)
{
    m_page = page;
    if (page == VNPage::Hangar)
    {
        Enable({m_btnStat, m_user}, true);
        return View().PlayAnimation(KELAnimationEvent::Cease);
    }
    if (page == VNPage::Rating || page == VNPage::Clan)
    {
        SetActive({m_user, m_btnStat, m_btnBack}, false);
        return View().SetWidget("Text", "");
    }
    Enable({m_btnStat, m_user}, false);
    View().SetWidget("Text", "UI_Page_" + NameOf(page) + (addon.empty() ? "" : "_" + addon));
    View().PlayAnimation(KELAnimationEvent::Actuate);
}

void WndPanelTop::OnPage(const KELParams& param)
{
    const VNPage page = param.Get<VNPage>(0);
    if (std::exchange(m_isPreview, false))
        View().PlayAnimation(KELAnimationEvent::Custom2);
    SetText(page, param.Contains<BattleSlotsMode>() ? NameOf(param.Get<BattleSlotsMode>()) : "");
    if (param.Get<VNPage>(1) == VNPage::MatchMaker)
    {
        Enable({m_gold, m_silver, m_exp, m_vip}, true);
        m_user->View().EnableWidget("Avatar", false);
    }

    using enum VNPage;
    static const std::set<VNPage> withMenuButton = {Tree, Shop, Settings, Donation, DailyBonus, OurGames};
    if (page == Hangar)
        ShowHangar();
    else if (page == Chat)
        ShowChat();
    else if (page == Rating || page == Clan)
        ShowRating();
    else if (withMenuButton.contains(page))
    {
        m_btnBack->View().Enable();
        SetAlphaBtnBackBG(1);
        ShowHomeLook();
        CloseMenu();
    }
    else
    {
        if (page == MatchMaker)
        {
            Enable({m_gold, m_silver, m_exp, m_vip}, false);
            m_user->View().EnableWidget("Avatar", false);
        }
        ShowInnerPage();
    }
}

void WndPanelTop::ShowHangar()
{
    m_btnOther->View().SetWidget("Image", m_iconMenu, true);
    m_isHome = false;
    m_user->View().EnableWidget("Avatar", true);
    View().PlayAnimation(KELAnimationEvent::Custom4);
    SetAlphaBtnBackBG(0);
    Enable({m_user, m_exp, m_silver, m_gold}, true);
    SetActive({m_btnChat, m_btnBack}, true);
    m_vip->View().Enable();
}

void WndPanelTop::ShowChat()
{
    View().PlayAnimation(KELAnimationEvent::Custom3);
    Enable({m_user, m_exp, m_silver, m_gold}, false);
    SetActive({m_btnChat}, false);
    m_vip->View().Disable();
    SetActive({m_btnBack}, false);
    CloseMenu();
    ShowHomeLook();
}

void WndPanelTop::ShowRating()
{
    View().PlayAnimation(KELAnimationEvent::Custom3);
    m_btnBack->View().Enable();
    ShowBackLook();
    SetActive({m_user, m_exp, m_vip, m_silver, m_gold, m_btnStat}, false);
    SetActive({m_btnBack}, true);
    CloseMenu();
    ShowHomeLook();
}

void WndPanelTop::ShowInnerPage()
{
    CloseMenu();
    SetActive({m_btnBack, m_btnChat}, true);
    ShowBackLook();
    m_btnBack->View().Enable();
    ShowHomeLook();
}

void WndPanelTop::ShowBackLook()
{
    m_btnBack->View().SetWidget("Image", m_iconBack, true);
    if (Ref<KELWidget> image = m_btnBack->View().GetWidget("Image"))
        image->SetRot({0, 0, 0});
    SetAlphaBtnBackBG(1);
}

void WndPanelTop::ShowHomeLook()
{
    m_btnOther->View().SetWidget("Image", m_iconHome, true);
    m_isHome = true;
    m_user->View().EnableWidget("Avatar", false);
}

void WndPanelTop::SetAlphaBtnBackBG(float val)
{
    for (const char* name : {"Background", "Image"})
        if (Ref<KELWidget> widget = m_btnBack->View().GetWidget(name))
            widget->SetScale({val, val});
}

void WndPanelTop::CloseMenu()
{
    if (m_otherMenu->View().IsEnabled())
        m_otherMenu->View().Disable();
}

// Clicks

void WndPanelTop::OnChildClick(const KELViewEventArgs& e)
{
    switch (e.Index())
    {
    case 0:
        return GoBack();
    case 1:
        return NIMBOManager::Layout(VNPage::Settings);
    case 2:
        return NIMBOTools::DataRequest({DataType::UI, DataKey::PlayerStat, m_profile->ID()});
    case 3:
        return OpenBank(DonationType::Premium);
    case 4:
        return KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::Notification, "UI_MB_Experience_Title", "UI_MB_Experience_Text", "UI_OK"});
    case 5:
        return OpenBank(DonationType::Gold);
    case 6:
        return OpenBank(DonationType::Silver);
    case 8:
        return NIMBOManager::Layout(VNPage::Chat);
    case 9:
        return GoHomeOrToggleMenu();
    case 11:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::Support});
    case 12:
        return NIMBOManager::Layout(VNPage::OurGames);
    default:
        return;
    }
}

/// True when there was one.
bool WndPanelTop::EndTankPreview()
{
    if (!std::exchange(m_isPreviewTank, false))
        return false;
    KELGUI::Event(KELEvent::TankTreePreview, {false});
    return true;
}

void WndPanelTop::GoBack()
{
    if (!EndTankPreview())
        NIMBOManager::NavigateBack();
}

void WndPanelTop::GoHomeOrToggleMenu()
{
    if (!m_isHome)
        return m_otherMenu->View().Enable(true);
    EndTankPreview();
    NIMBOManager::NavigateBack();
    NIMBOManager::Layout(VNPage::Hangar);
}
}
