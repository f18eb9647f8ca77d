#pragma once

#include "engine/physics/Bullet.h"

namespace engine
{
/// A uniform grid over a mesh, seen from above. On evenly tessellated ground it finds the triangles below a wheel
/// several times faster than a bounding volume hierarchy.
class TriangleGrid
{
public:
    /// `corners` has three entries for each triangle. The grid stays empty for a mesh that doesn't suit it.
    explicit TriangleGrid(const std::vector<Vec3>& corners);

    /// Calls back once with each triangle that may reach into the box. Returns false, without any call, when the
    /// grid is empty or the box too large for it to be of use.
    bool Visit(btTriangleCallback& callback, const btVector3& low, const btVector3& high) const;

private:
    struct Cell
    {
        int column, row;
    };
    struct Triangle
    {
        std::array<Vec3, 3> corners;
        mutable uint32_t lastQuery = 0;   // a triangle is in several cells, but each query reports it once
    };

    /// A triangle in a cell. Its box is copied here, so that a query reads memory in one run.
    struct Entry
    {
        Bounds bounds;
        int triangle;
    };

    Cell CellOf(Vec3 point) const;
    bool Touches(const Triangle& triangle, Cell cell) const;
    void FillCells();

    Vec3 m_origin;
    float m_cellsPerMetre = 0;
    Cell m_last{};
    std::vector<Triangle> m_triangles;
    std::vector<Entry> m_entries;   // cell by cell, row by row
    std::vector<int> m_cellStarts;   // each cell's first entry
    mutable uint32_t m_queries = 0;
};
}
