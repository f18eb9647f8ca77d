/*
 * Draws a square map of 900 by 900 pixels from the active scene and recorded battles. The
 * constructor marks where the mesh lies, Add counts visits and stuck cases into two more grids of
 * the same layout, and Png blends the three into colours. PixelAt gives the index that they share,
 * row * size + column. Add may run for one battle after another before Png is called.
 */
#include "game/devtools/trials/TrackPicture.h"

#include "engine/navigation/NavMesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/Texture.h"

using namespace engine;

namespace KV::Trials
{
TrackPicture::TrackPicture()
{
    constexpr float sky = 100, tolerance = 0.6f;
    constexpr int groundArea = 1;
    // Must divide size, or the last block would be filled past the end of its row.
    constexpr int pixelsPerSample = 3;

    LayerMask terrain = Layers::Mask({"Terrain"});
    for (int row = 0; row < size; row += pixelsPerSample)
        for (int column = 0; column < size; column += pixelsPerSample)
        {
            // At 5 pixels a metre the map spans 180 m around the origin: column 0 is x = -90, row
            // 0 is z = 90.
            Vec3 above{float(column - size / 2) / pixelsPerMetre, sky, float(size / 2 - row) / pixelsPerMetre};
            Hit ground;
            bool isOnMesh = Physics::Ray(above, -Vec3::Up, 2 * sky, terrain, ground) &&
                NavMesh::Nearest(ground.Point, tolerance, groundArea);
            for (int line = row; line < row + pixelsPerSample; ++line)
                std::fill_n(m_isOnMesh.begin() + line * size + column, pixelsPerSample, isOnMesh);
        }
}

std::optional<size_t> TrackPicture::PixelAt(Vec3 point)
{
    int column = Rounded(point.x * pixelsPerMetre + size / 2.f), row = Rounded(size / 2.f - point.z * pixelsPerMetre);
    return std::min(column, row) >= 0 && std::max(column, row) < size ? std::optional<size_t>(row * size + column)
                                                                      : std::nullopt;
}

void TrackPicture::Add(const BattleFigures& battle)
{
    // Offsets are in pixels and each is checked alone, so a disc at the map's edge is clipped.
    auto stamp = [](std::vector<int>& counts, Vec3 middle, int radius) {
        for (int x = -radius; x <= radius; ++x)
            for (int z = -radius; z <= radius; ++z)
                if (auto pixel = PixelAt(middle + Vec3{float(x), 0, float(z)} / pixelsPerMetre);
                    pixel && x * x + z * z <= radius * radius)
                    ++counts[*pixel];
    };
    for (Vec3 point : battle.track)
        stamp(m_visits, point, 2);
    // A case of 3 s gets a radius of 4 pixels; from 19 s on it stays at 20.
    for (const BattleFigures::StuckCase& stuck : battle.stuckCases)
        stamp(m_stuck, stuck.place, std::min(Cut(stuck.seconds) + 1, 20));
}

std::string TrackPicture::Png() const
{
    constexpr Colour blocked{0.25f, 0.24f, 0.23f}, mesh{0.93f, 0.91f, 0.87f}, track{0.05f, 0.3f, 0.75f};

    // Logarithms keep rare tracks visible: if the busiest pixel has 99 visits, 9 give log 10 / log
    // 100, half of the way to blue. The floor of 1 avoids dividing by log 1 = 0.
    float busiest = std::log1p(float(std::max(std::ranges::max(m_visits), 1)));
    std::vector<uint8_t> pixels;
    for (size_t i = 0; i < m_visits.size(); ++i)
    {
        Colour colour = Lerp(m_isOnMesh[i] ? mesh : blocked, track, std::log1p(float(m_visits[i])) / busiest);
        if (m_stuck[i] > 0)
            colour = Lerp(colour, Colour::Red, 0.4f + 0.15f * float(m_stuck[i]));
        for (float channel : {colour.r, colour.g, colour.b, 1.f})
            pixels.push_back(uint8_t(channel * 255));
    }
    return EncodePng(size, size, pixels);
}
}
