#pragma once

#include "engine/base/Object.h"

namespace engine
{
class RigidBody;
class SceneObject;
}

namespace KV
{
/// Takes pieces of broken things away in time, and keeps them from flying too fast.
class IDebrisPartsController
{
public:
    virtual ~IDebrisPartsController() = default;

    /// Without a body the one on the piece itself counts.
    virtual void Add(engine::SceneObject& piece, float lifeTime, engine::Ref<engine::RigidBody> body = {}) = 0;
};
}
