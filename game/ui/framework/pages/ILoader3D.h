#pragma once

namespace KV
{
/// The loading screen shown at start-up and while a map loads.
class ILoader3D
{
public:
    virtual ~ILoader3D() = default;

    /// Adapts it to a screen that is wider than the design resolution by this factor.
    virtual void AdjustResolution(float widthPercent) = 0;
};
}
