#include "game/ui/hangar/main/WndHangar.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/IStatistics.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/Status.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndHangar)

namespace
{
constexpr Vec2 socialPlace{440, -140};

/// One that its template leaves out isn't moved.
bool IsShown(const Ref<VNController>& part) { return part && part->Here().IsActive(); }
}

void WndHangar::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("imageSale", m_imageSale)("noteActions", m_noteActions)("btnActions", m_btnActions);
    fields("btnFacebook", m_btnFacebook)("questButton", m_questButton)("shopButton", m_shopButton);
    fields("vehicleButton", m_vehicleButton)("clansLink", m_clansLink)("ratingLink", m_ratingLink);
    fields("noteTasks", m_noteTasks)("btnRating", m_btnRating);
}

void WndHangar::Init()
{
    if (!m_clansLink->View().IsPuppet())
        m_ratingLink->SetPosition({-440, -260, 0});
    if (m_statistics->RatingsAvailable())
        m_ratingLink->View().SetPuppet(true);
    ShowCrew();
    if (m_ui->SaleMinTime() > 0)
    {
        m_shopButton->View().SetWidget("Background", NIMBOTools::LoadSprite("buttonYellow"));
        m_imageSale->SetActive(true);
    }
    EnableUpdate(true);
    for (const Ref<VNController>& button : {m_clansLink, m_questButton, m_shopButton, m_vehicleButton})
        button->View().Open();
    UpdateTasksNotification();
    for (const Ref<VNController>& button : {m_btnRating, m_btnFacebook})
        if (IsShown(button))
            button->View().PlayAnimation(KELAnimationEvent::Custom1);
    Here().MoveToIndex(0);
    ShowSocialButton();
    m_btnFacebook->View().Open();
}

void WndHangar::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::WindowOpened:
        return SetHidden(param, true);
    case KELEvent::WindowClosed:
        return SetHidden(param, false);
    case KELEvent::UnitHangarSelected:
    case KELEvent::CrewUpdated:
        return ShowCrew();
    case KELEvent::NotificationUpdate:
        return ShowActions(*param.Get<INotification>());
    case KELEvent::FullScreenSale:
        return ShowFullScreenSale();
    case KELEvent::DiscountExpired:
        return EndSale();
    case KELEvent::SocialDisableBlock:
        return ShowSocialOpen();
    case KELEvent::DailyTasksUpdated:
        return UpdateTasksNotification();
    default:
        return;
    }
}

/// The research tree covers the whole screen.
void WndHangar::SetHidden(const KELParams& param, bool hidden)
{
    if (param.Get<KELWindow>() == KELWindow::TavroTree)
        Here().SetActive(!hidden);
}

void WndHangar::OnViewClose()
{
    m_btnFacebook->View().Close();
    m_btnActions->View().Close();
}

// Badges

void WndHangar::ShowCrew()
{
    if (Ref<ICrew> crew = m_ui->CurrentUnitCrew())
        m_clansLink->View().SetWidget("Text2", std::to_string(Rounded(crew->Progress() * 100)) + "%");
}

void WndHangar::UpdateTasksNotification()
{
    const bool isDone = std::ranges::any_of(
        m_taskManager->ActiveTasks(), [](const Ref<ITask>& task) { return task->Status() == Status::Completed; });
    if (isDone)
        m_noteTasks->View().Open();
    else
        m_noteTasks->View().Close();
}

void WndHangar::ShowActions(const INotification& note)
{
    if (note.Type() != NotificationType::Actions)
        return;
    if (note.State() == NotificationState::Inactive)
        m_noteActions->View().Close();
    else if (note.State() == NotificationState::Warning)
    {
        m_noteActions->View().SetWidget("Value", note.IntValue());
        m_noteActions->View().Open();
    }
}

// The social networks: first what joining one brings, then just the way there

void WndHangar::ShowSocialButton()
{
    if (m_socialSettings->SocialAwarded())
        ShowSocialOpen();
    else
        ShowSocialReward();
    m_btnFacebook->Rect().SetAnchoredPosition(socialPlace);
}

void WndHangar::ShowSocialOpen()
{
    KELView& button = m_btnFacebook->View();
    if (Ref<KELWidget> title = button.GetWidget("Text1"))
        title->SetPosY(0);
    button.SetWidget("Text2", "");
    button.SetWidget("Icon1", NIMBOTools::EmptySprite());
    button.SetWidget("Text1", "UI_Social_Open");
    button.SetWidget("Icon", NIMBOTools::LoadSprite("Icon_Social"), true);
    button.SetWidget("Icon", Vec2{110, 110});
    button.EnableWidget("Outline", false);
}

void WndHangar::ShowSocialReward()
{
    KELView& button = m_btnFacebook->View();
    Ref<CurrencyValue> reward = m_maindata->RewardConnectSocialNet();
    if (reward && reward->AmountWhole() != -1)
    {
        button.SetWidget("Text2", KELGUI::Localize("UI_Facebook2") + " " + reward->Amount().ToText());
        button.SetWidget("Icon1", NIMBOTools::GetPriceIcon(reward->Type()));
        return;
    }
    if (Ref<KELWidget> title = button.GetWidget("Text1"))
        title->SetPosY(0);
    button.SetWidget("Text2", "");
    button.SetWidget("Icon1", NIMBOTools::EmptySprite());
}

// Sales

void WndHangar::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec5)
        ShowSale();
}

void WndHangar::ShowSale()
{
    const bool isSale = m_ui->SaleMinTime() > 0;
    m_shopButton->View().SetWidget("Background", NIMBOTools::LoadSprite(isSale ? "buttonYellow" : "button_dark_blue"));
    m_imageSale->SetActive(isSale);
}

void WndHangar::ShowFullScreenSale()
{
    const bool isRunning = !m_ui->FullScreenSale().empty();
    EnableUpdate(isRunning);
    if (!isRunning)
        return m_btnActions->View().SetWidget("Time", "");
    m_btnActions->View().SetWidget("Time", KELTools::GetDigitTimeString(m_ui->SaleMinTime(), 4, true, true));
    m_btnActions->View().PlayAnimation(KELAnimationEvent::Custom1);
}

void WndHangar::EndSale()
{
    if (m_ui->SaleMinTime() > 0)
        return;   // there is another one
    m_btnActions->View().Close();
    m_btnFacebook->View().PlayAnimation(KELAnimationEvent::Custom2);
}

/// The sale's button draws attention, one way and the other, until it ends.
void WndHangar::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller != &*m_btnActions || m_ui->FullScreenSale().empty() || m_ui->SaleMinTime() <= 0)
        return;
    if (event == KELAnimationEvent::Custom1)
        controller.View().PlayAnimation(KELAnimationEvent::Custom2);
    else if (event == KELAnimationEvent::Custom2)
        controller.View().PlayAnimation(KELAnimationEvent::Custom1);
}

// Clicks

void WndHangar::OnViewClick(const KELViewEventArgs&) { KELGUI::Event(KELEvent::HangarBgrClick); }

void WndHangar::OnChildClick(const KELViewEventArgs& e)
{
    switch (e.Index())
    {
    case 0:
        return NIMBOManager::Layout(VNPage::Tasks);
    case 1:
        return KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::OpenClans});
    case 2:
        return NIMBOTools::DataRequest({DataKey::GetScore, DataType::UI});
    case 3:
        return NIMBOManager::Layout(VNPage::Map, KELParams::New({true}));
    case 4:
        return NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI, DonationType::Actions, true});
    case 5:
        return NIMBOManager::Layout(VNPage::Social);
    case 6:
        return NIMBOManager::Layout(VNPage::OurGames);
    case 7:
        return NIMBOManager::Layout(VNPage::Chat);
    case 8:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::Support});
    case 9:
        return OpenBank();
    case 10:
        return NIMBOManager::Layout(VNPage::Tree);
    default:
        return;
    }
}

void WndHangar::OpenBank()
{
    if (KELGUI::WindowExists(KELWindow::Donation))
        NIMBOManager::NavigateBack();
    else
        NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI});
}
}
