/*
 * Builds the arrow from debug lines: a shaft, then a fan from the head's base to the tip. The fan
 * spreads at right angles to both the shaft and the line from camera to tip, which turns its flat
 * side to the viewer.
 */
#include "game/devtools/aids/GizmoArrow.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/DebugDraw.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
void GizmoArrow::Draw(Vec3 from, Vec3 to, float offset, Colour color) const
{
    constexpr int headLines = 8;   // on each side; together they fill the head
    constexpr float longestProbe = 50;
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return;
    const Vec3 direction = Normalised(to - from);
    const Vec3 tip = to - direction * offset;
    const Vec3 side = Normalised(Cross(tip - from, tip - camera->Here().Position())) * width;
    DebugDraw::Line(from, tip, color);
    // i / 8 runs from -1 to 1, so 17 lines cover the head from edge to edge.
    for (int i = -headLines; i <= headLines; ++i)
        DebugDraw::Line(tip - direction * length + side * (float(i) / headLines), tip, color);
    if (!showInfo)
        return;
    for (Vec3 probe : {-Vec3::Up, -Vec3::Forward, -Vec3::Right})
        if (Hit hit; Physics::Ray(tip, probe, longestProbe, ~LayerMask(), hit))
            DebugDraw::Line(tip, hit.Point, color);
}
}
