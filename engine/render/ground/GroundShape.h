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
    /// Casts a ray straight down from the height `below` and returns the front face that it hits, if any.
    std::optional<Spot> At(Vec2 place, float below = std::numeric_limits<float>::max()) const;

private:
    const MeshData& m_mesh;
    float m_cell;
    size_t m_columns, m_rows;
    std::vector<std::vector<uint32_t>> m_triangles;   // of each cell
};
}
