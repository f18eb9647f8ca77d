#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class RigidBody;
class SceneObject;
}

namespace KV
{
/// Removes debris after its lifetime and limits its speed.
class IDebrisPartsController
{
public:
    virtual ~IDebrisPartsController() = default;

    /// Without `body`, the rigid body of the piece itself is used.
    virtual void Add(engine::SceneObject& piece, float lifeTime, engine::Ref<engine::RigidBody> body = {}) = 0;
};
}
