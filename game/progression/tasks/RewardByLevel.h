#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Currency;

/// The reward for players within a band of levels.
struct RewardByLevel
{
    int MinLevel = 0;
    int MaxLevel = 5;
    engine::Ref<Currency> Values;
};
}
