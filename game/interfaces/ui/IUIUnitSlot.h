#pragma once

namespace KV
{
/// A hangar slot without a vehicle.
class IUIUnitSlot
{
public:
    virtual ~IUIUnitSlot() = default;

    virtual int Count() const = 0;   // -1 for a free slot; otherwise the entry sells a new slot
};
}
