#pragma once

#include "game/interfaces/data/consumables/SlotKinds.h"

namespace server
{

/// A vehicle's item slots. The client has the same table.
namespace Slots
{

constexpr int None = -1;   // of an owned item that isn't installed
constexpr int SilverShells = KV::SlotId::FirstAmmunition;
constexpr int GoldShells = KV::SlotId::SecondAmmunition;

/// None for a slot that vehicles don't have.
KV::ConsumableSlotType TypeOf(int slot);

}

}
