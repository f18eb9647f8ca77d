#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// A marked place that the player has to drive through.
class ICheckPoint
{
public:
    virtual ~ICheckPoint() = default;

    virtual int ID() const = 0;   // they are visited in this order
    virtual engine::Ref<engine::SceneObject> Transform() const = 0;
    virtual void SetActive(bool active) = 0;
    virtual void Apply() = 0;   // plays its effect
    virtual bool Check(engine::Vec3 position) const = 0;
};
}
