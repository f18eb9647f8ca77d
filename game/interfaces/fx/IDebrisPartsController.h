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

    /// Without a body the one on the piece itself counts.
    virtual void Add(engine::SceneObject& piece, float lifeTime, engine::Ref<engine::RigidBody> body = {}) = 0;
};
}
