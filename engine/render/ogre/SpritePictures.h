#pragma once

#include "engine/render/Billboard.h"

namespace engine
{
/// The built-in textures of billboards, side by side. A pixel holds a normal, by which light falls on it, and its
/// opacity.
struct SpritePictures
{
    static constexpr int Side = 128;   // pixels of each
    static constexpr int Count = int(BillboardLook::Flame) + 1;   // of the looks

    std::vector<uint8_t> Pixels;

    SpritePictures();
    /// Stones have facets; all others are flat.
    static bool IsStone(BillboardLook look) { return look == BillboardLook::Puff || look == BillboardLook::Flame; }
};
}
