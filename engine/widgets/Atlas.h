#pragma once

#include "engine/base/Math.h"
#include "engine/widgets/TextLayout.h"

#include <memory>

namespace engine
{
class Texture;

/// A part of a texture, to be drawn.
struct Picture
{
    Ref<Texture> texture;
    Vec2 min, max;   // shares of the texture, from its upper left corner
    int width = 0, height = 0;   // in pixels

    /// The point that lies at a share of the picture.
    Vec2 At(Vec2 share) const { return min + (max - min) * share; }
};

/// Many small pictures share few textures, so that a whole interface is drawn in few pieces.
class Atlas
{
public:
    Atlas();
    ~Atlas();
    /// That of the running program.
    static Atlas& Current();

    /// Pixels of four bytes each. What is drawn next to it never shows in it.
    Picture Add(int width, int height, const std::vector<uint8_t>& pixels);
    /// A plain white one, if possible in the texture that is in use already.
    Picture White(const Ref<Texture>& inUse);

    struct DrawnGlyph
    {
        Picture picture;   // no texture: a blank
        int left = 0, top = 0;   // from the pen's place on the baseline, y downwards
    };
    /// `quarter`: how many quarters of a pixel the pen stands to the right of a pixel's edge.
    const DrawnGlyph& Glyph(const Font::Glyph& glyph, float pixelSize, int quarter);

    /// Hands new pixels to their textures; after a picture is painted.
    void Finish();
    /// Grows when everything was forgotten to make room.
    int Generation() const { return m_generation; }

private:
    struct Page;
    Page& AddPage();

    std::vector<std::unique_ptr<Page>> m_pages;
    std::unordered_map<uint64_t, DrawnGlyph> m_glyphs;
    int m_generation = 0;
};
}
