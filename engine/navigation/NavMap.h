#pragma once

#include "engine/navigation/NavBuilder.h"

#include <optional>

class dtNavMesh;
class dtNavMeshQuery;

namespace engine
{
/// The navigation mesh of one agent type, queried through Detour.
class NavMap
{
public:
    NavMap(const AgentType& agent, const std::vector<Vec3>& corners);
    ~NavMap();

    /// Builds all tiles anew, without holes.
    void Reset();

    const AgentType& Agent() const { return m_agent; }
    /// Marks the tiles in which holes have come or gone as stale.
    void SetHoles(const std::vector<NavHole>& holes);
    /// Rebuilds the tile that has been stale for longest. Returns false when none is stale.
    bool RebuildStaleTile();

    std::optional<Vec3> Nearest(Vec3 point, float radius, int areas) const;
    bool Blocked(Vec3 from, Vec3 to, int areas, Vec3& stop) const;
    std::vector<Vec3> Path(Vec3 from, Vec3 to, int areas) const;

private:
    struct Place
    {
        unsigned polygon = 0;   // none
        Vec3 point;
    };
    Place Find(Vec3 point, float radius, int areas) const;
    void BuildTile(int x, int z);

    AgentType m_agent;
    NavBuilder m_builder;
    std::vector<NavHole> m_holes;
    std::vector<std::pair<int, int>> m_staleTiles;   // x and z
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> m_mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> m_query;
};
}
