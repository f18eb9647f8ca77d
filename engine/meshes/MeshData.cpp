/*
 * Turns vertex and index lists into the values drawing needs: colours, bounds, normals and
 * tangents, and copies parts of one mesh into another. Triangles are runs of three entries in
 * Indices, and vertices may be shared between them. The Recalculate methods replace their old
 * results in place and don't call each other, so a caller that moves vertices recalculates normals
 * before tangents, which read them.
 */
#include "engine/meshes/MeshData.h"

namespace engine
{
std::span<const uint32_t> MeshData::SubMesh(size_t index) const
{
    // SubMeshStarts leaves out the first start, which is 0. With starts {6, 18} and 30 indices,
    // sub-mesh 1 is 6 to 18 and sub-mesh 2 is 18 to 30. An index beyond the last sub-mesh throws.
    size_t first = index == 0 ? 0 : SubMeshStarts.at(index - 1);
    size_t end = index < SubMeshStarts.size() ? SubMeshStarts[index] : Indices.size();
    return std::span(Indices).subspan(first, end - first);
}

Colour MeshData::ColourAt(size_t vertex) const
{
    if (Colours.size() == Vertices.size())
        return Colours[vertex];
    const MeshVertex& corner = Vertices[vertex];
    return {float(corner.Red) / 255, float(corner.Green) / 255, float(corner.Blue) / 255};
}

void MeshData::RecalculateBounds()
{
    // Begins at a vertex rather than at the origin, which may lie outside the mesh.
    Box = Vertices.empty() ? Bounds() : Bounds{Vertices[0].Position, Vertices[0].Position};
    for (const MeshVertex& vertex : Vertices)
        Box = Box.With(vertex.Position);
}

void MeshData::RecalculateNormals()
{
    for (MeshVertex& vertex : Vertices)
        vertex.Normal = {};
    for (size_t i = 0; i + 2 < Indices.size(); i += 3)
    {
        Vec3 first = Vertices[Indices[i]].Position;
        // Left unnormalised: its length is twice the triangle's area, so large triangles weigh
        // more in a shared vertex.
        Vec3 face = Cross(Vertices[Indices[i + 1]].Position - first, Vertices[Indices[i + 2]].Position - first);
        for (size_t corner = i; corner < i + 3; ++corner)
            Vertices[Indices[corner]].Normal += face;
    }
    for (MeshVertex& vertex : Vertices)
        vertex.Normal = Normalised(vertex.Normal);
}

void MeshData::RecalculateTangents()
{
    std::vector<Vec3> sums(Vertices.size());
    for (size_t i = 0; Uv[0].size() == Vertices.size() && i + 2 < Indices.size(); i += 3)
    {
        auto edge = [&](size_t to) { return Vertices[Indices[i + to]].Position - Vertices[Indices[i]].Position; };
        auto step = [&](size_t to) {
            return Vec2{Uv[0][Indices[i + to]].x - Uv[0][Indices[i]].x, Uv[0][Indices[i + to]].y - Uv[0][Indices[i]].y};
        };
        // Twice the signed area of the triangle in texture space. It is 0 where the texture
        // coordinates collapse to a line or point, and such a triangle is left out, as the next
        // step divides by it.
        float area = step(1).x * step(2).y - step(2).x * step(1).y;
        for (size_t corner = i; area != 0 && corner < i + 3; ++corner)
            sums[Indices[corner]] += Normalised((edge(1) * step(2).y - edge(2) * step(1).y) / area);
    }
    Tangents.clear();
    for (size_t i = 0; i < Vertices.size(); ++i)
    {
        Vec3 tangent = Normalised(OnPlane(sums[i], Vertices[i].Normal));
        Tangents.push_back({tangent.x, tangent.y, tangent.z, 1});
    }
}

Bounds MeshPose::ToWorld(const Bounds& box) const
{
    Vec3 middle = ToWorld(box.Centre());
    Bounds placed{middle, middle};
    // The three bits of corner choose between the box's sides: 5 is binary 101 and takes Max.x,
    // Min.y and Max.z. All eight are needed because a turn can make any of them the outermost.
    for (int corner = 0; corner < 8; ++corner)
        placed = placed.With(ToWorld(Vec3{corner & 1 ? box.Max.x : box.Min.x, corner & 2 ? box.Max.y : box.Min.y,
            corner & 4 ? box.Max.z : box.Min.z}));
    return placed;
}

// The new indices join the last sub-mesh, since SubMeshStarts stays as it is. The two meshes must
// be different objects: growing Indices would invalidate the span that is being read.
void Append(MeshData& mesh, const MeshData& other, size_t subMesh, const MeshPose& pose)
{
    constexpr uint32_t notAdded = ~0u;
    // Maps the other mesh's vertex numbers to the new ones, so a vertex shared by several
    // triangles is copied once.
    std::vector<uint32_t> added(other.Vertices.size(), notAdded);
    for (uint32_t index : other.SubMesh(subMesh))
    {
        if (added[index] == notAdded)
        {
            MeshVertex vertex = other.Vertices[index];
            vertex.Position = pose.ToWorld(vertex.Position);
            vertex.Normal = pose.Turn * vertex.Normal;
            vertex.Paint = 0;
            mesh.Box =
                mesh.Vertices.empty() ? Bounds{vertex.Position, vertex.Position} : mesh.Box.With(vertex.Position);
            added[index] = uint32_t(mesh.Vertices.size());
            mesh.Vertices.push_back(vertex);
            if (!other.Uv[0].empty())
            {
                // Also fills in entries for earlier vertices that had no texture coordinates, to
                // keep one entry for each vertex.
                mesh.Uv[0].resize(mesh.Vertices.size());
                mesh.Uv[0].back() = other.Uv[0][index];
            }
        }
        mesh.Indices.push_back(added[index]);
    }
    // Pads the list when the mesh has texture coordinates but the other one has none.
    if (!mesh.Uv[0].empty())
        mesh.Uv[0].resize(mesh.Vertices.size());
}
}
