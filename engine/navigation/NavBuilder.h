#pragma once

#include "engine/base/maths/Math.h"
#include "engine/navigation/AgentType.h"

#include <memory>
#include <span>
#include <vector>

struct rcCompactHeightfield;
struct rcPolyMesh;
struct rcPolyMeshDetail;

namespace engine
{
/// A box that is cut out of the mesh.
struct NavHole
{
    Vec3 centre;
    Vec3 half;   // of its size
    Vec3 right, forward;   // its axes

    /// A bounding box that holds it at any rotation.
    Bounds Around() const { return Bounds::Around(centre, Vec3::One * (2 * Length(half))); }
    bool operator==(const NavHole&) const = default;
};

/// Makes the tiles of a navigation mesh out of triangles, with Recast.
class NavBuilder
{
public:
    /// Three corners for each triangle, clockwise seen from outside.
    NavBuilder(const AgentType& agent, const std::vector<Vec3>& corners);
    ~NavBuilder();

    struct Tile
    {
        unsigned char* data = nullptr;   // owned and freed by Detour; null for a tile without walkable area
        int size = 0;
    };
    Tile Build(int x, int z, std::span<const NavHole> holes) const;

    Vec3 Origin() const { return m_bounds.Min; }
    float TileSize() const;
    int CountX() const;
    int CountZ() const;
    /// The bounds of a tile including its border.
    Bounds BoundsOf(int x, int z) const;

private:
    using Field = std::unique_ptr<rcCompactHeightfield, void (*)(rcCompactHeightfield*)>;
    int Border() const;   // the width of a tile's border, in cells
    int TileAt(float distance, int side, int count) const;
    Field FindFloor(const Bounds& bounds, const std::vector<Vec3>& corners) const;
    void CutOut(std::span<const NavHole> holes, rcCompactHeightfield& floor) const;
    Tile Pack(int x, int z, const rcPolyMesh& mesh, const rcPolyMeshDetail& detail) const;

    AgentType m_agent;
    Bounds m_bounds;
    float m_cell;   // voxel size
    float m_height;   // and its height
    std::vector<Field> m_floors;   // where the agent can stand, tile by tile
};
}
