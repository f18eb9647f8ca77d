#pragma once

#include "engine/meshes/MeshData.h"

#include <optional>

namespace engine
{
/// Finds the surface of a ground mesh at a place seen from above.
class GroundShape
{
public:
    explicit GroundShape(const MeshData& mesh);

    struct Spot
    {
        float height;
        Vec3 normal;
        Colour colour;   // as in the mesh, without light
    };
    /// Where a ray from that height straight down meets the front of a triangle. None beside the ground.
    std::optional<Spot> At(Vec2 place, float below = std::numeric_limits<float>::max()) const;

private:
    const MeshData& m_mesh;
    float m_cell;
    size_t m_columns, m_rows;
    std::vector<std::vector<uint32_t>> m_triangles;   // of each cell
};
}
