/*
 * Provides a sprite as a picture that suits a wanted size in pixels. A SpriteDrawing is drawn anew
 * at that size, while a texture is halved until it is close to it. For keeps one picture for each
 * size and forgets them when the atlas changes its generation. The loaders for both kinds of file
 * are registered during static initialisation.
 */
#include "engine/widgets/Sprite.h"

#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/drawing/Atlas.h"
#include "engine/widgets/drawing/SpriteDrawing.h"

namespace engine
{
namespace
{
constexpr int longestSide = 4096;   // pixels of a picture, more than any screen shows

/// Downsamples by two: each pixel is the alpha-weighted mean of four.
std::vector<uint8_t> Halved(const std::vector<uint8_t>& pixels, int width, int height)
{
    // An odd last row or column is dropped: 5 by 3 pixels become 2 by 1.
    std::vector<uint8_t> half(size_t(width / 2) * size_t(height / 2) * 4);
    for (int y = 0; y < height / 2; ++y)
        for (int x = 0; x < width / 2; ++x)
        {
            // Weighting by alpha keeps the colour of transparent pixels from bleeding in. One
            // opaque red pixel and three transparent ones give pure red with alpha 255 / 4 = 63.
            int sums[4] = {};
            for (int corner = 0; corner < 4; ++corner)
            {
                const uint8_t* from = &pixels[size_t((y * 2 + corner / 2) * width + x * 2 + corner % 2) * 4];
                for (int part = 0; part < 3; ++part)
                    sums[part] += from[part] * from[3];
                sums[3] += from[3];
            }
            uint8_t* to = &half[size_t(y * (width / 2) + x) * 4];
            // Four fully transparent pixels have no weight to divide by, so they become
            // transparent white.
            for (int part = 0; part < 3; ++part)
                to[part] = uint8_t(sums[3] ? sums[part] / sums[3] : 255);
            to[3] = uint8_t(sums[3] / 4);
        }
    return half;
}

const bool registered = [] {
    Resources::RegisterKind(".sprites.json", [](const Json& description, const std::string& file, const std::string&) {
        return MakeOwned<Sprite>(std::make_unique<SpriteDrawing>(description, file));
    });
    Resources::RegisterRawKind(".png", [](std::string bytes, const std::string& file) -> Owned<Asset> {
        if (Ref<Texture> texture = Texture::DecodeOnDemand(std::move(bytes)))
            return MakeOwned<Sprite>(texture);
        Log::Error(file + " is no picture");
        return nullptr;
    });
    return true;
}();
}

// Size and border are read from the drawing before it is moved, so m_drawing must be declared
// after them.
Sprite::Sprite(std::unique_ptr<SpriteDrawing> drawing)
    : m_size(drawing->Size()),
      m_border(drawing->Border()),
      m_drawing(std::move(drawing))
{
}

Sprite::Sprite(const Ref<engine::Texture>& texture)
    : m_size{float(texture->Width()), float(texture->Height())},
      m_texture(texture)
{
}

Sprite::~Sprite() = default;

Ref<Sprite> Sprite::Make(const Ref<engine::Texture>& texture) { return texture ? New<Sprite>(texture) : nullptr; }

Ref<Sprite> Sprite::Decode(std::string_view bytes) { return Make(Texture::Decode(bytes)); }

const Picture& Sprite::For(Vec2 pixels) const
{
    // The smaller scale: a picture that is stretched one way needs no more pixels for that.
    float scale = std::max(std::min(pixels.x / m_size.x, pixels.y / m_size.y), 0.01f);
    // For a sprite of 100 by 50 shown at 200 by 50 the scales are 2 and 1, so it is made at 100 by
    // 50. Each side gets at least one pixel.
    int width = Limit(Rounded(m_size.x * scale), 1, longestSide);
    int height = Limit(Rounded(m_size.y * scale), 1, longestSide);
    if (std::exchange(m_generation, Atlas::Current().Generation()) != Atlas::Current().Generation())
        m_pictures.clear();
    auto [known, isNew] = m_pictures.try_emplace({width, height});
    if (isNew)
        known->second = Draw(width, height);
    // Refers into m_pictures, so it must not be kept beyond the next clearing.
    return known->second;
}

Picture Sprite::Draw(int width, int height) const
{
    if (m_drawing)
        return Atlas::Current().Add(width, height, m_drawing->Draw(width, height));
    int ownWidth = m_texture->Width(), ownHeight = m_texture->Height();
    std::vector<uint8_t> pixels = m_texture->Pixels();
    // Stops before either side falls below the request: 256 by 256 for 100 by 100 ends at 128 by
    // 128. A smaller texture keeps its own size.
    while (ownWidth >= width * 2 && ownHeight >= height * 2)
    {
        pixels = Halved(pixels, ownWidth, ownHeight);
        ownWidth /= 2;
        ownHeight /= 2;
    }
    return Atlas::Current().Add(ownWidth, ownHeight, pixels);
}
}
