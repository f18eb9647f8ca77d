/*
 * Connects the offer network once server data has arrived, shows its videos and sends it tracking
 * events. OnOptionsLoaded makes the first attempt, and a failed connection schedules another
 * through Reconnect. The end of a video becomes an outcome that the base class sends on the next
 * frame. Tracking takes no part in this and goes straight to the network, if one is bound.
 */
#include "game/ads/networks/TapJoy.h"

#include "engine/base/Format.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ads/EventUniversalAnalitic.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/GameOptions.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"

using namespace engine;

namespace KV
{
void TapJoy::StepCreate() { Dispatcher::Subscribe(EventId::ServerDataReceived, Bind<&TapJoy::OnOptionsLoaded>(this)); }

void TapJoy::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::ServerDataReceived, Bind<&TapJoy::OnOptionsLoaded>(this));
}

bool TapJoy::IsTapjoyable() const { return m_gameData->IsTapJoyEnabled(); }

void TapJoy::OnOptionsLoaded(EventId, const EventInfo&)
{
    Log("HS: TapJoy.Init()");
    if (m_isInitialized)
    {
        Log("HS: TapJoy.Init(): if (isInitialized); RETURN;");
        // Later server data only restores a missing connection, and only while the game data
        // enables the network; the first attempt makes no such test.
        if (IsTapjoyable() && !IsConnected())
            Reconnect();
        return;
    }
    Log("HS: TapJoy.Init() -> InstantiateTapjoy()");
    if (!m_network)
        Log("HS: TapJoy.Init(): tapjoy == null; RETURN;");
    else
        Log(IsConnected() ? "HS: TapJoy.Init() -> Tapjoy.IsConnected" : "HS: TapJoy.Init(): Connecting tapjoy");
    ConnectWithKeys();
    // Stays false without a network, so the next server data takes the whole path again.
    m_isInitialized = bool(m_network);
}

void TapJoy::Reconnect()
{
    constexpr double pause = 2;   // s
    const auto retry = [this] {
        Log("HS: Retrying to connect TapJoy");
        ConnectWithKeys();
    };
    // A ConnectionFailed event leads back here, so retries follow about 2 s after each failure.
    // The tag lets OnNetworkEvent cancel a pending one.
    CallAfter(pause, retry, reconnectCall);
}

// Reads the keys anew for every attempt. GameData::options is dereferenced, so it must be set by
// then; the first call comes with the arrival of server data.
void TapJoy::ConnectWithKeys()
{
    const GameOptions& options = *GameData::options;
    Connect({{"androidSdkKey", options.tapJoyAndroidSdkKey}, {"androidGcmSenderId", options.tapJoyAndroidGcmSenderId},
        {"iosSdkKey", options.tapJoyIosSdkKey}});
}

void TapJoy::RequestAdByPlacement(AdsPlacementName placement)
{
    // Kept for the log line of LoadFailed, whose detail is the error text and not the placement.
    m_requested = NameAtNetwork(placement);
    Log("HS: Tapjoy RequestAdByPlacement(): {0}", m_requested);
    VideoModule::RequestAdByPlacement(placement);
}

void TapJoy::ShowAdByPlacement(AdsPlacementName placement)
{
    Log("HS: Tapjoy ShowAdByPlacement(): {0}", NameAtNetwork(placement));
    m_isCompleted = false;
    // Started before the base class tests readiness, so a placement that isn't ready yields
    // ShowFailed after 15 s instead of no answer.
    RunTimerShow();
    VideoModule::ShowAdByPlacement(placement);
}

void TapJoy::OnNetworkEvent(AdEvent event, const std::string& detail)
{
    if (event == AdEvent::Completed || event == AdEvent::Dismissed || event == AdEvent::Failed)
        CancelCalls(reconnectCall);
    switch (event)
    {
    case AdEvent::Connected:
        Log("HS: TapJoy connect success");
        return m_network->Configure({{"userId", std::to_string(m_profile->ID())}});
    case AdEvent::ConnectionFailed:
        Log("HS: Tapjoy connect failed!!!");
        return Reconnect();
    case AdEvent::Loaded:
        return Log("HS: Tapjoy HandleOnPlacementContentReady({0})", detail);
    case AdEvent::LoadFailed:
        return Log("HS: Tapjoy: HandleOnRequestFailure: placement: {0}; error: {1}", m_requested, detail);
    case AdEvent::Started:
        return DropOutcome();   // an error before the start doesn't count
    case AdEvent::Completed:
        m_isCompleted = true;
        return ReportNextFrame(AdvertisingSwowStatus::ShowFinised);
    case AdEvent::Dismissed:
        // Completed followed by Dismissed gives only ShowFinised; Dismissed alone gives
        // ShowSkipped.
        if (!m_isCompleted)
            ReportNextFrame(AdvertisingSwowStatus::ShowSkipped);
        return;
    case AdEvent::Failed:
        // An outcome that still waits for its frame isn't overwritten: Completed and then Failed
        // within one frame sends ShowFinised.
        if (!IsOutcomeWaiting())
            ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
        return Log("HS: Tapjoy HandleOnVideoError(): error: {0}", detail);
    default:
        return;
    }
}

void TapJoy::LogOutcome(AdvertisingSwowStatus status) const
{
    Log("HS: Tapjoy: flagOnCallback == true; SendEvet: {0}", status);
}

void TapJoy::Track(const std::string& name, const AdNetwork::Settings& values)
{
    // Without a bound network the event is dropped, not kept for later.
    if (m_network)
        m_network->Track(name, values);
}

void TapJoy::TrackPurchase(
    const std::string& productID, const std::string& currencyCode, double price, const std::string& campaignID)
{
    Track("Purchase",
        {{"productId", productID}, {"currencyCode", currencyCode}, {"price", Format("{0}", price)},
            {"campaignId", campaignID}});
}

void TapJoy::TrackLevelAchieved(int playerID, int level)
{
    Track(NameOf(EventUniversalAnalitic::LevelUpUser),
        {{"level", std::to_string(level)}, {"playerId", std::to_string(playerID)}});
}

void TapJoy::TrackVipPurchase(const std::string& productCode, const std::string& price)
{
    Track(NameOf(EventUniversalAnalitic::VipPurchase),
        {{"category", "Economy"}, {"productCode", productCode}, {"price", price}});
}
}
