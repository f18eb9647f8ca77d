/*
 * Registers the component so that the engine can create it.
 */
#include "game/data/scenes/MapObject.h"

#include "engine/base/objects/Creatable.h"

namespace KV
{
ENGINE_CLASS(MapObjectInstantiator)
}
