/*
 * Turns successive sightings of a car into velocities, each the change since the last sighting
 * divided by the seconds between them.
 */
#include "game/vehicles/control/ObservedMotion.h"

using namespace engine;

namespace KV
{
void ObservedMotion::StartAt(Vec3 position, Rotation turn)
{
    m_position = position;
    m_turn = turn;
}

void ObservedMotion::MoveTo(Vec3 position, float seconds)
{
    m_velocity = (position - std::exchange(m_position, position)) / seconds;
}

void ObservedMotion::TurnTo(Rotation turn, float seconds)
{
    const Rotation delta = turn * m_turn.Inverse();
    // A negative w describes the long way round, so the axis is flipped to match the short angle.
    const Vec3 axis = Normalised(Vec3{delta.x, delta.y, delta.z}) * (delta.w < 0 ? -1.f : 1.f);
    m_angularVelocity = axis * (Angle(m_turn, turn) * toRadians / seconds);
    m_turn = turn;
}
}
