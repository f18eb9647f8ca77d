/*
 * Gets the sandbox into a room and builds its vehicles locally. StepStart runs Connect, which
 * packs the bundles, loads their manifest and then connects; a LoadMapComplete message runs it
 * again. ConnectToPhoton asks the match maker for the room. CreateVehicle passes a spawn point's
 * pose and the vehicle data to a VehicleBuilder, and for the tester's vehicle Announce follows.
 */
#include "game/devtools/sandbox/TDDGameManager.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/bundles/AssetBundleLoadOperation.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Sprite.h"
#include "game/battle/flow/GameManager.h"
#include "game/battle/flow/VehicleBuilder.h"
#include "game/core/bus/Message.h"
#include "game/devtools/substitutes/TDDPlayerListController.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
void TDDGameManager::StepStart() { RunRoutine(Connect()); }

void TDDGameManager::Reaction(Message message, Params&)
{
    if (message == Message::LoadMapComplete)
        StepStart();
}

/// No server offers the bundles, so it packs them for itself first.
Routine TDDGameManager::Connect()
{
    constexpr const char* protocolVersion = "sandbox";
    const std::filesystem::path bundles = App::DataFolder() / "packed";
    // The packed files go into a subfolder for the platform, while the manager below is given the
    // folder above it. Packing must be over before Initialize asks for the manifest.
    PackBundles(App::ContentFolder() / "bundles", bundles / bundlePlatform);
    AssetBundleManager::SetSourceAssetBundleAbsolteDirectory(bundles);
    Ref<AssetBundleLoadOperation> manifest = AssetBundleManager::Initialize();
    co_await Until(*manifest);
    // Only an exception thrown by the Connect call itself is caught and logged; a connection that
    // fails later doesn't come through here.
    try
    {
        m_rooms->Connect(protocolVersion);
    }
    catch (const std::exception&)
    {
        Log::Error("Photon connection failed!", this);
    }
}

void TDDGameManager::ConnectToPhoton()
{
    constexpr int group = 1;
    // The local member is described from the profile before the room is requested, so the
    // description is already there when the room is made.
    GameManager::Describe(m_rooms->Me(), *m_profile);
    m_matchMaker->CreateRoom(int(MapId::scnb_tutor), group);
}

void TDDGameManager::SetMainVehicle(IUnitBattle& vehicle)
{
    // Receivers take these values by position: name, unit, picture, team, class, id.
    Event(Message::UnitBattleGot,
        {m_rooms->Me().name, &vehicle, vehicle.Picture(), m_mainData->PlayerListInfo().MyTeam(), vehicle.UnitClass(),
            vehicle.ID()});
}

void TDDGameManager::CreateVehicle(PlayerController& player, Ref<TankData> vehicleData, int id, int spawnPoint)
{
    const Ref<SceneObject> point =
        Services::Active().Get<ISpawnPoints>()->GetPoint(player.Team(), player.ID(), spawnPoint);
    const bool isTester = id == TDDPlayerListController::testerId;
    // The view id comes from the vehicle data, not from the id parameter, so the caller must have
    // called SetPlayerID, as SpawnAllPresets does.
    const VehicleCreation creation{.viewId = vehicleData->PlayerID(),
        .position = point->Position(),
        .rotation = point->Turn(),
        .isPlayer = isTester,
        .data = vehicleData};
    // Each vehicle gets the same bundle, whatever its data says; only the unit's name varies, as
    // in "Bot_1_X_0 (bot)" for a unit X.
    const VehicleBuilder::Look look{
        .name = Format("Bot_{0}_{1}_{2} (bot)", 1, vehicleData->UnitBattle()->Name(), 0), .bundle = "units/01_bmp-1"};
    // The callback holds a counted reference to this manager, which keeps it alive until the build
    // is over, and a copy of isTester.
    Services::Active()
        .Make<VehicleBuilder>(creation, m_rooms->Me().actor)
        ->Build(look, [=, self = Ref(*this)](IUnitBehaviour& vehicle) {
            if (isTester)
                self->RunRoutine(self->Announce(vehicle));
        });
}

// The reference is taken by value because the routine is suspended: the vehicle from the callback
// has to stay valid until it resumes.
Routine TDDGameManager::Announce(Ref<IUnitBehaviour> vehicle)
{
    co_await AfterDrawing();
    // The vehicle may have been destroyed during the wait, and then nobody is told of it.
    if (vehicle && !vehicle->IsDestroyed())
        Event(Message::UnitBattleCreated, {vehicle});
}
}
