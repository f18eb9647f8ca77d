#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/IDataGetter.h"

namespace KV
{
/// A request to the game server for one slot of a vehicle.
struct ServerGetter : engine::Object, virtual IDataGetter
{
    ServerGetter(int unitID, int consumableID, ConsumableSlotType slot)
        : unitID(unitID),
          consumableID(consumableID),
          slot(slot)
    {
    }

    int UnitID() const override { return unitID; }
    int ConsumableID() const override { return consumableID; }
    ConsumableSlotType Slot() const override { return slot; }

    int unitID;
    int consumableID;
    ConsumableSlotType slot;
};

/// The same request, for a local data transfer.
struct LocalGetter final : ServerGetter
{
    using ServerGetter::ServerGetter;

    // The record is not stored anywhere.
    void Load() {}
    void Save() {}
};
}
