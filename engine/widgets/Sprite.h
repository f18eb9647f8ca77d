#pragma once

#include "engine/resources/Asset.h"
#include "engine/widgets/drawing/Picture.h"

#include <map>
#include <string_view>

namespace engine
{
class Json;
class SpriteDrawing;

/// An interface image, either vector shapes or a bitmap. It is rasterised for its size on the screen.
class Sprite final : public Asset
{
public:
    explicit Sprite(std::unique_ptr<SpriteDrawing> drawing);
    explicit Sprite(const Ref<Texture>& texture);
    ~Sprite() override;
    /// The whole texture; as large in canvas units as it has pixels.
    static Ref<Sprite> Make(const Ref<Texture>& texture);
    /// From the bytes of a PNG or JPEG file; none when they are no picture.
    static Ref<Sprite> Decode(std::string_view bytes);

    Vec2 Size() const { return m_size; }
    /// The nine-slice borders: left, top, right, bottom, in canvas units.
    Vec4 Border() const { return m_border; }
    bool HasBorder() const { return m_border != Vec4(); }
    Ref<engine::Texture> Texture() const { return m_texture; }   // null for a vector sprite
    const SpriteDrawing* Drawing() const { return m_drawing.get(); }   // null for a bitmap sprite

    /// Returns the picture rasterised for this size in pixels. It may be smaller when it is only stretched.
    const Picture& For(Vec2 pixels) const;

private:
    Picture Draw(int width, int height) const;

    Vec2 m_size;
    Vec4 m_border;
    std::unique_ptr<SpriteDrawing> m_drawing;
    Ref<engine::Texture> m_texture;
    mutable std::map<std::pair<int, int>, Picture> m_pictures;
    mutable int m_generation = 0;
};
}
