/*
 * Takes a vehicle and its goal in BeginMove, then yields the input for each frame through GetAxes,
 * while the const calls report how far the move has come.
 */
#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace Navigation
{
class IBotMovable;
struct InputAxes;

/// Drives a vehicle to a point.
class IBotMover
{
public:
    virtual ~IBotMover() = default;

    // Returned by value, so a copy that a caller keeps does not follow later changes of the path.
    virtual std::vector<engine::Vec3> CurrentPath() const = 0;
    virtual engine::Vec3 CurrentWaypoint() const = 0;
    virtual engine::Vec3 UnitTargetDirection() const = 0;
    virtual bool EndedMove() const = 0;
    virtual bool BeganMove() const = 0;
    virtual bool BeginMove(engine::Ref<IBotMovable> unit, engine::Vec3 target, engine::Vec3 targetDirection) = 0;
    virtual InputAxes GetAxes(bool ignoreProjectionsComparation) = 0;   // once a frame
    virtual bool Pause() const = 0;
    virtual bool ThisUnitIsMovingNow(const IBotMovable& unit) const = 0;
};
}
