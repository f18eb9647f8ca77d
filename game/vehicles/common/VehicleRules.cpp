/*
 * Decides hostility in order: vehicles of one owner are never enemies, a team battle then compares
 * teams, and otherwise all who aren't friends in the player list are enemies.
 */
#include "game/vehicles/common/VehicleRules.h"

#include "engine/scene/inject/Services.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
bool AreEnemies(const IUnitBehaviour& one, const IUnitBehaviour& other)
{
    if (one.OwnerID() == other.OwnerID())
        return false;
    if (GameData::IsTeamMode())
        return one.Team() != other.Team();
    return !Services::Active().Get<IPlayerListController>()->AreFriends(one.OwnerID(), other.OwnerID());
}
}
