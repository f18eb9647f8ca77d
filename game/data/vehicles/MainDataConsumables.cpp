/*
 * Loads the consumable definitions once and selects from them by id, slot type, vehicle or shop
 * rules. Consumables() fills the list and both maps in one pass, so each look-up calls it before
 * touching a map. The shop's list also depends on the player's clan and the selected vehicle, so
 * it is built anew on each call. The slot functions at the end only forward to the SlotTable and
 * need no definitions.
 */
#include "game/data/vehicles/MainData.h"

#include "engine/base/Log.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "game/data/consumables/ConsumableEntity.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/vehicles/IShellItemHolder.h"

using namespace engine;

namespace KV
{
const std::vector<Ref<IConsumableEntity>>& MainData::Consumables() const
{
    if (m_consumables)
        return *m_consumables;
    // Set before the loop, so a call that comes back here while a definition is loading gets the
    // list as filled so far instead of starting a second load.
    m_consumables.emplace();
    for (const Ref<ConsumableEntity>& asset : Resources::LoadAll<ConsumableEntity>("Entities/Consumables"))
    {
        // The order matters: the copy gets its services before Load runs, and Consumable() is
        // tested only after Load.
        Ref<ConsumableEntity> definition = Resources::Copy(asset);
        Services::Project().Fill(*definition);
        definition->Load(-1);
        if (!definition->Consumable())   // not in the server's catalogue
            continue;
        // Only definitions with a Consumable() get this far, which is why the shop filters below
        // can dereference it unchecked. For a repeated id the id map keeps the first definition,
        // while the list and the slot map hold both.
        m_consumables->push_back(definition);
        m_consumablesByID.emplace(definition->ID(), definition);
        m_consumablesBySlotType[definition->SlotType()].push_back(definition);
    }
    return *m_consumables;
}

Ref<IConsumableEntity> MainData::GetConsumableByID(int id) const
{
    // Makes sure that the id map is filled before it is searched.
    Consumables();
    auto found = m_consumablesByID.find(id);
    if (found != m_consumablesByID.end())
        return found->second;
    Log::Error("Расходка с ID " + std::to_string(id) + " не найдена в MainData!", this);
    return {};
}

// The type check keeps an id from being used for the wrong kind: if 12 is a set of wheels,
// GetWheelsByID(12) finds it and GetVisualModuleByID(12) gives null. Nothing is logged in either
// case.
Ref<IConsumable> MainData::FindConsumable(ConsumableSlotType type, int id) const
{
    Consumables();
    auto found = m_consumablesByID.find(id);
    return found != m_consumablesByID.end() && found->second->SlotType() == type ? found->second : nullptr;
}

Ref<IConsumable> MainData::GetWheelsByID(int id) const { return FindConsumable(ConsumableSlotType::Wheels, id); }

Ref<IConsumable> MainData::GetVisualModuleByID(int id) const
{
    return FindConsumable(ConsumableSlotType::VisualModules, id);
}

// Decals are kept under the slot type BodyKits.
Ref<IDecal> MainData::GetDecalByID(int id) const
{
    return FindConsumable(ConsumableSlotType::BodyKits, id).As<IDecal>();
}

Ref<ICamouflage> MainData::GetCamouflageByID(int id) const
{
    return FindConsumable(ConsumableSlotType::Camouflages, id).As<ICamouflage>();
}

// An item with an empty unit list fits every vehicle; otherwise the given unit has to be in the
// list. An item listed for A alone is left out for B, while one with no list is kept for both. The
// unit must not be null, because the error message reads its id.
std::vector<Ref<IConsumableEntity>> MainData::GetConsumablesByUnit(
    Ref<UnitsDB::Unit> unit, ConsumableSlotType slotType) const
{
    std::vector<Ref<IConsumableEntity>> fitting;
    for (const Ref<IConsumableEntity>& item : Consumables())
    {
        const std::vector<Ref<UnitsDB::Unit>>& units = item->Units();
        if ((slotType == ConsumableSlotType::None || item->SlotType() == slotType) &&
            (units.empty() || std::ranges::find(units, unit) != units.end()))
            fitting.push_back(item);
    }
    if (fitting.empty())
        Log::Error(
            "Для техники с ID " + std::to_string(unit->Id()) + " нет доступных расходок! О_о (Скоро допилю)", this);
    return fitting;
}

std::vector<Ref<IConsumableEntity>> MainData::GetConsumablesBySlotType(ConsumableSlotType type, bool withHidden) const
{
    Consumables();
    // An entry is created only when a definition is added to it, so a list that is found has at
    // least one item. A type without definitions is logged and gives an empty result.
    const std::vector<Ref<IConsumableEntity>>* found = m_consumablesBySlotType.Find(type);
    if (found)
        return *found;
    Log::Error("Consumables for slot '" + NameOf(type) + "' is not found!", this);
    return {};
}

/// Returns the consumables that the shop offers. Clan consumables are included while the clan's upkeep is paid.
std::vector<Ref<IUIConsumable>> MainData::UIConsumables() const
{
    // With no clan, or with upkeep unpaid, ofClan stays empty, so clanHas is false for every id
    // and clan-only items drop out.
    Ref<IUIClan> clan = m_profile->Clan().As<IUIClan>();
    std::vector<Ref<IUIClanItem>> ofClan;
    if (clan && clan->IsMaintenanceActive())
        ofClan = clan->Consumables();
    // An item that the clan lists as coming soon does not count as owned yet.
    auto clanHas = [&](int id) {
        return std::ranges::any_of(ofClan, [&](const auto& item) { return item->ID() == id && !item->ComingSoon(); });
    };

    Ref<VehicleHangar> selected = SelectedHangarUnit().As<VehicleHangar>();
    std::vector<Ref<IUIConsumable>> offered;
    // Both conditions must hold. A hidden item that the selected vehicle carries is still offered,
    // but if it is also clan-only, it needs the clan to have it as well. With no vehicle selected,
    // hidden items are left out.
    for (const Ref<IConsumableEntity>& item : Consumables())
        if ((!item->IsHidden() || (selected && selected->HasConsumable(item->ID()))) &&
            (!item->Consumable()->IsClansOnly() || clanHas(item->ID())))
            offered.push_back(item.As<IUIConsumable>());
    return offered;
}

// Does not look at the player's own clan, so the list is the same with or without one.
std::vector<Ref<IUIConsumable>> MainData::UIClanConsumables() const
{
    std::vector<Ref<IUIConsumable>> ofClans;
    for (const Ref<IConsumableEntity>& item : Consumables())
        if (!item->IsHidden() && item->Consumable()->IsClansOnly())
            ofClans.push_back(item.As<IUIConsumable>());
    return ofClans;
}

// Loads the definitions first if that has not happened yet. References handed out earlier stay in
// use, because the objects are not replaced.
void MainData::ResetConsumables()
{
    for (const Ref<IConsumableEntity>& item : Consumables())
        item->Refresh();
}

Ref<IShellItemHolder> MainData::LoadShellItemHolder()
{
    Ref<Asset> shells = Resources::CopyAsset(Resources::LoadAsset("Consumables/ActiveShellItemsDatabase"));
    // The check has to come before Fill, which dereferences the copy.
    if (!shells)
        return {};
    Services::Project().Fill(*shells);
    Log::Info("shell items load from MainData");
    return shells.As<IShellItemHolder>();
}

// Other names of the slot table's look-ups

int IMainData::GetSlotsCount(ConsumableSlotType type) const { return Slots().Count(type); }

// Gives the same result as GetSlotIDByNumber: a slot type and a number within it lead to the
// slot's id.
int IMainData::GetSlotByType(ConsumableSlotType type, int number) const { return Slots().IdOf(type, number); }

int IMainData::GetSlotIDByNumber(ConsumableSlotType type, int number) const { return Slots().IdOf(type, number); }

int IMainData::GetNumberBySloId(int slotID) const { return Slots().NumberOf(slotID); }

// Takes a slot id and gives its number, exactly as GetNumberBySloId does.
int IMainData::GetSlotIDByCommonNumber(int slotID) const { return Slots().NumberOf(slotID); }

ConsumableSlotType IMainData::GetSlotTypeById(int slotID) const { return Slots().TypeOf(slotID); }

// The argument is a slot id, as in the other two type look-ups.
ConsumableSlotType IMainData::GetSlotTypeByNumber(int slotID) const { return Slots().TypeOf(slotID); }

ConsumableSlotType IMainData::GetConsumableSlotTypeByID(int slotID) const { return Slots().TypeOf(slotID); }
}
