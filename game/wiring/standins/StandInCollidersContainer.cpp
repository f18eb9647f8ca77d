/*
 * Records no colliders: adding and removing have no effect, so an owner can't be found again
 * through its collider.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInCollidersContainer final : public StandIn<ICollidersContainer>
{
public:
    void AddCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders, ICollider& owner) override {}
    void AddCollidable(engine::Collider& collider, ICollider& owner) override {}
    void RemoveCollidable(const std::vector<engine::Ref<engine::Collider>>& colliders) override {}
    void RemoveCollidable(engine::Collider& collider) override {}
    // False even when both arguments are the same collider, as they are never compared.
    bool CheckOwner(engine::Ref<engine::Collider> one, engine::Ref<engine::Collider> two) const override { return {}; }
    // Empty also for a collider just passed to AddCollidable.
    engine::Ref<ICollider> GetCollider(engine::Ref<engine::Collider> collider) const override { return {}; }
};

ENGINE_CLASS(StandInCollidersContainer)
}
