/*
 * Adds to a plain item what the calendar needs for a day. Completed and current are separate flags
 * with their own setters, so neither can be derived from the other.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class CurrencyValue;
class IUIParameter;

/// A day of the daily bonus.
class IUIDailyBonus : public virtual IUIItem
{
public:
    virtual bool Completed() const = 0;
    virtual void SetCompleted(bool completed) = 0;
    virtual bool Current() const = 0;
    virtual void SetCurrent(bool current) = 0;
    virtual int Time() const = 0;
    virtual std::vector<engine::Ref<IUIParameter>> UIParameters() const = 0;
    virtual engine::Ref<CurrencyValue> Currency() const = 0;
    virtual std::string Description() const = 0;
};
}
