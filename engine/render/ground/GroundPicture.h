#pragma once

#include <cstdint>
#include <vector>

namespace engine
{
/// A tiling texture for the ground: sand ripples in one channel, salt cracks in the other. 0 is no line.
struct GroundPicture
{
    static constexpr int Side = 1024;   // pixels
    static constexpr float Metres = 24;

    GroundPicture();

    std::vector<uint8_t> Ripples, Cracks;

private:
    static void Draw(
        std::vector<uint8_t>& picture, float x, float y, float toX, float toY, float width, float strength);
};
}
