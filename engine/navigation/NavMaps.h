#pragma once

#include "engine/navigation/NavMap.h"

#include <string>

namespace engine
{
class Json;
class NavObstacle;

/// The navigation meshes of the active scene, and the obstacles that carve them.
class NavMaps
{
public:
    static NavMaps& Current();

    /// One mesh for each agent type of a scene file, from the scene's solid colliders on "Default" and "Terrain".
    void Build(const Json& json, const std::string& file);
    int Count() const { return int(m_maps.size()); }
    /// None for an unknown type.
    const NavMap* Of(int type) const { return type >= 0 && type < Count() ? m_maps[type].get() : nullptr; }
    /// Once a frame: cuts the obstacles out. Each mesh rebuilds one tile at most, so a change takes a few frames.
    void Update();

    void Add(NavObstacle& obstacle) { m_obstacles.push_back(&obstacle); }
    void Remove(NavObstacle& obstacle) { std::erase(m_obstacles, &obstacle); }

private:
    std::vector<std::shared_ptr<NavMap>> m_maps;   // indexed by agent type id
    std::vector<NavObstacle*> m_obstacles;
};
}
