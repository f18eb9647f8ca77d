#include "game/ads/networks/HostAds.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ads/TypeAdsSerevvice.h"
#include "game/interfaces/ui/KELParams.h"

using namespace engine;

namespace KV
{
void HostAds::Init(const std::string& appID, const std::string&, bool testMode)
{
    Connect({{"appId", appID}, {"testMode", testMode ? "true" : "false"}});
}

void HostAds::OnShowRequested() { StartTimeout(longestStart, AdvertisingSwowStatus::ShowFailed); }

void HostAds::OnNetworkEvent(AdEvent event)
{
    if (event == AdEvent::Loaded)
        Event(Message::AdsVideoContentReady, {KELParams::New({TypeAdsSerevvice::HostAds})});
    else if (event == AdEvent::Started)
        StopTimeout();
    else if (event == AdEvent::Completed)
        ReportNextFrame(AdvertisingSwowStatus::ShowFinised);
    else if (event == AdEvent::Dismissed)
        ReportNextFrame(AdvertisingSwowStatus::ShowSkipped);
    else if (event == AdEvent::Failed)
        ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
}
}
