/*
 * Declares the register that leads from a physics collider to its battle object; adding and
 * removing change one map, which the lookup and the same-owner test read.
 */
#pragma once

#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/ICollidersContainer.h"

namespace KV
{
class CollidersContainer final : public NodeSenderBase, public virtual ICollidersContainer
{
public:
    void AddCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders, ICollider& owner) override;
    void AddCollidable(engine::Collider& collider, ICollider& owner) override;
    void RemoveCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders) override;
    void RemoveCollidable(engine::Collider& collider) override;
    bool CheckOwner(engine::Ref<engine::Collider> one, engine::Ref<engine::Collider> two) const override;
    engine::Ref<ICollider> GetCollider(engine::Ref<engine::Collider> collider) const override;

private:
    // One owner may stand under several serials, one for each of its colliders.
    std::unordered_map<uint64_t, engine::Ref<ICollider>> m_owners;   // by the collider's serial
};
}
