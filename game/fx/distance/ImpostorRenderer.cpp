/*
 * Shows an object as a flat card that is turned to the eye and given the mesh for the side it is
 * seen from. Activation builds the meshes; without them, drawing does nothing.
 */
#include "game/fx/distance/ImpostorRenderer.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ImpostorAsset)
ENGINE_CLASS(ImpostorRenderer)

void ImpostorAsset::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("material", material)("meshes", meshes)("axis", axis)("frameSkip", frameSkip);
}

void ImpostorRenderer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("impostor", m_impostor);
}

void ImpostorRenderer::StepActivate()
{
    ViewListener::StepActivate();
    m_meshes.clear();
    if (!m_impostor || m_impostor->meshes.empty())
        return;
    // m_meshes is still empty here, which stops BeforeDrawing before it would use the parent.
    if (!Here().Parent())
        return Log::Error("An impostor needs a parent", this);
    // A card that Build refuses still takes its place in the list, so the other views keep their
    // numbers.
    for (const CardMesh& card : m_impostor->meshes)
        m_meshes.push_back(card.Build("frame_" + std::to_string(m_meshes.size())));
    m_renderer = Here().GetOrAdd<DrawnMesh>();
    m_renderer->SetSharedMaterial(m_impostor->material);
    m_renderer->SetMesh(m_meshes[0]);
}

void ImpostorRenderer::BeforeDrawing(CameraView& view)
{
    if (m_meshes.empty())
        return;
    Here().SetLocalAngles({0, TurnCardTowards(Here(), Here().Parent()->Up(), view.Eye()) + 180, 0});
    m_renderer->SetMesh(m_meshes[size_t(GetFrame(view.Eye(), Here(), int(m_meshes.size())))]);
}

int ImpostorRenderer::GetFrame(Vec3 targetPos, const SceneObject& impTransform, int imgCount)
{
    constexpr float firstEdge = pi * 5 / 8;
    constexpr float belowOne = 0.99999f;
    // Measured in the parent's space, so the card's own turn has no influence on the view.
    Vec3 way = impTransform.Parent()->DirectionToLocal(targetPos - impTransform.Position());
    // The first edge is at 112.5 degrees, half a view of eight before +x. Seen from +x, at 90
    // degrees, turns is 0.0625, and times 8 that is 0.5: view 0. From +z it is 2.5: view 2.
    float turns = (firstEdge - std::atan2(way.x, way.z)) / (2 * pi);
    // A tiny negative turn can round up to exactly 1, which would give an index past the last
    // view.
    return Cut(std::min(turns - std::floor(turns), belowOne) * float(imgCount));
}
}
