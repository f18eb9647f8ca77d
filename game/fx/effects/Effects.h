#pragma once

#include "engine/base/Injected.h"
#include "game/fx/effects/ResourcesContainer.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/fx/IEffects.h"

namespace KV
{
class AsyncEffectPool;
class EffectsMaterialsContainer;
class FXEffect;
class IMapEntity;
class ISceneManager;

/// Plays effects from pools, one for each id.
class Effects final : public ResourcesContainer, public virtual IEffects
{
public:
    engine::SceneObject& Container() override { return Here(); }
    std::vector<engine::Ref<Resource>> Resources() const override;
    FXLocation Location() const override { return m_location; }

    Effect Play(int id, engine::Ref<engine::SceneObject> parent) override;
    Effect Play(int id, engine::Vec3 position, engine::Rotation rotation) override;
    Effect Play(
        ShellNames shellName, engine::Ref<engine::Surface> material, engine::Vec3 point, engine::Vec3 normal) override;
    Effect Play(ShellNames shellName, const engine::Hit& hit) override;
    void RemoveAllEffects() override;

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    /// Puts a copy where it belongs; false when that place is gone.
    using Placing = std::function<bool(engine::SceneObject& effect)>;

    Effect Start(int id, Placing place);
    void SetMap(const engine::Ref<IMapEntity>& map);
    void LoadMaterials();

    std::vector<engine::Ref<FXEffect>> m_effects;
    engine::Ref<EffectsMaterialsContainer> m_materials;   // comes with the bundles
    FXLocation m_location = FXLocation::Common;
    std::map<int, engine::Ref<AsyncEffectPool>> m_pools;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<Signals::BundlesLoadedSignal> m_bundlesLoaded;
};
}
