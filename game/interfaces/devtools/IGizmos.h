#pragma once

namespace KV
{
/// A component that can show its invisible geometry with engine::DebugDraw. GizmoDrawer asks for it in every frame.
class IGizmos
{
public:
    virtual ~IGizmos() = default;

    virtual void DrawGizmos() = 0;
};
}
