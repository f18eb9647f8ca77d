/*
 * Creates spawned objects through whichever services are active at the moment of each call.
 */
#include "game/wiring/PrefabPool.h"

#include "engine/scene/inject/Services.h"

using namespace engine;

namespace KV
{
Ref<SceneObject> PrefabPool::Make(const std::string& path, Vec3 position, Rotation rotation)
{
    return Services::Active().Create(path, {.position = position, .turn = rotation});
}
}
