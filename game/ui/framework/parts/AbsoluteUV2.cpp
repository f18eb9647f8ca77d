/*
 * Stretches the uv0 range of a mesh to 0..1 on each axis and stores the result in uv2: a first
 * pass finds the bounds, a second rescales the vertices against them.
 */
#include "game/ui/framework/parts/AbsoluteUV2.h"

#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AbsoluteUV2)

void AbsoluteUV2::ModifyMesh(std::span<WidgetMesh::Vertex> vertices) const
{
    constexpr float infinity = std::numeric_limits<float>::infinity();
    Vec2 min{infinity, infinity}, max{-infinity, -infinity};
    for (const WidgetMesh::Vertex& vertex : vertices)
    {
        min = {std::min(min.x, vertex.uv0.x), std::min(min.y, vertex.uv0.y)};
        max = {std::max(max.x, vertex.uv0.x), std::max(max.y, vertex.uv0.y)};
    }
    // With bounds 0.25 and 0.75, a value of 0.375 gives 0.125 / 0.5 = 0.25. The test avoids a
    // division by zero.
    auto share = [](float value, float from, float to) { return to > from ? (value - from) / (to - from) : 0; };
    for (WidgetMesh::Vertex& vertex : vertices)
        vertex.uv2 = {share(vertex.uv0.x, min.x, max.x), share(vertex.uv0.y, min.y, max.y)};
}
}
