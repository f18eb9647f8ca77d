/*
 * Leads from an engine collider back to the ICollider that registered it, so that whatever touches
 * the collider can find its vehicle. Entries go in and out by collider, singly or as a list.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Collider;
}

namespace KV
{
class ICollider;

/// Tells which vehicle a collider belongs to.
class ICollidersContainer
{
public:
    virtual ~ICollidersContainer() = default;

    virtual void AddCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders, ICollider& owner) = 0;
    // A second call with another owner doesn't move the collider, so it must be removed before it
    // can change hands.
    virtual void AddCollidable(engine::Collider& collider, ICollider& owner) = 0;   // the first owner stays
    virtual void RemoveCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders) = 0;
    virtual void RemoveCollidable(engine::Collider& collider) = 0;
    virtual bool CheckOwner(engine::Ref<engine::Collider> one, engine::Ref<engine::Collider> two) const = 0;
    virtual engine::Ref<ICollider> GetCollider(engine::Ref<engine::Collider> collider) const = 0;
};
}
