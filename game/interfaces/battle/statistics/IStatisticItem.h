/*
 * Lets code read a statistic value together with its parameter, vehicle and time, whichever kind
 * of item holds it. Init is the one call here that may change an item; the others are const.
 */
#pragma once

#include "engine/base/Value.h"

namespace KV
{
enum class StatisticItemType : int;
enum class StatisticParameter : int;

/// One value of a statistic parameter.
class IStatisticItem
{
public:
    virtual ~IStatisticItem() = default;

    virtual StatisticItemType Type() const = 0;
    virtual std::string Postfix() const = 0;
    virtual int UnitID() const = 0;
    virtual StatisticParameter Parameter() const = 0;
    virtual float Value() const = 0;
    virtual std::string AdditionalInfo() const = 0;
    virtual float Time() const = 0;   // game seconds when it was made
    virtual void Init(StatisticParameter parameter, const engine::ValueList& parameters) = 0;
};
}
