#pragma once

#include "engine/base/maths/Math.h"
#include "engine/meshes/IMeshed.h"
#include "engine/scene/Component.h"

namespace engine
{
class Material;

/// Shows a mesh at the place of its object.
class DrawnMesh final : public Component, public virtual IMeshed
{
public:
    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;

    /// Returns the scene's ground: the first live component that shows a ground mesh.
    static Ref<DrawnMesh> Ground();

    Ref<Mesh> TheMesh() const override { return m_mesh; }
    void SetMesh(Ref<Mesh> mesh);

    /// Returns the material, which other meshes share until OwnMaterial is called.
    Material& SharedMaterial() const;
    void SetSharedMaterial(Ref<Material> material);
    /// Returns a private copy of the material, made at the first call. Its "_CamColor" colours the painted parts and
    /// starts as the mesh's paint.
    Material& OwnMaterial();

    /// The materials after the first. Each takes the next sub-mesh; those beyond the last draw the whole mesh again, as
    /// outlines do.
    std::vector<Ref<Material>> ExtraMaterials;

    bool CastsShadows() const { return m_castsShadows; }
    void SetCastsShadows(bool casts) { m_castsShadows = casts; }
    /// The draw distance; 0 for unlimited.
    float Farthest() const { return m_farthest; }

    /// Returns the bounds in world space, or the object's position when there is no mesh.
    const Bounds& WorldBounds() const;

private:
    Ref<Mesh> m_mesh;
    Ref<Material> m_material;
    bool m_isOwnMaterial = false;
    bool m_castsShadows = true;
    float m_farthest = 0;

    mutable Bounds m_bounds;
    mutable uint32_t m_boundsMoves = 0;
    mutable uint32_t m_boundsVersion = 0;   // of the mesh
    mutable bool m_hasBounds = false;
};
}
