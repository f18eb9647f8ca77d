/*
 * Accepts colliders without storing them. Both ways of adding write a log line and drop their
 * arguments, removal does nothing, and a lookup finds nothing whatever was added before.
 */
#pragma once

#include "engine/base/Log.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/ICollidersContainer.h"

namespace KV
{
/// Knows the owner of no collider.
class TDDCollidersContainer final : public engine::Component, public virtual ICollidersContainer
{
public:
    void AddCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders, ICollider& owner) override
    {
        engine::Log::Info("AddCollidable");
    }
    void AddCollidable(engine::Collider& collider, ICollider& owner) override { engine::Log::Info("AddCollidable"); }
    void RemoveCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders) override {}
    void RemoveCollidable(engine::Collider& collider) override {}
    // Ownership was not recorded on adding, so there is nothing to compare here and the call must
    // not be reached.
    bool CheckOwner(engine::Ref<engine::Collider> one, engine::Ref<engine::Collider> two) const override
    {
        NotImplemented();
    }
    // The result is empty even for a collider just passed to AddCollidable, so callers must test
    // it before use.
    engine::Ref<ICollider> GetCollider(engine::Ref<engine::Collider> collider) const override { return {}; }
};
}
