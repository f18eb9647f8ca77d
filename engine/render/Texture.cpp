#include "engine/render/Texture.h"

#include "engine/resources/Resources.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#include <stb_image.h>
#include <stb_image_write.h>

namespace engine
{
namespace
{
constexpr int longestSide = 8192;   // a larger one is no picture of the game

struct Decoded
{
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

std::optional<Decoded> DecodePixels(std::string_view bytes)
{
    const auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
    Decoded picture;
    int channels = 0;
    if (!stbi_info_from_memory(data, int(bytes.size()), &picture.width, &picture.height, &channels) ||
        std::max(picture.width, picture.height) > longestSide)
        return std::nullopt;
    std::unique_ptr<uint8_t, decltype(&stbi_image_free)> pixels(
        stbi_load_from_memory(data, int(bytes.size()), &picture.width, &picture.height, &channels, 4), stbi_image_free);
    if (!pixels)
        return std::nullopt;
    picture.pixels.assign(pixels.get(), pixels.get() + size_t(picture.width) * size_t(picture.height) * 4);
    return picture;
}
}

Texture::Texture(int width, int height, std::vector<uint8_t> pixels)
    : m_width(width),
      m_height(height),
      m_pixels(std::move(pixels))
{
    m_pixels.resize(size_t(width) * size_t(height) * 4);
}

Ref<Texture> Texture::Decode(std::string_view bytes)
{
    std::optional<Decoded> picture = DecodePixels(bytes);
    return picture ? New<Texture>(picture->width, picture->height, std::move(picture->pixels)) : nullptr;
}

void Texture::SetPixels(std::vector<uint8_t> pixels)
{
    pixels.resize(m_pixels.size());
    m_pixels = std::move(pixels);
    ++m_version;
}

std::string EncodePng(int width, int height, const std::vector<uint8_t>& pixels)
{
    std::string png;
    auto append = [](void* into, void* data, int size) {
        static_cast<std::string*>(into)->append(static_cast<char*>(data), size_t(size));
    };
    stbi_write_png_to_func(append, &png, width, height, 4, pixels.data(), width * 4);
    return png;
}
}
