/*
 * Keeps the hangar's tiles and badges in step with the game, and turns a click on a tile into a
 * page, a data request or an event. Init sets the first state; later, events and the one-second
 * and five-second updates call many of the same methods again, so these have to work from whatever
 * the tiles show at the time. Whether a sale runs isn't stored but asked of m_ui at each use.
 * Between calls the window remembers m_calmSeconds, which UIEventHandler resets and LookForNews
 * counts up.
 */
#include "game/ui/hangar/main/WndHangar.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"
#include "game/interfaces/economy/ProductData.h"
#include "game/interfaces/economy/Productions.h"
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
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/RequestScoresType.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/production/ProductionPhase.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndHangar)

/// View indices in the template.
enum class WndHangar::Button
{
    // OnChildClick casts the index of the clicked view to this type, so a number changed here but
    // not in the template sends the click to another page.
    Tasks = 0,
    Clans = 1,
    Ratings = 2,
    Map = 3,
    Sale = 4,
    Social = 5,
    OurGames = 6,
    Chat = 7,
    Support = 8,
    Bank = 9,
    Tree = 10,
};

/// Animation sets of the ratings, social and sale tiles.
struct WndHangar::Animation
{
    // On the sale tile the end of one animation starts the other, see OnViewAnimationCompleted.
    // The ratings and social tiles get drawAttention once, from Init.
    static constexpr auto drawAttention = KELAnimationEvent::Custom1;
    static constexpr auto calmDown = KELAnimationEvent::Custom2;
};

void WndHangar::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    // The strings are the names under which a template sets these members, so a string has to stay
    // as it is when its member is renamed.
    fields("imageSale", m_imageSale)("noteActions", m_noteActions)("btnActions", m_btnActions);
    fields("btnFacebook", m_btnFacebook)("questButton", m_questButton)("shopButton", m_shopButton);
    fields("vehicleButton", m_vehicleButton)("clansLink", m_clansLink)("ratingLink", m_ratingLink);
    fields("noteTasks", m_noteTasks)("noteMap", m_noteMap)("btnRating", m_btnRating);
    fields("ratingPlaceWithoutClans", m_ratingPlaceWithoutClans)("showGames", m_showGames);
}

void WndHangar::Init()
{
    // The link moves to -440, -260, 0 unless the template has set another place.
    if (!m_clansLink->View().IsPuppet())
        m_ratingLink->SetPosition(m_ratingPlaceWithoutClans);
    // If the ratings aren't available yet, the flag stays false and UpdateEventHandler looks again
    // each second, then sets it and opens the link.
    m_ratingLink->View().SetPuppet(m_statistics->RatingsAvailable());
    ShowCrew();
    // Without a sale the shop button keeps the look of the template until the first five-second
    // update calls ShowSale.
    if (m_ui->SaleMinTime() > 0)
        ShowSale();
    EnableUpdate(true);
    EnableGUIEvents(true);
    for (const Ref<VNController>& button : {m_clansLink, m_questButton, m_shopButton, m_vehicleButton})
        button->View().Open();
    // Both badges need a first state here. Later the map's is renewed each second, that of the
    // tasks when DailyTasksUpdated arrives.
    UpdateTasksNotification();
    UpdateGlobalMapNotification();
    Here().MoveToIndex(0);   // below all other windows
    ShowSocialButton();
    m_btnFacebook->View().Open();
    for (const Ref<VNController>& button : {m_btnRating, m_btnFacebook})
        if (button->Here().IsActive())
            button->View().PlayAnimation(Animation::drawAttention);
    ShowFullScreenSale();   // it may have been announced before this window started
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
    // Other windows leave the tiles as they are, so that closing one of them doesn't bring the
    // tiles back over an open tree.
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
    // Progress is a fraction: 0.456 becomes 45.6, is rounded to 46 and shown as "46%". Without a
    // crew the text isn't touched.
    if (Ref<ICrew> crew = m_ui->CurrentUnitCrew())
        m_clansLink->View().SetWidget("Text2", std::to_string(Rounded(crew->Progress() * 100)) + "%");
}

void WndHangar::UpdateTasksNotification()
{
    // One completed task is enough. An empty list gives false and closes the badge.
    const bool isDone = std::ranges::any_of(
        m_taskManager->ActiveTasks(), [](const Ref<ITask>& task) { return task->Status() == Status::Completed; });
    m_noteTasks->View().Perform(isDone ? KELViewEvent::Open : KELViewEvent::Close);
}

void WndHangar::UpdateGlobalMapNotification()
{
    // There may be no catalogue; then the test below stops before it reads the productions, and
    // the badge closes. No event in KELEventHandler leads here, which is why UpdateEventHandler
    // asks again each second.
    Ref<ProductData> catalogue = m_controllerForItemProduction->ProductionData();
    const auto isReady = [](const Ref<Productions>& production) {
        return ProductionPhase::Now(*production).state == GlobalMapTypeButton::Take;
    };
    const bool isAnyReady = catalogue && std::ranges::any_of(catalogue->ProductionsData(), isReady);
    m_noteMap->View().Perform(isAnyReady ? KELViewEvent::Open : KELViewEvent::Close);
}

void WndHangar::ShowActions(const INotification& note)
{
    if (note.Type() != NotificationType::Actions)
        return;
    // States other than these two leave the badge as it is. The number is set before the badge
    // opens, so it doesn't open with an old one.
    if (note.State() == NotificationState::Inactive)
        m_noteActions->View().Close();
    else if (note.State() == NotificationState::Warning)
    {
        m_noteActions->View().SetWidget("Value", note.IntValue());
        m_noteActions->View().Open();
    }
}

// The social tile shows the reward for linking a network until it has been paid

void WndHangar::ShowSocialButton()
{
    // An amount of -1 counts as no reward, just like a null one: the strip is cleared, but unlike
    // ShowSocialOpen this leaves Text1 alone. An amount of 0 or 50 would be shown.
    Ref<CurrencyValue> reward = m_maindata->RewardConnectSocialNet();
    if (!m_socialSettings->IsRewardOffered())
        ShowSocialOpen();
    else
        ShowSocialReward(reward && reward->AmountWhole() != -1 ? reward : nullptr);
}

void WndHangar::ShowSocialOpen()
{
    // SocialDisableBlock can arrive while a reward is on show, so the strip has to be emptied as
    // well as the text changed.
    ShowSocialReward({});
    m_btnFacebook->View().SetWidget("Text1", "UI_Social_Open");
}

void WndHangar::ShowSocialReward(const Ref<CurrencyValue>& reward)
{
    // Each of the three widgets is set in both cases. A call with null therefore removes all that
    // an earlier reward left on the tile.
    KELView& button = m_btnFacebook->View();
    button.EnableWidget("Outline", bool(reward));
    button.SetWidget(
        "Text2", reward ? KELGUI::Localize("UI_Facebook2") + " " + KELTools::CurrencyFormat(reward->Amount()) : "");
    button.SetWidget("Icon1", reward ? NIMBOTools::GetPriceIcon(reward->Type()) : NIMBOTools::EmptySprite());
}

// Sales

void WndHangar::UpdateEventHandler(KELUpdateType type)
{
    // Sec5 and Sec1 come as separate calls. The seconds counted by LookForNews are right only if
    // it runs for Sec1 alone, hence the return below.
    if (type == KELUpdateType::Sec5)
        ShowSale();
    if (type != KELUpdateType::Sec1)
        return;
    LookForNews();
    UpdateGlobalMapNotification();
    if (IsFullScreenSaleRunning())
        ShowSaleTime();
    // Once the flag is set this test fails, so the link is opened a single time and not again each
    // second.
    if (m_statistics->RatingsAvailable() && !m_ratingLink->View().IsPuppet())   // the scores came late
    {
        m_ratingLink->View().SetPuppet(true);
        m_ratingLink->View().Open();
    }
}

/// News and prizes bring a fresh profile, which must not arrive between two clicks. So they are fetched while the
/// player rests: for a moment when the server has told of news, else for a minute. Their windows would open behind a
/// coach, and be gone with his lesson.
void WndHangar::LookForNews()
{
    // With news waiting, the first fetch comes at a count of 3, as 3 > 2, and repeats each second
    // while HasClanNews stays true. Without news it comes at 60, 120 and so on. A tutorial doesn't
    // stop the count: if it covers second 60, the next regular fetch is at 120.
    constexpr int moment = 2, interval = 60;
    // Raised before the tests, because 0 % 60 is 0 too: tested first, the reset by a click would
    // itself cause a fetch.
    ++m_calmSeconds;
    const bool hasNews = m_profile->HasClanNews() && m_calmSeconds > moment;
    if ((hasNews || m_calmSeconds % interval == 0) && !NIMBOManager::IsTutorial())
        m_profile->CheckNews();
}

// Whatever the event is about, it restarts the count.
void WndHangar::UIEventHandler(const KELViewEventArgs&) { m_calmSeconds = 0; }

void WndHangar::ShowSale()
{
    // Only the time left matters here, not whether a full-screen sale is announced, so the shop
    // button can be yellow while the sale tile is closed. Sec5 calls this again, so the start or
    // end of a sale shows within about five seconds.
    const bool isSale = m_ui->SaleMinTime() > 0;
    m_shopButton->View().SetWidget("Background", NIMBOTools::LoadSprite(isSale ? "buttonYellow" : "button_dark_blue"));
    m_imageSale->SetActive(isSale);
}

bool WndHangar::IsFullScreenSaleRunning() const { return !m_ui->FullScreenSale().empty() && m_ui->SaleMinTime() > 0; }

void WndHangar::ShowFullScreenSale()
{
    // Runs from Init and on FullScreenSale, with or without a sale. The time is emptied so that
    // the tile doesn't keep an old countdown.
    if (!IsFullScreenSaleRunning())
    {
        m_btnActions->View().SetWidget("Time", "");
        return m_btnActions->View().Close();
    }
    // Written before the tile opens; the next update of the text may be a second away.
    ShowSaleTime();
    m_btnActions->View().Open();
    // Starts the pulse, which OnViewAnimationCompleted then keeps going.
    m_btnActions->View().PlayAnimation(Animation::drawAttention);
}

void WndHangar::ShowSaleTime()
{
    constexpr int periods = 4;
    constexpr bool showZeros = true;
    m_btnActions->View().SetWidget("Time", KELTools::GetDigitTimeString(m_ui->SaleMinTime(), periods, showZeros));
}

void WndHangar::EndSale()
{
    if (m_ui->SaleMinTime() > 0)
        return;   // there is another one
    m_btnActions->View().Close();
    m_btnFacebook->View().PlayAnimation(Animation::calmDown);
}

/// The sale tile pulses until the sale ends.
void WndHangar::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // Compares addresses, as other controllers' animations may be reported here too. When the sale
    // is over, the animation that ends next has no successor, so nothing else has to stop the
    // pulse.
    if (&controller != &*m_btnActions || !IsFullScreenSaleRunning())
        return;
    if (event == Animation::drawAttention)
        controller.View().PlayAnimation(Animation::calmDown);
    else if (event == Animation::calmDown)
        controller.View().PlayAnimation(Animation::drawAttention);
}

// Clicks

void WndHangar::OnViewClick(const KELViewEventArgs&) { KELGUI::Event(KELEvent::HangarBgrClick); }

void WndHangar::OnChildClick(const KELViewEventArgs& e)
{
    // An index outside the enum does nothing. Ratings and Sale lay out no page here, they only
    // send a request for data; Clans and Support are passed on as events.
    switch (e.IndexAs<Button>())
    {
    case Button::Tasks:
        return NIMBOManager::Layout(VNPage::Tasks);
    case Button::Clans:
        return KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::OpenClans});
    case Button::Ratings:
        return NIMBOTools::DataRequest({DataKey::GetScore, DataType::UI, RequestScoresType::User});
    case Button::Map:
        return NIMBOManager::Layout(VNPage::Map, KELParams::New({true}));
    case Button::Sale:
        return NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI, DonationType::Actions, true});
    case Button::Social:
        return NIMBOManager::Layout(VNPage::Social);
    case Button::OurGames:
        return NIMBOManager::Layout(VNPage::OurGames);
    case Button::Chat:
        return NIMBOManager::Layout(VNPage::Chat);
    case Button::Support:
        return KELGUI::Event(KELEvent::Button, {ButtonKey::Support});
    case Button::Bank:
        return OpenBank();
    case Button::Tree:
        return NIMBOManager::Layout(VNPage::Tree);
    }
}

void WndHangar::OpenBank()
{
    // The bank's tile works as a switch: while the Donation window exists, a click goes back
    // instead of asking for the goods again. Unlike the request of the Sale tile, this one names
    // no DonationType.
    if (KELGUI::WindowExists(KELWindow::Donation))
        NIMBOManager::NavigateBack();
    else
        NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI});
}
}
