/*
 * Builds the tester's player data at creation, then spawns the player object and vehicle when the
 * room is entered. StepCreate has to come first, because OnRoomEntered hands out the m_me it
 * makes. Both steps take the tester's identity from the profile.
 */
#include "game/devtools/substitutes/TDDPlayerListController.h"

#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/multiplayer/players/PlayerData.h"

using namespace engine;

namespace KV
{
// Files the controller under the ID it has now, so the ID must be set beforehand; a later change
// would leave the entry under the old key.
void TDDPlayerListController::AddPlayer(PlayerController& controller) { m_players.Set(controller.ID(), controller); }

// Built afresh at each call. A country code changed between StepCreate and room entry would reach
// the spawn values but not m_me.
PlayerIdentity TDDPlayerListController::TestersIdentity() const
{
    PlayerIdentity tester{.id = testerId,
        .name = "Sandbox",
        .level = 1,
        .innerId = m_profile->ID(),
        .country = m_profile->CountryCode(),
        .isMe = true};
    // A player without a clan gives an empty Ref, and the bonus is then skipped.
    if (const Ref<Clan> clan = m_profile->Clan())
        tester.TakeBonusOf(*clan);
    return tester;
}

void TDDPlayerListController::StepCreate()
{
    RtmSenderBase::StepCreate();
    m_me = New<PlayerData>(*m_mainData, *m_battleController, TestersIdentity());
}

void TDDPlayerListController::OnRoomEntered()
{
    constexpr int unitId = 1, spawnPoint = 1;
    constexpr int viewId = 1100;   // belongs to the room's first player
    // Entering a room again would otherwise spawn a second player and vehicle.
    if (m_myPlayerController)
        return;
    m_mainData->PlayerListInfo().SetMyPlayer(m_me);
    m_myPlayerController = m_rooms->Spawn("Dustline/PlayerPrefab", {}, {}, Owner::Me, TestersIdentity().ToSpawnValues())
                               ->Get<PlayerController>();
    m_myPlayerController->SetPlayerData(m_me);

    // The data is filled in before CreateVehicle receives it. It carries viewId, 1100, as its
    // player ID, while testerId, 1001, is passed separately; the two must not be swapped.
    const Ref<TankData> vehicle = New<TankData>();
    vehicle->unitId = unitId;
    vehicle->SetUnitBattle(m_mainData->GetUnitBattle(unitId));
    vehicle->SetPlayerID(viewId);
    m_gameManager->CreateVehicle(*m_myPlayerController, vehicle, testerId, spawnPoint);
    // The vehicle was created at spawn point 1, but the controller itself is left holding -1.
    m_myPlayerController->SetSpawnPoint(-1);
}
}
