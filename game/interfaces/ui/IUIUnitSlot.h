#pragma once

namespace KV
{
/// A hangar slot without a vehicle.
class IUIUnitSlot
{
public:
    static constexpr int Free = -1;

    virtual ~IUIUnitSlot() = default;

    virtual int Count() const = 0;   // Free, or any other number for an entry that sells a new slot
};
}
