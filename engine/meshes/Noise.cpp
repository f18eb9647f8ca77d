/*
 * Blends hashed values at whole-numbered grid points into smooth noise, which Drift samples three
 * times for a vector.
 */
#include "engine/meshes/Noise.h"

namespace engine
{
namespace
{
float Smooth(float t) { return t * t * (3 - 2 * t); }
}

float Hills(Vec2 place, uint32_t seed)
{
    float x = std::floor(place.x);
    float y = std::floor(place.y);
    float u = Smooth(place.x - x);
    float v = Smooth(place.y - y);
    auto knot = [&](int dx, int dy) { return Chance(seed, int(x) + dx, int(y) + dy); };
    return Lerp(Lerp(knot(0, 0), knot(1, 0), u), Lerp(knot(0, 1), knot(1, 1), u), v);
}

Vec3 Drift(Vec3 place, uint32_t seed)
{
    auto wave = [&](float a, float b, float c, uint32_t axis) {
        // The third coordinate slides the sampled plane, and 0..1 is stretched to -1..1.
        return Hills({a + c * 0.7f, b - c * 0.7f}, Mix(seed, axis)) * 2 - 1;
    };
    return {wave(place.y, place.z, place.x, 0), wave(place.z, place.x, place.y, 1), wave(place.x, place.y, place.z, 2)};
}
}
