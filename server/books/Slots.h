#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotType.h"

namespace server
{

/// A vehicle's item slots. The client has the same table.
namespace Slots
{

constexpr int None = -1;   // of an owned item that isn't installed
constexpr int Camouflage = 0;
constexpr int Decal = 1;
constexpr int SilverShells = 8;
constexpr int GoldShells = 9;

/// None for a slot that vehicles don't have.
KV::ConsumableSlotType TypeOf(int slot);

}

}
