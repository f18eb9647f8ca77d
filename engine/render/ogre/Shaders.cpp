#include "engine/render/ogre/Shaders.h"

#include "engine/render/GroundPicture.h"
#include "engine/render/PaintPicture.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ogre/Convert.h"
#include "engine/render/ogre/Glsl.h"

#include <OgreHardwarePixelBuffer.h>
#include <OgreHighLevelGpuProgram.h>
#include <OgreHighLevelGpuProgramManager.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>

namespace engine
{
namespace
{
using Auto = Ogre::GpuProgramParameters;
using Ogre::GpuProgramParametersSharedPtr;

std::string MakeProgram(
    const std::string& name, Ogre::GpuProgramType type, const char* text, const std::string& switches)
{
    auto program =
        Ogre::HighLevelGpuProgramManager::getSingleton().createProgram(name, Ogre::RGN_DEFAULT, "glsl", type);
    program->setSource(text);
    if (!switches.empty())
        program->setParameter("preprocessor_defines", switches);
    program->load();
    return name;
}

/// Values that OGRE gives by itself. Programs that don't use one ignore it.
void SetAutomatic(const GpuProgramParametersSharedPtr& values)
{
    values->setIgnoreMissingParams(true);
    values->setNamedAutoConstant("viewProjection", Auto::ACT_VIEWPROJ_MATRIX);
    values->setNamedAutoConstant("world", Auto::ACT_WORLD_MATRIX);
    values->setNamedAutoConstant("worldViewProjection", Auto::ACT_WORLDVIEWPROJ_MATRIX);
    values->setNamedAutoConstant("eye", Auto::ACT_CAMERA_POSITION);
    values->setNamedAutoConstant("size", Auto::ACT_VIEWPORT_SIZE);
    values->setNamedAutoConstant("flipping", Auto::ACT_RENDER_TARGET_FLIPPING);
    for (const char* name : {"paintShift", "tint"})
        values->setNamedAutoConstant(name, Auto::ACT_CUSTOM, Shaders::Tint);
    values->setNamedAutoConstant("numbers", Auto::ACT_CUSTOM, Shaders::Numbers);
    for (const char* picture : {"ground", "paint"})
        values->setNamedConstant(picture, 1);   // the texture unit behind the shadow map's
}

Ogre::Pass& PassOf(const Ogre::MaterialPtr& material) { return *material->getTechnique(0)->getPass(0); }
}

Shaders::Shaders(const Ogre::TexturePtr& shadowMap) : m_shadowMap(shadowMap)
{
    m_materials[World] = Make("World", glsl::surfaceVertex, nullptr);
    m_materials[Car] = Make("Car", glsl::surfaceVertex, nullptr, "GLOSS=1");
    m_materials[Ground] = Make("Ground", glsl::surfaceVertex, nullptr, "LINES=1");
    SetShadowSamples(4);
    for (Kind kind : {World, Car, Ground})
    {
        AddShadowMap(kind);
        SetLamps(kind, {});
    }
    AddGroundPicture();
    AddPaintPicture();

    m_materials[Caster] = Make("Caster", glsl::casterVertex, glsl::casterFragment);
    PassOf(m_materials[Caster]).setColourWriteEnabled(false);
    PassOf(m_materials[Caster])
        .setCullingMode(Ogre::CULL_NONE);   // a wall that is seen from inside only is still a wall

    m_materials[Marks] = Make("Marks", glsl::marksVertex, glsl::marksFragment);
    Ogre::Pass& marks = PassOf(m_materials[Marks]);
    marks.setSeparateSceneBlending(Ogre::SBF_DEST_COLOUR, Ogre::SBF_ZERO, Ogre::SBF_ZERO, Ogre::SBF_ONE);
    marks.setDepthWriteEnabled(false);

    m_materials[Gauge] = Make("Gauge", glsl::gaugeVertex, glsl::gaugeFragment);
    Ogre::Pass& gauge = PassOf(m_materials[Gauge]);
    gauge.setSeparateSceneBlending(
        Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA, Ogre::SBF_ZERO, Ogre::SBF_ONE);
    gauge.setDepthWriteEnabled(false);

    m_materials[Sky] = Make("Sky", glsl::skyVertex, glsl::skyFragment);
    PassOf(m_materials[Sky]).setCullingMode(Ogre::CULL_NONE);
    PassOf(m_materials[Sky]).setDepthWriteEnabled(false);

    m_materials[Sprites] = Make("Sprites", glsl::spriteVertex, glsl::spriteFragment);
    Ogre::Pass& sprites = PassOf(m_materials[Sprites]);
    sprites.setSeparateSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA, Ogre::SBF_ZERO,
        Ogre::SBF_ONE);   // colours are multiplied by their alpha
    sprites.setDepthWriteEnabled(false);
    sprites.setCullingMode(Ogre::CULL_NONE);
    sprites.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);

    m_materials[Copy] = Make("Copy", glsl::copyVertex, glsl::copyFragment);
    Ogre::Pass& copy = PassOf(m_materials[Copy]);
    copy.setDepthCheckEnabled(false);
    copy.setDepthWriteEnabled(false);
    copy.setCullingMode(Ogre::CULL_NONE);
    copy.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);

    m_materials[Overlay] = Make("Overlay", glsl::overlayVertex, glsl::overlayFragment);
    Ogre::Pass& overlay = PassOf(m_materials[Overlay]);
    overlay.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    overlay.setDepthCheckEnabled(false);
    overlay.setDepthWriteEnabled(false);
    overlay.setCullingMode(Ogre::CULL_NONE);
    overlay.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
}

/// Without a fragment program it gets the one for the present number of shadow samples.
Ogre::MaterialPtr Shaders::Make(
    const std::string& name, const char* vertex, const char* fragment, const std::string& switches)
{
    auto material = Ogre::MaterialManager::getSingleton().create("Dustline/" + name, Ogre::RGN_DEFAULT);
    Ogre::Pass& pass = PassOf(material);
    pass.setVertexProgram(MakeProgram(name + "/vertex", Ogre::GPT_VERTEX_PROGRAM, vertex, switches));
    SetAutomatic(pass.getVertexProgramParameters());
    if (fragment)
    {
        pass.setFragmentProgram(MakeProgram(name + "/fragment", Ogre::GPT_FRAGMENT_PROGRAM, fragment, switches));
        SetAutomatic(pass.getFragmentProgramParameters());
    }
    return material;
}

void Shaders::AddShadowMap(Kind kind)
{
    Ogre::TextureUnitState* unit = PassOf(m_materials[kind]).createTextureUnitState();
    unit->setTexture(m_shadowMap);
    unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_BORDER);
    unit->setTextureBorderColour(Ogre::ColourValue::White);
    unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
    unit->setTextureCompareEnabled(true);
    unit->setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
}

void Shaders::AddGroundPicture()
{
    GroundPicture lines;
    std::vector<uint8_t> pixels;
    for (size_t i = 0; i < lines.Ripples.size(); ++i)
        pixels.insert(pixels.end(), {lines.Ripples[i], lines.Cracks[i]});
    AddPicture(Ground, GroundPicture::Side, Ogre::PF_RG8, pixels);
}

void Shaders::AddPaintPicture() { AddPicture(Car, PaintPicture::Side, Ogre::PF_R8, PaintPicture().Patches); }

void Shaders::AddPicture(Kind kind, uint32_t side, Ogre::PixelFormat format, std::vector<uint8_t> pixels)
{
    auto texture =
        Ogre::TextureManager::getSingleton().createManual("Dustline/Pattern" + std::to_string(kind), Ogre::RGN_DEFAULT,
            Ogre::TEX_TYPE_2D, side, side, Ogre::MIP_UNLIMITED, format, Ogre::TU_STATIC | Ogre::TU_AUTOMIPMAP);
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(side, side, 1, format, pixels.data()));
    Ogre::TextureUnitState* unit = PassOf(m_materials[kind]).createTextureUnitState();
    unit->setTexture(texture);
    unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_POINT);
}

void Shaders::SetShadowSamples(int samples)
{
    if (samples == m_shadowSamples)
        return;
    m_shadowSamples = samples;
    for (Kind kind : {World, Car, Ground})
    {
        std::string switches = "SHADOWS=" + std::to_string(samples) +
            (kind == Car             ? ",GLOSS=1"
                    : kind == Ground ? ",LINES=1"
                                     : "");
        std::string name = switches + "/fragment";
        if (!Ogre::HighLevelGpuProgramManager::getSingleton().resourceExists(name, Ogre::RGN_DEFAULT))
            MakeProgram(name, Ogre::GPT_FRAGMENT_PROGRAM, glsl::surfaceFragment, switches);
        PassOf(m_materials[kind]).setFragmentProgram(name);
        SetAutomatic(PassOf(m_materials[kind]).getFragmentProgramParameters());
    }
}

void Shaders::Set(Kind kind, const std::string& name, const auto& value)
{
    Ogre::Pass& pass = PassOf(m_materials[kind]);
    pass.getVertexProgramParameters()->setNamedConstant(name, value);
    pass.getFragmentProgramParameters()->setNamedConstant(name, value);
}

void Shaders::SetLight(const Surroundings& light)
{
    auto colour = [](Colour c) { return Ogre::Vector3(c.r, c.g, c.b); };
    for (Kind kind : {World, Car, Ground, Marks})
    {
        float ambient = kind == Car ? light.CarLight : 1;
        Set(kind, "toSun", -ToOgre(light.SunDirection()));
        Set(kind, "sunColour", Ogre::Vector3(&light.SunColour.x));
        Set(kind, "fromAbove", Ogre::Vector3(&light.FromAbove.x) * ambient);
        Set(kind, "fromBelow", Ogre::Vector3(&light.FromBelow.x) * ambient);
        Set(kind, "haze", Ogre::Vector3(&light.Haze.x));
        Set(kind, "hazeToSun", colour(light.Sky[0]));
        Set(kind, "hazeAway", colour(light.Sky[1]));
        Set(kind, "sand", Ogre::Vector4(light.Sand.r, light.Sand.g, light.Sand.b, light.Dust));
        Set(kind, "exposure", light.Exposure);
    }
}

void Shaders::SetLamps(Kind kind, const std::vector<Ogre::Vector4>& lamps)
{
    auto values = PassOf(m_materials[kind]).getVertexProgramParameters();
    values->setNamedConstant("lampCount", int(lamps.size() / 2));
    if (!lamps.empty())
        values->setNamedConstant("lamps", lamps[0].ptr(), lamps.size(), 4);
}

void Shaders::SetPicture(const Ogre::TexturePtr& picture, bool smooth)
{
    PassOf(m_materials[Copy]).getTextureUnitState(0)->setTexture(picture);
    Set(Copy, "smoothing", smooth ? 1.f : 0.f);
}

void Shaders::SetShadowMatrix(const Ogre::Matrix4& matrix)
{
    for (Kind kind : {World, Car, Ground})
        Set(kind, "shadowMap", matrix);
}
}
