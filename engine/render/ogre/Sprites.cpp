#include "engine/render/ogre/Sprites.h"

#include "engine/meshes/Noise.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ogre/Convert.h"

#include <OgreHardwareBufferManager.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgrePass.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>

namespace engine
{
/// The first colour is that of facets that face the light, the second of those that don't. Both are multiplied by the
/// opacity.
struct Sprites::Corner
{
    Ogre::Vector3 place;
    Vec2 picture;
    Vec3 toLight;   // x and y along the picture's sides, z towards the viewer
    std::array<uint8_t, 4> lit, shaded;
};

namespace
{
constexpr int cell = 128;   // pixels of one picture; all stand in a row
constexpr int looks = 8;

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

/// Returns the opacity, 0 to 1, of a sprite without facets at a point in -1..1.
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
    case BillboardLook::Puff:
    case BillboardLook::Flame:
        break;   // StonePixel draws them
    }
    return 0;
}

bool IsStone(BillboardLook look) { return look == BillboardLook::Puff || look == BillboardLook::Flame; }

/// Where a cloud would become pale, a stone becomes smaller.
void ShrinkInsteadOfFading(Billboard& sprite)
{
    sprite.Size *= std::pow(Limit01(sprite.Tint.a), 0.3f);
    sprite.Tint.a = Limit01(sprite.Tint.a * 1.3f);
}

/// From the sprite's middle to those of its right and its upper edge.
struct HalfSides
{
    Vec3 along, across;
};

/// `right` and `up` are the camera's.
HalfSides SidesOf(const Billboard& sprite, Vec3 eye, Vec3 right, Vec3 up)
{
    const float half = sprite.Size / 2;
    if (sprite.From != sprite.To)
    {
        const Vec3 stripe = sprite.To - sprite.From;
        return {stripe / 2 + Normalised(stripe) * half, Normalised(Cross(stripe, sprite.From - eye)) * half};
    }
    const float turn = sprite.Look == BillboardLook::Cross ? 0 : sprite.Turn * toRadians;
    return {
        (right * std::cos(turn) + up * std::sin(turn)) * half, (up * std::cos(turn) - right * std::sin(turn)) * half};
}

struct Shades
{
    Colour lit, shaded;
};

Shades ShadesOf(const Billboard& sprite, const Surroundings& light)
{
    if (sprite.IsLight)
        return {sprite.Tint, sprite.Tint};
    switch (sprite.Look)
    {
    case BillboardLook::Puff:   // dust and smoke let some of the sun through
        return {light.Shown(sprite.Tint, 0.8f, 0.9f), light.Shown(sprite.Tint, 0.07f, 0.4f)};
    case BillboardLook::Flame:
        return {sprite.Tint, sprite.Tint * Colour{0.86f, 0.56f, 0.46f, 1}};
    default:
        return {sprite.Tint, sprite.Tint};
    }
}

/// Mixes sprites with the haze. It takes a light's power instead of its colour.
class Mist
{
public:
    Mist(Vec3 eye, const Surroundings& light) : m_eye(eye), m_toSun(-light.SunDirection()), m_light(light) {}

    /// The result is multiplied by the opacity, so that a light without any adds to what is behind it.
    std::array<uint8_t, 4> Mix(const Billboard& sprite, Colour tint) const
    {
        const Vec3 way = (sprite.From + sprite.To) / 2 - m_eye;
        const float far = Length(way);
        const Vec3& haze = m_light.Haze;
        const float mist = haze.z * (1 - std::exp(-std::max(far - haze.x, 0.f) * haze.y));
        const float towards = std::pow(0.5f + 0.5f * Dot(way / far, m_toSun), 3.f);
        if (!sprite.IsLight)
            tint = Lerp(tint, Lerp(m_light.Sky[1], m_light.Sky[0], towards), mist);
        const float alpha = Limit01(sprite.Tint.a) * (sprite.IsLight ? 1 - mist : 1);
        auto byte = [&](float part, float share) { return uint8_t(std::lround(Limit01(part) * share * 255)); };
        return {byte(tint.r, alpha), byte(tint.g, alpha), byte(tint.b, alpha),
            sprite.IsLight ? uint8_t(0) : byte(1, alpha)};
    }

private:
    Vec3 m_eye, m_toSun;
    const Surroundings& m_light;
};

/// A pixel holds how the light falls on it, as a normal, and its opacity.
std::array<uint8_t, 4> PixelAt(BillboardLook look, Vec2 place, const std::vector<Facet>& stone)
{
    const bool isStone = IsStone(look);
    const std::optional<Vec3> normal = isStone ? NormalAt(stone, place) : Vec3::Forward;
    if (!normal)
        return {128, 128, 128, 0};
    auto byte = [](float part) { return uint8_t(std::lround(part * 255)); };
    return {byte(normal->x / 2 + 0.5f), byte(normal->y / 2 + 0.5f), byte(normal->z / 2 + 0.5f),
        byte(isStone ? 1 : Density(look, place))};
}

Ogre::TexturePtr MakePictures()
{
    const std::vector<Facet> stone = CutStone();
    std::vector<uint8_t> pixels;
    for (int y = 0; y < cell; ++y)
        for (int x = 0; x < cell * looks; ++x)
        {
            const Vec2 place{(float(x % cell) + 0.5f) / cell * 2 - 1, (float(y) + 0.5f) / cell * 2 - 1};
            const std::array<uint8_t, 4> pixel = PixelAt(BillboardLook(x / cell), place, stone);
            pixels.insert(pixels.end(), pixel.begin(), pixel.end());
        }
    auto texture = Ogre::TextureManager::getSingleton().createManual("Dustline/Sprites", Ogre::RGN_DEFAULT,
        Ogre::TEX_TYPE_2D, cell * looks, cell, 0, Ogre::PF_BYTE_RGBA, Ogre::TU_STATIC);
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(cell * looks, cell, 1, Ogre::PF_BYTE_RGBA, pixels.data()));
    return texture;
}
}

Sprites::Sprites(const Shaders& shaders)
{
    m_item.Look = &shaders[Shaders::Sprites];
    m_item.Group = Ogre::RENDER_QUEUE_9;
    m_item.getMaterial()->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTexture(MakePictures());

    auto* layout = m_vertices.vertexDeclaration;
    layout->addElement(0, offsetof(Corner, place), Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    layout->addElement(0, offsetof(Corner, picture), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);
    layout->addElement(0, offsetof(Corner, toLight), Ogre::VET_FLOAT3, Ogre::VES_NORMAL);
    layout->addElement(0, offsetof(Corner, lit), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    layout->addElement(0, offsetof(Corner, shaded), Ogre::VET_UBYTE4_NORM, Ogre::VES_SPECULAR);
    m_item.Shape.useIndexes = true;
    m_item.Shape.vertexData = &m_vertices;
    m_item.Shape.indexData = &m_indices;
}

Item* Sprites::Build(BillboardList& sprites, Vec3 eye, Vec3 forward, const Surroundings& light)
{
    std::erase_if(sprites, [&](const Billboard& s) { return s.Tint.a <= 0.004f || Dot(s.From - eye, forward) < 0.3f; });
    if (sprites.empty())
        return nullptr;
    for (Billboard& sprite : sprites)
        if (IsStone(sprite.Look) && !sprite.IsLight)
            ShrinkInsteadOfFading(sprite);
    std::ranges::sort(sprites, std::greater(), [&](const Billboard& s) { return SqrLength(s.From - eye); });

    const Vec3 right = Rotation::Facing(forward) * Vec3::Right;
    const Vec3 up = Cross(forward, right);
    const Vec3 toSun = -light.SunDirection();
    const Mist mist(eye, light);
    std::vector<Corner> corners;
    corners.reserve(sprites.size() * 4);
    for (const Billboard& sprite : sprites)
    {
        const Vec3 middle = (sprite.From + sprite.To) / 2;
        const HalfSides sides = SidesOf(sprite, eye, right, up);
        const Shades shades = ShadesOf(sprite, light);
        const Vec3 toLight{
            Dot(toSun, Normalised(sides.along)), Dot(toSun, Normalised(sides.across)), -Dot(toSun, forward)};
        const std::array<uint8_t, 4> lit = mist.Mix(sprite, shades.lit);
        const std::array<uint8_t, 4> shaded = mist.Mix(sprite, shades.shaded);
        for (Vec2 side : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}})
            corners.push_back({.place = ToOgre(middle + sides.along * side.x + sides.across * side.y),
                .picture = {(float(int(sprite.Look)) + 0.5f + side.x * 0.49f) / looks, 0.5f + side.y * 0.49f},
                .toLight = toLight,
                .lit = lit,
                .shaded = shaded});
    }

    Upload(corners);
    return &m_item;
}

void Sprites::Upload(const std::vector<Corner>& corners)
{
    if (corners.size() > m_capacity)
    {
        auto& buffers = Ogre::HardwareBufferManager::getSingleton();
        m_capacity = std::max(corners.size() * 2, size_t(1024));
        m_vertices.vertexBufferBinding->setBinding(0,
            buffers.createVertexBuffer(
                sizeof(Corner), m_capacity, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE));
        std::vector<uint32_t> indices;
        for (uint32_t first = 0; first < m_capacity; first += 4)
            for (uint32_t corner : {0, 1, 2, 0, 2, 3})
                indices.push_back(first + corner);
        m_indices.indexBuffer = buffers.createIndexBuffer(
            Ogre::HardwareIndexBuffer::IT_32BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
        m_indices.indexBuffer->writeData(0, indices.size() * sizeof(uint32_t), indices.data(), true);
    }
    m_vertices.vertexBufferBinding->getBuffer(0)->writeData(0, corners.size() * sizeof(Corner), corners.data(), true);
    m_vertices.vertexCount = corners.size();
    m_indices.indexCount = corners.size() / 4 * 6;   // two triangles for each sprite
}
}
