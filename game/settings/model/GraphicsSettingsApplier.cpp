/*
 * Holds the current picture settings, changes them as a whole preset or part by part, and passes
 * them to the engine and to listeners. A change from a page enters through Apply; the part setters
 * store their value in m_current and call Announce, which sends SettingsChanged and turns the
 * level to Manual if the player made the change. A preset is copied whole, then the engine's level
 * is set, and the parts are set last. Init has to come first, and the presets must be filled
 * before LoadSettings, which looks levels up in them.
 */
#include "game/settings/model/GraphicsSettingsApplier.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int bestTextures = 3;   // the level that the player sees; the engine counts down to 0
constexpr int bestEffects = 3;   // also of the post-processing
// One below the lowest level, so the stored value may run from -1 to 3.
constexpr int noPostProc = -1;
}

void GraphicsSettingsApplier::Fields(FieldList& fields)
{
    // The order of graphicsDefaults matters: SetClippingPlanes uses the place in it as the
    // distance index, and ReadStored takes the second entry as its fallback.
    fields("graphicsQualitySettings", m_current)("graphicsDefaults", m_presets);
    fields("graphicsBySystemRequirements", m_requirements);
}

void GraphicsSettingsApplier::Init(const Ref<IOptions>& options, const Ref<IInput>& input)
{
    m_options = options;
    m_input = input;
}

void GraphicsSettingsApplier::Apply(const ValueList& parameters)
{
    // Values are picked by type, not by position; each case uses the one that fits its part.
    int number = PickByValue<int>(parameters);
    bool isOn = PickByValue<bool>(parameters);
    switch (PickByValue<GameSettingsParameter>(parameters))
    {
    case GameSettingsParameter::Quality:
        return SetGraphicsQuality(QualitySettingLevel(number));
    case GameSettingsParameter::Textures:
        return SetTextureQuality(number, By::Player);
    case GameSettingsParameter::Effects:
        return SetEffects(number, By::Player);
    case GameSettingsParameter::ClippingPlanes:
        return SetClippingPlanes(number, By::Player);
    case GameSettingsParameter::Shadows:
        return SetShadows(isOn, By::Player);
    case GameSettingsParameter::PostProc:
        return SetPostProc(number, By::Player);
    case GameSettingsParameter::AddObj:
        return SetAddObj(isOn, By::Player);
    case GameSettingsParameter::FullScreen:
        // The value sent along plays no role: the screen flips from its present state.
        return SetFullScreen(!FullScreen());
    default:
        return;
    }
}

// Presets

const GraphicSettings* GraphicsSettingsApplier::PresetOf(QualitySettingLevel level) const
{
    // Compares QualityLevel, so a preset marked Manual is found by the real level beneath it.
    auto found = std::ranges::find(m_presets, level, &GraphicSettings::QualityLevel);
    return found == m_presets.end() ? nullptr : &*found;
}

void GraphicsSettingsApplier::SetGraphicsQuality(QualitySettingLevel level)
{
    // Manual keeps all parts as they are, and no event is sent.
    if (level == QualitySettingLevel::Manual)
        return m_current.SetLevel(level);
    const GraphicSettings* preset = PresetOf(level);
    if (!preset)
        return Log::Error(Format("options: there is no preset for the quality {0}", level));

    m_current = *preset;
    // The preset was found by its QualityLevel and could itself be marked Manual; this makes the
    // level the chosen one.
    m_current.SetLevel(level);
    SetEngineLevel(level);
    ApplyParts();
    // Sent once, after the parts have each sent SettingsChanged, so listeners to it find the whole
    // preset in place.
    m_options->Event(Message::SettingsUpdate);
}

/// Call it before applying the parts: a new level resets the engine's shadows and texture limit.
void GraphicsSettingsApplier::SetEngineLevel(QualitySettingLevel level)
{
    // An equal level sends no QualityLevelChanged; the callers still apply the parts afterwards.
    if (Quality::Level() == int(level))
        return;
    Quality::SetLevel(int(level));
    Dispatcher::SendLocalEvent(EventId::QualityLevelChanged, EventInfo_I());
}

// Parts

void GraphicsSettingsApplier::ApplyParts()
{
    // The setters write to m_current and send events while this runs; the copy keeps the values to
    // be applied steady.
    GraphicSettings parts = m_current;
    // SetTextureQuality counts the other way round, so the stored value is turned back first:
    // stored 1 is passed as 2 and stored again as 1.
    SetTextureQuality(bestTextures - parts.textureQuality, By::Settings);
    SetEffects(parts.effectsQuality, By::Settings);
    SetClippingPlanes(parts.renderDistanceQuality, By::Settings);
    SetShadows(parts.shadows, By::Settings);
    SetPostProc(parts.postProc, By::Settings);
    SetAddObj(parts.addObj, By::Settings);
}

// Takes the level as the player sees it, but stores, sets and announces the engine's count: 3
// becomes 0, and 2 becomes 1.
void GraphicsSettingsApplier::SetTextureQuality(int textureLevel, By by)
{
    m_current.textureQuality = bestTextures - textureLevel;
    Quality::SetTextureLimit(m_current.textureQuality);
    Announce(GameSettingsParameter::Textures, m_current.textureQuality, by);
}

void GraphicsSettingsApplier::SetEffects(int level, By by)
{
    m_current.effectsQuality = level;
    Announce(GameSettingsParameter::Effects, level, by);
}

void GraphicsSettingsApplier::SetClippingPlanes(int index, By by)
{
    // Without presets there is no distance to look up, and the clamp below would get an upper
    // bound of -1.
    if (m_presets.empty())
        return;
    // With four presets, an index of 7 becomes 3 and -1 becomes 0.
    m_current.renderDistanceQuality = std::clamp(index, 0, int(m_presets.size()) - 1);
    m_current.renderDistanceValue = m_presets[size_t(m_current.renderDistanceQuality)].renderDistanceValue;
    // Listeners get the distance itself, not the index.
    Announce(GameSettingsParameter::ClippingPlanes, m_current.renderDistanceValue, by);
}

void GraphicsSettingsApplier::SetShadows(bool on, By by)
{
    m_current.shadows = on;
    Quality::SetShadows(on);
    Announce(GameSettingsParameter::Shadows, on, by);
}

void GraphicsSettingsApplier::SetPostProc(int level, By by)
{
    m_current.postProc = level;
    Announce(GameSettingsParameter::PostProc, level, by);
}

void GraphicsSettingsApplier::SetAddObj(bool on, By by)
{
    m_current.addObj = on;
    Announce(GameSettingsParameter::AddObj, on, by);
}

// SettingsChanged goes out first with the new part. SettingsUpdate follows just when the player's
// change makes the level Manual; further changes under Manual send the first event alone.
void GraphicsSettingsApplier::Announce(GameSettingsParameter part, const Value& value, By by)
{
    m_options->Event(Message::SettingsChanged, {part, value});
    if (by == By::Settings || m_current.Level() == QualitySettingLevel::Manual)
        return;
    // The real level stays in m_currentLevel, so QualityLevel still names the preset that the
    // player started from.
    m_current.SetLevel(QualitySettingLevel::Manual);
    m_options->Event(Message::SettingsUpdate);
}

// The screen

bool GraphicsSettingsApplier::FullScreen() const { return Screen::IsFullScreen(); }

void GraphicsSettingsApplier::SetFullScreen(bool on)
{
    // Keeps FullScreenMode from being sent when nothing changes.
    if (on == FullScreen())
        return;
    Screen::SetFullScreen(on);
    m_options->Event(Message::FullScreenMode, {on});
}

// Storing

/// The last rule for this kind of device decides.
std::optional<int> GraphicsSettingsApplier::QualityOfDevice() const
{
    PlatformType platform = m_input->IsMobile() ? PlatformType::Mobile : PlatformType::PC;
    auto rule = std::ranges::find(
        m_requirements.rbegin(), m_requirements.rend(), platform, &QualitySystemRequirements::platformType);
    // Without a rule for the device the result is empty, and LoadSettings goes on to the stored
    // values.
    return rule == m_requirements.rend() ? std::nullopt : rule->GetQualityByRequirements();
}

void GraphicsSettingsApplier::SaveSettings()
{
    // Both levels are stored, because Manual alone wouldn't tell which engine level lies beneath
    // the player's changes.
    Prefs::Set("GraphicsSettings_Quality", int(m_current.Level()));
    Prefs::Set("GraphicsSettings_CurrentQuality", int(m_current.QualityLevel()));
    Prefs::Set("GraphicsSettings_Shadows", int(m_current.shadows));
    Prefs::Set("GraphicsSettings_Effects", m_current.effectsQuality);
    Prefs::Set("GraphicsSettings_DOF", m_current.postProc);
    Prefs::Set("GraphicsSettings_AddObj", int(m_current.addObj));
    Prefs::Set("GraphicsSettings_Textures", m_current.textureQuality);
    Prefs::Set("GraphicsSettings_RenderDistance", m_current.renderDistanceQuality);
    Prefs::Save();
}

void GraphicsSettingsApplier::LoadSettings()
{
    // Options::Save stores 1 here. Until then, each load takes the level from the device again, if
    // there is a rule for it.
    bool hasChosen = Prefs::Int("FirstBoot") != 0;
    // Tests whether there is a level, not its value, so level 0 counts as well.
    if (std::optional<int> level = hasChosen ? std::nullopt : QualityOfDevice())
    {
        SetGraphicsQuality(QualitySettingLevel(*level));
        // A virtual call: in GraphicsAndControllingSettingsApplier it also stores the switches,
        // which that class has read before coming here.
        SaveSettings();
        return;
    }
    ReadStored();
    // For a preset level the stored parts don't count; the preset's own values are applied again.
    if (m_current.Level() != QualitySettingLevel::Manual)
        return SetGraphicsQuality(m_current.Level());
    // Under Manual the engine gets the real level beneath, then the parts just read are laid over
    // it.
    SetEngineLevel(m_current.QualityLevel());
    ApplyParts();
}

/// What was never stored, or is damaged, comes from the second preset.
void GraphicsSettingsApplier::ReadStored()
{
    GraphicSettings fallback = m_presets.size() > 1 ? m_presets[1] : GraphicSettings();
    const auto readLevel = [this](const char* key, QualitySettingLevel otherwise) {
        // A stored number that is neither Manual nor the level of a preset is replaced by the
        // fallback.
        const auto level = QualitySettingLevel(Prefs::Int(key, int(otherwise)));
        return level == QualitySettingLevel::Manual || PresetOf(level) ? level : otherwise;
    };
    // This order matters: SetLevel with Manual leaves m_currentLevel alone, so a stored level 2
    // under Manual comes back as Manual over 2. The other way round, the second call would replace
    // Manual.
    m_current.SetLevel(readLevel("GraphicsSettings_CurrentQuality", fallback.QualityLevel()));
    m_current.SetLevel(readLevel("GraphicsSettings_Quality", fallback.Level()));
    const auto read = [](const char* key, int lowest, int highest, int otherwise) {
        const int stored = Prefs::Int(key, otherwise);
        // A value out of range gives the fallback and isn't clamped: textures stored as 5 become
        // the fallback's value, not 3.
        return stored >= lowest && stored <= highest ? stored : otherwise;
    };
    m_current.shadows = read("GraphicsSettings_Shadows", 0, 1, fallback.shadows) == 1;
    m_current.effectsQuality = read("GraphicsSettings_Effects", 0, bestEffects, fallback.effectsQuality);
    m_current.postProc = read("GraphicsSettings_DOF", noPostProc, bestEffects, fallback.postProc);
    m_current.addObj = read("GraphicsSettings_AddObj", 0, 1, fallback.addObj) == 1;
    m_current.textureQuality = read("GraphicsSettings_Textures", 0, bestTextures, fallback.textureQuality);
    // Not checked here, because SetClippingPlanes clamps it when the parts are applied and looks
    // up renderDistanceValue from it.
    m_current.renderDistanceQuality = Prefs::Int("GraphicsSettings_RenderDistance", fallback.renderDistanceQuality);
}
}
