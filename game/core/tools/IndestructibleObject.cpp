/*
 * Keeps the first such object alive across scenes; while the shared mark is set, later ones
 * destroy themselves.
 */
#include "game/core/tools/IndestructibleObject.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

ENGINE_CLASS(IndestructibleObject)

void IndestructibleObject::StepCreate()
{
    if (*m_exists)
        return Destroy(Here());
    m_exists = true;
    Here().StayAcrossScenes();
}
