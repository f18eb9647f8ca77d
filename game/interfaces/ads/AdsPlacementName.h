/*
 * Names the placements a video is requested for: one forced, three rewarded.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(AdsPlacementName, None = 0, Forced = 1, Rewarded1 = 2, Rewarded2 = 3, Rewarded3 = 4)
}
