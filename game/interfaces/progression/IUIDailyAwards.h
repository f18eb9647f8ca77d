#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUIDailyBonus;

/// The calendar of the daily bonus.
class IUIDailyAwards
{
public:
    virtual ~IUIDailyAwards() = default;

    virtual bool Obtained() const = 0;   // today's
    virtual void SetObtained(bool obtained) = 0;
    virtual const std::vector<engine::Ref<IUIDailyBonus>>& Days() const = 0;
    virtual void SetIndex(int index) = 0;   // today's place in the list
};
}
