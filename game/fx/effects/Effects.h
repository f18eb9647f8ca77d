#pragma once

#include "engine/base/objects/Injected.h"
#include "game/fx/effects/EffectsMaterialsContainer.h"
#include "game/fx/effects/ResourcesContainer.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/fx/IEffects.h"

namespace KV
{
class AsyncEffectPool;
class FXEffect;
class IMapEntity;
class ISceneManager;

/// Plays effects from pools, one for each id.
class Effects final : public ResourcesContainer, public virtual IEffects
{
public:
    using BindersByMaterial = std::unordered_map<engine::Ref<engine::Surface>, std::vector<MaterialBinder>>;

    engine::SceneObject& Container() override { return ResourcesContainer::Container(); }
    std::vector<engine::Ref<Resource>> Resources() const override;
    FXLocation Location() const override { return m_location; }

    Effect Play(int id, engine::Ref<engine::SceneObject> parent) override;
    Effect Play(int id, engine::Vec3 position, engine::Rotation rotation) override;
    Effect Play(
        ShellNames shellName, engine::Ref<engine::Surface> material, engine::Vec3 point, engine::Vec3 normal) override;
    Effect Play(ShellNames shellName, const engine::Hit& hit) override;
    void RemoveAllEffects() override;

    const std::vector<engine::Ref<FXEffect>>& AllEffects() const { return m_effects; }
    /// Replaces the table. Ids are looked up in the table that stood here at the first Play.
    void SetResources(std::vector<engine::Ref<FXEffect>> effects);
    const BindersByMaterial& Materials();

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override { SetResources(m_effects); }
    void StepStart() override;
    void StepDestroy() override;

private:
    /// Places a rented copy. Returns false when its parent has been destroyed meanwhile.
    using Placing = std::function<bool(engine::SceneObject& effect)>;

    Effect Start(int id, Placing place);
    void SetMap(const engine::Ref<IMapEntity>& map);
    void LoadMaterials();

    std::vector<engine::Ref<FXEffect>> m_effects;
    // The template's values serve until the bundle's EffectsMaterialsContainer has arrived.
    engine::Ref<engine::Surface> m_defaultMaterial;
    std::vector<MaterialBinder> m_materialBinders;
    BindersByMaterial m_materials;   // built on first use
    FXLocation m_location = FXLocation::Common;
    std::map<int, engine::Ref<AsyncEffectPool>> m_pools;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<Signals::BundlesLoadedSignal> m_bundlesLoaded;
};
}
