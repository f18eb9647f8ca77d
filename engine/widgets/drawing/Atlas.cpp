/*
 * Packs small pictures and glyphs into shared pages, each with one texture. Add writes only to a
 * page's pixels in memory; they reach the texture in Finish. When there are too many pages, Finish
 * drops them all together with the glyphs and increments the generation. From then on references
 * returned by Glyph are invalid, so whoever keeps them has to compare Generation and ask again.
 */
#include "engine/widgets/drawing/Atlas.h"

#include "engine/base/Global.h"
#include "engine/render/Texture.h"

#include <stb_rect_pack.h>

namespace engine
{
namespace
{
constexpr int pageSize = 512;
constexpr int largest = pageSize / 2;   // larger pictures get their own texture
// A page has 512 * 512 * 4 bytes of pixels, so 48 of them take 48 MiB of memory.
constexpr size_t mostPages = 48;
constexpr int whiteSize = 4;
}

struct Atlas::Page
{
    Page() : nodes(pageSize), pixels(size_t(pageSize) * pageSize * 4)
    {
        // With as many nodes as pixels across, stb_rect_pack doesn't round widths up.
        stbrp_init_target(&packing, pageSize, pageSize, nodes.data(), pageSize);
    }

    /// With a border of one pixel, which repeats the picture's edge.
    std::optional<Picture> Add(int width, int height, const std::vector<uint8_t>& source)
    {
        stbrp_rect place{.w = stbrp_coord(width + 2), .h = stbrp_coord(height + 2)};
        if (!stbrp_pack_rects(&packing, &place, 1))
            return std::nullopt;
        for (int y = -1; y <= height; ++y)
            for (int x = -1; x <= width; ++x)
            {
                // Limiting the source place makes the border repeat the edge: row -1 reads row 0,
                // and row `height` reads the last one.
                size_t from = size_t(Limit(y, 0, height - 1) * width + Limit(x, 0, width - 1)) * 4;
                size_t to = size_t((place.y + 1 + y) * pageSize + place.x + 1 + x) * 4;
                std::copy_n(&source[from], 4, &pixels[to]);
            }
        hasChanged = true;
        // Leaves the border out: a picture 4 wide, packed at 0, spans 1/512 to 5/512.
        Vec2 corner{float(place.x + 1), float(place.y + 1)};
        return Picture{texture, corner / float(pageSize),
            (corner + Vec2{float(width), float(height)}) / float(pageSize), width, height};
    }

    stbrp_context packing;
    std::vector<stbrp_node> nodes;
    std::vector<uint8_t> pixels;
    Ref<Texture> texture = New<Texture>(pageSize, pageSize, std::vector<uint8_t>());
    Picture white;
    bool hasChanged = false;
};

Atlas::Atlas() = default;
Atlas::~Atlas() = default;

Atlas& Atlas::Current()
{
    static Global<std::shared_ptr<Atlas>> atlas;
    if (!*atlas)
        atlas = std::make_shared<Atlas>();
    return **atlas;
}

Atlas::Page& Atlas::AddPage()
{
    // Held by pointer, because the packing context points into itself and a Page must not move
    // when the vector grows.
    Page& page = *m_pages.emplace_back(std::make_unique<Page>());
    page.white = *page.Add(whiteSize, whiteSize, std::vector<uint8_t>(whiteSize * whiteSize * 4, 255));
    return page;
}

Picture Atlas::Add(int width, int height, const std::vector<uint8_t>& pixels)
{
    if (width <= 0 || height <= 0)
        return {};
    if (width > largest || height > largest)
        return {New<Texture>(width, height, pixels), {0, 0}, {1, 1}, width, height};
    for (const std::unique_ptr<Page>& page : m_pages)
        if (std::optional<Picture> picture = page->Add(width, height, pixels))
            return *picture;
    // Can't fail: at most 258 pixels with the border fit beside the white square's 6 on a new
    // page.
    return *AddPage().Add(width, height, pixels);
}

Picture Atlas::White(const Ref<Texture>& inUse)
{
    for (const std::unique_ptr<Page>& page : m_pages)
        if (page->texture == inUse)
            return page->white;
    return m_pages.empty() ? AddPage().white : m_pages[0]->white;
}

const Atlas::DrawnGlyph& Atlas::Glyph(const Font::Glyph& glyph, float pixelSize, int quarter)
{
    uint64_t sixtyfourths = uint64_t(Rounded(pixelSize * 64));
    // From the top: 16 bits for the file, 16 for the glyph, 30 for the size and 2 for the quarter,
    // which must be 0 to 3. A size of 12.5 is 800 sixty-fourths, and with quarter 3 the low half
    // is 3203.
    uint64_t key =
        uint64_t(glyph.file->Number()) << 48 | uint64_t(glyph.number) << 32 | sixtyfourths << 2 | uint64_t(quarter);
    auto [known, isNew] = m_glyphs.try_emplace(key);
    if (!isNew)
        return known->second;
    FontFile::Picture drawn = glyph.file->Draw(glyph.number, pixelSize, float(quarter) / 4);
    // White everywhere, with the glyph's coverage as alpha.
    std::vector<uint8_t> pixels(drawn.coverage.size() * 4, 255);
    for (size_t i = 0; i < drawn.coverage.size(); ++i)
        pixels[i * 4 + 3] = drawn.coverage[i];
    known->second = {Add(drawn.width, drawn.height, pixels), drawn.left, drawn.top};
    return known->second;
}

void Atlas::Finish()
{
    for (const std::unique_ptr<Page>& page : m_pages)
        if (std::exchange(page->hasChanged, false))
            page->texture->SetPixels(page->pixels);
    // Tested here and not in Add, so that pictures handed out during painting keep their page
    // until it ends.
    if (m_pages.size() <= mostPages)
        return;
    m_pages.clear();
    m_glyphs.clear();
    ++m_generation;
}
}
