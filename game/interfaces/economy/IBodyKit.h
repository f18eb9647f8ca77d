/*
 * Gives read access to a body kit's id and its hidden and VIP flags.
 */
#pragma once

namespace KV
{
class IBodyKit
{
public:
    virtual ~IBodyKit() = default;

    virtual int ID() const = 0;
    virtual bool IsHidden() const = 0;
    virtual bool IsVip() const = 0;
};
}
