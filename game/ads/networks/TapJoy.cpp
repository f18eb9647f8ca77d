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
    if (!std::exchange(m_isInitialized, true) || IsTapjoyable())
        ConnectWithKeys();
}

void TapJoy::ConnectWithKeys()
{
    const GameOptions& options = *GameData::options;
    Connect({{"androidSdkKey", options.tapJoyAndroidSdkKey}, {"androidGcmSenderId", options.tapJoyAndroidGcmSenderId},
        {"iosSdkKey", options.tapJoyIosSdkKey}});
}

void TapJoy::OnShowRequested()
{
    m_isCompleted = false;
    StartTimeout(longestStart, AdvertisingSwowStatus::ShowFailed);
}

void TapJoy::OnNetworkEvent(AdEvent event)
{
    constexpr double reconnectPause = 2;   // s
    if (event == AdEvent::Connected)
        m_network->Configure({{"userId", std::to_string(m_profile->ID())}});
    else if (event == AdEvent::ConnectionFailed)
        CallAfter(reconnectPause, [this] { ConnectWithKeys(); });
    else if (event == AdEvent::Started)
        StopTimeout();
    else if (event == AdEvent::Completed)
    {
        m_isCompleted = true;
        ReportNextFrame(AdvertisingSwowStatus::ShowFinised);
    }
    else if (event == AdEvent::Dismissed && !m_isCompleted)
        ReportNextFrame(AdvertisingSwowStatus::ShowSkipped);
    else if (event == AdEvent::Failed && !IsOutcomeWaiting())
        ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
}

void TapJoy::Track(const std::string& name, const AdNetwork::Settings& values)
{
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
