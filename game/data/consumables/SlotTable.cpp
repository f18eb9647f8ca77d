/*
 * Translates between slot types, slot ids and an id's position within its type by searching
 * `types` in order. Anything not found gives an empty list, `none` or ConsumableSlotType::None and
 * no exception.
 */
#include "game/interfaces/data/consumables/SlotTable.h"

#include "engine/base/Log.h"

using namespace engine;

namespace KV
{
const std::vector<int>& SlotTable::IdsOf(ConsumableSlotType type) const
{
    // Static, because the method returns a reference that must outlive the call.
    static const std::vector<int> noSlots;
    const auto found = std::ranges::find(types, type, &ConsumableSlotTypeIDs::type);
    return found == types.end() ? noSlots : found->IDs;
}

int SlotTable::IdOf(ConsumableSlotType type, int number) const
{
    const std::vector<int>& ids = IdsOf(type);
    // With the ids 4 and 7, number 1 gives 7 and number 2 gives `none`; NumberOf(7) leads back to
    // 1.
    return number >= 0 && number < int(ids.size()) ? ids[size_t(number)] : none;
}

int SlotTable::NumberOf(int slotID) const
{
    const std::vector<int>& ids = IdsOf(TypeOf(slotID));
    const auto found = std::ranges::find(ids, slotID);
    return found == ids.end() ? none : int(found - ids.begin());
}

ConsumableSlotType SlotTable::TypeOf(int slotID) const
{
    // The first match wins, so an id must belong to one type only. Check reports repeated ids.
    for (const ConsumableSlotTypeIDs& slots : types)
        if (std::ranges::find(slots.IDs, slotID) != slots.IDs.end())
            return slots.type;
    return ConsumableSlotType::None;
}

// Only logs what it finds; the table stays as it is.
void SlotTable::Check() const
{
    std::set<ConsumableSlotType> knownTypes;
    std::set<int> knownIds;
    for (const ConsumableSlotTypeIDs& slots : types)
    {
        if (!knownTypes.insert(slots.type).second)
            Log::Error("the slot type " + NameOf(slots.type) + " is listed twice");
        for (int id : slots.IDs)
            if (!knownIds.insert(id).second)
                Log::Error("the slot id " + std::to_string(id) + " is listed twice");
    }
}
}
