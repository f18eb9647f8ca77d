#pragma once

#include "engine/physics/Collider.h"

namespace engine
{
class Mesh;

/// The triangles of a mesh. Below a body, as a trigger and with "convex" it counts as its convex hull, which is
/// much cheaper to collide with.
class MeshShape final : public Collider
{
public:
    void Fields(FieldList& fields) override;

    /// Returns its own mesh, or else the one that its object shows.
    Ref<Mesh> TheMesh() const;
    void SetMesh(Ref<Mesh> mesh);

    void StepStart() override;

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, bool isConvex) const override;

    Ref<Mesh> m_mesh;
    bool m_isHull = false;
};
}
