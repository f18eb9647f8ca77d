/*
 * Builds one world-space mesh out of the drawn meshes on the chosen layers and lets decals pick
 * the triangles near them. Init() finds the box around the marker points, then merges, crops and
 * measures the ground, so the costly work is done before a decal asks. A decal takes a copy of the
 * vertices and an index list of matching length, and has CropIndicesOutsideSphere() refill that
 * list as it moves. Those indices count into the combined vertices, so both must come from the
 * same build.
 */
#include "game/fx/ground/PseudoMeshGenerator.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/CameraView.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PseudoMeshGenerator)

std::optional<std::vector<TrisData>> TrisData::GetFromMesh(const Ref<Mesh>& mesh)
{
    // A refused mesh gives nullopt, which turns isValid() false. A mesh with one sub-mesh but no
    // triangles gives an empty list and still counts as valid.
    if (!mesh || mesh->Data().SubMeshCount() != 1)
        return std::nullopt;
    const MeshData& data = mesh->Data();
    std::vector<TrisData> triangles;
    // Written as i + 2 < size because size - 2 would wrap round for an empty list. An incomplete
    // triple at the end is skipped.
    for (size_t i = 0; i + 2 < data.Indices.size(); i += 3)
    {
        auto corner = [&](size_t number) { return data.Vertices[data.Indices[i + number]].Position; };
        Vec3 center = (corner(0) + corner(1) + corner(2)) / 3;
        // Corners (0,0,0), (6,0,0) and (0,0,3) have their centre at (2,0,1) and lie about 2.24,
        // 4.12 and 2.83 from it, so the size is 4.12.
        float size = std::max({Distance(center, corner(0)), Distance(center, corner(1)), Distance(center, corner(2))});
        triangles.push_back({data.Indices[i], data.Indices[i + 1], data.Indices[i + 2], center, size});
    }
    return triangles;
}

void PseudoMeshGenerator::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("layerMask", m_layerMask)("points", m_points);
}

void PseudoMeshGenerator::Init()
{
    // The bounds come first because CreateCombinedMesh() crops to them.
    SetupBounds();
    CreateCombinedMesh();
}

void PseudoMeshGenerator::Reset()
{
    m_layerMask = Layers::Mask({"Terrain"});
    Init();
}

void PseudoMeshGenerator::RecreateCombinedMesh()
{
    if (m_isRunning)
        return Log::Error("Creating combined mesh disabled because of static batching", this);
    Init();
}

void PseudoMeshGenerator::SetupBounds()
{
    constexpr Vec3 aboveAndBelow{0, 100, 0};
    // Empty references must go before the loop below asks each point for its position.
    std::erase(m_points, nullptr);
    Vec3 first = m_points.empty() ? Vec3() : m_points[0]->Position();
    // Starting from the first point keeps the world's origin from being stretched into the area.
    // Without points the box is a column through the origin.
    m_bounds = {first, first};
    for (const Ref<SceneObject>& point : m_points)
        m_bounds = m_bounds.With(point->Position());
    // Points at heights 3 and 8 give a box from -97 to 108, so ground well above or below the
    // markers is kept.
    m_bounds = {m_bounds.Min - aboveAndBelow, m_bounds.Max + aboveAndBelow};
}

void PseudoMeshGenerator::CreateCombinedMesh()
{
    std::vector<Ref<DrawnMesh>> ground = FindAll<DrawnMesh>(Inactive::Skip);
    // CombineMeshFilters() dereferences the mesh of each entry, so those without one are dropped
    // here.
    std::erase_if(
        ground, [&](const auto& drawn) { return !drawn->TheMesh() || !m_layerMask.Has(drawn->Here().Layer); });
    m_combinedMesh = CombineMeshFilters(ground);
    if (m_combinedMesh)
        CropMesh(m_combinedMesh->Edit(), m_bounds);
    // Measured after the crop, so that this list has one entry per kept triangle. With no ground
    // it becomes nullopt, and IsCalculated() is true while isValid() is false.
    m_trianglesData = TrisData::GetFromMesh(m_combinedMesh);
    m_isCalculated = true;
}

Ref<Mesh> PseudoMeshGenerator::CombineMeshFilters(const std::vector<Ref<DrawnMesh>>& filters)
{
    if (filters.empty())
        return {};
    Ref<Mesh> combined = New<Mesh>();
    combined->AssetName = "PseudoDecalMesh (Procedural)";
    for (const Ref<DrawnMesh>& filter : filters)
        for (size_t i = 0; i < filter->TheMesh()->Data().SubMeshCount(); ++i)
            Append(combined->Edit(), filter->TheMesh()->Data(), i, PoseOf(filter->Here()));
    return combined;
}

void PseudoMeshGenerator::CropMesh(MeshData& mesh, const Bounds& bounds)
{
    std::vector<uint32_t> kept;
    for (size_t i = 0; i + 2 < mesh.Indices.size(); i += 3)
    {
        auto corner = [&](size_t number) { return mesh.Vertices[mesh.Indices[i + number]].Position; };
        // The test uses the triangle's own box, so a slanted triangle may be kept though only its
        // box touches the area.
        if (Bounds{corner(0), corner(0)}.With(corner(1)).With(corner(2)).Touches(bounds))
            kept.insert(kept.end(), {mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]});
    }
    // Only the indices are replaced. The vertices stay, even unused ones, so the kept indices
    // still point to the right places.
    mesh.Indices = std::move(kept);
}

Ref<Mesh> PseudoMeshGenerator::GetMeshInstance() const
{
    return New<Mesh>(MeshData{.Vertices = m_combinedMesh->Data().Vertices});
}

std::vector<uint32_t> PseudoMeshGenerator::GetMeshIndices() const
{
    return std::vector<uint32_t>(m_combinedMesh->Data().Indices.size());
}

void PseudoMeshGenerator::CropIndicesOutsideSphere(std::vector<uint32_t>& indices, Vec3 position, float radius) const
{
    // A list from another build is left as it was.
    if (indices.size() != 3 * m_trianglesData->size())
        return Log::Error("Triangles count don't match", this);
    auto entry = indices.begin();
    for (const TrisData& triangle : *m_trianglesData)
    {
        const bool isInside = IsTrisInsideSphere(position, radius, triangle.center, triangle.size);
        // Three equal indices make a triangle without area, which draws nothing. Overwriting in
        // place keeps the list's length, so the same list can be filled again for another
        // position.
        for (uint32_t index : {triangle.ind0, triangle.ind1, triangle.ind2})
            *entry++ = isInside ? index : 0;
    }
}

bool PseudoMeshGenerator::IsTrisInsideSphere(Vec3 effectCenter, float effectRadius, Vec3 trisCenter, float trisSize)
{
    // Height is ignored. With radius 20 and size 4 a triangle 23 away is kept (529 <= 576), one 25
    // away is not (625 > 576). The size reaches the farthest corner, so the test may keep a
    // triangle just outside the circle but does not lose one that reaches in.
    Vec2 way{effectCenter.x - trisCenter.x, effectCenter.z - trisCenter.z};
    return SqrLength(way) <= (effectRadius + trisSize) * (effectRadius + trisSize);
}
}
