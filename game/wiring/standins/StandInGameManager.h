/*
 * Runs no battle: connecting and creating vehicles have no effect, and the time in the room stays
 * 0.
 */
#pragma once

#include "game/interfaces/battle/IGameManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInGameManager final : public StandIn<IGameManager>
{
public:
    double TimeInRoom() const override { return {}; }
    /* Stays false after SetBattleOptionsReceived(true), so code that waits for it will not go on. */
    bool BattleOptionsReceived() const override { return {}; }
    void SetBattleOptionsReceived(bool value) override {}
    void ConnectToPhoton() override {}
    void SetMainVehicle(IUnitBattle& vehicle) override {}
    void CreateVehicle(PlayerController& player, engine::Ref<TankData> vehicleData, int id, int spawnPoint) override {}
    void RaiseVehicleCreation(const VehicleCreation& creation) override {}
};
}
