#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Json;
}

namespace KV
{
enum class CurrencyType : int;
enum class RewardType : int;

/// What the player can get for watching a video.
class RewardData final : public engine::Object
{
public:
    explicit RewardData(const engine::Json& entry);

    int Id = 0;
    RewardType RewardDataType;
    CurrencyType CurrencyDataType;
    int Value = 0;
    int CalculatedSilver = 0;   // only for a share of the last battle
    int CalculatedExp = 0;
};
}
