#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/render/Billboard.h"

namespace KV
{
/// Draws wire shapes that show authors what a component does. Places are in the space of Pose.
class Gizmos
{
public:
    Gizmos(engine::BillboardList& sprites, bool isSelected) : IsSelected(isSelected), m_sprites(sprites) {}

    const bool IsSelected;   // some components show more, or show at all, only while they are selected
    engine::Colour Color;
    engine::MeshPose Pose;

    void Line(engine::Vec3 from, engine::Vec3 to);
    void Box(const engine::Bounds& box);
    void Sphere(engine::Vec3 centre, float radius);
    void Wireframe(const engine::MeshData& mesh);
    /// From the origin along +z.
    void Arrow(float length);

private:
    engine::BillboardList& m_sprites;
};

/// A component with gizmos. They are drawn only in scenes that have a GizmoView.
class IGizmoSource
{
public:
    virtual ~IGizmoSource() = default;
    virtual void DrawGizmos(Gizmos& gizmos) const = 0;
};
}
