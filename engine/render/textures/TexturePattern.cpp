/*
 * Paints textures from a short JSON description instead of an image file. DrawPattern reads and
 * checks the description and asks At for the colour of each pixel. At computes a number with the
 * function for the pattern's kind, and Along turns that into a colour. Nothing here calls
 * DrawPattern; it is registered with Resources when the program starts.
 */
#include "engine/render/textures/TexturePattern.h"

#include "engine/meshes/Noise.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

namespace engine
{
namespace
{
/// Tileable noise: four shifted copies, blended by position.
float TilingHills(Vec2 uv, Vec2 cells, uint32_t seed)
{
    // At u = 0 only the copy shifted by 1 counts, at u = 1 only the unshifted one, and both then
    // read the noise at the same point. So the opposite edges meet, and likewise along v.
    auto hills = [&](float x, float y) { return Hills((uv + Vec2{x, y}) * cells, seed); };
    return Lerp(Lerp(hills(1, 1), hills(0, 1), uv.x), Lerp(hills(1, 0), hills(0, 0), uv.x), uv.y);
}

float TreadAt(Vec2 uv, float treads)
{
    float fromMiddle = std::abs(uv.x * 2 - 1);
    // The lugs bend back towards both edges, by 0.3 of a tread at most. The print tiles along v
    // only with a whole number of treads.
    float lug = std::sin((uv.y * treads + fromMiddle * 0.3f) * 2 * pi);
    return Share(1, 0.7f, fromMiddle) * (0.8f + 0.2f * lug);
}

float FlameAt(Vec2 uv, Vec2 cells, uint32_t seed)
{
    // Frames run from left to right, beginning with the row at the highest v. With 4 by 4 cells, u
    // = 0.3 and v = 0.9 lie in the second frame, whose phase is 1/16.
    Vec2 cell{std::floor(uv.x * cells.x), std::floor((1 - uv.y) * cells.y)};
    float phase = (cell.y * cells.x + cell.x) / (cells.x * cells.y);
    Vec2 place{Repeat(uv.x * cells.x, 1), Repeat(uv.y * cells.y, 1)};
    // The noise rises with the phase, by one whole period over all frames. As it tiles, the last
    // frame leads back to the first.
    float tongues = TilingHills({place.x, Repeat(place.y * 0.6f - phase, 1)}, {5, 4}, seed);
    float side = std::abs(place.x - 0.5f + (tongues - 0.5f) * 0.4f * place.y) * 2;
    float body = 1.1f - side * (1.1f + place.y) - place.y * (1.5f - tongues);
    return body * 1.6f * Share(0, 0.12f, place.y) * Share(1, 0.9f, place.y);
}

Colour Along(const std::vector<Colour>& colours, float share)
{
    // With three colours a share of 0.75 gives place 1.5, halfway between the second and the
    // third. At a share of 1 `first` is already the last colour, and the min keeps the next lookup
    // inside the list. The list mustn't be empty, which DrawPattern makes sure of.
    float place = Limit01(share) * float(colours.size() - 1);
    auto first = size_t(place);
    return Lerp(colours[first], colours[std::min(first + 1, colours.size() - 1)], place - float(first));
}

Owned<Asset> DrawPattern(const Json& json, const std::string& file, const std::string&)
{
    constexpr int longest = 2048;
    FieldContext context(file);
    FieldSource source(json, context, "");
    FieldList fields(source);
    TexturePattern pattern;
    pattern.Fields(fields);
    fields.CloseReading();
    // Checked before the texture is made, so that a wrong size never allocates anything.
    if (pattern.Colours.empty() || std::min(pattern.Width, pattern.Height) < 1 ||
        std::max(pattern.Width, pattern.Height) > longest || std::min(pattern.Cells.x, pattern.Cells.y) < 1)
    {
        source.Refuse("a texture needs colours, at least one cell and sides of 1 to 2048 pixels");
        return nullptr;
    }

    Owned<Texture> texture = MakeOwned<Texture>(pattern.Width, pattern.Height, std::vector<uint8_t>());
    Vec2 size{float(pattern.Width), float(pattern.Height)};
    // Pixels are sampled at their centres, so u and v never quite reach 0 or 1.
    for (int y = 0; y < pattern.Height; ++y)
        for (int x = 0; x < pattern.Width; ++x)
            texture->SetPixel(x, y, pattern.At(Vec2{float(x) + 0.5f, float(y) + 0.5f} / size));
    return texture;
}

// The constant exists for its initialiser, which registers the loader; the comma operator then
// yields true.
const bool drawsPatterns = (Resources::RegisterKind(".texture.json", DrawPattern), true);
}

void TexturePattern::Fields(FieldList& fields)
{
    fields("pattern", Kind)("width", Width)("height", Height)("cells", Cells)("colors", Colours)("seed", Seed);
}

Colour TexturePattern::At(Vec2 uv) const
{
    auto seed = uint32_t(Seed);
    switch (Kind)
    {
    case PatternKind::Patches:
        return Along(Colours, TilingHills(uv, Cells, seed));
    case PatternKind::Tread:
        return Along(Colours, TreadAt(uv, Cells.y));
    case PatternKind::Flames:
        return Along(Colours, FlameAt(uv, Cells, seed));
    case PatternKind::Sky:
        break;
    }
    // The radius is 0 in the middle and 1 at the middle of each side. Its cube, halved, gives 0.5
    // there, which is the second of three colours, and changes little around the zenith.
    float radius = Length(uv * 2 - Vec2{1, 1});
    float cloud = Hills(uv * Cells, seed) * 0.6f + Hills(uv * Cells * 2.3f, seed + 1) * 0.4f;
    return Lerp(Along(Colours, radius * radius * radius / 2), Colours.back(), Share(0.5f, 0.8f, cloud));
}
}
