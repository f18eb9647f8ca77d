#pragma once

#include "engine/base/objects/Injected.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class Consumables;
class IBattleController;
class IBattleTutorial;
class IBuffDispatcher;
class ILogger;
class IMainData;
class IPlayerListController;
class IProfile;
class VehicleState;
class Weapon;
enum class ConsumableSlotType : int;

namespace UnitsDB
{
class IBuff;
}

/// What a vehicle has taken into the battle: ammunition, consumables and equipment.
class VehicleConsumables
{
public:
    explicit VehicleConsumables(VehicleState& vehicle);

    Consumables& Installed() const { return *m_installed; }
    /// Installs a copy, and uses its equipment at once.
    void Install(const Consumables& consumables);
    void InstallOwn();   // from the garage, or the tutorial's
    void InstallOfBot();

    /// The player's choice of a slot. Ammunition goes into the gun.
    void UseSlot(int slotId, Weapon& gun);
    void UseAll(ConsumableSlotType slotType);
    bool Use(int consumableId);   // whether the vehicle has it and lives
    void Reset();
    /// Ends the effect of those that the buff blocks or destroys.
    void EndBlockedBy(const engine::Ref<UnitsDB::IBuff>& buff);

private:
    VehicleState& m_vehicle;
    engine::Ref<Consumables> m_installed;

    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBattleTutorial> m_battleTutorial{engine::Optional};
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IProfile> m_profile;
    engine::Injected<ILogger> m_logger{"vehicles"};
};
}
