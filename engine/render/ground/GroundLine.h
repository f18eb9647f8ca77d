#pragma once

#include "engine/render/CameraView.h"

namespace engine
{
/// A flat ribbon through points of its object's space. u of its texture runs across it.
class GroundLine final : public ViewListener
{
public:
    const std::vector<Vec3>& Points() const { return m_points; }
    void SetPoints(const std::vector<Vec3>& points);
    /// Returns a private copy of the material, made at the first call.
    Material& OwnMaterial();

    void Fields(FieldList& fields) override;
    void BeforeDrawing(CameraView& view) override;

private:
    MeshData BuildRibbon() const;

    std::vector<Vec3> m_points;
    float m_width = 0.3f;
    bool m_loops = false;
    Ref<Material> m_material;
    bool m_isOwnMaterial = false;
    Ref<Mesh> m_ribbon;   // none after a change
};
}
