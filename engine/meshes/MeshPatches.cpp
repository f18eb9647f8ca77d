/*
 * Groups a mesh's triangles by place and rewrites Indices in that order. Each triangle gets a box,
 * the list is halved recursively, and every small enough piece becomes a patch. Meant for a single
 * sub-mesh: the sort runs over all of Indices and leaves SubMeshStarts alone.
 */
#include "engine/meshes/MeshPatches.h"

namespace engine
{
namespace
{
struct BoxedTriangle
{
    std::array<uint32_t, 3> corners;
    Bounds box;
};

/// Halves the triangles along the longest side of their box until each half is small enough.
void SplitIntoPatches(std::span<BoxedTriangle> triangles, size_t most, std::vector<MeshPatch>& patches)
{
    Bounds box = triangles[0].box;
    for (const BoxedTriangle& triangle : triangles)
        box = box.With(triangle.box);
    // The left half is finished before the right one, so each patch begins where the last ended.
    // With at most 100, 250 triangles become patches of 62, 63, 62 and 63, which start at indices
    // 0, 186, 375 and 561.
    if (triangles.size() <= most)
    {
        size_t first = patches.empty() ? 0 : patches.back().FirstIndex + patches.back().IndexCount;
        return patches.push_back({box, first, triangles.size() * 3});
    }
    auto axis = std::ranges::max({&Vec3::x, &Vec3::y, &Vec3::z}, {}, [&](auto side) { return box.Size().*side; });
    size_t half = triangles.size() / 2;
    // Only the split at the median matters, so a full sort isn't needed.
    std::ranges::nth_element(triangles, triangles.begin() + ptrdiff_t(half), {},
        [&](const BoxedTriangle& triangle) { return triangle.box.Centre().*axis; });
    SplitIntoPatches(triangles.first(half), most, patches);
    SplitIntoPatches(triangles.subspan(half), most, patches);
}
}

std::vector<MeshPatch> SortIntoPatches(MeshData& mesh, size_t trianglesPerPatch)
{
    std::vector<BoxedTriangle> triangles;
    for (size_t i = 0; i + 2 < mesh.Indices.size(); i += 3)
    {
        auto place = [&](size_t corner) { return mesh.Vertices[mesh.Indices[i + corner]].Position; };
        triangles.push_back({{mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]},
            Bounds{place(0), place(0)}.With(place(1)).With(place(2))});
    }
    std::vector<MeshPatch> patches;
    // A limit of 0 would halve down to an empty span, which has no first box.
    if (!triangles.empty())
        SplitIntoPatches(triangles, std::max(trianglesPerPatch, size_t(1)), patches);
    mesh.Indices.clear();
    for (const BoxedTriangle& triangle : triangles)
        mesh.Indices.insert(mesh.Indices.end(), triangle.corners.begin(), triangle.corners.end());
    return patches;
}
}
