#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
/// The gun sight: the point that the barrel looks at.
class ISight
{
public:
    virtual ~ISight() = default;

    virtual engine::Vec3 Position() const = 0;
    virtual float Percent() const = 0;
    virtual engine::Colour ColorSight() const = 0;
};
}
