#pragma once

#include "engine/base/objects/Object.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Camera;
}

namespace KV
{
class IUnitBehaviour;

/// The one camera of a battle.
class IMainCamera : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::Ref<IUnitBehaviour> CurrentTarget() const = 0;
    virtual bool Zoom() const = 0;
    virtual engine::Camera& Camera() const = 0;
    virtual engine::LayerMask Mask() const = 0;   // what the ray through the middle of the view hits
    virtual void Quake() = 0;
    virtual void SetTarget(engine::Ref<IUnitBehaviour> unit) = 0;
    virtual void NextUnit(int direction) = 0;   // spectators only: to the next (+1) or previous (-1) living vehicle
};
}
