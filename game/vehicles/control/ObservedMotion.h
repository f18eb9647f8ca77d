#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
/// The velocity of a car that another client drives, from the places at which it is seen.
class ObservedMotion
{
public:
    void StartAt(engine::Vec3 position, engine::Rotation turn);
    void MoveTo(engine::Vec3 position, float seconds);
    void TurnTo(engine::Rotation turn, float seconds);

    engine::Vec3 Velocity() const { return m_velocity; }
    engine::Vec3 AngularVelocity() const { return m_angularVelocity; }   // radians a second

private:
    engine::Vec3 m_position;
    engine::Rotation m_turn;
    engine::Vec3 m_velocity;
    engine::Vec3 m_angularVelocity;
};
}
