/*
 * Keeps a vehicle's items under two keys, by id and by slot, over the same item objects. The id
 * index is the full one: the lists of battle and hangar items are built from it, and an item
 * without a slot appears only there. AddBySlot and RemoveBySlot update both indexes, whereas Add
 * and Remove touch the id index alone, so an item in a slot should go through the former pair.
 */
#include "game/interfaces/data/consumables/Consumables.h"

#include "engine/base/Log.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
Consumables::Consumables(const std::vector<Ref<IConsumable>>& items)
{
    for (const Ref<IConsumable>& item : items)
    {
        if (!m_dict.Add(item->ID(), item))
        {
            Log::Error("Дублирующий ID рсходника: " + std::to_string(item->ID()) + ", " + item->Name());
            // Skips the slot index as well, so a rejected item cannot be reached by its slot.
            continue;
        }
        if (item->SlotID() >= 0)
            m_slotsDict.Add(item->SlotID(), item);
    }
}

Consumables::Consumables(const std::vector<Ref<IConsumableBattle>>& items)
    : Consumables(std::vector<Ref<IConsumable>>(items.begin(), items.end()))
{
    // The constructor above only logs and skips a repeated id. The smaller count reveals it, and
    // in battle it is an error.
    if (m_dict.Count() != items.size())
        throw std::invalid_argument("two battle consumables have the same id");
}

std::vector<Ref<IConsumable>> Consumables::GetActive() const
{
    std::vector<Ref<IConsumable>> active = GetList();
    std::erase_if(active, [](const Ref<IConsumable>& item) { return !item->IsActive(); });
    return active;
}

// Every item held must be an IConsumableBattle, since the result of the cast is dereferenced.
std::vector<Ref<IConsumableBattle>> Consumables::GetBattleList() const
{
    std::vector<Ref<IConsumableBattle>> list;
    for (const auto& [id, item] : m_dict)
        if (item)
            list.push_back(*item.As<IConsumableBattle>());
    return list;
}

// The same condition as for GetBattleList, here with IConsumableHangar.
std::vector<Ref<IConsumableHangar>> Consumables::GetHangarList() const
{
    std::vector<Ref<IConsumableHangar>> list;
    for (const auto& [id, item] : m_dict)
        if (item)
            list.push_back(*item.As<IConsumableHangar>());
    return list;
}

// Replaces an item with the same id, unlike the constructor, which keeps the first.
void Consumables::Add(Ref<IConsumable> item) { m_dict.Set(item->ID(), item); }

void Consumables::AddBySlot(int slotID, Ref<IConsumable> item)
{
    // With a negative slot the item keeps its own slot number and is indexed by id only.
    if (slotID >= 0)
    {
        item->SetSlotID(slotID);
        m_slotsDict.Set(slotID, item);
    }
    Add(item);
}

void Consumables::Remove(int id) { m_dict.Remove(id); }

void Consumables::RemoveBySlot(int slotID)
{
    Ref<IConsumable> item = GetBySlot(slotID);
    if (!item)
        return Log::Warning("В слоте " + std::to_string(slotID) + " нет расходника!");
    m_slotsDict.Remove(slotID);
    Remove(item->ID());
}

void Consumables::RemoveAll(bool ignoreBodyKits)
{
    // Loops over the list and not over the indexes, because RemoveBySlot erases from them
    // meanwhile.
    for (const Ref<IConsumable>& item : GetList())
        if (!ignoreBodyKits || !OutlastsSale(item->SlotType()))
            RemoveBySlot(item->SlotID());
}

void Consumables::Init(IUnitBehaviour& owner)
{
    for (const Ref<IConsumableBattle>& item : GetBattleList())
    {
        AddBySlot(item->SlotID(), item);
        item->SetOwner(owner);
    }
}

// The new container has its own indexes but refers to the same items.
Ref<Consumables> Consumables::Clone() const { return New<Consumables>(GetList()); }

void Consumables::ApplyParams(const Consumables& another)
{
    // `another` must hold every id found here, as the result of GetByID is used unchecked.
    for (const auto& [id, item] : m_dict)
        item->SetAmount(another.GetByID(id)->Amount());
}
}
