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
struct Sprites::Corner
{
    Ogre::Vector3 place;
    Vec2 picture;
    std::array<uint8_t, 4> colour;
};

namespace
{
constexpr int cell = 64;   // pixels of one soft picture; all stand in a row
constexpr int looks = 7;

/// Returns the sprite's opacity, 0 to 1, at a point in -1..1.
float Density(BillboardLook look, Vec2 p)
{
    float r = Length(p);
    float round = Limit01(1 - r);
    switch (look)
    {
    case BillboardLook::Puff:
    {
        float lumps = Hills(p * 2.2f, 3) * 0.6f + Hills(p * 5, 4) * 0.4f;
        return Limit01(round * 1.5f) * Limit01(0.35f + lumps * 0.9f) * Limit01(round * 4);
    }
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
    }
    return 0;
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

/// The mist takes the sprite's colour, and a light's power. The colour is multiplied by the opacity, so that a light
/// without any adds to what is behind it.
std::array<uint8_t, 4> ColourInMist(const Billboard& sprite, Vec3 eye, Vec3 toSun, const Surroundings& light)
{
    const Vec3 way = (sprite.From + sprite.To) / 2 - eye;
    const float far = Length(way);
    const float mist = light.Haze.z * (1 - std::exp(-std::max(far - light.Haze.x, 0.f) * light.Haze.y));
    const float towards = std::pow(0.5f + 0.5f * Dot(way / far, toSun), 3.f);
    const Colour tint =
        sprite.IsLight ? sprite.Tint : Lerp(sprite.Tint, Lerp(light.Sky[1], light.Sky[0], towards), mist);
    const float alpha = Limit01(sprite.Tint.a) * (sprite.IsLight ? 1 - mist : 1);
    auto byte = [&](float part, float share) { return uint8_t(std::lround(Limit01(part) * share * 255)); };
    return {
        byte(tint.r, alpha), byte(tint.g, alpha), byte(tint.b, alpha), sprite.IsLight ? uint8_t(0) : byte(1, alpha)};
}

Ogre::TexturePtr MakePictures()
{
    std::vector<uint8_t> pixels;
    for (int y = 0; y < cell; ++y)
        for (int x = 0; x < cell * looks; ++x)
        {
            Vec2 place{(float(x % cell) + 0.5f) / cell * 2 - 1, (float(y) + 0.5f) / cell * 2 - 1};
            pixels.push_back(uint8_t(std::lround(Density(BillboardLook(x / cell), place) * 255)));
        }
    auto texture = Ogre::TextureManager::getSingleton().createManual(
        "Dustline/Sprites", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, cell * looks, cell, 0, Ogre::PF_L8, Ogre::TU_STATIC);
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(cell * looks, cell, 1, Ogre::PF_L8, pixels.data()));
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
    layout->addElement(0, offsetof(Corner, colour), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    m_item.Shape.useIndexes = true;
    m_item.Shape.vertexData = &m_vertices;
    m_item.Shape.indexData = &m_indices;
}

Item* Sprites::Build(BillboardList& sprites, Vec3 eye, Vec3 forward, const Surroundings& light)
{
    std::erase_if(sprites, [&](const Billboard& s) { return s.Tint.a <= 0.004f || Dot(s.From - eye, forward) < 0.3f; });
    if (sprites.empty())
        return nullptr;
    std::ranges::sort(sprites, std::greater(), [&](const Billboard& s) { return SqrLength(s.From - eye); });

    const Vec3 right = Rotation::Facing(forward) * Vec3::Right;
    const Vec3 up = Cross(forward, right);
    const Vec3 toSun = -light.SunDirection();
    std::vector<Corner> corners;
    corners.reserve(sprites.size() * 4);
    for (const Billboard& sprite : sprites)
    {
        const Vec3 middle = (sprite.From + sprite.To) / 2;
        const HalfSides sides = SidesOf(sprite, eye, right, up);
        const std::array<uint8_t, 4> colour = ColourInMist(sprite, eye, toSun, light);
        for (Vec2 side : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}})
            corners.push_back({.place = ToOgre(middle + sides.along * side.x + sides.across * side.y),
                .picture = {(float(int(sprite.Look)) + 0.5f + side.x * 0.49f) / looks, 0.5f + side.y * 0.49f},
                .colour = colour});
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
