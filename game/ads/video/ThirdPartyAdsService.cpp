#include "game/ads/video/ThirdPartyAdsService.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HostAdsService)

void ThirdPartyAdsService::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("parsingKey", m_parsingKey);
}

void ThirdPartyAdsService::Setup(const Json& settings)
{
    constexpr std::pair<const char*, AdsShowingMode> places[] = {{"beforeBattle", AdsShowingMode::BeforeBattle},
        {"afterBattle", AdsShowingMode::AfterBattle}, {"onQuit", AdsShowingMode::OnQuit}};
    int mode = 0;
    for (auto [key, place] : places)
        if (ExtractOrDefault(settings, key, false))
            mode |= int(place);
    m_showingMode = AdsShowingMode(mode);
}

void ThirdPartyAdsService::Close(bool hasShown)
{
    if (ClosingCallback callback = std::exchange(m_closingCallback, {}))
        callback(hasShown);
}
}
