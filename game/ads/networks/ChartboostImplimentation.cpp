#include "game/ads/networks/ChartboostImplimentation.h"

#include "engine/resources/Prefs.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"

using namespace engine;

namespace KV
{
void ChartboostImplimentation::Init(const std::string&, const std::string&, bool)
{
    Connect({{"autoCache", "true"}, {"personalAdsConsent", Prefs::Int(consentKey) == 1 ? "true" : "false"}});
}

void ChartboostImplimentation::OnNetworkEvent(AdEvent event)
{
    if (event == AdEvent::Started || event == AdEvent::Clicked || event == AdEvent::Closed)
        Report(AdvertisingSwowStatus::ShowFinised);
    else if (event == AdEvent::Dismissed)
        Report(AdvertisingSwowStatus::ShowSkipped);
    else if (event == AdEvent::LoadFailed)
        Report(AdvertisingSwowStatus::ShowFailed);
}
}
