/*
 * Holds what is needed to draw a mesh at its object and keeps the component in a live list while
 * it is active. The material is chosen on demand: the one that was set, or else a shared default
 * that depends on the mesh, until OwnMaterial puts a copy in its place. World bounds are cached
 * and computed again when the object's move count or the mesh's version differs.
 */
#include "engine/render/DrawnMesh.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/CameraView.h"
#include "engine/render/Live.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(DrawnMesh)

namespace
{
/// Returns the material of a mesh that has none: car paint for a paintable mesh.
Material& DefaultMaterial(const Ref<Mesh>& mesh)
{
    bool isPainted = mesh && mesh->Data().IsPainted;
    bool isGround = mesh && mesh->Data().IsGround;
    return Material::Shared(isPainted ? "Dustline/Car shader" : isGround ? "Dustline/Ground" : "Dustline/World");
}
}

void DrawnMesh::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("mesh", m_mesh)("material", m_material)("shadows", m_castsShadows)("farthest", m_farthest);
    fields("extraMaterials", ExtraMaterials);
}

void DrawnMesh::StepActivate() { Live<DrawnMesh>().Add(*this); }

void DrawnMesh::StepDeactivate() { Live<DrawnMesh>().Remove(*this); }

Ref<DrawnMesh> DrawnMesh::Ground()
{
    for (DrawnMesh* drawn : Live<DrawnMesh>())
        if (drawn->m_mesh && drawn->m_mesh->Data().IsGround)
            return drawn;
    return {};
}

void DrawnMesh::SetMesh(Ref<Mesh> mesh)
{
    m_mesh = std::move(mesh);
    // The new mesh may have the same version number as the old one, so comparing versions alone
    // could keep outdated bounds.
    m_hasBounds = false;
}

Material& DrawnMesh::SharedMaterial() const { return m_material ? *m_material : DefaultMaterial(m_mesh); }

void DrawnMesh::SetSharedMaterial(Ref<Material> material)
{
    m_material = std::move(material);
    // The given material may be in use elsewhere, so the next call of OwnMaterial has to copy it
    // again.
    m_isOwnMaterial = false;
}

Material& DrawnMesh::OwnMaterial()
{
    if (!m_isOwnMaterial || !m_material)
    {
        m_material = SharedMaterial().Copy();
        m_isOwnMaterial = true;
        // The mesh's paint is only a starting value: a colour that came along with the copied
        // material stays.
        if (m_mesh && m_material->Has("_CamColor") && !m_material->IsSet("_CamColor"))
            m_material->SetColour("_CamColor", m_mesh->Data().Paint);
    }
    return *m_material;
}

const Bounds& DrawnMesh::WorldBounds() const
{
    SceneObject& here = Here();
    uint32_t moves = here.MoveCount();
    uint32_t version = m_mesh ? m_mesh->Version() : 0;
    if (m_hasBounds && moves == m_boundsMoves && version == m_boundsVersion)
        return m_bounds;

    m_hasBounds = true;
    m_boundsMoves = moves;
    m_boundsVersion = version;
    m_bounds = PoseOf(here).ToWorld(m_mesh ? m_mesh->Bounds() : Bounds());
    return m_bounds;
}
}
