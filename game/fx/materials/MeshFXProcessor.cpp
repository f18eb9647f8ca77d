/*
 * Averages the normals of vertices that share a position and packs vectors for storage in a mesh.
 * GenerateSmoothNormals sends the active meshes below the object through StoreInTangents, which
 * computes the normals and widens them to four parts. The static helpers keep no state, and their
 * lists follow the order of their input.
 */
#include "game/fx/materials/MeshFXProcessor.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MeshFXProcessor)

void MeshFXProcessor::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields.Operation("GenerateSmoothNormals", this, &MeshFXProcessor::GenerateSmoothNormals);
}

void MeshFXProcessor::GenerateSmoothNormals()
{
    for (const Ref<DrawnMesh>& renderer : Here().AllBelow<DrawnMesh>(Inactive::Skip))
        if (renderer->TheMesh())
            StoreInTangents(*renderer->TheMesh());
}

void MeshFXProcessor::StoreInTangents(Mesh& mesh)
{
    // This replaces the tangents the mesh had.
    mesh.Edit().Tangents = Vector3ToVector4(SmoothNormals(mesh.Data()), 1);
}

std::vector<Vec3> MeshFXProcessor::SmoothNormals(const MeshData& mesh)
{
    struct Group
    {
        Vec3 sum;
        int count = 0;
    };
    // The key is the exact coordinates, so vertices even slightly apart stay in separate groups.
    std::map<std::array<float, 3>, Group> groups;
    auto groupOf = [&](const MeshVertex& vertex) -> Group& {
        return groups[{vertex.Position.x, vertex.Position.y, vertex.Position.z}];
    };
    for (const MeshVertex& vertex : mesh.Vertices)
    {
        Group& group = groupOf(vertex);
        group.sum += vertex.Normal;
        ++group.count;
    }

    std::vector<Vec3> normals;
    // A second pass is needed because a sum is complete only after all vertices are read. At a
    // cube's corner (1,0,0), (0,1,0) and (0,0,1) add up to (1,1,1), and each of the three vertices
    // gets about (0.58,0.58,0.58).
    for (const MeshVertex& vertex : mesh.Vertices)
    {
        const Group& group = groupOf(vertex);
        normals.push_back(group.count > 1 ? Normalised(group.sum) : vertex.Normal);
    }
    return normals;
}

std::vector<Vec4> MeshFXProcessor::Vector3ToVector4(const std::vector<Vec3>& list, float w)
{
    std::vector<Vec4> longer;
    for (Vec3 v : list)
        longer.push_back({v.x, v.y, v.z, w});
    return longer;
}

Vec4 MeshFXProcessor::RepackVector4(Vec4 v, bool processAlpha)
{
    // -1 becomes 0, 0 becomes 0.5 and 1 stays 1.
    auto packed = [](float part) { return part * 0.5f + 0.5f; };
    return {packed(v.x), packed(v.y), packed(v.z), processAlpha ? v.w : packed(v.w)};
}

std::vector<Colour> MeshFXProcessor::Vector3ToColor(const std::vector<Vec3>& list, float alpha)
{
    std::vector<Colour> colours;
    for (Vec3 v : list)
    {
        // (0,0,1) with alpha 1 gives red 1, green 0.5 and blue 0.5. Alpha is mapped too: 1 stays
        // 1, but 0 becomes 0.5.
        Vec4 packed = RepackVector4({v.z, v.y, v.x, alpha}, false);
        colours.push_back({packed.x, packed.y, packed.z, packed.w});
    }
    return colours;
}
}
