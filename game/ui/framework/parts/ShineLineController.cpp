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

/// Clips a convex polygon at uv2.x = edge. Side 1 keeps the part above that value, side -1 the part below.
Corners ClippedAt(const Corners& polygon, float edge, float side)
{
    Corners kept;
    for (size_t i = 0; i < polygon.size(); ++i)
    {
        const WidgetMesh::Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
        const float fromInside = (from.uv2.x - edge) * side, toInside = (to.uv2.x - edge) * side;
        if (fromInside >= 0)
            kept.push_back(from);
        if (fromInside * toInside >= 0)
            continue;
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
    fields.Operation("SetShinePosition", this, &ShineLineController::SetShinePosition);
}

/// Paints the image's triangles again with the shifted mask, clipped to the mask's width.
void ShineLineController::PaintOver(const WidgetMesh& mesh, Painter& painter) const
{
    if (!shineMaskTexture)
        return;
    const Picture& mask = shineMaskTexture->For(Rect().Size() * painter.Detail());
    for (size_t first = 0; first < mesh.indices.size(); first += 3)
    {
        Corners triangle;
        for (size_t i = first; i < first + 3; ++i)
        {
            triangle.push_back(mesh.vertices[mesh.indices[i]]);
            triangle.back().uv2.x -= shinePosition * 2 - 1;
        }
        painter.Polygon(mask, ClippedAt(ClippedAt(triangle, 0, 1), 1, -1), shineColor);
    }
}
}
