/*
 * Sorts a mesh's triangles into square cells over the xz plane, so that a box query looks only at
 * the cells it covers. The constructor chooses the cell size, and FillCells assigns the triangles
 * and joins the cells into one array; Visit turns a box into a range of cells and reports what
 * overlaps. An empty m_entries marks a mesh that the grid refuses, and the caller then has to
 * search another way. Visit writes to counters although it is const, so a grid serves one query at
 * a time.
 */
#include "engine/physics/BulletTriangleGrid.h"

namespace engine
{
namespace
{
constexpr float mostCellsPerSide = 512;
constexpr size_t mostCellsPerTriangle = 16;   // on average; more means long or stacked triangles
constexpr int mostCellsPerQuery = 36;

Bounds BoundsOf(const std::array<Vec3, 3>& corners)
{
    return Bounds{corners[0], corners[0]}.With(corners[1]).With(corners[2]);
}

/// Counts instead of branching, since the processor can't predict the single comparisons.
bool BoxesOverlap(const Bounds& a, const Bounds& b)
{
    return (a.Min.x > b.Max.x) + (a.Max.x < b.Min.x) + (a.Min.y > b.Max.y) + (a.Max.y < b.Min.y) + (a.Min.z > b.Max.z) +
        (a.Max.z < b.Min.z) ==
        0;
}
}

TriangleGrid::TriangleGrid(const std::vector<Vec3>& corners)
{
    Bounds whole{corners.at(0), corners.at(0)};
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
    {
        m_triangles.push_back({{corners[i], corners[i + 1], corners[i + 2]}});
        whole = whole.With(BoundsOf(m_triangles.back().corners));
    }

    const Vec3 size = whole.Max - whole.Min;
    m_origin = whole.Min;
    // 20000 triangles over 100 by 50 metres give 2 cells per metre and m_last (200, 100), thus 201
    // by 101 cells.
    m_cellsPerMetre = std::sqrt(float(m_triangles.size()) / (size.x * size.z));   // a cell for each triangle
    // A mesh without extent along x or z gets an infinite or undefined density, fails this
    // comparison and stays without cells.
    if (std::max(size.x, size.z) * m_cellsPerMetre < mostCellsPerSide)
    {
        m_last = {int(size.x * m_cellsPerMetre), int(size.z * m_cellsPerMetre)};
        FillCells();
    }
    if (m_entries.empty())
        m_triangles = {};
}

/// Returns the nearest cell for a point outside, and the first for not-a-number.
TriangleGrid::Cell TriangleGrid::CellOf(Vec3 point) const
{
    const Vec3 place = (point - m_origin) * m_cellsPerMetre;
    // The order of arguments matters: std::max returns its first one, 0, when the other is not a
    // number. Limiting before the conversion keeps far points within the range of int.
    auto index = [](float value, int last) { return int(std::min(std::max(0.f, value), float(last))); };
    return {index(place.x, m_last.column), index(place.z, m_last.row)};
}

/// The separating axis test along the normals of the triangle's edges, seen from above.
bool TriangleGrid::Touches(const Triangle& triangle, Cell cell) const
{
    constexpr float halfSide = 0.501f;   // of a cell, with room for rounding
    const Vec3 centre = m_origin + Vec3{cell.column + 0.5f, 0, cell.row + 0.5f} / m_cellsPerMetre;
    for (int i = 0; i < 3; ++i)
    {
        // Both ends of an edge have the same projection on its normal, so `edge` and `tip` span
        // the whole triangle.
        const Vec3 normal = Cross(triangle.corners[(i + 1) % 3] - triangle.corners[i], Vec3::Up);
        const float edge = Dot(normal, triangle.corners[i] - centre);
        const float tip = Dot(normal, triangle.corners[(i + 2) % 3] - centre);
        // The normal's length scales both sides of the comparison, so it needn't be normalised. A
        // vertical edge gives zeros and never separates.
        const float reach = (std::abs(normal.x) + std::abs(normal.z)) * halfSide / m_cellsPerMetre;
        if (std::min(edge, tip) > reach || std::max(edge, tip) < -reach)
            return false;
    }
    return true;
}

void TriangleGrid::FillCells()
{
    std::vector<std::vector<Entry>> cells((m_last.column + 1) * (m_last.row + 1));
    size_t tested = 0;
    for (size_t index = 0; index < m_triangles.size(); ++index)
    {
        const Bounds bounds = BoundsOf(m_triangles[index].corners);
        // The range of cells already covers the separating axes along x and z, which Touches
        // leaves out.
        const Cell first = CellOf(bounds.Min), last = CellOf(bounds.Max);
        for (int row = first.row; row <= last.row; ++row)
            for (int column = first.column; column <= last.column; ++column, ++tested)
                if (Touches(m_triangles[index], {column, row}))
                    cells[row * (m_last.column + 1) + column].push_back({bounds, int(index)});
        // Gives up while m_entries is still empty, which marks the grid as unsuitable. 1000
        // triangles may test 16000 cells.
        if (tested > mostCellsPerTriangle * m_triangles.size())
            return;
    }
    for (const std::vector<Entry>& cell : cells)
    {
        m_cellStarts.push_back(int(m_entries.size()));
        m_entries.insert(m_entries.end(), cell.begin(), cell.end());
    }
    // One more start closes the last cell, so that cell i reaches from start i to start i + 1.
    m_cellStarts.push_back(int(m_entries.size()));
}

bool TriangleGrid::Visit(btTriangleCallback& callback, const btVector3& low, const btVector3& high) const
{
    if (m_entries.empty())
        return false;
    const Bounds box{FromBullet(low), FromBullet(high)};
    const Cell first = CellOf(box.Min), last = CellOf(box.Max);
    if ((last.column - first.column + 1) * (last.row - first.row + 1) > mostCellsPerQuery)
        return false;

    // Counting first makes the first query number 1, which differs from the initial lastQuery of
    // 0.
    ++m_queries;
    for (int row = first.row; row <= last.row; ++row)
    {
        const int* starts = &m_cellStarts[row * (m_last.column + 1)];
        // Cells of a row lie side by side in m_entries, so one span covers all the columns.
        for (const Entry& entry :
            std::span(m_entries.data() + starts[first.column], m_entries.data() + starts[last.column + 1]))
        {
            const Triangle& triangle = m_triangles[entry.triangle];
            if (!BoxesOverlap(entry.bounds, box) || std::exchange(triangle.lastQuery, m_queries) == m_queries)
                continue;
            const auto& [a, b, c] = triangle.corners;
            btVector3 corners[] = {ToBullet(a), ToBullet(b), ToBullet(c)};
            callback.processTriangle(corners, 0, entry.triangle);
        }
    }
    return true;
}
}
