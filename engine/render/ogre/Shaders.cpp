/*
 * Creates one OGRE material for each kind of shader and feeds them the values that hold for a
 * whole frame. The constructor makes every kind through Make, which compiles the programs and
 * binds the automatic constants; the setters then write light, lamps, wind, focus and shadow
 * values into the passes. Shadow samples and the filter of the copy are compiled in, so changing
 * them swaps the fragment program. That brings fresh parameters, so such a swap has to come before
 * the values that the new program needs.
 */
#include "engine/render/ogre/Shaders.h"

#include "engine/render/Lamps.h"
#include "engine/render/Material.h"
#include "engine/render/PostVolume.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ground/GroundPicture.h"
#include "engine/render/ogre/Convert.h"
#include "engine/render/ogre/Glsl.h"
#include "engine/render/ogre/GlslEffects.h"
#include "engine/render/ogre/Uploads.h"
#include "engine/render/textures/PaintPicture.h"

#include <OgreHighLevelGpuProgram.h>
#include <OgreHighLevelGpuProgramManager.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreTechnique.h>

namespace engine
{
namespace
{
using Auto = Ogre::GpuProgramParameters;
using Ogre::GpuProgramParametersSharedPtr;

/// Each program is made once. The variant is the number of shadow samples, or the filter of the copy.
std::string MakeProgram(Shaders::Kind kind, Ogre::GpuProgramType type, const char* text, int variant = 0)
{
    static const std::map<Shaders::Kind, std::string> kindSwitches = {{Shaders::Car, ",GLOSS=1"},
        {Shaders::Ground, ",LINES=1"}, {Shaders::Foliage, ",WIND=1"}, {Shaders::Instanced, ",WIND=1,INSTANCED=1"},
        {Shaders::InstancedCaster, ",INSTANCED=1"}, {Shaders::Tracks, ",TRACKS=1"}};

    bool isVertex = type == Ogre::GPT_VERTEX_PROGRAM;
    std::string switches = (kind == Shaders::Copy ? "FILTER=" : "SHADOWS=") + std::to_string(variant);
    if (kindSwitches.contains(kind))
        switches += kindSwitches.at(kind);
    // The name holds what tells programs apart: the fragment program of Car with 2 samples is
    // "1/fragment/SHADOWS=2,GLOSS=1". The source text is not part of it, so a kind must pass the
    // same text each time, or it gets the earlier program back.
    std::string name = std::to_string(kind) + (isVertex ? "/vertex/" : "/fragment/") + switches;

    auto& programs = Ogre::HighLevelGpuProgramManager::getSingleton();
    if (programs.resourceExists(name, Ogre::RGN_DEFAULT))
        return name;
    auto program = programs.createProgram(name, Ogre::RGN_DEFAULT, "glsl", type);
    program->setSource(std::string(glsl::common) + (isVertex ? glsl::vertexCommon : glsl::fragmentCommon) + text);
    // The switches must be set before load, which compiles the source with them.
    program->setParameter("preprocessor_defines", switches);
    program->load();
    return name;
}

/// Binds OGRE's automatic constants. Programs ignore those that they don't use.
void SetAutomatic(const GpuProgramParametersSharedPtr& values)
{
    // Must come first, because OGRE otherwise raises an error for a name that the program lacks.
    // Set depends on it too, as it writes each value to both programs.
    values->setIgnoreMissingParams(true);
    values->setNamedAutoConstant("viewProjection", Auto::ACT_VIEWPROJ_MATRIX);
    values->setNamedAutoConstant("world", Auto::ACT_WORLD_MATRIX);
    values->setNamedAutoConstant("worldViewProjection", Auto::ACT_WORLDVIEWPROJ_MATRIX);
    values->setNamedAutoConstant("eye", Auto::ACT_CAMERA_POSITION);
    values->setNamedAutoConstant("size", Auto::ACT_VIEWPORT_SIZE);
    values->setNamedAutoConstant("flipping", Auto::ACT_RENDER_TARGET_FLIPPING);
    // The last argument is the index of the renderable's custom parameter, so these three differ
    // from item to item.
    values->setNamedAutoConstant("ownTint", Auto::ACT_CUSTOM, Shaders::Tint);
    values->setNamedAutoConstant("numbers", Auto::ACT_CUSTOM, Shaders::Numbers);
    values->setNamedAutoConstant("more", Auto::ACT_CUSTOM, Shaders::More);
    for (const char* picture : {"ground", "paint", "windMap"})
        values->setNamedConstant(picture, 1);   // the texture unit behind the shadow map's
}

Ogre::Pass& PassOf(const Ogre::MaterialPtr& material) { return *material->getTechnique(0)->getPass(0); }

/// White until an item brings its own. For an empty unit OGRE would create a placeholder in the middle of a frame, and
/// unbind the shadow map with that.
void AddRepeatingTexture(Ogre::Pass& pass)
{
    Ogre::TextureUnitState* unit = pass.createTextureUnitState();
    unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_POINT);
    unit->setTexture(Uploads::Upload(1, 1, Ogre::PF_BYTE_RGBA, {255, 255, 255, 255}, 0));
}

void AddClampedTexture(Ogre::Pass& pass)
{
    // The unit starts without a picture. Copy gets its own in SetPicture, and the overlay layer
    // sets one for each piece.
    pass.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
}

/// Two-sided, and it leaves depth and alpha of the picture as they are.
Ogre::Pass& Blend(Ogre::Pass& pass, Ogre::SceneBlendFactor source, Ogre::SceneBlendFactor behind)
{
    // The second pair of factors is for alpha: 0 times the new value plus 1 times the old one. The
    // solid things' alpha has to survive, since it carries brightness or blur for later steps.
    pass.setSeparateSceneBlending(source, behind, Ogre::SBF_ZERO, Ogre::SBF_ONE);
    pass.setDepthWriteEnabled(false);
    pass.setCullingMode(Ogre::CULL_NONE);
    return pass;
}

// Multiplies the picture by the shader's colour: 0.25 over 0.8 leaves 0.2, and white changes
// nothing.
Ogre::Pass& Darken(Ogre::Pass& pass) { return Blend(pass, Ogre::SBF_DEST_COLOUR, Ogre::SBF_ZERO); }
Ogre::Pass& Cover(Ogre::Pass& pass) { return Blend(pass, Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA); }
}

Shaders::Shaders(const Ogre::TexturePtr& shadowMap)
{
    // Between them these calls and the lines below make every kind. A new kind has to be made here
    // as well, because PassOf needs an existing material.
    MakeLit(shadowMap);
    MakeBlended();
    MakeScreenPasses();

    for (Kind kind : {Caster, InstancedCaster})
    {
        Ogre::Pass& caster = Make(kind, glsl::casterVertex, glsl::casterFragment);
        // The shadow map needs depth only.
        caster.setColourWriteEnabled(false);
        caster.setCullingMode(Ogre::CULL_NONE);   // single-sided walls must cast shadows too
    }

    Ogre::Pass& card = Make(Card, glsl::texturedVertex, glsl::cardFragment);
    card.setCullingMode(Ogre::CULL_NONE);
    AddRepeatingTexture(card);

    Make(Sky, glsl::skyVertex, glsl::skyFragment);
    AddRepeatingTexture(Make(Dome, glsl::domeVertex, glsl::domeFragment));
    for (Kind kind : {Sky, Dome})
    {
        PassOf(m_materials[kind]).setCullingMode(Ogre::CULL_NONE);
        PassOf(m_materials[kind]).setDepthWriteEnabled(false);
    }
}

void Shaders::MakeLit(const Ogre::TexturePtr& shadowMap)
{
    for (Kind kind : Lit)
    {
        Ogre::Pass& pass = Make(kind, glsl::surfaceVertex, glsl::surfaceFragment);
        Ogre::TextureUnitState* unit = pass.createTextureUnitState();
        unit->setTexture(shadowMap);
        unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_BORDER);
        // White is the greatest depth, 1, so the comparison below succeeds everywhere outside the
        // shadow map and those places count as lit.
        unit->setTextureBorderColour(Ogre::ColourValue::White);
        unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
        unit->setTextureCompareEnabled(true);
        unit->setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
        if (kind != World)
            AddRepeatingTexture(pass);   // a pattern, or the wind map
    }

    GroundPicture lines;
    std::vector<uint8_t> pixels;
    // Weaves two pictures into one with two channels: ripple, crack, ripple, crack. Cracks must be
    // at least as long as Ripples.
    for (size_t i = 0; i < lines.Ripples.size(); ++i)
        pixels.insert(pixels.end(), {lines.Ripples[i], lines.Cracks[i]});
    // The pixels stay in memory so that SetTextureLimit can upload them again at another size.
    // Until its first call these units show plain white.
    m_patterns.push_back({Ground, GroundPicture::Side, Ogre::PF_RG8, std::move(pixels)});
    m_patterns.push_back({Car, PaintPicture::Side, Ogre::PF_R8, PaintPicture().Patches});
}

void Shaders::MakeBlended()
{
    // Blend has made the pass two-sided, so the culling is switched back on afterwards.
    Darken(Make(Marks, glsl::marksVertex, glsl::marksFragment)).setCullingMode(Ogre::CULL_CLOCKWISE);
    AddRepeatingTexture(Darken(Make(Tracks, glsl::texturedVertex, glsl::tracksFragment)));
    Cover(Make(Decal, glsl::decalVertex, glsl::decalFragment));
    Cover(Make(Gauge, glsl::gaugeVertex, glsl::gaugeFragment)).setCullingMode(Ogre::CULL_CLOCKWISE);
    AddRepeatingTexture(Cover(Make(Unlit, glsl::texturedVertex, glsl::unlitFragment)));
    // Uses the same programs as the fill but writes no colour. DrawOrder puts the mask just before
    // the fill.
    Cover(Make(OutlineMask, glsl::outlineVertex, glsl::outlineFragment)).setColourWriteEnabled(false);
    Cover(Make(OutlineFill, glsl::outlineVertex, glsl::outlineFragment));
    // The colours of sprites are multiplied by their alpha.
    AddClampedTexture(Blend(
        Make(Sprites, glsl::spriteVertex, glsl::spriteFragment), Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA));
}

void Shaders::MakeScreenPasses()
{
    Make(Copy, glsl::copyVertex, glsl::copyFragment);
    Make(Overlay, glsl::overlayVertex, glsl::overlayFragment).setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    for (Kind kind : {Copy, Overlay})
    {
        Ogre::Pass& pass = PassOf(m_materials[kind]);
        pass.setDepthCheckEnabled(false);
        pass.setDepthWriteEnabled(false);
        pass.setCullingMode(Ogre::CULL_NONE);
        AddClampedTexture(pass);
    }
}

Ogre::Pass& Shaders::Make(Kind kind, const char* vertex, const char* fragment)
{
    m_materials[kind] =
        Ogre::MaterialManager::getSingleton().create("Dustline/" + std::to_string(kind), Ogre::RGN_DEFAULT);
    Ogre::Pass& pass = PassOf(m_materials[kind]);
    // Programs start as variant 0. That agrees with the initial m_copyFilter of 0, while
    // m_shadowSamples starts at -1 so that the first SetShadowSamples always goes through.
    pass.setVertexProgram(MakeProgram(kind, Ogre::GPT_VERTEX_PROGRAM, vertex));
    pass.setFragmentProgram(MakeProgram(kind, Ogre::GPT_FRAGMENT_PROGRAM, fragment));
    SetAutomatic(pass.getVertexProgramParameters());
    SetAutomatic(pass.getFragmentProgramParameters());
    return pass;
}

void Shaders::SetShadowSamples(int samples)
{
    // Setting the same number again costs nothing. Going back to an earlier number compiles
    // nothing either, as MakeProgram finds the program by its name.
    if (std::exchange(m_shadowSamples, samples) == samples)
        return;
    for (Kind kind : Lit)
    {
        Ogre::Pass& pass = PassOf(m_materials[kind]);
        pass.setFragmentProgram(MakeProgram(kind, Ogre::GPT_FRAGMENT_PROGRAM, glsl::surfaceFragment, samples));
        SetAutomatic(pass.getFragmentProgramParameters());
    }
}

void Shaders::SetTextureLimit(int limit)
{
    if (std::exchange(m_textureLimit, limit) == limit)
        return;
    for (const auto& [kind, side, format, pixels] : m_patterns)
        PassOf(m_materials[kind])
            .getTextureUnitState(1)
            ->setTexture(Uploads::Upload(side, side, format, pixels, limit));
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
    for (Kind kind : {World, Car, Ground, Foliage, Instanced, Card, Marks, Tracks, Unlit, Dome})
    {
        Set(kind, "toSun", -ToOgre(light.SunDirection()));
        Set(kind, "haze", Ogre::Vector3(&light.Haze.x));
        Set(kind, "hazeToSun", colour(light.Sky[0]));
        Set(kind, "hazeAway", colour(light.Sky[1]));
    }
    const Colour grey{0.5f, 0.5f, 0.5f, 1};
    // Compares a grey in the present light with the same grey in default surroundings. If it shows
    // as 0.3 here and 0.6 there, cards are dimmed by a factor of 0.5; in default surroundings the
    // factor is 1.
    const Colour here = light.Shown(grey, 0.5f, 0.7f), inPictures = Surroundings().Shown(grey, 0.5f, 0.7f);
    Set(Card, "daylight", Ogre::Vector3(here.r / inPictures.r, here.g / inPictures.g, here.b / inPictures.b));
    for (Kind kind : Lit)
    {
        // Cars have their own strengths for ambient light and sun; the other lit kinds take both
        // unchanged.
        float ambient = kind == Car ? light.CarLight : 1;
        Set(kind, "sunColour", Ogre::Vector3(&light.SunColour.x) * (kind == Car ? light.CarSun : 1));
        Set(kind, "fromAbove", Ogre::Vector3(&light.FromAbove.x) * ambient);
        Set(kind, "fromBelow", Ogre::Vector3(&light.FromBelow.x) * ambient);
        Set(kind, "sand", Ogre::Vector4(light.Sand.r, light.Sand.g, light.Sand.b, light.Dust));
        Set(kind, "exposure", light.Exposure);
    }
}

void Shaders::SetLamps(Kind kind, const Lamps& lamps)
{
    std::vector<Ogre::Vector4> values;
    for (const Lamps::Lamp& lamp : lamps.List())
    {
        // Each lamp takes two vectors, so lamp i lies at 2i and 2i + 1, and three lamps fill six.
        values.emplace_back(ToOgre(lamp.Place), lamp.Reach);
        values.emplace_back(lamp.Colour.x, lamp.Colour.y, lamp.Colour.z, lamp.Faintest);
    }
    // An empty list has no first element to point at, so nothing is written. The count passed
    // below is in groups of four floats.
    if (!values.empty())
        PassOf(m_materials[kind])
            .getVertexProgramParameters()
            ->setNamedConstant("lamps", values[0].ptr(), values.size(), 4);
}

void Shaders::SetWind(float time)
{
    const Material& wind = Material::Globals();
    auto waves = [&](const std::string& size, const char* keyword) {
        // Holds phase, amplitude and frequency: a speed of 0.5 after 10 seconds gives a phase of
        // 5. Without its keyword a motion gets amplitude 0, which stills it without a separate
        // program.
        return Ogre::Vector3(wind.GetFloat("_Wind" + size + "Speed") * time,
            wind.HasKeyword(keyword) ? wind.GetFloat("_Wind" + size + "Amplitude") : 0,
            wind.GetFloat("_Wind" + size + "Frequency"));
    };
    Vec4 way = wind.GetVector("_WindDirection");
    for (Kind kind : {Foliage, Instanced})
    {
        Set(kind, "windWay", ToOgre(Vec3{way.x, way.y, way.z}));
        Set(kind, "gusts", waves("Big", "_WIND_MAINBENDING"));
        Set(kind, "flutter", waves("Small", "_WIND_DETAILBENDING"));
    }
    Set(Dome, "time", time);
}

void Shaders::SetFocus(const PostEffects& effects, Alpha alpha)
{
    // A range of 0 becomes 0.01, so the shaders never receive zero. Alpha reaches them as 0, 1 or
    // 2, which makes the order of that enum part of their interface.
    Ogre::Vector3 focus(effects.Focus.FocusDistance, std::max(effects.Focus.Range, 0.01f), float(alpha));
    for (Kind kind : {World, Car, Ground, Foliage, Instanced, Card, Sky, Dome})
        Set(kind, "focus", focus);
}

void Shaders::SetPicture(const Ogre::TexturePtr& picture, const PostEffects& effects, bool smooth)
{
    Ogre::Pass& pass = PassOf(m_materials[Copy]);
    // Blur takes precedence over smoothing. The program is swapped before "grade" is written,
    // because the new one starts with fresh parameters.
    int filter = effects.Blur > 0 ? 2 : smooth ? 1 : 0;
    if (std::exchange(m_copyFilter, filter) != filter)
    {
        pass.setFragmentProgram(MakeProgram(Copy, Ogre::GPT_FRAGMENT_PROGRAM, glsl::copyFragment, filter));
        SetAutomatic(pass.getFragmentProgramParameters());
    }
    pass.getTextureUnitState(0)->setTexture(picture);
    Set(Copy, "grade", Ogre::Vector4(effects.Contrast, effects.Saturation, effects.Vignette, effects.Blur));
}

void Shaders::SetShadowMatrix(const Ogre::Matrix4& matrix)
{
    for (Kind kind : Lit)
        Set(kind, "shadowMap", matrix);
}
}
