/*
 * Reads the system's font files with stb_truetype and supplies glyph numbers, metrics, bitmaps and
 * outlines. Find looks a name up in a list of files made once, and keeps what it loads, so its
 * pointers stay valid for the process. Metrics and outlines are multiplied by m_em, which makes
 * them independent of the text size; Draw applies the pixel size itself. Find, Advance and Kerning
 * fill caches without a lock, so calls from several threads must not overlap.
 */
#include "engine/widgets/drawing/FontFile.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <stb_truetype.h>

namespace engine
{
namespace fs = std::filesystem;

namespace
{
constexpr int piecesOfACurve = 8;

/// The system's font files by name.
const std::map<std::string, fs::path>& FilesOfTheSystem()
{
    static const std::map<std::string, fs::path> files = [] {
        std::map<std::string, fs::path> found;
        // The first file found under a name is kept, so the first folder wins.
        for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts"})
        {
            // With an error code a missing folder doesn't throw; it is skipped. An error on the
            // way ends that folder but keeps the files found so far.
            std::error_code error;
            for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
                 entry.increment(error))
                found.emplace(entry->path().filename(), entry->path());
        }
        return found;
    }();
    return files;
}
}

const FontFile* FontFile::Find(const std::string& name)
{
    static std::map<std::string, std::unique_ptr<FontFile>> kept;
    std::unique_ptr<FontFile>& font = kept[name];
    if (font)
        return font.get();
    auto file = FilesOfTheSystem().find(name);
    if (file == FilesOfTheSystem().end())
    {
        Log::Error("the system has no font " + name);
        return nullptr;
    }
    font.reset(new FontFile(ReadFile(file->second).value_or("")));
    // The font's entry is already in the map, so numbers begin at 1. Names that failed earlier
    // count too.
    font->m_number = int(kept.size());
    // The constructor reports failure as a scale of 0. The entry then stays null, and the next
    // call tries again.
    if (font->m_em == 0)
    {
        Log::Error(file->second.string() + " can't be read as a font");
        font.reset();
    }
    return font.get();
}

FontFile::FontFile(std::string bytes) : m_bytes(std::move(bytes)), m_info(std::make_unique<stbtt_fontinfo>())
{
    // stb_truetype keeps this pointer instead of copying the data, so m_bytes must stay unchanged
    // as long as m_info is used.
    const auto* data = reinterpret_cast<const uint8_t*>(m_bytes.data());
    // The size is tested first, because stb_truetype isn't told the length and would read the
    // header beyond a shorter file.
    if (m_bytes.size() < 12 || !stbtt_InitFont(m_info.get(), data, stbtt_GetFontOffsetForIndex(data, 0)))
    {
        m_em = 0;
        return;
    }
    // One divided by the font's units per em: with 1000 units, an advance of 500 becomes 0.5.
    m_em = stbtt_ScaleForMappingEmToPixels(m_info.get(), 1);
    int ascent = 0, descent = 0, gap = 0;
    stbtt_GetFontVMetrics(m_info.get(), &ascent, &descent, &gap);
    m_ascent = float(ascent) * m_em;
    // Font files give the descent as negative below the baseline: -200 of 1000 units becomes 0.2.
    m_descent = -float(descent) * m_em;
}

FontFile::~FontFile() = default;

int FontFile::GlyphOf(char32_t letter) const { return stbtt_FindGlyphIndex(m_info.get(), int(letter)); }

float FontFile::Advance(int glyph) const
{
    auto [known, isNew] = m_advances.try_emplace(glyph);
    if (isNew)
    {
        int advance = 0, left = 0;
        stbtt_GetGlyphHMetrics(m_info.get(), glyph, &advance, &left);
        known->second = float(advance) * m_em;
    }
    return known->second;
}

float FontFile::Kerning(int left, int right) const
{
    // Glyph numbers fit into 16 bits, so both share one key, and their order counts: 3 before 5 is
    // 196613.
    auto [known, isNew] = m_kerning.try_emplace(uint32_t(left) << 16 | uint32_t(right));
    if (isNew)
        known->second = float(stbtt_GetGlyphKernAdvance(m_info.get(), left, right)) * m_em;
    return known->second;
}

FontFile::Picture FontFile::Draw(int glyph, float pixelSize, float shift) const
{
    float scale = m_em * pixelSize;
    Picture picture;
    int right = 0, bottom = 0;
    // Must get the same scale and shift as the drawing below, or the glyph wouldn't fit its box.
    stbtt_GetGlyphBitmapBoxSubpixel(
        m_info.get(), glyph, scale, scale, shift, 0, &picture.left, &picture.top, &right, &bottom);
    picture.width = right - picture.left;
    picture.height = bottom - picture.top;
    picture.coverage.resize(size_t(picture.width) * size_t(picture.height));
    // A blank such as the space has an empty box; it keeps its place but has no pixels to draw.
    if (!picture.coverage.empty())
        stbtt_MakeGlyphBitmapSubpixel(m_info.get(), picture.coverage.data(), picture.width, picture.height,
            picture.width, scale, scale, shift, 0, glyph);
    return picture;
}

std::vector<std::vector<Vec2>> FontFile::Outline(int glyph) const
{
    std::vector<std::vector<Vec2>> contours;
    stbtt_vertex* corners = nullptr;
    int count = stbtt_GetGlyphShape(m_info.get(), glyph, &corners);
    for (const stbtt_vertex& corner : std::span(corners, size_t(count)))
    {
        auto point = [&](int x, int y) { return Vec2{float(x), float(y)} * m_em; };
        Vec2 to = point(corner.x, corner.y);
        // Each contour begins with a move, so for the other types there is a last point to
        // continue from.
        if (corner.type == STBTT_vmove)
        {
            contours.push_back({to});
            continue;
        }
        Vec2 from = contours.back().back();
        Vec2 c1 = point(corner.cx, corner.cy);
        Vec2 c2 = corner.type == STBTT_vcubic ? point(corner.cx1, corner.cy1) : c1;
        // Adds the 7 points between the ends; the end itself follows below, which makes 8 pieces.
        // A straight line adds only its end. For a quadratic curve from (0, 0) by (1, 2) to (2,
        // 0), i = 4 gives t = 0.5 and the point (1, 1).
        for (int i = 1; i < piecesOfACurve && corner.type != STBTT_vline; ++i)
        {
            float t = float(i) / piecesOfACurve, s = 1 - t;
            contours.back().push_back(corner.type == STBTT_vcurve
                    ? from * (s * s) + c1 * (2 * s * t) + to * (t * t)
                    : from * (s * s * s) + c1 * (3 * s * s * t) + c2 * (3 * s * t * t) + to * (t * t * t));
        }
        contours.back().push_back(to);
    }
    // The corners were allocated by stb_truetype and have to be given back to it.
    stbtt_FreeShape(m_info.get(), corners);
    return contours;
}
}
