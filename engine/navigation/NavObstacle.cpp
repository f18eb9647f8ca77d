/*
 * Registers a live obstacle with NavMaps, which asks it for its hole.
 */
#include "engine/navigation/NavObstacle.h"

#include "engine/base/objects/Creatable.h"
#include "engine/navigation/NavMaps.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(NavObstacle)

void NavObstacle::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("center", Centre)("size", Size)("carve", Carve);
}

// NavMaps keeps a plain pointer, so each activation needs its deactivation.
void NavObstacle::StepActivate() { NavMaps::Current().Add(*this); }
void NavObstacle::StepDeactivate() { NavMaps::Current().Remove(*this); }

NavHole NavObstacle::Hole() const
{
    // A size of 1 at a scale of 4 gives a half size of 2.
    return {Here().ToWorld(Centre), Size * Here().WorldScale() / 2, Here().Right(), Here().Forward()};
}
}
