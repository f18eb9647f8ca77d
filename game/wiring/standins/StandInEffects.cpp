/*
 * Plays no effects: each Play overload ignores its arguments and answers a default Effect, so
 * there is nothing for RemoveAllEffects to remove.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInEffects final : public StandIn<IEffects>
{
public:
    // The result is a reference and can't be empty, so it is the object that the inherited Here()
    // gives.
    engine::SceneObject& Container() override { return Here(); }
    std::vector<engine::Ref<Resource>> Resources() const override { return {}; }
    FXLocation Location() const override { return {}; }
    Effect Play(int id, engine::Ref<engine::SceneObject> parent) override { return {}; }
    Effect Play(int id, engine::Vec3 position, engine::Rotation rotation) override { return {}; }
    Effect Play(
        ShellNames shellName, engine::Ref<engine::Surface> material, engine::Vec3 point, engine::Vec3 normal) override
    {
        return {};
    }
    Effect Play(ShellNames shellName, const engine::Hit& hit) override { return {}; }
    void RemoveAllEffects() override {}
};

ENGINE_CLASS(StandInEffects)
}
