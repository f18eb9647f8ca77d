#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/ui/hangar/vehicle/modules/ModuleHighlighter.h"

namespace engine
{
class DrawnMesh;
class Material;
}

namespace KV
{
class IStore;
class IUI;
class MaterialsContainer;
enum class ModuleType : int;

/// Stands on a hangar model and marks the module that the player is looking at in the shop.
class ModulesHighlighter final : public SubscriberComponent<>
{
public:
    void Reaction(Message message, engine::Params& parameters) override;
    void Select(ModuleType type);

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void OnStoreCallBack(const engine::Params& parameters);
    void ShowHologram(const ModuleHighlighter& entry);
    void RemoveHolograms();
    /// Without shadows, decals and particles.
    std::vector<engine::Ref<engine::DrawnMesh>> ModulesRenderers() const;
    MaterialsContainer& Materials() const;

    engine::Ref<engine::Material> m_hologramMaterial;
    std::vector<ModuleHighlighter> m_highlighters;
    std::string m_hologramParam = "_BumpMap";   // a texture that the hologram takes from the part's own material
    engine::OrderedMap<engine::Ref<engine::DrawnMesh>, engine::Ref<engine::Material>> m_replaced;   // by holograms

    engine::Injected<IUI> m_ui;
    engine::Injected<IStore> m_store;
};
}
