#pragma once

#include "engine/widgets/Font.h"
#include "engine/widgets/drawing/Picture.h"

#include <memory>

namespace engine
{
/// A texture atlas for the interface's small pictures, so that it is drawn in few batches.
class Atlas
{
public:
    Atlas();
    ~Atlas();
    /// That of the running program.
    static Atlas& Current();

    /// Adds RGBA pixels, padded so that neighbours don't bleed in.
    Picture Add(int width, int height, const std::vector<uint8_t>& pixels);
    /// Returns a white texel, from the texture in use if possible.
    Picture White(const Ref<Texture>& inUse);

    struct DrawnGlyph
    {
        Picture picture;   // no texture: a blank
        int left = 0, top = 0;   // from the pen's place on the baseline, y downwards
    };
    /// `quarter` is the pen's subpixel offset, in quarters of a pixel.
    const DrawnGlyph& Glyph(const Font::Glyph& glyph, float pixelSize, int quarter);

    /// Uploads new pixels to their textures. Called after painting.
    void Finish();
    /// Incremented when the atlas was cleared to make room.
    int Generation() const { return m_generation; }

private:
    struct Page;
    Page& AddPage();

    std::vector<std::unique_ptr<Page>> m_pages;
    std::unordered_map<uint64_t, DrawnGlyph> m_glyphs;
    int m_generation = 0;
};
}
