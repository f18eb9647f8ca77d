#pragma once

#include "game/bots/movement/BotMover.h"
#include "game/bots/movement/MemoryArrayFloat.h"

namespace Navigation
{
/// The mover for cars: its axes are the x and z of the direction to the current waypoint. A unit that has driven less
/// than a metre in a second is stuck, and is steered sideways until it moves again.
class BotMoverComplex final : public BotMover
{
public:
    InputAxes GetAxes(bool ignoreProjectionsComparation) override;
    bool BotStuck() const { return m_stuckSince.has_value(); }

private:
    void OnNoNextPoint() const override;
    void StuckCheck();
    void EndStuck();
    InputAxes EscapeAxes();
    bool WouldOrbit(engine::Vec3 point) const;

    double m_lastUpdateTime = 0;   // of the last sample
    engine::Vec3 m_lastSamplePosition;
    KV::MemoryArrayFloat m_passedDistanceArray{5};
    std::optional<double> m_stuckSince;
    int m_stuckRotateDirection = 0;   // 1 left, -1 right, 0 not chosen yet
};
}
