#pragma once

#include "engine/base/Object.h"

namespace engine
{
class Json;
}

namespace KV
{
class RewardData;

/// What the player may watch after a battle, and for what.
class AdsData final : public engine::Object
{
public:
    explicit AdsData(const engine::Json& data);

    std::vector<engine::Ref<RewardData>> RewardsdData;
    int AdsWatches = 0;   // left
    bool IsForceAds = false;   // a video comes first, whether the player wants it or not
};
}
