/*
 * Declares the sandbox's IGameManager, which works through injected services for the rooms, match
 * making, the profile and the main data. Its only state of its own is the flag for the battle
 * options. Connect and Announce are routines, so their work goes on after the calls that start
 * them have returned.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/IGameManager.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IMainData;
class IMatchMaker;
class IProfile;
class IUnitBehaviour;

/// Connects the sandbox, asks for its room, and builds every vehicle on this client, without a creation event.
class TDDGameManager final : public Substitute<IGameManager>
{
public:
    // A constant: callers get a negative time even inside a room.
    double TimeInRoom() const override { return -1; }
    bool BattleOptionsReceived() const override { return m_battleOptionsReceived; }
    // The flag changes only through this setter; connecting and building don't touch it.
    void SetBattleOptionsReceived(bool value) override { m_battleOptionsReceived = value; }
    void ConnectToPhoton() override;
    void SetMainVehicle(IUnitBattle& vehicle) override;
    void CreateVehicle(PlayerController& player, engine::Ref<TankData> vehicleData, int id, int spawnPoint) override;
    // CreateVehicle calls the builder directly and doesn't pass through here.
    void RaiseVehicleCreation(const VehicleCreation& creation) override { NotImplemented(); }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;

private:
    engine::Routine Connect();
    engine::Routine Announce(engine::Ref<IUnitBehaviour> vehicle);

    bool m_battleOptionsReceived = false;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IProfile> m_profile;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
