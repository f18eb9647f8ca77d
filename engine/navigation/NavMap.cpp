/*
 * Keeps one tiled Detour mesh and answers nearest point, ray and path queries on it. Reset makes
 * the mesh and builds each tile in turn. After that SetHoles only compares hole lists and queues
 * the tiles they touch, and each call of RebuildStaleTile replaces one of these, so until the
 * queue is empty queries still see old tiles. The queries start in Find, which snaps a point to a
 * polygon, and Path also uses Blocked to drop needless corners.
 */
#include "engine/navigation/NavMap.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

namespace engine
{
namespace
{
constexpr int longestPath = 512;   // polygons, and corners
// When a search runs out of nodes, Detour returns the way to the best node found so far.
constexpr int searchNodes = 4096;

// A polygon passes when its flags share a bit with the mask: 5 admits flags 1 and 4, but not 2.
// Detour's flags have 16 bits, so higher bits of the mask are dropped.
dtQueryFilter FilterOf(int areas)
{
    dtQueryFilter filter;
    filter.setIncludeFlags(static_cast<unsigned short>(areas));
    return filter;
}
}

NavMap::NavMap(const AgentType& agent, const std::vector<Vec3>& corners)
    : m_agent(agent),
      m_builder(agent, corners),
      m_mesh(nullptr, dtFreeNavMesh),
      m_query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery)
{
    Reset();
}

/// The order in which tiles were added decides between equally good paths. So a mesh whose holes were merely closed
/// again would not give the paths of a new one.
void NavMap::Reset()
{
    // Tile index, polygon index and a salt of at least 10 bits share a reference. In Detour's
    // default 32 bits, 12 for polygons leave 10 for tiles, which is 1024 tiles; with more, init
    // fails.
    constexpr int polygonBits = 12;
    // BuildTile reads the holes, so they must go before the loop below.
    m_holes.clear();
    m_staleTiles.clear();
    m_mesh.reset(dtAllocNavMesh());
    dtNavMeshParams parts{};
    Vec3 origin = m_builder.Origin();
    std::copy_n(&origin.x, 3, parts.orig);
    parts.tileWidth = parts.tileHeight = m_builder.TileSize();
    parts.maxTiles = std::max(1, m_builder.CountX() * m_builder.CountZ());
    parts.maxPolys = 1 << polygonBits;
    // The query keeps a plain pointer to the mesh, so it has to be bound again whenever the mesh
    // is replaced.
    if (dtStatusFailed(m_mesh->init(&parts)) || dtStatusFailed(m_query->init(m_mesh.get(), searchNodes)))
        throw std::runtime_error("the map is too large for a navigation mesh");
    for (int z = 0; z < m_builder.CountZ(); ++z)
        for (int x = 0; x < m_builder.CountX(); ++x)
            BuildTile(x, z);
}

NavMap::~NavMap() = default;

void NavMap::BuildTile(int x, int z)
{
    std::vector<NavHole> holes;
    Bounds bounds = m_builder.BoundsOf(x, z);
    // The bounds include the border, so a hole beside the tile counts as well.
    std::ranges::copy_if(
        m_holes, std::back_inserter(holes), [&](const NavHole& hole) { return hole.Around().Touches(bounds); });
    NavBuilder::Tile tile = m_builder.Build(x, z, holes);
    // Detour refuses a second tile at the same place, so the old one goes first. It also goes when
    // the new one has no walkable area.
    m_mesh->removeTile(m_mesh->getTileRefAt(x, z, 0), nullptr, nullptr);
    // With this flag the mesh owns the data and frees it along with the tile.
    if (tile.data)
        m_mesh->addTile(tile.data, tile.size, DT_TILE_FREE_DATA, 0, nullptr);
}

void NavMap::SetHoles(const std::vector<NavHole>& holes)
{
    if (holes == m_holes)
        return;
    // From here on BuildTile sees the new holes, even for tiles that were queued earlier.
    std::vector<NavHole> before = std::exchange(m_holes, holes);
    auto changedIn = [&](const Bounds& bounds, const std::vector<NavHole>& some, const std::vector<NavHole>& others) {
        return std::ranges::any_of(some, [&](const NavHole& hole) {
            return hole.Around().Touches(bounds) && std::ranges::find(others, hole) == others.end();
        });
    };
    // A moved hole is missing from one list at its old place and from the other at its new place,
    // so the tiles at both become stale. A tile that is already queued keeps its turn.
    for (int z = 0; z < m_builder.CountZ(); ++z)
        for (int x = 0; x < m_builder.CountX(); ++x)
            if (Bounds bounds = m_builder.BoundsOf(x, z);
                (changedIn(bounds, holes, before) || changedIn(bounds, before, holes)) &&
                std::ranges::count(m_staleTiles, std::pair(x, z)) == 0)
                m_staleTiles.emplace_back(x, z);
}

bool NavMap::RebuildStaleTile()
{
    if (m_staleTiles.empty())
        return false;
    BuildTile(m_staleTiles.front().first, m_staleTiles.front().second);
    m_staleTiles.erase(m_staleTiles.begin());
    return true;
}

/// Looks close by first: most points lie on the mesh, and every polygon within reach costs.
NavMap::Place NavMap::Find(Vec3 point, float radius, int areas) const
{
    constexpr float close = 1;
    // The inner call has a radius of 1 and so doesn't recurse again. Its result counts only if it
    // is less than 0.5 away; otherwise the full radius is searched.
    if (radius > close)
        if (Place place = Find(point, close, areas); place.polygon && Distance(place.point, point) < close / 2)
            return place;

    dtQueryFilter filter = FilterOf(areas);
    Vec3 reach{radius, radius, radius};
    dtPolyRef polygon = 0;
    Vec3 found;
    m_query->findNearestPoly(&point.x, &reach.x, &filter, &polygon, &found.x);
    // Detour searches a box, whose corners lie farther away than the radius, so the distance is
    // checked again.
    return polygon && Distance(found, point) <= radius ? Place{polygon, found} : Place();
}

std::optional<Vec3> NavMap::Nearest(Vec3 point, float radius, int areas) const
{
    Place place = Find(point, radius, areas);
    return place.polygon ? std::optional(place.point) : std::nullopt;
}

bool NavMap::Blocked(Vec3 from, Vec3 to, int areas, Vec3& stop) const
{
    // A start outside the mesh counts as blocked on the spot.
    stop = from;
    Place start = Find(from, 1, areas);
    if (!start.polygon)
        return true;
    dtQueryFilter filter = FilterOf(areas);
    dtPolyRef passed[longestPath];
    dtRaycastHit hit{};
    hit.path = passed;
    hit.maxPath = longestPath;
    m_query->raycast(start.polygon, &start.point.x, &to.x, &filter, 0, &hit);
    // Detour sets t to the fraction of the way at the wall, or to a huge value if the ray arrives.
    // With t = 0.25, a ray from x = 0 to x = 8 stops at 2.
    bool isBlocked = hit.t < 1;
    stop = isBlocked ? start.point + (to - start.point) * hit.t : to;
    // The ray ignores heights, so the height comes from the last polygon it crossed.
    if (hit.pathCount > 0)
        m_query->getPolyHeight(passed[hit.pathCount - 1], &stop.x, &stop.y);
    return isBlocked;
}

std::vector<Vec3> NavMap::Path(Vec3 from, Vec3 to, int areas) const
{
    constexpr float reach = 10;   // how far a goal outside the mesh is snapped to it
    Place start = Find(from, 1, areas);
    Place end = Find(to, reach, areas);
    if (!start.polygon || !end.polygon)
        return {};
    dtQueryFilter filter = FilterOf(areas);
    dtPolyRef polygons[longestPath];
    int count = 0;
    m_query->findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &filter, polygons, &count, longestPath);
    if (count == 0)
        return {};
    // A path cut off at longestPath polygons also ends here.
    if (polygons[count - 1] != end.polygon)   // the goal is unreachable; this is the nearest reachable polygon
        m_query->closestPointOnPoly(polygons[count - 1], &to.x, &end.point.x, nullptr);
    // Three polygons share two edges; with both ends that makes four corners.
    std::vector<Vec3> corners(count + 1);   // the ends, and one corner for each edge between polygons at most
    m_query->findStraightPath(
        &start.point.x, &end.point.x, polygons, count, &corners[0].x, nullptr, nullptr, &count, int(corners.size()));
    corners.resize(count);
    // The polygons are chosen by the middles of their edges, which can leave corners in open ground.
    Vec3 stop;
    // After an erasure i stays, so the same corner is tested against the next one: if A sees C in
    // A, B, C, D, then B goes and A is tried with D. Both ends remain.
    for (size_t i = 1; i + 1 < corners.size();)
        if (Blocked(corners[i - 1], corners[i + 1], areas, stop))
            ++i;
        else
            corners.erase(corners.begin() + i);
    return corners;
}
}
