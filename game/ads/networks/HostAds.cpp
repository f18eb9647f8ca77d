/*
 * Runs a video network that must be both connected and supported on the device before it shows
 * anything. ShowAdByPlacement starts a 15 s timer and then the video, and the network's events
 * come back through OnNetworkEvent. Loaded is announced on the bus at once; outcomes wait for the
 * next frame, where LogOutcome writes them just before they are sent.
 */
#include "game/ads/networks/HostAds.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ads/TypeAdsSerevvice.h"
#include "game/interfaces/ui/KELParams.h"

using namespace engine;

namespace KV
{
void HostAds::Init(const std::string& appID, const std::string&, bool testMode)
{
    Log::Info("HS: HostAds.Init()");
    // An unsupported device stops here, before Connect, so the module neither listens to the
    // network nor subscribes the UI.
    if (m_network && !m_network->IsSupported())
        return Log::Error("HS: Advertisement -> Init -> isSupported FALSE");
    if (!IsConnected())
    {
        Log::Info(Format("HS: HostAds.Init() -> Advertisement.isInitialized: {0}", false));
        Log::Info(
            Format("HS: HostAds.Init() -> Advertisement.Initialize(appId, testMode): {0}; mode: {1}", appID, testMode));
    }
    Connect({{"appId", appID}, {"testMode", testMode ? "true" : "false"}});
}

bool HostAds::AdsVideoContentInByPlacementReady(AdsPlacementName placement) const
{
    // IsConnected comes first because it also tests m_network, which the next call dereferences.
    if (IsConnected() && m_network->IsSupported())
        return VideoModule::AdsVideoContentInByPlacementReady(placement);
    Log::Error(IsConnected() ? "HS: HostAds.isSupported FALSE" : "HS: HostAds.isInitialized FALSE ");
    return false;
}

void HostAds::RequestAdByPlacement(AdsPlacementName placement)
{
    Log::Info("HS: HostAds: RequestAd: Advertisement.IsReady: " + NameAtNetwork(placement));
}

void HostAds::ShowAdByPlacement(AdsPlacementName placement)
{
    Log::Info("HS: HostAds: ShowAdByPlacement: " + NameAtNetwork(placement));
    if (!AdsVideoContentInByPlacementReady(placement))
        return;
    // The timer comes before Show, as it clears the mark of a started video that the Started event
    // then sets.
    RunTimerShow();
    m_network->Show(NameAtNetwork(placement));
}

void HostAds::OnNetworkEvent(AdEvent event, const std::string& detail)
{
    switch (event)
    {
    case AdEvent::Loaded:
        Log::Info("HS: OnHostAdsReady: " + detail);
        return Event(Message::AdsVideoContentReady, {KELParams::New({TypeAdsSerevvice::HostAds})});
    case AdEvent::Started:
        // Receive has already noted the start, which keeps the timer from reporting a failure, so
        // a log line is enough.
        return Log::Info("HS: OnHostAdsDidStart: " + detail);
    case AdEvent::Completed:
        return ReportNextFrame(AdvertisingSwowStatus::ShowFinised);
    case AdEvent::Dismissed:
        return ReportNextFrame(AdvertisingSwowStatus::ShowSkipped);
    case AdEvent::Failed:
        Log::Info("HS: OnHostAdsDidError: " + detail);
        return ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
    default:
        return;
    }
}

void HostAds::LogOutcome(AdvertisingSwowStatus status) const { LogShowResult("HS: OnHostAdsDidFinish: ", status); }
}
