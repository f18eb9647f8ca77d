/*
 * Builds the dome as a grid of directions, from below the horizon up to the zenith. A colour is
 * computed for each direction from the scene's light and stored in the vertex. The result holds
 * the light it was built with, so a change of the light needs a new mesh.
 */
#include "engine/render/Sky.h"

#include "engine/meshes/Noise.h"
#include "engine/render/Surroundings.h"

namespace engine
{
namespace
{
constexpr int columns = 112;
constexpr int rows = 34;
constexpr float lowest = -25;   // degrees

Colour ColourAt(Vec3 way, const Surroundings& light, Vec3 toSun)
{
    // The cube narrows the warm side: 1 towards the sun, 0.125 at a right angle to it, 0 opposite.
    float towards = std::pow(0.5f + 0.5f * Dot(way, toSun), 3.f);
    Colour horizon = Lerp(light.Sky[1], light.Sky[0], towards);
    float height = std::max(way.y, 0.f);
    Colour sky = Lerp(horizon, light.Sky[2], Share(0, 0.22f, height));
    sky = Lerp(sky, light.Sky[3], Share(0.15f, 0.85f, height));

    // Clouds lie on a flat ceiling, stretched by the wind.
    if (height > 0.02f)
    {
        // The 0.12 limits how far the clouds are squeezed together near the horizon, where the
        // height goes to 0.
        Vec2 place{way.x / (height + 0.12f) * 0.55f, way.z / (height + 0.12f) * 1.9f};
        float cloud = Hills(place, 31) * 0.6f + Hills(place * 2.3f, 32) * 0.4f;
        float share = Share(0.52f, 0.85f, cloud) * Share(0.02f, 0.2f, height) * 0.55f;
        sky = Lerp(sky, Lerp(Colour{0.9f, 0.87f, 0.82f}, light.Sky[0], towards), share);
    }
    float near = std::max(Dot(way, toSun), 0.f);
    // The high power keeps the glow small: its share is about 0.52 at 10 degrees from the sun and
    // 0.02 at 30.
    return Lerp(sky, Colour{1, 0.95f, 0.82f}, std::pow(near, 24.f) * 0.75f);
}
}

MeshData BuildSky(const Surroundings& light)
{
    MeshData sky;
    Vec3 toSun = -light.SunDirection();
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column)
        {
            float share = float(row) / rows;
            // The power of 1.5 leads from -25 degrees at row 0 through about 15.7 at row 17 to 90
            // at row 34.
            float pitch = lowest + (90 - lowest) * share * std::sqrt(share);   // finer cells at the horizon
            Vec3 way = Rotation::FromAngles({-pitch, float(column) * 360 / columns, 0}) * Vec3::Forward;
            Colour colour = ColourAt(way, light, toSun);
            auto byte = [](float part) { return uint8_t(std::lround(Limit01(part) * 255)); };
            sky.Vertices.push_back({way * skyRadius, -way, byte(colour.r), byte(colour.g), byte(colour.b)});
            // The last row and column only close the cells before them. Column 112 repeats the
            // directions of column 0, which closes the ring.
            if (row == rows || column == columns)
                continue;
            uint32_t first = uint32_t(sky.Vertices.size()) - 1;
            // A row has columns + 1 vertices, so this is the same column one row up.
            uint32_t above = first + columns + 1;
            for (uint32_t corner : {first, above, above + 1, first, above + 1, first + 1})
                sky.Indices.push_back(corner);
        }
    sky.Box = Bounds::Around({}, Vec3::One * skyRadius * 2);
    return sky;
}
}
