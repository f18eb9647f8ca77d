#pragma once

#include <OgreMaterial.h>
#include <OgrePixelFormat.h>
#include <vector>

namespace engine
{
class Lamps;
struct PostEffects;
struct Surroundings;

/// Render queue groups. The ground has most pixels and few vertices: it comes first, so that a software renderer fills
/// it on other threads while this one transforms the rest. The sky comes after all solid things and fills what is left.
namespace DrawOrder
{
enum : uint8_t
{
    Ground = 48,
    Solid = 50,
    Sky = 55,
    OnGround = 60,
    Transparent = 70,
    OutlineMask = 80,
    OutlineFill = 81,
};
}

/// The OGRE materials of all shaders. Per-object values come from the renderable.
class Shaders
{
public:
    enum Kind
    {
        World,
        Car,
        Ground,
        Foliage,
        Instanced,   // up to here they are solid and lit
        Card,
        Marks,
        Tracks,
        Decal,
        Gauge,
        Unlit,
        OutlineMask,
        OutlineFill,
        Dome,   // up to here materials can name them
        Caster,
        InstancedCaster,
        Sky,
        Sprites,
        Copy,
        Overlay,
        Count,
    };
    static constexpr Kind Lit[] = {World, Car, Ground, Foliage, Instanced};

    /// Indices of a renderable's custom parameters.
    enum Own
    {
        Tint,
        Numbers,
        More,   // scale and offset of its texture; lit things: whether they take no shadows, then Lamps::Range
    };

    /// What solid things write into the picture's alpha.
    enum class Alpha
    {
        Brightness,   // for smoothing edges
        Blur,   // for depth of field
        Opaque,   // for a transparent background
    };

    explicit Shaders(const Ogre::TexturePtr& shadowMap);

    /// 0, 1, 2 or 4 lookups in the shadow map for each pixel.
    void SetShadowSamples(int samples);
    /// Halves the size of the ground and paint textures `limit` times.
    void SetTextureLimit(int limit);
    void SetLight(const Surroundings& light);
    void SetLamps(Kind kind, const Lamps& lamps);
    /// From the material of global values.
    void SetWind(float time);
    void SetFocus(const PostEffects& effects, Alpha alpha);
    /// The scene that is copied to the screen.
    void SetPicture(const Ogre::TexturePtr& picture, const PostEffects& effects, bool smooth);
    void SetShadowMatrix(const Ogre::Matrix4& matrix);

    const Ogre::MaterialPtr& operator[](Kind kind) const { return m_materials[kind]; }

private:
    struct Pattern
    {
        Kind kind;
        uint32_t side;
        Ogre::PixelFormat format;
        std::vector<uint8_t> pixels;
    };

    Ogre::Pass& Make(Kind kind, const char* vertex, const char* fragment);
    void MakeLit(const Ogre::TexturePtr& shadowMap);
    void MakeBlended();
    void MakeScreenPasses();
    void Set(Kind kind, const std::string& name, const auto& value);

    Ogre::MaterialPtr m_materials[Count];
    std::vector<Pattern> m_patterns;
    int m_shadowSamples = -1;
    int m_textureLimit = -1;
    int m_copyFilter = 0;
};
}
