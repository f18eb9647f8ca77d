/*
 * Builds navigation mesh tiles from a triangle soup with Recast and packs them for Detour. The
 * constructor does the slow part once: it sorts triangles into tiles and keeps an eroded floor for
 * each. Build then cuts the current holes out of one stored floor, traces its outline into
 * polygons and puts the floor back, so a tile can be rebuilt without its triangles. Build changes
 * the stored floor and a shared allocator although it is const, so calls mustn't overlap.
 */
#include "engine/navigation/NavBuilder.h"

#include <DetourNavMeshBuilder.h>
#include <Recast.h>
#include <RecastAlloc.h>
#include <memory_resource>

namespace engine
{
namespace
{
constexpr int tileCells = 32;
constexpr float mostTiles = 1024;   // Detour takes no more
constexpr int polygonCorners = 6;

// Ties a Recast object to its free function, so it is also released when a Check throws.
template<auto make, auto free> auto Allocate()
{
    return std::unique_ptr<std::remove_pointer_t<decltype(make())>, decltype(free)>(make(), free);
}

/// While it exists, Recast allocates from one reused buffer. Tiles are rebuilt in mid-game, where a large request to
/// the heap can take a millisecond, since it first tidies up everything that a destroyed object has freed.
class ScratchMemory
{
public:
    explicit ScratchMemory(rcCompactHeightfield& floor) : m_floor(floor)
    {
        // Freeing does nothing, as the buffer is emptied as a whole at the end. The allocator is
        // global to Recast, so just one ScratchMemory may exist at a time, and what it serves must
        // be gone before it.
        rcAllocSetCustom([](size_t size, rcAllocHint) { return m_memory.allocate(size); }, [](void*) {});
    }
    ~ScratchMemory()
    {
        // The floor outlives the buffer, and would otherwise pass this pointer to the normal free
        // later.
        m_floor.dist = nullptr;   // the distance field lies in the buffer
        rcAllocSetCustom(nullptr, nullptr);
        m_memory.release();
    }

private:
    static inline std::array<std::byte, 1 << 20> m_buffer;
    static inline std::pmr::monotonic_buffer_resource m_memory{m_buffer.data(), m_buffer.size()};
    rcCompactHeightfield& m_floor;
};

void Check(bool hasWorked)
{
    if (!hasWorked)
        throw std::runtime_error("Recast failed");
}
}

// Corners come in threes, one triangle after another. The cell follows from the radius: 0.5 m
// gives cells of 0.125 m, height steps of 0.0625 m and tiles of 4 m.
NavBuilder::NavBuilder(const AgentType& agent, const std::vector<Vec3>& corners)
    : m_agent(agent),
      m_cell(std::max(agent.Radius, 0.2f) / 4),
      m_height(m_cell / 2)
{
    if (corners.empty())
        return;
    m_bounds = {corners[0], corners[0]};
    for (Vec3 corner : corners)
        m_bounds = m_bounds.With(corner);
    const Vec3 tiles = m_bounds.Size() / TileSize();
    if (!(std::ceil(tiles.x) * std::ceil(tiles.z) <= mostTiles))   // also when a side is no number
        throw std::runtime_error("the map is too large for a navigation mesh");

    std::vector<std::vector<Vec3>> cornersOf(CountX() * CountZ());
    for (size_t i = 0; i < corners.size(); i += 3)
    {
        const Vec3* triangle = &corners[i];
        auto [minX, maxX] = std::minmax({triangle[0].x, triangle[1].x, triangle[2].x});
        auto [minZ, maxZ] = std::minmax({triangle[0].z, triangle[1].z, triangle[2].z});
        // A triangle goes to each tile whose widened square its box touches. With tiles of 4 m and
        // a border of 0.875 m, a point at 4.5 m belongs to tile 0 and tile 1.
        for (int z = TileAt(minZ - m_bounds.Min.z, -1, CountZ()); z <= TileAt(maxZ - m_bounds.Min.z, 1, CountZ()); ++z)
            for (int x = TileAt(minX - m_bounds.Min.x, -1, CountX()); x <= TileAt(maxX - m_bounds.Min.x, 1, CountX());
                 ++x)
                cornersOf[z * CountX() + x].insert(cornersOf[z * CountX() + x].end(), triangle, triangle + 3);
    }
    for (int z = 0; z < CountZ(); ++z)
        for (int x = 0; x < CountX(); ++x)
            m_floors.push_back(FindFloor(BoundsOf(x, z), cornersOf[z * CountX() + x]));
}

/// Returns the index of the tile at a distance from the map's edge, allowing for the tiles' border.
int NavBuilder::TileAt(float distance, int side, int count) const
{
    return Limit(int(std::floor((distance + side * Border() * m_cell) / TileSize())), 0, count - 1);
}

NavBuilder::~NavBuilder() = default;

float NavBuilder::TileSize() const { return tileCells * m_cell; }
int NavBuilder::CountX() const { return int(std::ceil(m_bounds.Size().x / TileSize())); }
int NavBuilder::CountZ() const { return int(std::ceil(m_bounds.Size().z / TileSize())); }
// The agent's radius in cells and a few more, so that erosion and regions near a tile's edge see
// the neighbouring ground. A radius of 0.5 m gives 4 + 3 = 7 cells.
int NavBuilder::Border() const { return int(std::ceil(m_agent.Radius / m_cell)) + 3; }

Bounds NavBuilder::BoundsOf(int x, int z) const
{
    float border = Border() * m_cell;
    Vec3 low = m_bounds.Min + Vec3{x * TileSize() - border, 0, z * TileSize() - border};
    float width = TileSize() + 2 * border;
    return {low, {low.x + width, m_bounds.Max.y, low.z + width}};
}

NavBuilder::Field NavBuilder::FindFloor(const Bounds& bounds, const std::vector<Vec3>& corners) const
{
    // Recast wants indexed triangles; these share no corners, so the indices just count up.
    std::vector<int> indices(corners.size());
    std::iota(indices.begin(), indices.end(), 0);
    int triangles = int(corners.size() / 3);
    // Starts as 0, Recast's unwalkable area. Marking only changes the triangles that are flat
    // enough.
    std::vector<unsigned char> areas(triangles);

    rcContext context(false);
    int width = tileCells + 2 * Border();
    // Climb is rounded down and headroom up, so the grid doesn't grant more than the agent can do:
    // a step of 0.4 m in units of 0.0625 m is 6.4 and becomes 6.
    int climb = int(m_agent.Step / m_height);
    int headroom = int(std::ceil(m_agent.Height / m_height));
    auto solid = Allocate<rcAllocHeightfield, rcFreeHeightField>();
    Check(rcCreateHeightfield(&context, *solid, width, width, &bounds.Min.x, &bounds.Max.x, m_cell, m_height));
    if (triangles > 0)
    {
        rcMarkWalkableTriangles(
            &context, m_agent.Slope, &corners[0].x, int(corners.size()), indices.data(), triangles, areas.data());
        Check(rcRasterizeTriangles(
            &context, &corners[0].x, int(corners.size()), indices.data(), areas.data(), triangles, *solid, climb));
    }
    // The order matters: low obstacles become walkable first, then ledges and places without
    // headroom are taken away.
    rcFilterLowHangingWalkableObstacles(&context, climb, *solid);
    rcFilterLedgeSpans(&context, headroom, climb, *solid);
    rcFilterWalkableLowHeightSpans(&context, headroom, *solid);

    Field floor(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
    Check(rcBuildCompactHeightfield(&context, headroom, climb, *solid, *floor));
    // Keeps the floor's edge a radius away from walls, so that the agent can be treated as a
    // point.
    Check(rcErodeWalkableArea(&context, int(std::ceil(m_agent.Radius / m_cell)), *floor));
    return floor;
}

void NavBuilder::CutOut(std::span<const NavHole> holes, rcCompactHeightfield& floor) const
{
    rcContext context(false);
    for (const NavHole& hole : holes)
    {
        // The floor was eroded before any hole was cut, so holes need a margin of their own. The
        // directions have to be unit vectors: a half width of 1 m and a radius of 0.5 m then reach
        // 1.5 m to each side.
        Vec3 right = hole.right * (hole.half.x + m_agent.Radius);   // inflated by the agent's radius
        Vec3 forward = hole.forward * (hole.half.z + m_agent.Radius);
        Vec3 corners[] = {hole.centre - right - forward, hole.centre - right + forward, hole.centre + right + forward,
            hole.centre + right - forward};
        float low = hole.centre.y - hole.half.y - m_agent.Step;   // it may stand on a bump
        rcMarkConvexPolyArea(&context, &corners[0].x, 4, low, hole.centre.y + hole.half.y, RC_NULL_AREA, floor);
    }
}

NavBuilder::Tile NavBuilder::Build(int x, int z, std::span<const NavHole> holes) const
{
    constexpr int leastRegion = 8, mergedRegion = 400;   // in cells, as the next two
    constexpr float largestError = 1.3f;   // of the outline
    constexpr int longestEdge = 30;
    rcCompactHeightfield& floor = *m_floors[z * CountX() + x];
    ScratchMemory scratch(floor);
    rcContext context(false);
    // Cutting holes overwrites the areas, so they are saved for the next Build, which may have
    // other holes.
    const std::vector<unsigned char> wholeFloor(floor.areas, floor.areas + floor.spanCount);
    CutOut(holes, floor);
    Check(rcBuildDistanceField(&context, floor));
    Check(rcBuildRegions(&context, floor, Border(), leastRegion, mergedRegion));
    auto contours = Allocate<rcAllocContourSet, rcFreeContourSet>();
    Check(rcBuildContours(&context, floor, largestError, longestEdge, *contours));
    // The regions and contours already hold the result, so the floor can be restored here, ahead
    // of the early returns for an empty tile.
    std::ranges::copy(wholeFloor, floor.areas);
    if (contours->nconts == 0)
        return {};

    auto mesh = Allocate<rcAllocPolyMesh, rcFreePolyMesh>();
    auto detail = Allocate<rcAllocPolyMeshDetail, rcFreePolyMeshDetail>();
    Check(rcBuildPolyMesh(&context, *contours, polygonCorners, *mesh));
    Check(rcBuildPolyMeshDetail(&context, *mesh, floor, 6 * m_cell, m_height, *detail));
    if (mesh->npolys == 0)
        return {};
    std::fill_n(mesh->areas, mesh->npolys, 0);
    // Matches the default of NavAgent's Areas.
    std::fill_n(mesh->flags, mesh->npolys, 1);   // a bit for each area
    return Pack(x, z, *mesh, *detail);
}

NavBuilder::Tile NavBuilder::Pack(int x, int z, const rcPolyMesh& mesh, const rcPolyMeshDetail& detail) const
{
    // Only points into the two meshes. Detour copies them into a block from its own allocator,
    // which is why the tile survives the scratch buffer.
    dtNavMeshCreateParams parts{};
    parts.verts = mesh.verts;
    parts.vertCount = mesh.nverts;
    parts.polys = mesh.polys;
    parts.polyAreas = mesh.areas;
    parts.polyFlags = mesh.flags;
    parts.polyCount = mesh.npolys;
    parts.nvp = mesh.nvp;
    parts.detailMeshes = detail.meshes;
    parts.detailVerts = detail.verts;
    parts.detailVertsCount = detail.nverts;
    parts.detailTris = detail.tris;
    parts.detailTriCount = detail.ntris;
    parts.walkableHeight = m_agent.Height;
    parts.walkableRadius = m_agent.Radius;
    parts.walkableClimb = m_agent.Step;
    parts.tileX = x;
    // Detour's second tile axis is the map's z.
    parts.tileY = z;
    // Recast has already taken the border off these bounds, so neighbouring tiles meet edge to
    // edge.
    std::copy_n(mesh.bmin, 3, parts.bmin);
    std::copy_n(mesh.bmax, 3, parts.bmax);
    parts.cs = m_cell;
    parts.ch = m_height;
    parts.buildBvTree = true;
    Tile tile;
    Check(dtCreateNavMeshData(&parts, &tile.data, &tile.size));
    return tile;
}
}
