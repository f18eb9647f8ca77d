/*
 * Draws a moving shine by painting an image's triangles a second time. Each triangle is clipped in
 * uv2 space by four half-planes, two for the shifted mask and two for the cut corners, and what is
 * left is drawn with the mask's picture. Clipping one polygon after another works because a convex
 * polygon stays convex.
 */
#include "game/ui/framework/parts/ShineLineController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/drawing/Painter.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShineLineController)

namespace
{
using Corners = std::vector<WidgetMesh::Vertex>;

/// Returns the part of a convex polygon where a linear function of uv2 isn't negative.
template<class F> Corners Clipped(const Corners& polygon, F inside)
{
    Corners kept;
    for (size_t i = 0; i < polygon.size(); ++i)
    {
        // The modulo closes the outline: the last corner is joined to the first.
        const WidgetMesh::Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
        const float fromInside = inside(from.uv2), toInside = inside(to.uv2);
        if (fromInside >= 0)
            kept.push_back(from);
        // Both ends lie on one side, or one lies on the border and is kept as a corner itself, so
        // no new corner is needed.
        if (fromInside * toInside >= 0)
            continue;
        // The signs differ here, so the divisor isn't 0. Values of 1 and -3 put the new corner at
        // 1/4 of the edge.
        const float share = fromInside / (fromInside - toInside);
        kept.push_back(
            {.place = from.place + (to.place - from.place) * share, .uv2 = from.uv2 + (to.uv2 - from.uv2) * share});
    }
    return kept;
}
}

void ShineLineController::Fields(FieldList& fields)
{
    MeshModifier::Fields(fields);
    fields("shineMaskTexture", shineMaskTexture)("shineColor", shineColor)("shinePosition", shinePosition);
    fields("cut", m_cut);
    fields.Operation("SetShinePosition", this, &ShineLineController::SetShinePosition);
}

/// Paints the image's triangles again with the shifted mask, clipped to the mask's width and to the plate's corners.
void ShineLineController::PaintOver(const WidgetMesh& mesh, Painter& painter) const
{
    if (!shineMaskTexture)
        return;
    const Vec2 size = Rect().Size();
    const Picture& mask = shineMaskTexture->For(size * painter.Detail());
    // Positions 0 to 1 become shifts of -1 to 1, in widths of the image.
    const float shift = shinePosition * 2 - 1;
    for (size_t first = 0; first < mesh.indices.size(); first += 3)
    {
        Corners triangle;
        for (size_t i = first; i < first + 3; ++i)
            triangle.push_back(mesh.vertices[mesh.indices[i]]);
        Corners seen = Clipped(triangle, [&](Vec2 at) { return at.x - shift; });
        seen = Clipped(seen, [&](Vec2 at) { return shift + 1 - at.x; });
        // The product is x + y in canvas units, so a cut of 20 removes a corner with legs of 20.
        seen = Clipped(seen, [&](Vec2 at) { return Dot(at, size) - m_cut; });
        seen = Clipped(seen, [&](Vec2 at) { return Dot(Vec2{1, 1} - at, size) - m_cut; });
        // Back to the mask's own range: with a shift of 0.4, 0.4 to 1 becomes 0 to 0.6.
        for (WidgetMesh::Vertex& corner : seen)
            corner.uv2.x -= shift;
        painter.Polygon(mask, seen, shineColor);
    }
}
}
