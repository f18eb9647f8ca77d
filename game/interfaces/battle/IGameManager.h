#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUnitBattle;
class PlayerController;
class TankData;
struct VehicleCreation;

/// Takes the player into a battle: connects, joins or creates a room, and creates every vehicle.
class IGameManager : public virtual ISender, public virtual ISubscriber
{
public:
    virtual double TimeInRoom() const = 0;   // network time of the join, -1 before
    virtual bool BattleOptionsReceived() const = 0;   // the game server accepted the battle's start
    virtual void SetBattleOptionsReceived(bool value) = 0;
    virtual void ConnectToPhoton() = 0;
    virtual void SetMainVehicle(IUnitBattle& vehicle) = 0;
    virtual void CreateVehicle(PlayerController& player, engine::Ref<TankData> vehicleData, int id, int spawnPoint) = 0;
    /// Has every client of the room build the vehicle. A bot's creation is kept for late joiners as long as the room.
    virtual void RaiseVehicleCreation(const VehicleCreation& creation) = 0;
};
}
