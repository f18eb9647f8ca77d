/*
 * Looks up a slot's kind by its position in a fixed table.
 */
#include "server/books/Slots.h"

namespace server
{

KV::ConsumableSlotType Slots::TypeOf(int slot)
{
    using enum KV::ConsumableSlotType;
    constexpr std::array<KV::ConsumableSlotType, 20> types{Camouflages, BodyKits, Consumables, Consumables, Consumables,
        Provisions, Provisions, Provisions, Ammunition, Ammunition, Equipment, Equipment, Equipment, Wheels,
        VisualModules, Upgrade, Upgrade, Upgrade, Upgrade, Upgrade};
    // This None is the enum's, not the -1 of the Slots namespace.
    return slot >= 0 && slot < int(types.size()) ? types[slot] : None;
}

}
