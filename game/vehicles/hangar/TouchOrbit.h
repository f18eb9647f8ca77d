#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Fields.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// Turns the camera round the vehicle in the hangar, by itself or following a finger. Angles in degrees.
class TouchOrbit
{
public:
    void Turn(engine::SceneObject& centre, bool followsTouch);
    void Stop() { m_speed = {}; }
    void GoOnFrom(engine::Vec3 angles) { m_angles = angles; }

    void Fields(engine::FieldList& fields);

private:
    void FollowFinger(float step);

    int m_minXAngle = 0;
    int m_maxXAngle = 87;
    engine::Vec2 m_speedAtRest{0, 10};   // a second, about the x and the y axis

    engine::Vec3 m_angles;
    engine::Vec2 m_speed;
    engine::Vec2 m_slowing;
};
}
