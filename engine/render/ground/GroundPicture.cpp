/*
 * Paints two greyscale pictures that repeat without a seam. The constructor lays out ripples and
 * then cracks as short straight strokes in metres, and Draw rasterises a stroke with soft edges,
 * wrapping pixels that fall outside. Both patterns have to meet themselves at the border, so their
 * shapes repeat after Metres.
 */
#include "engine/render/ground/GroundPicture.h"

#include "engine/meshes/Noise.h"

namespace engine
{
namespace
{
constexpr float pixel = GroundPicture::Metres / GroundPicture::Side;
constexpr int ripples = 56;   // 0.43 m apart
// Has to be even: row 18 continues as row 0, and both need the same shift.
constexpr int cells = 18;   // 1.3 m wide
}

GroundPicture::GroundPicture() : Ripples(size_t(Side) * Side), Cracks(Ripples.size())
{
    // Ripples run along x, sway a little, and fade in and out.
    constexpr int steps = 64;
    for (int ripple = 0; ripple < ripples; ++ripple)
    {
        // The remainder makes step 64 equal step 0, and both sines complete whole periods, so a
        // ripple's right end meets its left end.
        auto height = [&](int step) {
            float angle = float(step % steps) * 2 * pi / steps;
            float sway =
                std::sin(angle + float(ripple) * 0.3f) * 0.3f + std::sin(angle * 3 + float(ripple) * 0.7f) * 0.08f;
            return (float(ripple) + Chance(ripple, 1) * 0.4f) * Metres / ripples + sway;
        };
        for (int step = 0; step < steps; ++step)
        {
            // Two periods across the picture. The clamp leaves a gap where the sine is below about
            // -0.42 and full strength above 0.42.
            float strength = Limit01(std::sin(float(step) * 2 * pi / steps * 2 + Chance(ripple, 2) * 6) * 1.2f + 0.5f);
            float x = float(step) * Metres / steps;
            Draw(Ripples, x, height(step), x + Metres / steps, height(step + 1), 0.09f, strength);
        }
    }

    // Cracks follow the sides of a bent honeycomb; a cell in every second row is shifted by half its width.
    auto corner = [](int column, int row, int which) {
        // The random bend uses wrapped numbers while the position below keeps the real ones.
        // Column -1 is thus bent like column 17 but lies left of the edge, where Draw wraps it.
        int wrapped = (column % cells + cells) % cells;
        int wrappedRow = (row % cells + cells) % cells;
        float shift = row & 1 ? 0.5f : 0;
        Vec2 bent{Chance(wrapped, wrappedRow, which, 5) - 0.5f, Chance(wrapped, wrappedRow, which, 6) - 0.5f};
        return Vec2{float(column) + shift + bent.x * 0.55f, float(row) + (which ? 0.33f : 0) + bent.y * 0.45f} *
            (Metres / cells);
    };
    for (int row = 0; row < cells; ++row)
        for (int column = 0; column < cells; ++column)
        {
            Vec2 low = corner(column, row, 0);
            Vec2 high = corner(column, row, 1);
            // Rows shifted by half a cell have their lower neighbours at column and column + 1,
            // the others at column - 1 and column.
            int left = row & 1 ? column : column - 1;
            float width = 0.035f + 0.035f * Chance(column, row, 7);
            for (Vec2 to : {low, corner(left, row + 1, 0), corner(left + 1, row + 1, 0)})
                Draw(Cracks, high.x, high.y, to.x, to.y, width, 1);
        }
}

/// Positions are in metres and wrap around the texture's edges.
void GroundPicture::Draw(
    std::vector<uint8_t>& picture, float x, float y, float toX, float toY, float width, float strength)
{
    Vec2 from = Vec2{x, y} / pixel;
    Vec2 way = Vec2{toX, toY} / pixel - from;
    // Half the width in pixels: 0.09 m gives 1.92. The minimum keeps thin lines from breaking up.
    float half = std::max(width / pixel / 2, 0.7f);
    auto reach = int(half + 2);
    int left = int(std::floor(std::min(from.x, from.x + way.x))) - reach;
    int right = int(std::ceil(std::max(from.x, from.x + way.x))) + reach;
    int low = int(std::floor(std::min(from.y, from.y + way.y))) - reach;
    int high = int(std::ceil(std::max(from.y, from.y + way.y))) + reach;
    for (int row = low; row <= high; ++row)
        for (int column = left; column <= right; ++column)
        {
            Vec2 place = Vec2{float(column), float(row)} - from;
            // The nearest point of the stroke, as a share of its length. The lower limit avoids
            // dividing by zero when both ends coincide.
            float along = Limit01(Dot(place, way) / std::max(SqrLength(way), 0.01f));
            // Falls from full to nothing over one pixel around the edge of the stroke.
            float cover = Limit01(half + 0.5f - Length(place - way * along)) * strength;
            // The mask wraps negative numbers too, -1 to 1023, but needs Side to be a power of
            // two.
            uint8_t& there = picture[size_t(row & (Side - 1)) * Side + size_t(column & (Side - 1))];
            // The maximum, not the sum, so that overlapping ends of strokes do not show as
            // brighter dots.
            there = std::max(there, uint8_t(cover * 255));
        }
}
}
