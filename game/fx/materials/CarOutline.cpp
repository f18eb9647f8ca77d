/*
 * Adds outline materials to the listed renderers and has MeshFXProcessor prepare their meshes,
 * either at once or spread over frames. Both ways go through the same two methods for one
 * renderer, so a change there reaches both.
 */
#include "game/fx/materials/CarOutline.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/materials/MeshFXProcessor.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CarOutline)

void CarOutline::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_renderers", m_renderers)("_materialsForAdding", m_materialsForAdding);
    fields.Operation("CreateMaterials", this, &CarOutline::CreateMaterials);
    fields.Operation("DeleteAdditionalMaterials", this, &CarOutline::DeleteAdditionalMaterials);
}

void CarOutline::Reset() { m_renderers = Here().AllBelow<DrawnMesh>(Inactive::Include); }

void CarOutline::CreateMaterials()
{
    AddMaterials();
    EditMeshNormals();
}

Routine CarOutline::CreateMaterialsCor()
{
    // The index is compared with the current size after each wait, so the list may change between
    // frames. An iterator would not survive that.
    for (size_t i = 0; i < m_renderers.size(); ++i)
    {
        AddMaterialsOneMeshRenderer(*m_renderers[i]);
        EditMeshNormalsOneMeshRenderer(*m_renderers[i]);
        co_await NextFrame();
    }
}

void CarOutline::AddMaterials()
{
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        AddMaterialsOneMeshRenderer(*renderer);
}

void CarOutline::AddMaterialsOneMeshRenderer(DrawnMesh& renderer)
{
    // Nothing looks for duplicates here, so a second call adds a second set.
    std::ranges::copy(m_materialsForAdding, std::back_inserter(renderer.ExtraMaterials));
}

void CarOutline::EditMeshNormals()
{
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        EditMeshNormalsOneMeshRenderer(*renderer);
}

void CarOutline::EditMeshNormalsOneMeshRenderer(DrawnMesh& renderer)
{
    // This changes the mesh itself, and DeleteAdditionalMaterials() does not undo it. A renderer
    // without a mesh still gets its materials.
    if (renderer.TheMesh())
        MeshFXProcessor::StoreInTangents(*renderer.TheMesh());
}

void CarOutline::DeleteAdditionalMaterials()
{
    // Erasing by value removes repeated sets too, along with an equal material that was there
    // before.
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        for (const Ref<Material>& material : m_materialsForAdding)
            std::erase(renderer->ExtraMaterials, material);
}
}
