#pragma once

#include "engine/resources/Fields.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"

namespace KV
{
/// The slot ids of one slot type. A slot's number is its index in the list.
struct ConsumableSlotTypeIDs
{
    ConsumableSlotType type = ConsumableSlotType::None;
    std::vector<int> IDs;

    void Fields(engine::FieldList& fields) { fields("type", type)("IDs", IDs); }
};
}
