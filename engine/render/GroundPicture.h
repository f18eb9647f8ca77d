#pragma once

#include <cstdint>
#include <vector>

namespace engine
{
/// What the wind and the sun have drawn on the ground, to be laid on it again and again: ripples of sand in one
/// channel, cracks of dry salt in the other. 0 is no line.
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
