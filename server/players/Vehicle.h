#pragma once

#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "server/books/Catalogue.h"

namespace server
{

/// A view of one vehicle in a player's record. Changes are written through to that record.
class Vehicle
{
public:
    explicit Vehicle(engine::Json& record) : m_record(record) {}

    /// Creates the initial record of a vehicle.
    static engine::Json NewRecord(int id, KV::Status status);

    int Id() const { return Read()["tankId"].Int(); }
    KV::Status Status() const { return KV::Status(Read()["status"].Int()); }
    void SetStatus(KV::Status status) { m_record.Set("status", int(status)); }
    bool IsOwn() const { return Status() == KV::Status::Bought; }

    int ItemIn(int slot) const;   // id; 0 when the slot is empty
    int CountIn(int slot) const;
    bool Refills(int slot) const;
    std::optional<int> SlotOf(int item) const;   // none when it isn't installed
    void Put(int slot, const Item& item, int count, int64_t deathTime = 0);
    /// Adds shells: this percentage of what the vehicle can carry, as far as there is room.
    void AddShells(const Catalogue& goods, int item, double percent = 100);
    /// A count of 0 empties the slot, except that a shell slot keeps its shell type.
    void SetCount(int slot, int count);
    void Empty(int slot);

    bool Has(int item) const;
    /// Adds an item that is owned but not installed.
    void AddUnused(const Item& item, int64_t deathTime);
    /// Installs an item, swapping it with the slot's current one.
    void Install(int item, int slot);
    void SetRefill(bool refills);
    /// Extends the lifetime of the expiring items of this type.
    void ProlongItems(KV::ConsumableSlotType type, int64_t seconds);
    static bool HasExpired(const engine::Json& record, int64_t now);
    static bool HasExpiring(const engine::Json& record, KV::ConsumableSlotType type);
    void DropExpired(int64_t now);

    static bool IsUpgrading(const engine::Json& record);
    void FinishUpgrade();

    const engine::Json& Read() const { return m_record; }
    engine::Json& Edit() { return m_record; }

private:
    engine::Json NewEntry(int slot, const Item& item, int count, int64_t deathTime) const;
    std::vector<engine::Json>& Items();
    engine::Json* Find(int slot) const;

    engine::Json& m_record;
};

}
