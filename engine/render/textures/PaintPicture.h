#pragma once

#include <cstdint>
#include <vector>

namespace engine
{
/// A tiling camouflage texture: angular patches in two tones. 0 is the base paint.
struct PaintPicture
{
    static constexpr int Side = 256;   // pixels
    static constexpr float Metres = 3;

    PaintPicture();

    std::vector<uint8_t> Patches;
};
}
