/*
 * Takes requests for effects and answers each with a default Effect, without looking at the id,
 * place or surface. A test sets the location and reads how often everything was removed.
 */
#pragma once

#include "game/interfaces/fx/IEffects.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Counts instead of drawing.
class FakeEffects final : public FakeService<IEffects>
{
public:
    FXLocation location{};
    // Counts the calls, not the effects: it goes up even when nothing was played.
    int removals = 0;

    engine::SceneObject& Container() override { Unused(); }
    std::vector<engine::Ref<Resource>> Resources() const override { return {}; }
    FXLocation Location() const override { return location; }
    Effect Play(int id, engine::Ref<engine::SceneObject> parent) override { return {}; }
    Effect Play(int id, engine::Vec3 position, engine::Rotation rotation) override { return {}; }
    Effect Play(
        ShellNames shellName, engine::Ref<engine::Surface> material, engine::Vec3 point, engine::Vec3 normal) override
    {
        return {};
    }
    Effect Play(ShellNames shellName, const engine::Hit& hit) override { return {}; }
    void RemoveAllEffects() override { ++removals; }
};
}
