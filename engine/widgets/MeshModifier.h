#pragma once

#include "engine/widgets/RectPart.h"

#include <span>

namespace engine
{
class Painter;

/// The triangles that one graphic has painted.
struct WidgetMesh
{
    struct Vertex
    {
        Vec2 place;   // in pixels from the screen's upper left corner
        Vec2 uv0;   // in the texture, which may be an atlas
        Vec2 uv2;   // for effects; zero unless a modifier sets it
    };

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
};

/// A hook into the painting of the graphics on its object. All modifiers change the mesh first, in component order;
/// then each may paint an effect over it.
class MeshModifier : public RectPart
{
public:
    /// May change the vertices, but not their number.
    virtual void ModifyMesh(std::span<WidgetMesh::Vertex> vertices) const {}
    virtual void PaintOver(const WidgetMesh& mesh, Painter& painter) const {}

protected:
    void Join(LayoutRect::Parts& parts) override { parts.modifiers.push_back(*this); }
};
}
