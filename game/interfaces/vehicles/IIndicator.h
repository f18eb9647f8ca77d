#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
enum class TypeMapIndicator : int;

/// What battle windows mark: a vehicle, a base, a point to drive to.
class IIndicator
{
public:
    virtual ~IIndicator() = default;

    virtual TypeMapIndicator CurrentTypeMapIndicator() const = 0;
    virtual bool IsHidden() const = 0;
    virtual engine::Vec3 Position() const = 0;
    virtual bool IsMine() const = 0;
};
}
