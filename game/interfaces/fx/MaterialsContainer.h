#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
class Material;
class Texture;
}

namespace KV
{
class ICamouflage;
enum class FXLocation : int;

/// Paints a vehicle's model. Only meshes named "paint" with the car shader take colour.
class MaterialsContainer final : public engine::Component
{
public:
    engine::Ref<engine::DrawnMesh> MainRenderer();   // the body
    const std::vector<engine::Ref<engine::DrawnMesh>>& Renderers();
    const std::vector<engine::Ref<engine::Material>>& AllMaterials() const { return m_allMaterials; }

    /// Paints once the camouflage has its colour. None restores the colour that the body had before.
    void DrawCamouflage(engine::Ref<ICamouflage> camouflage, FXLocation location);
    void Recover();

    // For the hangar's highlights: a stored copy of each mesh's material, from which its colour is restored.
    engine::Ref<engine::Material> GetMat(engine::DrawnMesh& renderer) const;
    engine::Ref<engine::Material> GetInitedMat(engine::DrawnMesh& renderer);
    void RewriteMaterial(engine::DrawnMesh& renderer);
    void Recover(engine::DrawnMesh& renderer);

    void Preparing(bool force);
    void InitRenderers(bool force);
    void AddRecoverMats();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    bool IsPaintable(engine::DrawnMesh& renderer) const;
    void KeepMaterials();
    void Paint(engine::Colour colour, engine::Ref<engine::Texture> gradient);
    engine::Routine SetCamouflage(engine::Ref<ICamouflage> camouflage, FXLocation location);

    engine::Ref<engine::DrawnMesh> m_mainRenderer;
    std::string m_ignoreTag = "IgnoreMaterials";
    std::string m_shaderColorName = "_CamColor";
    std::optional<engine::Colour> m_prevColor;   // before any camouflage
    std::vector<engine::Ref<engine::DrawnMesh>> m_renderers;
    std::unordered_map<engine::Ref<engine::DrawnMesh>, engine::Ref<engine::Material>> m_rendToInitedMat;
    std::vector<engine::Ref<engine::Material>> m_allMaterials;
    engine::Ref<engine::Material> m_main;
    engine::Ref<engine::Material> m_camMat;   // the camouflage's, of the last painting
};
}
