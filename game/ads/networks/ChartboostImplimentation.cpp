/*
 * Connects the interstitial network with the player's consent and translates its events through
 * one table into log lines and outcomes. An outcome is sent by Report while the event is being
 * handled, not through StepFrame of the base class. So Started and a later Closed each send
 * ShowFinised for the same interstitial.
 */
#include "game/ads/networks/ChartboostImplimentation.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/resources/Prefs.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"

using namespace engine;

namespace KV
{
void ChartboostImplimentation::Init(const std::string&, const std::string&, bool)
{
    Log::Info("HS: ChartboostImplimentation.Init()");
    Connect({{"autoCache", "true"}, {"personalAdsConsent", Prefs::Int(consentKey) == 1 ? "true" : "false"}});
    Log::Info(Format("HS: ChartboostImplimentation: Is Initialized: {0}", IsConnected()));
}

bool ChartboostImplimentation::AdsVideoContentInByPlacementReady(AdsPlacementName placement) const
{
    const bool isCached = VideoModule::AdsVideoContentInByPlacementReady(placement);
    // The result is false both for an interstitial that isn't cached and for a network that isn't
    // connected; the log tells the two apart.
    Log::Info(
        IsConnected() ? Format("HS: interstitial cached: {0}", isCached) : "HS: Chartboost.isInitialized(): FALSE");
    return isCached;
}

void ChartboostImplimentation::OnNetworkEvent(AdEvent event, const std::string& detail)
{
    struct Callback
    {
        const char* line;   // {0} is the detail, {1} the location, {2} whether the network is connected
        // Empty for events that are only logged, such as Loaded.
        std::optional<AdvertisingSwowStatus> outcome = {};
    };
    static const std::map<AdEvent, Callback> callbacks = {
        {AdEvent::LoadFailed,
            {"HS: didFailToLoadInterstitial: {0} at location {1}", AdvertisingSwowStatus::ShowFailed}},
        {AdEvent::Dismissed, {"HS: didDismissInterstitial: {1}", AdvertisingSwowStatus::ShowSkipped}},
        {AdEvent::Closed, {"HS: didCloseInterstitial: {1}", AdvertisingSwowStatus::ShowFinised}},
        {AdEvent::Clicked, {"HS: didClickInterstitial: {1}", AdvertisingSwowStatus::ShowFinised}},
        {AdEvent::Started, {"didDisplayInterstitial: {1}", AdvertisingSwowStatus::ShowFinised}},
        {AdEvent::Loaded, {"HS: didCacheInterstitial: {1}"}},
        {AdEvent::AboutToShow, {"HS: shouldDisplayInterstitial @{1}"}},
        {AdEvent::Connected, {"HS: didInitialize: {2}"}},
        {AdEvent::ConnectionFailed, {"HS: didInitialize: {2}"}},
        {AdEvent::ClickNotRecorded, {"didFailToRecordClick: {0} at location: {1}"}},
        {AdEvent::VideoAhead, {"willDisplayVideo: {1}"}},
    };
    const auto callback = callbacks.find(event);
    // Completed and Failed have no row, so they are neither logged nor reported.
    if (callback == callbacks.end())
        return;
    // The same three values are passed for every event, and the line picks what it needs: Loaded
    // prints the location, Connected the connection state.
    Log::Info(Format(callback->second.line, detail, location, IsConnected()));
    if (callback->second.outcome)
        Report(*callback->second.outcome);
}
}
