#pragma once

#include "engine/render/CameraView.h"

namespace KV
{
class PseudoMeshGenerator;

/// A round mark on the ground: the ground's own triangles near it, drawn once more. Only its position counts.
class PseudoDecal final : public engine::ViewListener
{
public:
    float radius = 20;
    float opacity = 0;
    bool needUpdate = true;   // after a change of the radius

    /// The decal's copy of the shared material, made at the first call.
    engine::Material& TheMaterial();
    void SetMaterial(const engine::Ref<engine::Material>& material);
    engine::Ref<engine::Mesh> CroppedMesh() const { return m_croppedMesh; }

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;
    void BeforeDrawing(engine::CameraView& view) override;

private:
    void FollowObject();

    engine::Ref<engine::Material> m_sharedMaterial;
    engine::Ref<engine::Material> m_material;
    engine::Ref<PseudoMeshGenerator> m_decalData;
    engine::Ref<engine::Mesh> m_croppedMesh;
    std::vector<uint32_t> m_croppedIndices;
    uint32_t m_moves = 0;
};
}
