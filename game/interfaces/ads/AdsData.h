#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Json;
}

namespace KV
{
class RewardData;

/// The videos that the player may watch after a battle, and their rewards.
class AdsData final : public engine::Object
{
public:
    explicit AdsData(const engine::Json& data);

    std::vector<engine::Ref<RewardData>> RewardsdData;
    int AdsWatches = 0;   // left
    bool IsForceAds = false;   // a video comes first, whether the player wants it or not
};
}
