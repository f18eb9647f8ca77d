/*
 * Decodes PNG and JPEG bytes into RGBA pixels, lets code read and change them, and encodes them
 * again. The header is checked before any pixels are decoded. A texture made on demand keeps the
 * file's bytes until Pixels() is first called, so code here reaches the pixels through that method
 * before it uses them. Changes raise the version.
 */
#include "engine/render/Texture.h"

#include "engine/base/Log.h"
#include "engine/render/textures/Jpeg.h"
#include "engine/resources/Resources.h"

#include <stb_image.h>
#include <stb_image_write.h>

namespace engine
{
namespace
{
// A square picture of this size takes 8192 * 8192 * 4 bytes, or 256 MB, once decoded.
constexpr int longestSide = 8192;   // larger images are rejected

struct Decoded
{
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

/// Reads an image's header. Returns false when it is invalid or too large, or of a format that nobody uses: some of the
/// library's decoders write behind their buffers.
bool ReadSize(std::string_view bytes, int& width, int& height)
{
    if (!bytes.starts_with("\x89PNG") && !bytes.starts_with("\xFF\xD8"))   // PNG and JPEG
        return false;
    const auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
    // Parses the header alone, so the limit applies before memory for the pixels is needed.
    return stbi_info_from_memory(data, int(bytes.size()), &width, &height, nullptr) &&
        std::max(width, height) <= longestSide;
}

std::optional<Decoded> DecodePixels(std::string_view bytes)
{
    const auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
    Decoded picture;
    int channels = 0;
    if (!ReadSize(bytes, picture.width, picture.height))
        return std::nullopt;
    // The 4 asks for RGBA whatever the file holds; `channels` receives the file's own count. The
    // pointer frees the library's buffer on every way out.
    std::unique_ptr<uint8_t, decltype(&stbi_image_free)> pixels(
        stbi_load_from_memory(data, int(bytes.size()), &picture.width, &picture.height, &channels, 4), stbi_image_free);
    if (!pixels)
        return std::nullopt;
    picture.pixels.assign(pixels.get(), pixels.get() + size_t(picture.width) * size_t(picture.height) * 4);
    return picture;
}

// The stb writers may hand over a file in several pieces, so each is appended to the string behind
// `text`.
void AppendBytes(void* text, void* bytes, int size)
{
    static_cast<std::string*>(text)->append(static_cast<char*>(bytes), size_t(size));
}

Owned<Asset> TextureFromFile(const std::string& bytes, const std::string& file)
{
    if (std::optional<Decoded> picture = DecodePixels(bytes))
        return MakeOwned<Texture>(picture->width, picture->height, std::move(picture->pixels));
    Log::Error(file + " is no picture");
    return nullptr;
}

const bool readsTextureFiles = (Resources::RegisterRawKind(".texture.png", TextureFromFile), true);
}

Texture::Texture(int width, int height, std::vector<uint8_t> pixels)
    : m_width(width),
      m_height(height),
      m_pixels(std::move(pixels))
{
    // Offset() relies on exactly this size. Missing bytes become 0, surplus ones are cut off.
    m_pixels.resize(size_t(width) * size_t(height) * 4);
}

Ref<Texture> Texture::Decode(std::string_view bytes)
{
    std::optional<Decoded> picture = DecodePixels(bytes);
    return picture ? New<Texture>(picture->width, picture->height, std::move(picture->pixels)) : nullptr;
}

Ref<Texture> Texture::DecodeOnDemand(std::string bytes)
{
    // Starts empty, because ReadSize() writes the size straight into the members.
    Ref<Texture> texture = New<Texture>(0, 0, std::vector<uint8_t>());
    if (!ReadSize(bytes, texture->m_width, texture->m_height))
        return nullptr;
    texture->m_encoded = std::move(bytes);
    return texture;
}

const std::vector<uint8_t>& Texture::Pixels() const
{
    if (m_encoded.empty())
        return m_pixels;
    // The exchange empties m_encoded before the result is known, so a damaged file is decoded and
    // reported once and not at each call.
    if (std::optional<Decoded> picture = DecodePixels(std::exchange(m_encoded, {})))
        m_pixels = std::move(picture->pixels);
    else
        Log::Error("a picture's pixels are damaged; it stays transparent");
    // After a failure this fills the whole picture with zeros, which is transparent black, and
    // places from Offset() stay within the vector.
    m_pixels.resize(size_t(m_width) * size_t(m_height) * 4);
    return m_pixels;
}

void Texture::SetPixels(std::vector<uint8_t> pixels)
{
    // Calling Pixels() also uses up the encoded bytes. If they stayed, the next read would decode
    // them over the new pixels.
    pixels.resize(Pixels().size());
    m_pixels = std::move(pixels);
    ++m_version;
}

size_t Texture::Offset(int x, int y) const
{
    auto inside = [&](int place, int size) {
        // The remainder keeps the sign in C++, hence the second one: -1 at a size of 4 gives -1,
        // then 3.
        return Repeats ? (place % size + size) % size : Limit(place, 0, size - 1);
    };
    // Rows are stored from the top while y counts from the bottom. In a 4 by 4 picture, x 1 and y
    // 0 lie at (3 * 4 + 1) * 4 = 52.
    return (size_t(m_height - 1 - inside(y, m_height)) * size_t(m_width) + size_t(inside(x, m_width))) * 4;
}

Colour Texture::Pixel(int x, int y) const
{
    const uint8_t* bytes = &Pixels()[Offset(x, y)];
    return {float(bytes[0]) / 255, float(bytes[1]) / 255, float(bytes[2]) / 255, float(bytes[3]) / 255};
}

Colour Texture::PixelAt(Vec2 uv) const
{
    // Rounds down and not towards zero: -0.1 at a width of 4 is -0.4 and must become pixel -1,
    // which wraps to 3. As 0 it would double the first pixel.
    return Pixel(Cut(std::floor(uv.x * float(m_width))), Cut(std::floor(uv.y * float(m_height))));
}

void Texture::SetPixel(int x, int y, Colour colour)
{
    Pixels();   // decodes them
    uint8_t* bytes = &m_pixels[Offset(x, y)];
    for (float part : {colour.r, colour.g, colour.b, colour.a})
        *bytes++ = uint8_t(std::lround(Limit01(part) * 255));
    ++m_version;
}

std::string EncodePng(int width, int height, const std::vector<uint8_t>& pixels)
{
    std::string png;
    // The last argument is the length of a row in bytes.
    stbi_write_png_to_func(AppendBytes, &png, width, height, 4, pixels.data(), width * 4);
    return png;
}

std::string EncodeJpeg(const Texture& picture, int quality)
{
    std::string jpeg;
    // JPEG has no transparency, and the writer ignores the fourth channel.
    stbi_write_jpg_to_func(AppendBytes, &jpeg, picture.Width(), picture.Height(), 4, picture.Pixels().data(), quality);
    return jpeg;
}
}
