/*
 * Answers a request for a random point with the fixed index 0, and logs an error line whenever
 * that happens.
 */
#include "game/devtools/sandbox/TDDSpawnPoints.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDSpawnPoints)

Ref<SceneObject> TDDSpawnPoints::GetRandomPoint(int teamId, int playerId)
{
    Log::Error("SPAWN IN ZERO");
    return GetPoint(teamId, playerId, 0);
}
}
