#include "game/fx/scatter/ScatterTool.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void ScatterTool::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("showGizmos", showGizmos)("gizmoColor", gizmoColor)("randomSeed", randomSeed);
}

void ScatterTool::BeforeDrawing(CameraView& view)
{
    if (showGizmos == GizmosDrawing::Always || (showGizmos == GizmosDrawing::Selected && IsSelected))
        DrawGizmos(view.Sprites);
}

void ScatterTool::DrawLine(BillboardList& sprites, Vec3 from, Vec3 to, Colour colour)
{
    constexpr float width = 0.4f;
    sprites.push_back({.From = from, .To = to, .Size = width, .Tint = colour, .Look = BillboardLook::Spark});
}

void ScatterTool::DrawBox(BillboardList& sprites, const Bounds& box, const MeshPose& pose, Colour colour)
{
    auto corner = [&](int i) {
        return pose.ToWorld(box.Min + box.Size() * Vec3{float(i & 1), float(i >> 1 & 1), float(i >> 2)});
    };
    for (int from = 0; from < 8; ++from)
        for (int axis : {1, 2, 4})
            if (!(from & axis))
                DrawLine(sprites, corner(from), corner(from | axis), colour);
}
}
