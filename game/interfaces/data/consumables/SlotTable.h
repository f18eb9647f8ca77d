#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotTypeIDs.h"

namespace KV
{
/// The slots that every vehicle has. A slot has a unique id, and a number that counts from 0 within its slot type.
struct SlotTable
{
    static constexpr int none = -1;

    std::vector<ConsumableSlotTypeIDs> types;

    const std::vector<int>& IdsOf(ConsumableSlotType type) const;   // by number
    int Count(ConsumableSlotType type) const { return int(IdsOf(type).size()); }
    int IdOf(ConsumableSlotType type, int number = 0) const;   // or none
    int NumberOf(int slotID) const;   // or none
    ConsumableSlotType TypeOf(int slotID) const;   // or ConsumableSlotType::None

    /// Logs slot types and ids that are listed twice.
    void Check() const;
};
}
