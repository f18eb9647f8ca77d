/*
 * Keeps pitch, yaw and their speeds, and writes the angles to the centre object once per Turn. A
 * finger sets the speed, which then drifts back to the speed at rest, so the orbit never stands
 * still for long unless that is 0 or two fingers hold it.
 */
#include "game/vehicles/hangar/TouchOrbit.h"

#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float degreesPerScreen = 250;   // for a swipe across the whole screen, at any frame rate
constexpr float slowingTime = 0.5f;   // seconds, under two fingers

Vec2 ShareOfScreen(Vec2 pixels)
{
    const PixelSize screen = Screen::Size();
    return {pixels.x / float(screen.width), pixels.y / float(screen.height)};
}

/// Windows lie along the edges of the screen.
bool IsInTouchArea(Vec2 place)
{
    const Vec2 share = ShareOfScreen(place);
    // On a screen of 1920 by 1080, touches count from 240 to 1680 across and from 270 to 945
    // upwards or downwards.
    return share.x >= 0.125f && share.x <= 0.875f && share.y >= 0.25f && share.y <= 0.875f;
}
}

void TouchOrbit::Fields(FieldList& fields)
{
    fields("minXAngle", m_minXAngle)("maxXAndle", m_maxXAngle);
    fields("defaultRotationSpeedX", m_speedAtRest.x)("defaultRotationSpeedY", m_speedAtRest.y);
}

void TouchOrbit::Turn(SceneObject& centre, bool followsTouch)
{
    const float step = Time().FrameTime();
    const size_t fingers = followsTouch ? Touches::All().size() : 0;
    // FollowFinger divides by the step, so a frame without duration must not reach it.
    if (fingers == 1 && step > 0)
        FollowFinger(step);
    m_speed.x = Lerp(m_speed.x, m_speedAtRest.x, step);
    m_speed.y = Lerp(m_speed.y, m_speedAtRest.y, step);

    const float pitch = AngleDifference(0, m_angles.x + m_speed.x * step);
    m_angles.x = Limit(pitch, float(m_minXAngle), float(m_maxXAngle));
    m_angles.y += m_speed.y * step;
    centre.SetAngles(m_angles);

    if (fingers != 2)
        return;
    m_speed.x = Approach(m_speed.x, 0, m_slowing.x, slowingTime, step);
    m_speed.y = Approach(m_speed.y, 0, m_slowing.y, slowingTime, step);
}

void TouchOrbit::FollowFinger(float step)
{
    const Touch& finger = Touches::All()[0];
    if (!IsInTouchArea(finger.Position))
        return;
    const Vec2 share = ShareOfScreen(finger.Movement);
    // Sideways movement turns about y, vertical movement about x. A tenth of the width in 0.02
    // seconds gives 0.1 * 250 / 0.02 = 1250 degrees a second, about 25 degrees in that frame.
    m_speed = Vec2{-share.y, share.x} * (degreesPerScreen / step);
    // The orbit goes on by itself in the direction of the last swipe.
    if (finger.IsMoving)
        m_speedAtRest.y = std::copysign(m_speedAtRest.y, share.x);
}
}
