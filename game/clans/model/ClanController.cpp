#include "game/clans/model/ClanController.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "game/clans/model/ClanAward.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/json/PricesAsJson.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/LevelCalculator.h"
#include "game/interfaces/ads/EventUniversalAnalitic.h"
#include "game/interfaces/ads/IFireBase.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Error.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/data/link/Page.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/TimeFormat.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanController)

namespace
{
constexpr const char* clanBoxTitle = "UI_MB_Clan_Title";

std::string IdsAsJson(const std::vector<int>& ids) { return Json::List({ids.begin(), ids.end()}).Write(); }
}

void ClanController::StepStart()
{
    constexpr double followPeriod = 10;   // s
    m_ui->AddSubscriber(*this);
    m_dataHandler->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
    AddSubscriber(m_dataHandler.TheRef());
    AddSubscriber(m_ui.TheRef());
    CallEvery(followPeriod, followPeriod, [this] { FollowClan(); });
}

void ClanController::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_dataHandler)
        m_dataHandler->RemoveSubscriber(*this);
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
}

void ClanController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::ClanAction:
        m_logger->Verbose(
            "HS: ClanController.Reaction: {0}; clanAction: {1}", message, PickByValue<ClanAction>(parameters));
        return OnClanAction(PickByValue<ClanAction>(parameters), parameters);
    case Message::PlayerActionRequest:
        return OnPlayerAction(parameters);
    case Message::DataResponse:
        return OnResponse(parameters);
    case Message::MessageBoxResult:
        if (PickByValue<MessageBoxType>(parameters) != MessageBoxType::ClanGet)
            return;
        return PickByValue<bool>(parameters) ? m_webPageManager->OpenPage(Page::ClanInfo)
                                             : m_webPageManager->OpenClansWebPage();
    default:
        return;
    }
}

// Requests

void ClanController::OnClanAction(ClanAction action, const Params& parameters)
{
    constexpr int tournamentTab = 0;
    const int number = PickByValue<int>(parameters);
    switch (action)
    {
    case ClanAction::Leave:
        return Request(DataKey::ClanActionLeave);
    case ClanAction::Increase:
        return Request(DataKey::ClanActionIncrease);
    case ClanAction::Decrease:
        return Request(DataKey::ClanActionDecrease);
    case ClanAction::Exclude:
        return Request(
            DataKey::ClanActionExclude, {{"playerId", IdsAsJson(PickByValue<std::vector<int>>(parameters))}});
    case ClanAction::Contribute:
        return Request(DataKey::ClanActionContribute,
            {{"prices", PricesAsJson(PickByValue<std::vector<Ref<CurrencyValue>>>(parameters))}});
    case ClanAction::PaymentStandard:
        return Request(DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", "False"}});
    case ClanAction::PaymentPremium:
        return Request(DataKey::ClanActionProlongMaintenace, {{"maintenancePremium", "True"}});
    case ClanAction::CommonFee:
        return Request(DataKey::ClanAtionCommonFee, {{"fee", Format("{0}", PickByValue<float>(parameters))}});
    case ClanAction::PersonalFee:
        return Request(DataKey::ClanActionPersonalFee, {{"fee", Format("{0}", PickByValue<float>(parameters))}});
    case ClanAction::TabChanged:
        if (number == tournamentTab)
            Request(DataKey::ClanActionTournament);
        return;
    case ClanAction::ClanDetails:
        Event(Message::LockUI, {true});
        return Request(DataKey::ClanActionClanInfoTop, {{"clanId", std::to_string(number)}});
    case ClanAction::AcceptMember:
        return Request(DataKey::ClanActionAcceptMember, {{"playerId", std::to_string(number)}});
    case ClanAction::RefuseMember:
        return Request(DataKey::ClanActionRefuseMember, {{"playerId", std::to_string(number)}});
    case ClanAction::Management:
    case ClanAction::ToAccount:
        m_fireBase->SendEvent(EventUniversalAnalitic::OpenWebPageClanInfo);
        [[fallthrough]];
    case ClanAction::IconManagement:
        return m_webPageManager->OpenPage(Page::ClanInfo);
    case ClanAction::CheckMaintenanceEndsClan:
        return WarnOfUpkeep();
    case ClanAction::CheckNotificationClan:
        return ShowNotifications(PickByValue<Json>(parameters));
    default:
        return;   // the profile sends upgrades and the choice of a bonus
    }
}

void ClanController::OnPlayerAction(const Params& parameters)
{
    const PlayerActionRequest action = PickByValue<PlayerActionRequest>(parameters);
    switch (action)
    {
    case PlayerActionRequest::OpenClans:
        return OpenClans();
    case PlayerActionRequest::JoinClan:
        return m_webPageManager->OpenClansWebPage();
    case PlayerActionRequest::InviteToClan:
        return Request(DataKey::ClanActionSendInvite, {{"playerId", std::to_string(PickByValue<int>(parameters))}});
    case PlayerActionRequest::JoinClanRequest:
        return Request(DataKey::ClanActionAddRequest, {{"clanId", std::to_string(PickByValue<int>(parameters))}});
    case PlayerActionRequest::AcceptClan:
        NIMBOManager::Withdraw(KELWindow::Invitation);   // a member can't join a second clan
        [[fallthrough]];
    case PlayerActionRequest::PostponeClan:
    case PlayerActionRequest::RefuseClan:
    case PlayerActionRequest::ClanAwardReceive:
        return Request(DataKey::ClanActionNotification,
            {{"id", PickByValue<std::string>(parameters)}, {"action", NameOf(action)}});
    default:
        return;
    }
}

void ClanController::Request(DataKey key, const Form& form)
{
    Params request{DataType::Server, key};
    if (!form.IsEmpty())
        request.push_back(form);
    Event(Message::DataRequest, std::move(request));
}

// Answers

void ClanController::OnResponse(const Params& parameters)
{
    const DataKey key = PickByValue<DataKey>(parameters);
    const bool success = PickByValue<bool>(parameters);
    m_logger->Verbose("HS: DataResponse: {0}, {1}", key, success);
    if (key == DataKey::ClanActionClanInfoTop)
        Event(Message::LockUI, {false});
    if (Ref<JsonPrefs> answer = PickByValue<JsonPrefs>(parameters))
        return OnAnswer(key, success, *answer);

    // DataHandler shows no error for these keys, although the player's click has caused the request.
    constexpr DataKey unreported[] = {DataKey::ClanActionIncrease, DataKey::ClanActionClanInfoTop,
        DataKey::ClanActionAddRequest, DataKey::ClanActionSendInvite, DataKey::ClanActionTournament};
    // The screen isn't locked while he waits for the standings, so he may have gone on, even to a battle.
    const bool hasGoneOn = key == DataKey::ClanActionTournament && !KELGUI::WindowExists(KELWindow::Clans);
    if (std::ranges::count(unreported, key) > 0 && !hasGoneOn)
        ShowError(key, "UI_MB_ClanNoAnswer");
}

void ClanController::OnAnswer(DataKey key, bool success, const JsonPrefs& answer)
{
    const auto error = Http::Error(answer.Value("error", 0));
    switch (key)
    {
    case DataKey::ClanActionPersonalFee:
        return success ? m_logger->Verbose("The personal fee was changed")
                       : m_logger->Warning("The personal fee was not changed");
    case DataKey::ClanActionIncrease:
        if (error == Http::Error::CLAN_NOT_ENOUGH_MONEY)
            ShowBox(MessageBoxType::Notification, NameOf(error));
        else if (!success && error != Http::Error::INTERNAL_INVALID_PARAMETERS)   // for which StoreRecovery shows a box
            ShowError(key, NameOf(error));
        return;
    case DataKey::ClanActionLeave:
        m_logger->Log("Message.DataResponse -> DataKey.ClanActionLeave");
        if (KELGUI::WindowExists(KELWindow::Clans))
            NIMBOManager::NavigateBack();
        return;
    case DataKey::ClanActionTournament:
        if (GameData::options->clans)
            GameData::options->clans->SetLeagueData(answer.Value("tournament"));
        return Event(Message::ClanRefresh, {m_profile->Clan()});
    case DataKey::ClanActionClanInfoTop:
        if (!success)   // the clan has been dissolved
            ShowError(key, NameOf(error));
        else if (answer.Contains("clanInfo"))
            Event(Message::ClanRefresh,
                {Clan::Create(JsonPrefs(answer.Value("clanInfo")), m_dataContainer.TheRef(), m_mainData.TheRef())});
        return;
    case DataKey::ClanActionAddRequest:
    case DataKey::ClanActionSendInvite:
        return ShowEntryOutcome(key, answer);
    default:
        return;
    }
}

/// Shows the result of a join request or an invitation.
void ClanController::ShowEntryOutcome(DataKey key, const JsonPrefs& answer)
{
    switch (const auto error = Http::Error(answer.Value("error", 0)))
    {
    case Http::Error::NO_ERROR:
        return ShowBox(MessageBoxType::Notification, "UI_MB_ClanEntered", "UI_Ok");
    case Http::Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST:
        return ShowBox(MessageBoxType::Notification, "UI_MB_Clan_Request");
    case Http::Error::CLAN_LOW_LEVEL_FOR_JOIN_CLAN:
        return;   // the request router has shown the box with the level
    case Http::Error::CLAN_BAN_ON_ENTRY:
    {
        const int banEnd = key == DataKey::ClanActionAddRequest ? m_profile->EndBanTimeForJoinClan()
                                                                : answer.Value("EndBanTimeForJoinClan", 0);
        const std::string left = KELTools::GetTimeString(Cut(banEnd - GameData::CorrectedCurrentTimeStamp()),
            {.periodsCount = TimeFormat::allNonZero, .alwaysTwoDigits = false});
        return ShowBox(MessageBoxType::ClanExitBan, m_localization->Localize("UI_MB_Ban_Clan") + " \n" + left);
    }
    default:
        return ShowError(key, NameOf(error));
    }
}

void ClanController::ShowError(DataKey key, const std::string& reason)
{
    const std::string detail = "(" + NameOf(key) + ") " + m_localization->Localize(reason);
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle",
            m_localization->Localize("UI_MB_InternalError", detail), "UI_Ok"});
}

void ClanController::ShowBox(MessageBoxType type, const std::string& text, const std::string& button)
{
    KELGUI::Event(KELEvent::MessageBox, {type, clanBoxTitle, text, button});
}

// Windows

/// What other members and leaders do reaches the player with the answer to a save. The coach's steps point at controls
/// that a refresh would make anew.
void ClanController::FollowClan()
{
    if ((KELGUI::WindowExists(KELWindow::Clans) || KELGUI::WindowExists(KELWindow::Chat)) &&
        !KELGUI::WindowExists(KELWindow::TutorialClans))
        m_profile->SaveToServer();
}

/// Saves first, since only a full profile includes a clan that was founded or joined meanwhile.
void ClanController::OpenClans()
{
    if (std::exchange(m_needWindowClans, true))
        return;
    Event(Message::LockUI, {true});
    m_profile->SaveToServer([this](Http::Response&, bool) {
        m_needWindowClans = false;
        Event(Message::LockUI, {false});
        ShowClansOrBox();
    });
}

void ClanController::ShowClansOrBox()
{
    const int founderLevel = GameData::options->clanSettings->MinLevelCreator;
    if (m_profile->Clan())
        NIMBOManager::Layout(VNPage::Clan);
    else if (m_profile->LevelCalculator().Level() < founderLevel)
        ShowBox(MessageBoxType::ClanLevel, m_localization->Localize("UI_MB_ClanLevelTooLow_Text", founderLevel));
    else
        KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::ClanGet, clanBoxTitle, "UI_MB_ClanCreateOrJoin_Text", "UI_Create", "UI_Join"});
}

void ClanController::WarnOfUpkeep()
{
    constexpr int fourDays = 4 * 86'400;
    const Ref<Clan> clan = m_profile->Clan();
    if (!clan || !GameData::IsFirstLaunchTodayApp())
        return;
    if (!clan->IsMaintenanceActive())
        ShowBox(MessageBoxType::ClansWarning1,
            m_localization->Localize("UI_MB_ClansWarning2", clan->DaysBeforeClanRemoval()));
    else if (clan->MaintenanceEnds() < fourDays)
        ShowBox(MessageBoxType::ClansWarning1, "UI_MB_ClansWarning1");
}

void ClanController::ShowNotifications(const Json& notifications)
{
    for (const Json& entry : notifications.Items())
    {
        const std::string& event = entry["Event"].Text();
        const std::string id = ExtractOrDefault(entry, "id", "");
        if (event == "invite")
            Event(Message::LayoutRequest,
                {KELWindow::Invitation, Clan::Create(JsonPrefs(entry["ClanInfo"])),
                    int(entry["IsShowHoldOverButton"].Bool()), id});
        else if (event == "league" && ClanAward::IsComplete(entry))
            Event(Message::LayoutRequest, {KELWindow::ClanAward, New<ClanAward>(entry), id});
        else
            m_logger->Warning("A clan notification is skipped: {0}", entry.Write());
    }
}
}
