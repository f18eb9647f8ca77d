#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(TypeAdsSerevvice, None = 0, AdsMS = 1, TapJoy = 2, ChartBoost = 3, HostAds = 4)
}
