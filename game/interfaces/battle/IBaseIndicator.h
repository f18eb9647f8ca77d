#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/vehicles/IIndicator.h"

namespace engine
{
class Collider;
template<class T> class Watched;
}

namespace KV
{
/// The base of a team, which the other one can capture. It hears CaptureBase and CapturedBase.
class IBaseIndicator : public virtual IIndicator, public virtual ISubscriber
{
public:
    virtual int BaseID() const = 0;   // the number of its team
    virtual int Team() const = 0;
    virtual std::string NameBase() const = 0;
    virtual float Progress() const = 0;   // 1 is untouched, 0 captured
    virtual engine::Watched<float>& ReactiveProgress() = 0;
    virtual bool RotateClockwise() const = 0;
    virtual engine::Ref<engine::Collider> PositiveProgressCollider() const = 0;
    virtual engine::Ref<engine::Collider> NegativeProgressCollider() const = 0;
};
}
