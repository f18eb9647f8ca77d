#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
/// A debug arrow whose head faces the camera.
struct GizmoArrow
{
    float length = 2;   // of the head
    float width = 1;   // half of it
    bool showInfo = false;   // lines from the tip to what lies below, behind and to the left

    void SetSettings(float headLength, float halfWidth, bool showsInfo) { *this = {headLength, halfWidth, showsInfo}; }
    /// Draws the arrow for one frame. It ends `offset` before `to`.
    void Draw(engine::Vec3 from, engine::Vec3 to, float offset, engine::Colour color) const;
};
}
