#include "engine/render/ogre/SpritePictures.h"

#include "engine/meshes/Noise.h"

namespace engine
{
namespace
{
/// A facet of a stone of radius 1 that is seen from +z, and how far it lies from the middle.
struct Facet
{
    Vec3 normal;
    float distance;
};

/// The side of a stone that one sees: a flat top, and two uneven rings around it.
std::vector<Facet> CutStone()
{
    std::vector<Facet> facets{{Normalised(Vec3{0.12f, 0.1f, 1}), 0.84f}};
    const auto addRing = [&](int count, float height, float distance) {
        for (int i = 0; i < count; ++i)
        {
            const float turn = (float(i) + 0.6f * Chance(count, i, 1)) * 2 * pi / float(count);
            const Vec3 way{std::cos(turn), std::sin(turn), height * (0.7f + 0.6f * Chance(count, i, 2))};
            facets.push_back({Normalised(way), distance * (0.95f + 0.1f * Chance(count, i, 3))});
        }
    };
    addRing(5, 1, 0.86f);
    addRing(7, 0.15f, 0.82f);
    return facets;
}

/// Returns the normal that one sees at a point in -1..1, or none beside the stone.
std::optional<Vec3> NormalAt(const std::vector<Facet>& stone, Vec2 p)
{
    auto height = [&](const Facet& f) { return (f.distance - f.normal.x * p.x - f.normal.y * p.y) / f.normal.z; };
    const Facet& seen = *std::ranges::min_element(stone, {}, height);
    return height(seen) > 0 ? std::optional(seen.normal) : std::nullopt;
}

/// Returns the opacity, 0 to 1, at a point in -1..1. A stone has the same everywhere.
float Density(BillboardLook look, Vec2 p)
{
    float r = Length(p);
    float round = Limit01(1 - r);
    switch (look)
    {
    case BillboardLook::Glow:
        return round * round * (0.6f + 0.4f * round);
    case BillboardLook::Flash:
    {
        float angle = std::atan2(p.y, p.x);
        float rays = std::pow(std::abs(std::cos(angle * 2.5f)), 6.f);
        return Limit01(round * round * 1.8f + rays * round * round * 1.5f);
    }
    case BillboardLook::Spark:
        return Limit01((1 - std::abs(p.y)) * 1.6f) * Limit01((1 - std::abs(p.x)) * 8);
    case BillboardLook::Ring:   // the skin of a bubble
        return Limit01(round * 16) * (0.1f + 0.9f * std::pow(Limit01(r / 0.92f), 7.f));
    case BillboardLook::Cross:
        return Share(0.34f, 0.26f, std::min(std::abs(p.x), std::abs(p.y))) * Limit01(round * 12 - 1);
    case BillboardLook::Chip:   // a splinter with hard edges
        return Share(0.9f, 0.8f, std::abs(p.x + p.y * 0.3f) + std::abs(p.y) * 1.7f);
    default:
        return 1;
    }
}
}

SpritePictures::SpritePictures()
{
    const std::vector<Facet> stone = CutStone();
    auto byte = [](float part) { return uint8_t(std::lround(part * 255)); };
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side * Count; ++x)
        {
            const auto look = BillboardLook(x / Side);
            const Vec2 place{(float(x % Side) + 0.5f) / Side * 2 - 1, (float(y) + 0.5f) / Side * 2 - 1};
            const std::optional<Vec3> seen = IsStone(look) ? NormalAt(stone, place) : Vec3::Forward;
            const Vec3 normal = seen.value_or(Vec3::Forward) / 2 + Vec3::One / 2;
            const float opacity = seen ? Density(look, place) : 0;
            Pixels.insert(Pixels.end(), {byte(normal.x), byte(normal.y), byte(normal.z), byte(opacity)});
        }
}
}
