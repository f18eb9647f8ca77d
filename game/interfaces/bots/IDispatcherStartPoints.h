#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
/// The places of a map where the bots of a team head first. They are handed out in turn.
class IDispatcherStartPoints
{
public:
    virtual ~IDispatcherStartPoints() = default;

    virtual engine::Vec3 GetPoint(int team) = 0;
    virtual bool ExistsPoints(int team) const = 0;
};
}
