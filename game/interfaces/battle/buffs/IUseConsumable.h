#pragma once

namespace KV
{
/// What a consumable does when it is used.
class IUseConsumable
{
public:
    virtual ~IUseConsumable() = default;

    virtual void Use() = 0;
};
}
