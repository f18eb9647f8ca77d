#pragma once

namespace KV
{
/// A set of post-processing volumes, each with the lowest value of the player's option that allows it.
class IPostProcessing
{
public:
    virtual ~IPostProcessing() = default;

    virtual void SetEnabled(bool flag) = 0;
    virtual bool HasActive() const = 0;   // the last SetEnabled left a volume switched on
};

/// The volumes that are blended in while the camera zooms.
class IPostProcessingZoom : public virtual IPostProcessing
{
public:
    virtual void SetWeight(float weight) = 0;   // 0 switches them off
    virtual void SetDofEnabled(bool isEnabled) = 0;
    virtual void SetDistance(float distance) = 0;   // of the focus, in metres
};
}
