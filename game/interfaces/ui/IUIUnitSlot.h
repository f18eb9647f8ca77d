#pragma once

namespace KV
{
/// A place for a vehicle that the player doesn't have.
class IUIUnitSlot
{
public:
    virtual ~IUIUnitSlot() = default;

    virtual int Count() const = 0;   // -1: a free place; else the entry that sells another one
};
}
