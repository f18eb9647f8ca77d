/*
 * Holds what the advertising services share: their template fields, the platform test, the reading
 * of their settings and the closing callback.
 */
#include "game/ads/video/ThirdPartyAdsService.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/IDevelopmentData.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HostAdsService)

void ThirdPartyAdsService::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("parsingKey", m_parsingKey)("supportedPlatforms", m_supportedPlatforms);
}

bool ThirdPartyAdsService::IsSupportedOnCurrentPlatform() const
{
    // The development data is optional; without it no platform counts as supported.
    return m_developmentData && std::ranges::count(m_supportedPlatforms, m_developmentData->Platform()) > 0;
}

ThirdPartyAdsService::AdsSettings ThirdPartyAdsService::AdsSettings::Parse(const Json& settings)
{
    constexpr std::pair<const char*, AdsShowingMode> places[] = {{"beforeBattle", AdsShowingMode::BeforeBattle},
        {"afterBattle", AdsShowingMode::AfterBattle}, {"onQuit", AdsShowingMode::OnQuit}};
    // Each place set to true adds its bits, so "beforeBattle" and "onQuit" together give both. A
    // missing key counts as false.
    int mode = 0;
    for (auto [key, place] : places)
        if (ExtractOrDefault(settings, key, false))
            mode |= int(place);
    return {AdsShowingMode(mode)};
}

void ThirdPartyAdsService::Close(bool hasShown)
{
    // Emptied before the call, so a second Close does nothing, and a callback set during the call
    // isn't lost.
    if (ClosingCallback callback = std::exchange(m_closingCallback, {}))
        callback(hasShown);
}
}
