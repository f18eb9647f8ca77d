/*
 * Passes an agent's queries to the current map of its type; without a map, placing fails and paths
 * are empty.
 */
#include "engine/navigation/NavAgent.h"

#include "engine/navigation/NavMaps.h"

namespace engine
{
bool NavAgent::Place(Vec3 point)
{
    const NavMap* map = NavMaps::Current().Of(Type);
    std::optional<Vec3> place = map ? map->Nearest(point, 1, Areas) : std::nullopt;
    // A failed attempt keeps the old position.
    m_position = place.value_or(m_position);
    return bool(place);
}

std::vector<Vec3> NavAgent::PathTo(Vec3 goal) const
{
    const NavMap* map = NavMaps::Current().Of(Type);
    return map ? map->Path(m_position, goal, Areas) : std::vector<Vec3>();
}
}
