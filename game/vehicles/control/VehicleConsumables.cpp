/*
 * Manages what a vehicle carries into battle. The own-vehicle and bot paths each gather a set of
 * items and pass it to Install, which clones it, drops what the profile may not use, binds the
 * rest to the vehicle and switches the equipment on. Later uses work on that installed clone, by
 * slot, by type or by id. Effects end early when a buff blocks or destroys the item.
 */
#include "game/vehicles/control/VehicleConsumables.h"

#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/vehicles/control/VehicleState.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
VehicleConsumables::VehicleConsumables(VehicleState& vehicle) : m_vehicle(vehicle), m_installed(New<Consumables>()) {}

// Installing

void VehicleConsumables::Install(const Consumables& consumables)
{
    // The clone keeps the removals below away from the caller's set, and lets InstallOfBot pass a
    // local one.
    m_installed = consumables.Clone();
    for (const Ref<IConsumable>& item : m_installed->GetList())
        if (!m_profile->CanUse(*item))
            m_installed->RemoveBySlot(item->SlotID());
    m_installed->Init(m_vehicle);
    // Equipment is used last, after forbidden items are gone and Init has been given the vehicle.
    UseAll(ConsumableSlotType::Equipment);
}

void VehicleConsumables::InstallOwn()
{
    constexpr int tutorialAmmunition = 100000;
    constexpr int neverInstalledId = 10302;   // the hangar hides it too, see ItemEquipment

    Consumables& installed = m_vehicle.UnitBattle()->InstalledConsumables();
    for (const Ref<IConsumableBattle>& item : installed.GetBattleList())
        item->Reset();

    // Tutorial items are added only offline and only if a tutorial is present. They go into the
    // unit's own set, which Install then copies.
    if (m_rooms->IsOffline() && m_battleTutorial)
        for (int id : m_battleTutorial->ConsumableIds())
        {
            Ref<IConsumable> item = m_mainData->GetConsumableByID(id)->GetWorkConsumable();
            if (item->SlotType() == ConsumableSlotType::Ammunition)
                item->ChangeAmount(tutorialAmmunition, true);
            if (id != neverInstalledId)
                installed.AddBySlot(m_mainData->Slots().IdOf(item->SlotType()), item);
        }
    Install(installed);
}

void VehicleConsumables::InstallOfBot()
{
    constexpr int botSupply = 999;
    Ref<BotController> bot = m_playerListController->GetPlayerController(m_vehicle.OwnerID()).As<BotController>();
    // The cast gives null when the owner is not controlled by a bot, and then the current set
    // stays as it is.
    if (!bot)
        return;
    Consumables supplies;
    for (const Ref<IConsumable>& item : bot->Consumables())
    {
        // The amount is raised on the bot's own item, before Install makes its clone.
        item->ChangeAmount(botSupply, true);
        supplies.AddBySlot(m_mainData->Slots().IdOf(item->SlotType()), item);
    }
    Install(supplies);
}

// Using

void VehicleConsumables::UseSlot(int slotId, Weapon& gun)
{
    Ref<IConsumableBattle> item = m_installed->GetBySlot(slotId).As<IConsumableBattle>();
    if (!item)
        return m_logger->Warning(&m_vehicle, "UserConsumable in slot {0} not found! ", slotId);

    // Ammunition is not used up by the choice of its slot: it is handed to the gun to load.
    // Everything else takes effect through its own Use.
    if (item->SlotType() == ConsumableSlotType::Ammunition)
        gun.Charge(item, !m_vehicle.IsBot());
    else
        item->Use(*m_battleController, *m_buffDispatcher);
}

void VehicleConsumables::UseAll(ConsumableSlotType slotType)
{
    // The try block stands inside the loop, so an item that throws is logged and the following
    // ones are still used.
    for (const Ref<IConsumableBattle>& item : m_installed->GetListBySlotType<IConsumableBattle>(slotType))
        try
        {
            item->Use(*m_battleController, *m_buffDispatcher);
        }
        catch (const std::exception&)
        {
            m_logger->Error(&m_vehicle, "Error while try use consumable {0} {1}", slotType, item->Name());
            Log::Exception("the use of a consumable failed", &m_vehicle);
        }
}

bool VehicleConsumables::Use(int consumableId)
{
    Ref<IConsumableBattle> item = m_installed->GetByID(consumableId).As<IConsumableBattle>();
    // A destroyed vehicle is refused even if it has the item. True means that Use was called, not
    // that it had an effect.
    if (!item || m_vehicle.IsDestroyed())
        return false;
    item->Use(*m_battleController, *m_buffDispatcher);
    return true;
}

void VehicleConsumables::Reset()
{
    for (const Ref<IConsumable>& item : m_installed->GetList())
        item->Reset();
}

void VehicleConsumables::EndBlockedBy(const Ref<UnitsDB::IBuff>& buff)
{
    // Only items that are active now are looked at. One match in either list is enough, and
    // resetting the active time ends the effect.
    for (const Ref<IConsumable>& item : m_installed->GetActive())
        if (std::ranges::count(item->BlockingBuffs(), buff) || std::ranges::count(item->DestroyBuffs(), buff))
            item->ActiveTime()->Reset();
}
}
