/*
 * Loads and shows interstitials through the network library, with a time limit on both. A request
 * or a show starts a count of seconds that the network's answer ends. A loaded advertisement is
 * announced on the bus at once, while a failure or the end of a show waits in the base class for
 * the next frame.
 */
#include "game/ads/networks/AdsMS.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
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
    Log::Error("HS: AdsMS: ad.Request -> ");
    TimeoutSend();
    if (m_network)
        m_network->Load(NameAtNetwork(placement));
    Log::Info("HS: AdsMS: ad.Request <- ");
}

void AdsMS::ShowAdByPlacement(AdsPlacementName placement)
{
    // Readiness includes a connected network, so m_network needs no further test below.
    if (!AdsVideoContentInByPlacementReady(placement))
        return;
    Log::Info("HS: AdsMS: ad.Show() -> ");
    TimeoutSend();
    m_network->Show(NameAtNetwork(placement));
    Log::Info("HS: AdsMS: ad.Show() <- ");
}

void AdsMS::TimeoutSend(int counter)
{
    constexpr int timerWaiting = 60;   // s
    StopTimeout();
    Log::Info(
        counter == 0 ? "HS: AdsMS: TimeoutSend started" : Format("HS: AdsMS: TimeoutSend, counter: {0}", counter));
    // The count starts at 0 and grows by one a second, so None is reported about 60 s after the
    // request or show. StopTimeout above cancels an older count, so only one runs.
    if (counter >= timerWaiting)
        return ReportNextFrame(AdvertisingSwowStatus::None);
    const auto count = [=, this] { TimeoutSend(counter + 1); };
    CallAfter(1, count, timeoutCall);
}

void AdsMS::OnNetworkEvent(AdEvent event, const std::string& detail)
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
    {
        Log::Info("HS: AdsMS: OnAdError: AdErrorEventArgs: " + detail);
        ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
    }
}

void AdsMS::LogOutcome(AdvertisingSwowStatus status) const
{
    // LogShowResult would write None as "Finished", so the time-out needs a line of its own.
    if (status == AdvertisingSwowStatus::None)
        Log::Info("HS: flagOnCallback: SwowOrRequestTimeout");
    else
        LogShowResult("HS: flagOnCallback: ", status);
}
}
