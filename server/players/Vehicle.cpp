/*
 * Reads and changes one vehicle's Json record in place. What the vehicle carries is a list of
 * entries under consumables: slotId tells the slot, or Slots::None for an item that lies unused,
 * and a deathTime of 0 means that it doesn't expire. Find() and Items() reach into that list for
 * other methods, and NewEntry() gives new entries their form. The static methods need no Vehicle.
 */
#include "server/players/Vehicle.h"

#include "server/books/Slots.h"

using namespace engine;

namespace server
{

namespace
{

bool IsOver(const Json& item, int64_t now)
{
    // An item with a deathTime of 100 is already over at 100.
    int64_t end = item["deathTime"].Whole();
    return end > 0 && end <= now;
}

}

Json Vehicle::NewRecord(int id, KV::Status status)
{
    return Json::Object({
        {"tankId", id},
        {"status", int(status)},
        {"battlesCount", 0},
        {"awaitedModule", NameOf(KV::ModuleType::None)},
        {"moduleReadyTime", 0},
        {"moduleLevels", Json::Object({{"Cannon", 0}, {"Tracks", 0}, {"Armor", 0}})},
        {"consumables", Json::List()},
        {"autoRefill", Json::Object({{std::to_string(int(KV::ConsumableSlotType::Consumables)), true}})},
    });
}

int Vehicle::ItemIn(int slot) const
{
    const Json* entry = Find(slot);
    return entry ? (*entry)["id"].Int() : 0;
}

int Vehicle::CountIn(int slot) const
{
    const Json* entry = Find(slot);
    return entry ? (*entry)["count"].Int() : 0;
}

bool Vehicle::Refills(int slot) const
{
    const Json* entry = Find(slot);
    return entry && (*entry)["autoRefill"].Bool();
}

std::optional<int> Vehicle::SlotOf(int item) const
{
    for (const Json& entry : Read()["consumables"].Items())
        if (entry["id"].Int() == item && entry["slotId"].Int() != Slots::None)
            return entry["slotId"].Int();
    return std::nullopt;
}

void Vehicle::SetCount(int slot, int count)
{
    // Ammunition keeps its entry at a count of 0, so the slot still tells which shells belong in
    // it. Other items disappear when they are used up.
    if (count <= 0 && Slots::TypeOf(slot) != KV::ConsumableSlotType::Ammunition)
        Empty(slot);
    else if (Json* entry = Find(slot))
        entry->Set("count", count);
}

void Vehicle::Put(int slot, const Item& item, int count, int64_t deathTime)
{
    Json* entry = Find(slot);
    if (!entry)
        entry = &Items().emplace_back();
    *entry = NewEntry(slot, item, count, deathTime);
}

void Vehicle::AddShells(const Catalogue& goods, int item, double percent)
{
    const Item& shells = goods.GetItem(item);
    const int most = goods.GetVehicle(Id()).MostShells(shells);
    const int slot = shells.ShellSlot();
    const int before = CountIn(slot);   // may be more than a changed catalogue allows now
    // With room for 40 and 50 percent, 30 shells become 40, not 50, and 45 stay 45. Fractions are
    // dropped: 25 percent of 30 adds 7.
    Put(slot, shells, std::max(before, std::min(before + int(most * percent / 100), most)));
}

void Vehicle::Empty(int slot)
{
    // With Slots::None this would remove all unused items.
    std::erase_if(Items(), [slot](const Json& entry) { return entry["slotId"].Int() == slot; });
}

bool Vehicle::Has(int item) const
{
    return std::ranges::any_of(
        Read()["consumables"].Items(), [item](const Json& entry) { return entry["id"].Int() == item; });
}

void Vehicle::AddUnused(const Item& item, int64_t deathTime)
{
    Items().push_back(NewEntry(Slots::None, item, 1, deathTime));
}

void Vehicle::Install(int item, int slot)
{
    // The item must be on the vehicle. The two entries swap slots: if item 7 is unused and item 5
    // sits in slot 2, then 7 gets slot 2 and 5 becomes unused.
    auto wanted = std::ranges::find_if(Items(), [item](const Json& entry) { return entry["id"].Int() == item; });
    int before = (*wanted)["slotId"].Int();
    if (Json* old = Find(slot))
        old->Set("slotId", before);
    wanted->Set("slotId", slot);
}

void Vehicle::SetRefill(bool refills)
{
    int type = int(KV::ConsumableSlotType::Consumables);
    // NewEntry() reads this setting for consumables that are put in later; the loop brings the
    // present ones in line.
    m_record.At("autoRefill").Set(std::to_string(type), refills);
    for (Json& entry : Items())
        if (entry["slotType"].Int() == type)
            entry.Set("autoRefill", refills);
}

void Vehicle::ProlongItems(KV::ConsumableSlotType type, int64_t seconds)
{
    // Items that don't expire are left out: adding to their 0 would give them an end that is long
    // past.
    for (Json& entry : Items())
        if (entry["slotType"].Int() == int(type) && entry["deathTime"].Whole() > 0)
            entry.Set("deathTime", entry["deathTime"].Whole() + seconds);
}

bool Vehicle::HasExpired(const Json& record, int64_t now)
{
    return std::ranges::any_of(record["consumables"].Items(), [now](const Json& entry) { return IsOver(entry, now); });
}

bool Vehicle::HasExpiring(const Json& record, KV::ConsumableSlotType type)
{
    return std::ranges::any_of(record["consumables"].Items(),
        [type](const Json& entry) { return entry["slotType"].Int() == int(type) && entry["deathTime"].Whole() > 0; });
}

void Vehicle::DropExpired(int64_t now)
{
    std::erase_if(Items(), [now](const Json& entry) { return IsOver(entry, now); });
}

bool Vehicle::IsUpgrading(const Json& record) { return record["awaitedModule"].Text() != NameOf(KV::ModuleType::None); }

void Vehicle::FinishUpgrade()
{
    // Call this only while IsUpgrading(), or a level would be counted for None. The name is copied
    // before the record loses it.
    std::string module = Read()["awaitedModule"].Text();
    Json& levels = m_record.At("moduleLevels");
    levels.Set(module, levels[module].Int() + 1);
    m_record.Set("awaitedModule", NameOf(KV::ModuleType::None));
    m_record.Set("moduleReadyTime", 0);
}

Json Vehicle::NewEntry(int slot, const Item& item, int count, int64_t deathTime) const
{
    using enum KV::ConsumableSlotType;
    // Ammunition refills whatever the setting says, and items of types other than these two don't
    // refill.
    bool refills = item.SlotType == Ammunition ||
        (item.SlotType == Consumables && Read()["autoRefill"][std::to_string(int(Consumables))].Bool());
    return Json::Object({
        {"slotId", slot},
        {"id", item.Id},
        {"count", count},
        {"deathTime", deathTime},
        {"slotType", int(item.SlotType)},
        {"autoRefill", refills},
    });
}

std::vector<Json>& Vehicle::Items() { return m_record.At("consumables").Items(); }

// The pointer holds until an entry is added or removed. For Slots::None it is the first unused
// item.
Json* Vehicle::Find(int slot) const
{
    for (Json& entry : m_record.At("consumables").Items())
        if (entry["slotId"].Int() == slot)
            return &entry;
    return nullptr;
}

}
