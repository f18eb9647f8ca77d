#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The advertising networks. The game server knows them by these names.
ENGINE_ENUM(TypeAdsSerevvice, None = 0, AdsMS = 1, TapJoy = 2, ChartBoost = 3, HostAds = 4)
}
