/*
 * Draws outlines by adding a mask and a fill material to meshes, and gives those meshes the
 * smoothed normals in a spare set of texture coordinates. StepCreate collects the meshes and fills
 * that set, from baked lists where they exist. After that, activation adds the materials and
 * deactivation removes them. m_renderers is collected once, so meshes added below the object later
 * are not outlined.
 */
#include "game/fx/materials/Outline.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/materials/MeshFXProcessor.h"
#include "game/fx/materials/OutlinerSO.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Outline)

namespace
{
// Counted from zero, so this is the fourth set.
constexpr size_t smoothNormalSet = 3;   // of texture coordinates
}

void ListVector3::Fields(FieldList& fields) { fields("data", data); }

void Outline::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("outliner", m_outliner)("precomputeOutline", m_precomputeOutline);
    fields("bakeKeys", m_bakeKeys)("bakeValues", m_bakeValues);
}

void Outline::StepCreate()
{
    // Inactive ones too: a vehicle's model is put together while it is hidden.
    m_renderers = Here().AllBelow<DrawnMesh>(Inactive::Include);
    // Keys and values are matched by index, so lists of unequal length are useless and both are
    // dropped.
    if (!m_precomputeOutline || m_bakeKeys.size() != m_bakeValues.size())
    {
        m_bakeKeys.clear();
        m_bakeValues.clear();
    }
    if (m_precomputeOutline && m_bakeKeys.empty())
        Bake();
    LoadSmoothNormals();
}

void Outline::Bake()
{
    // A mesh used by several renderers is baked once. Key and value are added together, which
    // keeps the two lists in step.
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        if (Ref<Mesh> mesh = renderer->TheMesh(); mesh && !std::ranges::count(m_bakeKeys, mesh))
        {
            m_bakeKeys.push_back(mesh);
            m_bakeValues.push_back({MeshFXProcessor::SmoothNormals(mesh->Data())});
        }
}

/// A mesh that several vehicles share is prepared once.
void Outline::LoadSmoothNormals()
{
    for (const Ref<DrawnMesh>& renderer : m_renderers)
    {
        Ref<Mesh> mesh = renderer->TheMesh();
        // A filled set means that the mesh has been prepared already, perhaps by another outline.
        if (!mesh || !mesh->Data().Uv[smoothNormalSet].empty())
            continue;
        // For a mesh that was not baked this equals the number of keys, and the normals are
        // computed on the spot.
        auto baked = size_t(std::ranges::find(m_bakeKeys, mesh) - m_bakeKeys.begin());
        std::vector<Vec3> normals =
            baked < m_bakeKeys.size() ? m_bakeValues[baked].data : MeshFXProcessor::SmoothNormals(mesh->Data());
        // Each normal belongs to the vertex with the same index, so a stored list of another
        // length cannot be used.
        if (normals.size() == mesh->Data().Vertices.size())
            mesh->Edit().Uv[smoothNormalSet] = MeshFXProcessor::Vector3ToVector4(normals, 0);
    }
}

void Outline::AddOutliner(DrawnMesh& renderer, const Ref<OutlinerSO>& outliner)
{
    if (!renderer.SwitchedOn())
        return;
    Outline& outline = renderer.Here().GetOrAdd<Outline>();
    // It is switched off before the settings arrive, because SetOutliner adds the materials to a
    // live outline at once.
    outline.SwitchOn(false);
    outline.m_precomputeOutline = true;
    outline.SetOutliner(outliner);
}

void Outline::SetOutliner(const Ref<OutlinerSO>& outliner)
{
    // Cleaning looks up the materials through m_outliner, so it has to come before the new
    // settings replace the old.
    CleanMaterials();
    m_outliner = outliner;
    if (IsLive())
        AddMaterials();
}

void Outline::AddMaterials()
{
    if (!m_outliner || !m_outliner->isValid())
        return;
    // Without this, a second call would add the same two materials again and draw the outline
    // twice.
    CleanMaterials();
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        if (renderer)
            for (const Ref<Material>& material : {m_outliner->maskMaterial, m_outliner->fillMaterial})
                renderer->ExtraMaterials.push_back(material);
}

void Outline::CleanMaterials()
{
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        if (renderer && m_outliner)
            for (const Ref<Material>& material : {m_outliner->maskMaterial, m_outliner->fillMaterial})
                std::erase(renderer->ExtraMaterials, material);
}
}
