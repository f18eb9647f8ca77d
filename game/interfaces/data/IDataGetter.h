#pragma once

namespace KV
{
enum class ConsumableSlotType : int;

/// A request for one slot of a vehicle.
class IDataGetter
{
public:
    virtual ~IDataGetter() = default;

    virtual int UnitID() const = 0;
    virtual int ConsumableID() const = 0;
    virtual ConsumableSlotType Slot() const = 0;
};
}
