#pragma once

#include "engine/base/Global.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <functional>
#include <vector>

namespace engine
{
class Texture;

/// The 2D triangles of the interface, drawn in order over the finished scene. Pixels count from the upper left corner.
struct Overlay
{
    struct Vertex   // laid out like those of Dear ImGui, so whole lists can be copied
    {
        Vec2 Place;
        Vec2 Picture;
        uint8_t Red, Green, Blue, Alpha;
    };
    struct Piece
    {
        Ref<Texture> Picture;   // none: plain colour
        Vec2 ClipMin, ClipMax;   // what lies outside is cut off
        uint32_t Count = 0;   // the number of indices; they follow the previous batch's
    };

    std::vector<Vertex> Vertices;
    std::vector<uint32_t> Indices;
    std::vector<Piece> Pieces;

    /// Fills an empty overlay, once for each picture that is drawn.
    static inline Global<std::function<void(Overlay&)>> Painter;
    /// The number of painters that cover the whole scene.
    static inline Global<int> Covering;
};
}
