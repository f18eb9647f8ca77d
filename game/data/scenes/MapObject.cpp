#include "game/data/scenes/MapObject.h"

#include "engine/base/Creatable.h"

namespace KV
{
ENGINE_CLASS(MapObjectInstantiator)
}
