#include "engine/meshes/MeshData.h"

namespace engine
{
void Append(MeshData& mesh, const MeshData& other, Vec3 place, Rotation turn, float scale)
{
    auto first = uint32_t(mesh.Vertices.size());
    for (MeshVertex vertex : other.Vertices)
    {
        vertex.Position = place + turn * (vertex.Position * scale);
        vertex.Normal = turn * vertex.Normal;
        vertex.Paint = 0;
        mesh.Box = mesh.Vertices.empty() ? Bounds{vertex.Position, vertex.Position} : mesh.Box.With(vertex.Position);
        mesh.Vertices.push_back(vertex);
    }
    for (uint32_t index : other.Indices)
        mesh.Indices.push_back(first + index);
}
}
