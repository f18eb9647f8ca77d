/*
 * Gives code that has found a collider a way to the vehicle behind it: its unit, data, team and
 * scene object, without the full type of the vehicle.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class IUnitBehaviour;
class TankData;

/// The owner of colliders: a vehicle.
class ICollider
{
public:
    virtual ~ICollider() = default;

    virtual bool IsMine() const = 0;
    virtual TankData& Data() const = 0;
    virtual int Team() const = 0;
    virtual engine::Ref<engine::SceneObject> Transform() const = 0;
    virtual engine::Ref<IUnitBehaviour> Unit() = 0;
    virtual void SendToContainer() = 0;
};
}
