/*
 * Offers the battle screen a view of a buff without the type that carries it out; BattleBuff
 * implements it. The queries are const, yet Buff and Indicator lead to objects that can be
 * changed.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUnitIndicator;
enum class Setting : int;

namespace UnitsDB
{
class IBuff;
}

/// A buff as the battle screen lists it.
class IUIBuff
{
public:
    virtual ~IUIBuff() = default;

    virtual UnitsDB::IBuff& Buff() const = 0;
    virtual std::string Description() const = 0;
    virtual std::string NameIcon() const = 0;
    virtual float Time() const = 0;   // seconds
    virtual bool Notification() const = 0;
    virtual bool IsNegative() const = 0;
    virtual engine::Ref<IUnitIndicator> Indicator() const = 0;   // the vehicle
    virtual Setting Type() const = 0;
};
}
