/*
 * Reads the rewarded video data from JSON: the watch count, the forced flag and the rewards.
 */
#include "game/interfaces/ads/AdsData.h"

#include "game/core/json/Extract.h"
#include "game/interfaces/progression/RewardData.h"

using namespace engine;

namespace KV
{
AdsData::AdsData(const Json& data)
    : AdsWatches(ExtractOrDefault(data, "adsWatches", 0)),
      IsForceAds(ExtractOrDefault(data, "isForceAds", false))
{
    // The order is kept, because AdvertisingController::WatchFor picks a reward by its position.
    for (const Json& reward : data["rewardsData"].Items())
        RewardsdData.push_back(New<RewardData>(reward));
}
}
