/*
 * Holds the 1920 by 1080 developer resolution and a table pairing update types with their length
 * in seconds.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "game/interfaces/ui/KELUpdateType.h"

namespace KV
{
namespace KELCommon
{
inline constexpr engine::Vec2 DeveloperResolution{1920, 1080};

struct UpdateInterval
{
    KELUpdateType type;
    float seconds;
};

/* Sec5 stands before Sec1, so the entries are not sorted by length. */
inline constexpr UpdateInterval updateIntervals[] = {
    {KELUpdateType::Micro50, 0.05f},
    {KELUpdateType::Micro100, 0.1f},
    {KELUpdateType::Micro200, 0.2f},
    {KELUpdateType::Micro500, 0.5f},
    {KELUpdateType::Sec5, 5},
    {KELUpdateType::Sec1, 1},
};
}
}
