/*
 * Turns a list of billboards into a single buffer of quads that can be blended from back to front.
 * Build drops what can't be seen, sorts the rest, works out sides, shades and haze for each sprite
 * and hands four corners per sprite to Upload. The caller's list is changed on the way: entries
 * are erased, resized and reordered. The returned item belongs to the Sprites object, and the next
 * Build that finds something to draw overwrites its contents.
 */
#include "engine/render/ogre/Sprites.h"

#include "engine/render/Surroundings.h"
#include "engine/render/ogre/Convert.h"
#include "engine/render/ogre/SpritePictures.h"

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
    // The constructor declares these members to Ogre by offset and type, and the buffer's stride
    // is the size of the struct. A change here needs the matching change there.
    Ogre::Vector3 place;
    Vec2 picture;
    Vec3 toLight;   // x and y along the picture's sides, z towards the viewer
    std::array<uint8_t, 4> lit, shaded;
};

namespace
{
/// Where a cloud would become pale, a stone becomes smaller.
void ShrinkInsteadOfFading(Billboard& sprite)
{
    // An alpha of 0.5 gives 0.81 of the size and an alpha of 0.65. From about 0.77 upwards the
    // stone is fully opaque. The size has to be computed first, since the next line changes the
    // alpha.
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
    // Different ends make a stripe, which reaches half a size beyond each of them: from x = 0 to x
    // = 4 with a size of 1 it is 5 long. Its breadth is perpendicular both to the stripe and to
    // the line of sight, so that it shows its flat side to the eye.
    if (sprite.From != sprite.To)
    {
        const Vec3 stripe = sprite.To - sprite.From;
        return {stripe / 2 + Normalised(stripe) * half, Normalised(Cross(stripe, sprite.From - eye)) * half};
    }
    // A Cross ignores its Turn and stays upright in the picture.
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
    // A light shines by itself, so its facets look alike whichever way they face. This goes before
    // the looks, since a Puff or a Flame can be a light too.
    if (sprite.IsLight)
        return {sprite.Tint, sprite.Tint};
    switch (sprite.Look)
    {
    case BillboardLook::Puff:   // dust and smoke let some of the sun through
        return {light.Shown(sprite.Tint, 0.8f, 0.9f), light.Shown(sprite.Tint, 0.07f, 0.4f)};
    case BillboardLook::Flame:
        // The far side loses more blue and green than red, which makes it darker and redder.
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
        // The haze is taken at the middle between both ends, so a long stripe has one amount of it
        // throughout.
        const Vec3 way = (sprite.From + sprite.To) / 2 - m_eye;
        const float far = Length(way);
        const Vec3& haze = m_light.Haze;
        // Haze begins at the distance haze.x, thickens at the rate haze.y and never exceeds
        // haze.z. With 50, 0.01 and 0.8, a sprite 150 away gets 0.8 * (1 - exp(-1)), about 0.51.
        const float mist = haze.z * (1 - std::exp(-std::max(far - haze.x, 0.f) * haze.y));
        // This is 1 when looking at the sun, 0.125 at a right angle to it and 0 when looking away,
        // and it picks the haze's colour between the two of the sky.
        const float towards = std::pow(0.5f + 0.5f * Dot(way / far, m_toSun), 3.f);
        if (!sprite.IsLight)
            tint = Lerp(tint, Lerp(m_light.Sky[1], m_light.Sky[0], towards), mist);
        // A light fades out in the haze instead of taking on its colour, for adding the haze's
        // colour would brighten the background. A red of 1 with an alpha of 0.5 in a mist of 0.5
        // becomes 0.25, stored as 64, with a stored opacity of 0.
        const float alpha = Limit01(sprite.Tint.a) * (sprite.IsLight ? 1 - mist : 1);
        auto byte = [&](float part, float share) { return uint8_t(std::lround(Limit01(part) * share * 255)); };
        return {byte(tint.r, alpha), byte(tint.g, alpha), byte(tint.b, alpha),
            sprite.IsLight ? uint8_t(0) : byte(1, alpha)};
    }

private:
    Vec3 m_eye, m_toSun;
    const Surroundings& m_light;
};

Ogre::TexturePtr MakeTexture()
{
    SpritePictures pictures;
    constexpr int width = SpritePictures::Side * SpritePictures::Count, height = SpritePictures::Side;
    auto texture = Ogre::TextureManager::getSingleton().createManual("Dustline/Sprites", Ogre::RGN_DEFAULT,
        Ogre::TEX_TYPE_2D, width, height, 0, Ogre::PF_BYTE_RGBA, Ogre::TU_STATIC);
    // The PixelBox only points at the pixels, so `pictures` must live until the copy is done.
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, pictures.Pixels.data()));
    return texture;
}
}

Sprites::Sprites(const Shaders& shaders)
{
    m_item.Look = &shaders[Shaders::Sprites];
    m_item.Group = Ogre::RENDER_QUEUE_9;
    m_item.getMaterial()->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTexture(MakeTexture());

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
    // An alpha of 0.004 is about one step of 255. Sprites behind the eye or less than 0.3 in front
    // of it go too; for a stripe only its From end counts.
    std::erase_if(sprites, [&](const Billboard& s) { return s.Tint.a <= 0.004f || Dot(s.From - eye, forward) < 0.3f; });
    if (sprites.empty())
        return nullptr;
    // This writes into the caller's list, so a list that is passed in twice without being refilled
    // has its stones shrunk twice.
    for (Billboard& sprite : sprites)
        if (SpritePictures::IsStone(sprite.Look) && !sprite.IsLight)
            ShrinkInsteadOfFading(sprite);
    // Each sprite is blended over those before it, so the farthest must come first. Squared
    // distances give the same order without a root.
    std::ranges::sort(sprites, std::greater(), [&](const Billboard& s) { return SqrLength(s.From - eye); });

    // Sprites that aren't stripes share these axes, so they lie parallel to the picture plane
    // instead of each turning to the eye. `forward` has to be of length 1, or `up` would scale
    // them.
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
        // The sun's direction in the sprite's own axes, to be compared with the normals in the
        // texture.
        const Vec3 toLight{
            Dot(toSun, Normalised(sides.along)), Dot(toSun, Normalised(sides.across)), -Dot(toSun, forward)};
        const std::array<uint8_t, 4> lit = mist.Mix(sprite, shades.lit);
        const std::array<uint8_t, 4> shaded = mist.Mix(sprite, shades.shaded);
        // The corners go round the quad, as the index pattern in Upload expects. Reaching 0.49
        // instead of 0.5 from the middle of a picture leaves out 1.28 of its 128 pixels at each
        // edge, so that filtering doesn't pull in the neighbouring look.
        for (Vec2 side : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}})
            corners.push_back({.place = ToOgre(middle + sides.along * side.x + sides.across * side.y),
                .picture = {(float(int(sprite.Look)) + 0.5f + side.x * 0.49f) / SpritePictures::Count,
                    0.5f + side.y * 0.49f},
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
        // Twice the need is reserved, so that a slowly growing number of sprites doesn't make new
        // buffers each time: 600 sprites have 2400 corners and get room for 4800. The capacity
        // stays a multiple of 4, which the index loop below relies on.
        m_capacity = std::max(corners.size() * 2, size_t(1024));
        m_vertices.vertexBufferBinding->setBinding(0,
            buffers.createVertexBuffer(
                sizeof(Corner), m_capacity, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE));
        // The indices depend only on a quad's position in the buffer, so they are written once for
        // the whole capacity and stay valid until it grows.
        std::vector<uint32_t> indices;
        for (uint32_t first = 0; first < m_capacity; first += 4)
            for (uint32_t corner : {0, 1, 2, 0, 2, 3})
                indices.push_back(first + corner);
        m_indices.indexBuffer = buffers.createIndexBuffer(
            Ogre::HardwareIndexBuffer::IT_32BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
        m_indices.indexBuffer->writeData(0, indices.size() * sizeof(uint32_t), indices.data(), true);
    }
    // The last argument discards the old contents, so the driver needn't wait for a frame that
    // still reads them. Corners beyond the new count are stale, but the counts below keep them
    // from being drawn.
    m_vertices.vertexBufferBinding->getBuffer(0)->writeData(0, corners.size() * sizeof(Corner), corners.data(), true);
    m_vertices.vertexCount = corners.size();
    m_indices.indexCount = corners.size() / 4 * 6;   // two triangles for each sprite
}
}
