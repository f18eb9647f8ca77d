#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class IUnitBehaviour;
}

namespace Navigation
{
/// Finds points around a vehicle. The next call changes the list.
class IGabaritPointsCalculator
{
public:
    virtual ~IGabaritPointsCalculator() = default;

    virtual const std::vector<engine::Vec3>& Calculate(KV::IUnitBehaviour& vehicle) = 0;
};
}
