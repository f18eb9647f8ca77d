#pragma once

#include <cstdint>
#include <vector>

namespace engine
{
/// The pattern of camouflage paint, to be laid on it again and again: angular patches in two tones. 0 is the paint
/// itself.
struct PaintPicture
{
    static constexpr int Side = 256;   // pixels
    static constexpr float Metres = 3;

    PaintPicture();

    std::vector<uint8_t> Patches;
};
}
