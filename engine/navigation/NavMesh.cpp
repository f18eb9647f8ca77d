/*
 * Forwards the queries to the map of agent type 0 and supplies a fallback where no such map
 * exists.
 */
#include "engine/navigation/NavMesh.h"

#include "engine/navigation/NavMaps.h"

namespace engine::NavMesh
{
std::optional<Vec3> Nearest(Vec3 point, float radius, int areas)
{
    const NavMap* map = NavMaps::Current().Of(0);
    return map ? map->Nearest(point, radius, areas) : std::nullopt;
}

bool Blocked(Vec3 from, Vec3 to, int areas, Vec3* stop)
{
    // Without a map the way counts as blocked, and stop receives from.
    const NavMap* map = NavMaps::Current().Of(0);
    Vec3 end = from;
    bool isBlocked = !map || map->Blocked(from, to, areas, end);
    if (stop)
        *stop = end;
    return isBlocked;
}

int AgentTypeCount() { return NavMaps::Current().Count(); }

// An index out of range gives a default AgentType.
AgentType AgentTypeAt(int index)
{
    const NavMap* map = NavMaps::Current().Of(index);
    return map ? map->Agent() : AgentType();
}
}
