/*
 * Reads one advertising network's settings from JSON and picks the app id for the given platform.
 */
#include "game/interfaces/ads/AdsVideoSetting.h"

#include "game/core/json/Extract.h"
#include "game/interfaces/ads/TypeAdsSerevvice.h"

using namespace engine;

namespace KV
{
AdsVideoSetting::AdsVideoSetting(const Json& entry, const std::string& platform)
    : TypeAdsService(ExtractOrDefault(entry, "typeAdsService", TypeAdsSerevvice::None)),
      Prioritet(ExtractOrDefault(entry, "priority", 0)),
      AdsUnitID(ExtractOrDefault(entry, "adsUnitID", ""))
{
    for (const Json& app : entry["appIDs"].Items())
    {
        const std::vector<Json>& platforms = app["platforms"].Items();
        // An app that doesn't list the platform is skipped. If none lists it, AppID and Enable
        // keep their initial values; if several do, the last one wins.
        if (std::ranges::find(platforms, Json(platform)) == platforms.end())
            continue;
        AppID = ExtractOrDefault(app, "id", "");
        Enable = ExtractOrDefault(entry, "isEnabled", false);
    }
}
}
