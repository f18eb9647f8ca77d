/*
 * Answers height queries with a grid over the mesh's x and z. The constructor enters a triangle in
 * the cells that its bounding box touches, so At has to test the triangles of a single cell. The
 * mesh is held by reference: it must outlive this object, and its vertices and indices must not
 * change.
 */
#include "engine/render/ground/GroundShape.h"

namespace engine
{
GroundShape::GroundShape(const MeshData& mesh) : m_mesh(mesh)
{
    Vec3 size = mesh.Box.Size();
    // About four triangles' worth of area per cell: 100 m by 100 m with 9999 triangles gives cells
    // of 2 m. The added 1 avoids dividing by zero for an empty mesh.
    m_cell = std::max(std::sqrt(size.x * size.z / float(mesh.Triangles() + 1)) * 2, 0.5f);
    // The extra column and row take places exactly on the far edge, which the test in At lets
    // through.
    m_columns = size_t(size.x / m_cell) + 1;
    m_rows = size_t(size.z / m_cell) + 1;
    m_triangles.resize(m_columns * m_rows);
    for (uint32_t i = 0; i < mesh.Indices.size(); i += 3)
    {
        Bounds box{mesh.Vertices[mesh.Indices[i]].Position, mesh.Vertices[mesh.Indices[i]].Position};
        for (uint32_t corner = 1; corner < 3; ++corner)
            box = box.With(mesh.Vertices[mesh.Indices[i + corner]].Position);
        auto cell = [&](float place, float from) { return size_t((place - from) / m_cell); };
        for (size_t row = cell(box.Min.z, mesh.Box.Min.z); row <= cell(box.Max.z, mesh.Box.Min.z); ++row)
            for (size_t column = cell(box.Min.x, mesh.Box.Min.x); column <= cell(box.Max.x, mesh.Box.Min.x); ++column)
                m_triangles[row * m_columns + column].push_back(i);
    }
}

std::optional<GroundShape::Spot> GroundShape::At(Vec2 place, float below) const
{
    const Bounds& box = m_mesh.Box;
    if (place.x < box.Min.x || place.x > box.Max.x || place.y < box.Min.z || place.y > box.Max.z)
        return std::nullopt;
    // Comes after the bounds test, since a negative offset must not be converted to size_t.
    size_t cell = size_t((place.y - box.Min.z) / m_cell) * m_columns + size_t((place.x - box.Min.x) / m_cell);
    std::optional<Spot> highest;
    for (uint32_t i : m_triangles[cell])
    {
        const MeshVertex* corners[3];
        float shares[3];
        for (uint32_t c = 0; c < 3; ++c)
            corners[c] = &m_mesh.Vertices[m_mesh.Indices[i + c]];
        auto area = [](Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); };
        auto flat = [&](int c) { return Vec2{corners[c]->Position.x, corners[c]->Position.z}; };
        float whole = area(flat(0), flat(1), flat(2));
        if (whole > -1e-6f)   // vertical or back-facing
            continue;
        // Barycentric weights: a corner's share is the area opposite to it. Both areas are
        // negative inside the triangle, so the shares are positive there and add up to 1.
        for (int c = 0; c < 3; ++c)
            shares[c] = area(place, flat((c + 1) % 3), flat((c + 2) % 3)) / whole;
        // The small tolerance keeps a place on a shared edge from slipping between both triangles
        // through rounding.
        if (std::min({shares[0], shares[1], shares[2]}) < -1e-4f)
            continue;

        // The normal is taken from the first corner, whereas height and colour are blended from
        // the three.
        Spot spot{0, corners[0]->Normal, Colour::Clear};
        for (int c = 0; c < 3; ++c)
        {
            spot.height += corners[c]->Position.y * shares[c];
            spot.colour = spot.colour +
                Colour{float(corners[c]->Red), float(corners[c]->Green), float(corners[c]->Blue), 255} *
                    (shares[c] / 255);
        }
        if (spot.height <= below && (!highest || spot.height > highest->height))
            highest = spot;
    }
    return highest;
}
}
