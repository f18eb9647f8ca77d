#pragma once

#include <OgreMaterial.h>
#include <OgrePixelFormat.h>

#include <vector>

namespace engine
{
struct Surroundings;

/// The materials that everything is drawn with. Values that differ from thing to thing come from its renderable.
class Shaders
{
public:
    enum Kind
    {
        World,
        Car,
        Ground,   // these three are solid and lit
        Marks,
        Gauge,
        Caster,
        Sky,
        Sprites,
        Copy,
        Overlay,
        Count,
    };
    /// Numbers of the values that a renderable brings.
    enum Own
    {
        Tint,
        Numbers,
    };

    explicit Shaders(const Ogre::TexturePtr& shadowMap);

    /// 0, 1 or 4 looks into the shadow map for each pixel.
    void SetShadowSamples(int samples);
    void SetLight(const Surroundings& light);
    /// Place and reach, then colour, of each lamp.
    void SetLamps(Kind kind, const std::vector<Ogre::Vector4>& lamps);
    /// The scene that is copied to the screen.
    void SetPicture(const Ogre::TexturePtr& picture, bool smooth);
    void SetShadowMatrix(const Ogre::Matrix4& matrix);

    const Ogre::MaterialPtr& operator[](Kind kind) const { return m_materials[kind]; }

private:
    Ogre::MaterialPtr Make(
        const std::string& name, const char* vertex, const char* fragment, const std::string& switches = "");
    void AddShadowMap(Kind kind);
    void AddGroundPicture();
    void AddPaintPicture();
    void AddPicture(Kind kind, uint32_t side, Ogre::PixelFormat format, std::vector<uint8_t> pixels);
    void Set(Kind kind, const std::string& name, const auto& value);

    Ogre::TexturePtr m_shadowMap;
    Ogre::MaterialPtr m_materials[Count];
    int m_shadowSamples = -1;
};
}
