#include "game/ads/networks/AdsMS.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/ads/AdsPlacementName.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ads/TypeAdsSerevvice.h"
#include "game/interfaces/ui/KELParams.h"

using namespace engine;

namespace KV
{
void AdsMS::Init(const std::string& appID, const std::string& groupID, bool)
{
    m_adUnitId = groupID;
    Connect({{"appId", appID}});
}

void AdsMS::RequestAdByPlacement(AdsPlacementName placement)
{
    OnShowRequested();
    if (m_network)
        m_network->Load(NameAtNetwork(placement));
}

void AdsMS::OnShowRequested()
{
    constexpr double longestAnswer = 60;   // s, for loading as for showing
    StartTimeout(longestAnswer, AdvertisingSwowStatus::None);
}

void AdsMS::OnNetworkEvent(AdEvent event)
{
    if (event == AdEvent::Loaded)
    {
        StopTimeout();
        Event(Message::AdsVideoContentReady, {KELParams::New({TypeAdsSerevvice::AdsMS})});
    }
    else if (event == AdEvent::Completed)
        ReportNextFrame(AdvertisingSwowStatus::ShowFinised);
    else if (event == AdEvent::Dismissed)
        ReportNextFrame(AdvertisingSwowStatus::ShowSkipped);
    else if (event == AdEvent::Failed || event == AdEvent::LoadFailed)
        ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
}
}
