#pragma once

namespace KV
{
/// The picture behind the start-up and the loading of maps.
class ILoader3D
{
public:
    virtual ~ILoader3D() = default;

    /// For a screen that is wider than windows are drawn for, by this factor.
    virtual void AdjustResolution(float widthPercent) = 0;
};
}
