/*
 * Draws a decal on a mesh that is cropped to a radius around its object. StepActivate() takes the
 * shared generator and has it calculated if needed; BeforeDrawing() brings the mesh up to date
 * through FollowObject() and then submits it with the material. needUpdate asks for a new crop:
 * activation, a new material, a move or an outside change of radius raises it, and FollowObject()
 * clears it.
 */
#include "game/fx/ground/PseudoDecal.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/meshes/MeshData.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/ground/PseudoMeshGenerator.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PseudoDecal)

void PseudoDecal::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("radius", radius)("opacity", opacity)("sharedMaterial", m_sharedMaterial);
}

Material& PseudoDecal::TheMaterial()
{
    // The shared material is copied because each decal writes its own position, radius and opacity
    // into it.
    if (!m_material)
        m_material = m_sharedMaterial ? m_sharedMaterial->Copy() : New<Material>("Dustline/Decal");
    return *m_material;
}

void PseudoDecal::SetMaterial(const Ref<Material>& material)
{
    m_material = material;
    needUpdate = true;
}

void PseudoDecal::StepActivate()
{
    ViewListener::StepActivate();
    m_decalData = PseudoMeshGenerator::instance();
    if (!m_decalData->IsCalculated())
        m_decalData->Init();
    needUpdate = true;
}

void PseudoDecal::StepDeactivate()
{
    ViewListener::StepDeactivate();
    // With the mesh gone, the next activation takes a fresh one and its indices from the
    // generator.
    m_croppedMesh = nullptr;
    m_croppedIndices.clear();
}

void PseudoDecal::BeforeDrawing(CameraView& view)
{
    if (!m_decalData || !m_decalData->isValid())
        return;
    FollowObject();
    Vec3 middle = Here().Position();
    TheMaterial().SetVector("_Position", {middle.x, middle.y, middle.z, 0});
    TheMaterial().SetFloat("_Radius", radius);
    TheMaterial().SetFloat("_Opacity", opacity);
    // m_material can be used directly here, since TheMaterial() has created it above if it was
    // missing.
    view.Calls.push_back({.Shape = m_croppedMesh, .Look = m_material, .Layer = Here().Layer});
}

void PseudoDecal::FollowObject()
{
    if (m_moves != Here().MoveCount())
    {
        Here().SetLocalTurn({});
        Here().SetLocalScale(Vec3::One);
        // The count is read after the resets, which may raise it themselves; read earlier, it
        // could look like a new move at the next drawing.
        m_moves = Here().MoveCount();
        needUpdate = true;
    }
    if (!std::exchange(needUpdate, false))
        return;
    if (!m_croppedMesh)
    {
        m_croppedMesh = m_decalData->GetMeshInstance();
        m_croppedIndices = m_decalData->GetMeshIndices();
    }
    m_decalData->CropIndicesOutsideSphere(m_croppedIndices, Here().Position(), radius);

    // The zeroed triangles are left out of the mesh: a software renderer would still transform them.
    MeshData& mesh = m_croppedMesh->Edit();
    mesh.Indices.clear();
    // Two equal indices are enough to tell a zeroed triangle: 0, 0, 0 is skipped and 4, 5, 6 is
    // kept. The step of three needs a whole number of triangles, or it would jump past the end.
    for (auto triangle = m_croppedIndices.begin(); triangle != m_croppedIndices.end(); triangle += 3)
        if (triangle[0] != triangle[1])
            mesh.Indices.insert(mesh.Indices.end(), triangle, triangle + 3);
    // The box is centred on the object's position, so it has to be renewed along with the crop.
    mesh.Box = Bounds::Around(Here().Position(), Vec3{2, 1, 2} * radius);
}
}
