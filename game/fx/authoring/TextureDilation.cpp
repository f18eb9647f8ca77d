/*
 * Fills see-through pixels with the alpha-weighted colour of their neighbours. Two forms do this,
 * one in repeated passes over a texture and one in a single blended pass over an array. Apply uses
 * the first on a copy and then puts the original alpha back.
 */
#include "game/fx/authoring/TextureDilation.h"

#include "engine/render/Texture.h"

using namespace engine;

namespace KV
{
namespace
{
/// The mean of the eight neighbours, each weighted by its alpha. None when all are transparent.
std::optional<Colour> MeanAround(int x, int y, const std::function<Colour(int x, int y)>& pixel)
{
    Colour sum = Colour::Clear;
    float weights = 0;
    for (int down : {-1, 0, 1})
        for (int across : {-1, 0, 1})
            if (Colour neighbour = pixel(x + across, y + down); across != 0 || down != 0)
            {
                sum = sum + neighbour * neighbour.a;
                weights += neighbour.a;
            }
    // An opaque red and a half opaque blue neighbour give two thirds red and one third blue. The
    // test also prevents a division by zero.
    return weights > 0 ? std::optional(sum * (1 / weights)) : std::nullopt;
}
}

void TextureDilation::Dilation(Texture& texture, int padding)
{
    for (int pass = 0; pass < padding; ++pass)
    {
        // Reading from a copy holds each pass to one pixel; otherwise a colour would run on along
        // the row. Filled pixels are opaque, so the next pass spreads from them.
        const Texture before = texture;
        auto pixel = [&](int x, int y) { return before.Pixel(x, y); };
        for (int y = 0; y < texture.Height(); ++y)
            for (int x = 0; x < texture.Width(); ++x)
                if (std::optional<Colour> mean = pixel(x, y).a < 0.5f ? MeanAround(x, y, pixel) : std::nullopt)
                    texture.SetPixel(x, y, {mean->r, mean->g, mean->b, 1});
    }
}

void TextureDilation::Dilation(std::vector<Colour>& pixels, int width, int height, bool tiled)
{
    const std::vector<Colour> before = pixels;
    // Neighbours lie at most one step outside. With a size of 8, -1 becomes 7 when tiled and 0
    // otherwise.
    auto inside = [&](int place, int size) { return tiled ? (place + size) % size : Limit(place, 0, size - 1); };
    auto pixel = [&](int x, int y) { return before.at(size_t(inside(x, width) + inside(y, height) * width)); };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (std::optional<Colour> mean = MeanAround(x, y, pixel))
                pixels[size_t(x + y * width)] = Lerp(*mean, pixel(x, y), pixel(x, y).a);
}

void TextureDilation::Apply(Texture& texture, int padding, bool tiled)
{
    Texture dilated = texture;
    // Set on the copy, so the texture's own setting stays as it was.
    dilated.Repeats = tiled;
    Dilation(dilated, padding);
    std::vector<uint8_t> pixels = dilated.Pixels();
    // Alpha is the last of each pixel's four bytes. Dilation made the filled pixels opaque, and
    // this restores the cut-out.
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = texture.Pixels()[alpha];
    texture.SetPixels(std::move(pixels));
}
}
