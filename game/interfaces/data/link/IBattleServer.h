#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Room;
class Routine;
}

namespace KV
{
class BotNames;
class MapOptions;
class Settings;
class VehicleUpgrades;

/// Reports a battle to the game server when it starts and when it ends.
class IBattleServer : public virtual ISender, public virtual ISubscriber
{
public:
    virtual int BattleID() const = 0;   // -1 until the server has registered the battle
    virtual void SetBattleID(int id) = 0;
    virtual std::string RoomName() const = 0;
    virtual engine::Ref<KV::MapOptions> MapOptions() const = 0;
    virtual engine::Ref<KV::BotNames> BotNames() const = 0;

    virtual void StartBattle(engine::Ref<engine::Room> room, engine::Ref<VehicleUpgrades> vehicleUpgrades,
        engine::Ref<Settings> vehicleParameters, bool isCreateRoom, bool roomWasFulled,
        std::function<void(bool)> result) = 0;
    /// Returns the routine that reports the battle's end, for the caller to run. It first waits for battle events in
    /// flight.
    virtual engine::Routine EndBattle(std::string disconnectCause, std::function<void(bool)> finished = {}) = 0;
};
}
