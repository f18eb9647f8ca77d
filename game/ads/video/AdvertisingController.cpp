/*
 * Drives a video from request to outcome, with messages as its input and output.
 * ServerDataReceived sets up the networks, and AdvertisingStart or AdvertisingShow starts a
 * routine that locks the UI, requests content and waits for it. ShowAdByPlacement then takes the
 * first ready network and tells the server that watching has begun. The outcome returns through
 * OnShowStatus, which unlocks the UI and tells the server how it ended. Claiming a reward is a
 * separate request, whose reply OnAnswer handles.
 */
#include "game/ads/video/AdvertisingController.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Class.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/CurrencyType.h"
#include "game/interfaces/ads/AdsData.h"
#include "game/interfaces/ads/AdsPlacementName.h"
#include "game/interfaces/ads/AdsVideoSetting.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ads/IAdsHost.h"
#include "game/interfaces/ads/IAdsMS.h"
#include "game/interfaces/ads/IAdsVideo.h"
#include "game/interfaces/ads/IChartboost.h"
#include "game/interfaces/ads/ITapJoy.h"
#include "game/interfaces/ads/TypeAdsSerevvice.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Error.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/progression/RewardData.h"
#include "game/interfaces/progression/RewardType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
namespace
{
// Names the delayed call that ShowAdByPlacement sets, so that OnShowStatus can cancel it.
constexpr const char* silenceTimer = "silence";
}

std::vector<Ref<ISender>> AdvertisingController::Senders() const
{
    std::vector<Ref<ISender>> senders{m_ui.TheRef(), m_dataHandler.TheRef(), m_profile.TheRef()};
    // The networks are present only after Init, so StepStart normally sees just the first three,
    // while StepDestroy also leaves the networks.
    senders.insert(senders.end(), m_adsProviderModule.begin(), m_adsProviderModule.end());
    return senders;
}

void AdvertisingController::StepStart()
{
    // Subscriptions run both ways: the UI and the data handler receive this controller's events,
    // such as LockUI and DataRequest, and the loop below lets it hear theirs.
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_dataHandler.TheRef());
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
}

void AdvertisingController::StepDestroy()
{
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

void AdvertisingController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::ServerDataReceived:
        return Init();
    case Message::AdvertisingStart:
        return Start();
    case Message::AdvertisingShow:
        return WatchFor(PickByValue<int>(parameters));
    case Message::AdvertisingShowStat:
        if (Ref<KELParams> outcome = PickByValue<KELParams>(parameters))
            OnShowStatus(outcome->Get<AdvertisingSwowStatus>());
        return;
    case Message::AdsVideoContentReady:
        if (Ref<KELParams> network = PickByValue<KELParams>(parameters))
            Log::Info(Format("Video content is ready: {0}", network->Get<TypeAdsSerevvice>()));
        return;
    case Message::AdvertisingSendData:
        return Claim(*PickByValue<RewardData>(parameters), PickByValue<int>(parameters));
    case Message::DataResponse:
        return OnAnswer(parameters);
    default:
        return;
    }
}

void AdvertisingController::Init()
{
    // Server data can arrive more than once. A second pass would add the same networks to the list
    // again.
    if (std::exchange(m_isInited, true))
        return;
    const std::map<TypeAdsSerevvice, Ref<IAdsVideo>> bound = {{TypeAdsSerevvice::AdsMS, m_adsMS.TheRef()},
        {TypeAdsSerevvice::TapJoy, m_tapjoy.TheRef()}, {TypeAdsSerevvice::ChartBoost, m_chartBoost.TheRef()},
        {TypeAdsSerevvice::HostAds, m_hostAds.TheRef()}};
    // The order of the settings becomes the order of m_adsProviderModule, which decides the
    // network that is waited for and the one tried first.
    for (const AdsVideoSetting& setting : m_gameData->AdsVideoSettings())
    {
        const auto module = bound.find(setting.TypeAdsService);
        if (setting.TypeAdsService == TypeAdsSerevvice::ChartBoost && !m_chartBoost)
            Log::Info("HS: m_ChartBoost == null");
        // A setting is skipped when its type has no entry in the map or its module isn't present.
        if (module == bound.end() || !module->second)
            continue;
        m_adsProviderModule.push_back(module->second);
        module->second->Init(setting.AppID, setting.AdsUnitID, false);
        // Needed here because StepStart ran its subscriptions without these modules.
        module->second->AddSubscriber(*this);
    }
    Log::Info("HS: AdsController.Init(): adsProviderModule.Count: " + std::to_string(m_adsProviderModule.size()));
}

// Showing

void AdvertisingController::Start()
{
    if (!m_advertisingData)
        return;
    // A forced video goes first. The offer of rewards is announced here only when no video is
    // forced.
    if (m_advertisingData->IsForceAds)
        RunRoutine(WaitingContentReadyAndSwowAdByPlacement(AdsPlacementName::Forced, forcedVideo));
    else if (!m_advertisingData->RewardsdData.empty())
        KELGUI::Event(KELEvent::AdvertisingModule, {false});
}

void AdvertisingController::WatchFor(int slot)
{
    constexpr AdsPlacementName placements[] = {
        AdsPlacementName::Rewarded1, AdsPlacementName::Rewarded2, AdsPlacementName::Rewarded3};
    // A negative slot becomes a huge unsigned index, so the range test below refuses it as well.
    const auto index = size_t(slot);
    if (!m_advertisingData || index >= m_advertisingData->RewardsdData.size())
        return ReportOwn(AdvertisingSwowStatus::ShowFailed);
    // There are three placements but there may be more rewards. Slot 4 of five rewards uses
    // Rewarded1, yet still sends the id of reward 4.
    RunRoutine(WaitingContentReadyAndSwowAdByPlacement(
        placements[index < std::size(placements) ? index : 0], m_advertisingData->RewardsdData[index]->Id));
}

/// Only the preferred network is waited for.
Routine AdvertisingController::WaitingContentReadyAndSwowAdByPlacement(AdsPlacementName placement, int rewardId)
{
    constexpr int longestWait = 10;   // s
    // Kept in a member because the start and end requests are sent later, from other methods.
    m_rewardId = rewardId;
    Event(Message::LockUI, {true});
    RequestAdsAllByPlacement(placement);
    // Checks once a second, ten times at most. Content found ready at the third check ends the
    // wait after about 3 s; otherwise the attempt goes ahead after about 10 s.
    for (int waited = 0; waited < longestWait; ++waited)
    {
        co_await Seconds(1);
        if (!m_adsProviderModule.empty() && m_adsProviderModule.front()->AdsVideoContentInByPlacementReady(placement))
            break;
    }
    // Runs even when the wait was in vain, since a network further down the list may have content
    // by now.
    ShowAdByPlacement(placement);
}

void AdvertisingController::RequestAdsAllByPlacement(AdsPlacementName placement)
{
    for (const Ref<IAdsVideo>& module : m_adsProviderModule)
        module->RequestAdByPlacement(placement);
}

void AdvertisingController::ShowAdByPlacement(AdsPlacementName placement)
{
    constexpr double longestSilence = 120;   // s
    // The search stops at the first ready network, so list order is preference.
    const auto ready = std::ranges::find_if(m_adsProviderModule, [=](const Ref<IAdsVideo>& module) {
        const Object& object = *module.As<Object>();
        Log::Info("HS: AdvertisingController.ShowAd(): adsProviderModule[i]: " + Class::Of(typeid(object)).FullName());
        return module->AdsVideoContentInByPlacementReady(placement);
    });
    if (ready == m_adsProviderModule.end())
        return ReportOwn(AdvertisingSwowStatus::ShowNotVideoContent);

    Log::Info("HS: AdvertisingController.ShowAd(): adsProviderModule[i]: -> ShowAd()");
    // The flag is read and cleared in one step, so the next Start takes the rewards branch. With
    // no rewards the test stops earlier and leaves the flag as it is.
    if (m_advertisingData && !m_advertisingData->RewardsdData.empty() &&
        std::exchange(m_advertisingData->IsForceAds, false))
        KELGUI::Event(KELEvent::AdvertisingModule, {true});
    auto giveUp = [this] {
        // Ends the watch as for a reported failure: UI unlocked, server told it is incomplete.
        // ReportOwn then informs the subscribers, since no module did.
        OnShowStatus(AdvertisingSwowStatus::ShowFailed);
        ReportOwn(AdvertisingSwowStatus::ShowFailed);
    };
    // Set before the module is called, so that an outcome reported during that call finds a timer
    // to cancel.
    CallAfter(longestSilence, giveUp, silenceTimer);
    (*ready)->ShowAdByPlacement(placement);
    // For a forced video the id sent is forcedVideo, -1.
    Request(DataKey::AdsWatchingStart, {{"rewardId", m_rewardId}});
}

/// An outcome that no module has reported.
void AdvertisingController::ReportOwn(AdvertisingSwowStatus status)
{
    // The routine locked the UI before the outcome was known, so a failure to show must release it
    // too. No end request is sent from here.
    Event(Message::LockUI, {false});
    Event(Message::AdvertisingShowStat, {KELParams::New({status})});
}

void AdvertisingController::OnShowStatus(AdvertisingSwowStatus status)
{
    // These two aren't treated as final: the UI stays locked and the silence timer keeps running.
    if (status == AdvertisingSwowStatus::ShowStarting || status == AdvertisingSwowStatus::SwowOrRequestTimeout)
        return;
    // Without this the timer would report a failure after a video that had already ended.
    CancelCalls(silenceTimer);
    Event(Message::LockUI, {false});
    const bool isComplete = status == AdvertisingSwowStatus::ShowFinised;
    Request(DataKey::AdsWatchingEnd, {{"rewardId", m_rewardId}, {"isComplete", isComplete}});
}

// The game server

void AdvertisingController::Claim(const RewardData& reward, int vehicleID)
{
    Log::Info(Format("data   {0},  {1},  {2}", reward.RewardDataType, reward.CurrencyDataType, vehicleID));
    Request(DataKey::AdsGetReward, {{"rewardId", reward.Id}, {"tankId", vehicleID}});
}

void AdvertisingController::Request(DataKey key, const OrderedMap<std::string, int>& form)
{
    // The data handler, subscribed in StepStart, receives this; replies come back as DataResponse.
    Event(Message::DataRequest, {DataType::Server, key, form});
}

void AdvertisingController::OnAnswer(const Params& answer)
{
    using Http::Error;
    // Server error codes that have a text for the player. Other codes show no message.
    static const std::map<Error, const char*> texts = {
        {Error::ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET, "UI_MB_Advertising_AWARD_RECEIVED"},
        {Error::ADVERTISIGN_NEED_TANK, "UI_MB_Advertising_NEED_TANK"},
        {Error::ADVERTISIGN_DATA_DONT_ACCESS, "UI_MB_Advertising_DATA_DONT_ACCESS"},
        {Error::ADVERTISIGN_MIN_TIME_SCAN, "UI_MB_Advertising_MIN_TIME_SCAN"},
    };
    const DataKey key = PickByValue<DataKey>(answer);
    if (key != DataKey::AdsGetReward && key != DataKey::AdsWatchingStart && key != DataKey::AdsWatchingEnd)
        return;
    Ref<JsonPrefs> document = PickByValue<JsonPrefs>(answer);
    // A missing document gets a message for each of the three keys, before the reward key is
    // singled out.
    if (!document)
        return Tell("UI_MB_Advertising_AWARD_RECEIVED");
    if (key != DataKey::AdsGetReward || !m_advertisingData)
        return;   // a new battle ends the offers
    if (document->ValueInt("status", 0) == 1)
    {
        // The server's count replaces the local one and is then passed on to the subscribers.
        m_advertisingData->AdsWatches = document->ValueInt("adsWatches", 0);
        Event(Message::RefreshAdsWatches, {m_advertisingData->AdsWatches});
    }
    else if (auto text = texts.find(Error(document->ValueInt("error", 0))); text != texts.end())
        Tell(text->second);
    Log::Info(Format("HS: AdverisingController -> DataResponse: AdsWatches: {0}", m_advertisingData->AdsWatches));
}

void AdvertisingController::Tell(const char* text)
{
    Event(Message::MessageBox, {MessageBoxType::Notification, "UI_MB_Advertising_Title", text, "UI_Ok"});
}
}
