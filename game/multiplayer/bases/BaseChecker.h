#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IBaseIndicator;
class IUnitBehaviour;
}

namespace KV::NET
{
/// A vehicle that pushes the arm of a base.
struct BasePush
{
    engine::Ref<IBaseIndicator> base;
    bool isPositive;   // clockwise
};

/// Finds the first base whose arm the vehicle's front touches from a side that counts. Attackers push on in the
/// direction in which the capture began, defenders against it.
std::optional<BasePush> CheckBases(
    const IUnitBehaviour& unit, const std::vector<engine::Ref<IBaseIndicator>>& bases, float baseRadius);
}
