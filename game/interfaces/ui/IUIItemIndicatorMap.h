#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IIndicator;
class KELParams;

/// A mark on the minimap, or a vehicle in the row of its team.
class IUIItemIndicatorMap
{
public:
    virtual ~IUIItemIndicatorMap() = default;

    virtual engine::Ref<IIndicator> Indicator() const = 0;
    virtual void SetIndicator(engine::Ref<IIndicator> indicator) = 0;
    virtual float ProgressBar() const = 0;   // 0..1
    virtual void SetProgressBar(float progress) = 0;
    virtual void Setup(KELParams& param) = 0;
    virtual void Destroy() = 0;   // destroys it after its Kill animation
    virtual void UpdateItemPosition() = 0;
};
}
