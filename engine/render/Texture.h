#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Asset.h"

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace engine
{
/// An RGBA texture with 8 bits for each channel, top row first. Content has them as ".texture.png", or describes a
/// pattern in a ".texture.json" (TexturePattern.h).
class Texture final : public Asset
{
public:
    Texture(int width, int height, std::vector<uint8_t> pixels);
    /// From the bytes of a PNG or JPEG file; none when they are no picture.
    static Ref<Texture> Decode(std::string_view bytes);
    /// Like Decode, but reads only the size now and the pixels at their first use, which must be on the main thread.
    static Ref<Texture> DecodeOnDemand(std::string bytes);

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    const std::vector<uint8_t>& Pixels() const;
    void SetPixels(std::vector<uint8_t> pixels);   // the size must stay the same
    /// y counts from the bottom. Places outside are wrapped when the texture repeats, else clamped.
    Colour Pixel(int x, int y) const;
    /// The pixel in which a texture coordinate lies.
    Colour PixelAt(Vec2 uv) const;
    void SetPixel(int x, int y, Colour colour);
    bool Repeats = true;

    uint32_t Version() const { return m_version; }   // grows with every change

private:
    size_t Offset(int x, int y) const;

    int m_width, m_height;
    mutable std::vector<uint8_t> m_pixels;
    mutable std::string m_encoded;   // the file's bytes, until they are decoded
    uint32_t m_version = 0;
};

std::string EncodePng(int width, int height, const std::vector<uint8_t>& pixels);
}
