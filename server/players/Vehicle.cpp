#include "server/players/Vehicle.h"

#include "server/books/Slots.h"

using namespace engine;

namespace server
{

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

int Vehicle::SlotOf(int item) const
{
    for (const Json& entry : Read()["consumables"].Items())
        if (entry["id"].Int() == item && entry["slotId"].Int() >= 0)
            return entry["slotId"].Int();
    return -1;
}

void Vehicle::SetCount(int slot, int count)
{
    if (count <= 0 && Slots::TypeOf(slot) != KV::ConsumableSlotType::Ammunition)
        Empty(slot);
    else if (Json* entry = Find(slot))
        entry->Set("count", count);
}

void Vehicle::Put(int slot, const Item& item, int count, int64_t deathTime)
{
    using enum KV::ConsumableSlotType;
    bool refills = item.SlotType == Ammunition ||
        (item.SlotType == Consumables && Read()["autoRefill"][std::to_string(int(Consumables))].Bool());

    Json* entry = Find(slot);
    if (!entry)
    {
        entry = &m_record.At("consumables").Items().emplace_back();
    }
    *entry = Json::Object({
        {"slotId", slot},
        {"id", item.Id},
        {"count", count},
        {"deathTime", deathTime},
        {"slotType", int(item.SlotType)},
        {"autoRefill", refills},
    });
}

void Vehicle::Empty(int slot)
{
    std::erase_if(
        m_record.At("consumables").Items(), [slot](const Json& entry) { return entry["slotId"].Int() == slot; });
}

Json* Vehicle::Find(int slot) const
{
    for (Json& entry : m_record.At("consumables").Items())
        if (entry["slotId"].Int() == slot)
            return &entry;
    return nullptr;
}

}
