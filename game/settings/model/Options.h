/*
 * Gives the game one place to ask for options while the values themselves stay in the appliers and
 * services. The short getters read straight from an applier, so they show a change as soon as it
 * is made and before it is stored. Changes come in by Reaction, which passes them through Change
 * to an applier, and Save writes them out later. StepStart must have run before the appliers can
 * send events, and the graphics getters show the stored choice only after DataInited.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingType.h"
#include "game/settings/model/CommonSettingsApplier.h"
#include "game/settings/model/ControllsSettingsApplier.h"
#include "game/settings/model/GraphicsAndControllingSettingsApplier.h"
#include "game/settings/model/MarkersSettingsApplier.h"

namespace KV
{
// The services are just named here, while the appliers are members by value and need their full
// headers above.
class IDevelopmentData;
class IGameData;
class IProfile;
class IPushWoosh;
class ISceneManager;
class IUI;

/// Keeps the player's options and hands each change to the applier of its page. The game server keeps the language, the
/// preferences keep the rest.
class Options final : public NodeSenderBase, public virtual IOptions
{
public:
    std::string PlayerName() const override;
    std::string PlayerID() const override;
    bool Notifications() const override { return m_common.Notifications(); }
    engine::Ref<CurrencyValue> ChangeNickPrice() const override;
    bool OKAccount() const override;
    bool FBAccount() const override;
    bool MailAccount() const override;
    bool VKAccount() const override;
    int LanguageIndex() const override { return m_common.LanguageIndex(); }

    // The level as chosen, which may be Manual. If the player takes level 2 and then switches the
    // shadows, this gives Manual while GraphicsQuality still gives 2.
    int VisualGraphicsQuality() const override { return int(Graphics().Level()); }
    int GraphicsQuality() const override { return int(Graphics().QualityLevel()); }
    int EffectsQuality() const override { return Graphics().effectsQuality; }
    // These are the settings in force, including the player's own changes, not an untouched
    // preset.
    const GraphicSettings& CurrentGraphicsDefaults() const override { return Graphics(); }
    QualitySettingLevel GraphicsQualityLevel() const override { return Graphics().QualityLevel(); }
    // The distance itself; RenderDistanceQuality gives the place in the table of presets that it
    // was taken from.
    int RenderDistance() const override { return Graphics().renderDistanceValue; }
    int RenderDistanceQuality() const override { return Graphics().renderDistanceQuality; }
    // In the engine's count, where 0 is the finest: the level 3 that the player sees is 0 here.
    int TextureQuality() const override { return Graphics().textureQuality; }
    int PostProc() const override { return Graphics().postProc; }
    bool Shadows() const override { return Graphics().shadows; }
    bool AddObj() const override { return Graphics().addObj; }
    // Asks the screen and not a stored value, so a switch made elsewhere shows as well.
    bool FullScreen() const override { return m_graphicsAndControlling.FullScreen(); }

    // A share, which GetParameter turns into percent for the pages.
    float JoystickSens() const override { return m_controls.Sensitivity(GameSettingsParameter::JoystickSens); }
    float SensitivityAutolock() const override;
    bool LeftHanded() const override { return m_controls.IsOn(GameSettingsParameter::LeftHanded); }
    bool ShootSecondButton() const override { return m_controls.IsOn(GameSettingsParameter::SecondShootButton); }
    bool DoubleTapShot() const override { return m_controls.IsOn(GameSettingsParameter::DoubleTapShot); }
    bool BackingReverse() const override { return m_controls.IsOn(GameSettingsParameter::BackingReverse); }
    bool AutoAim() const override { return m_controls.IsOn(GameSettingsParameter::AutoAim); }
    bool CameraVerticalControl() const override
    {
        return m_controls.IsOn(GameSettingsParameter::CameraVerticalControl);
    }
    bool CompactConsumables() const override { return m_controls.IsOn(GameSettingsParameter::CompactConsumables); }
    bool AlterMobileControl() const override { return m_controls.IsOn(GameSettingsParameter::AlterMobileControl); }
    bool AlternativeCamera() const { return m_controls.IsOn(GameSettingsParameter::AlternativeCamera); }
    // Another name for the same switch; GetParameter uses it for the option AlternativeCamera.
    bool AlternativeControls() const override { return AlternativeCamera(); }

    // This switch and the next three live with the graphics applier, not with m_controls, and are
    // loaded and saved together with the graphics.
    bool ShowDamage() const override { return m_graphicsAndControlling.IsOn(GameSettingsParameter::ShowDamage); }
    bool TurretLock() const override { return m_graphicsAndControlling.IsOn(GameSettingsParameter::TurretLock); }
    bool FloatingJoystickMove() const override;
    bool FloatingJoystickAiming() const override;

    // Not const, because it first removes rows that don't suit the device, the platform or the
    // player's level. The result refers to the member, so it must not outlive this object, and a
    // later call can change what it shows.
    const engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>>& Elements() override;
    bool GetMarker(UnitMarkerType type) const override { return m_markers.GetMarker(type); }
    float GetSoundVolume(GameSettingsParameter volume) const override { return m_common.GetSoundVolume(volume); }
    // Switches come back as 1 or 0, sensitivities and volumes in percent, and unknown options as
    // 0.
    int GetParameter(GameSettingsParameter parameter) const override;
    int GetMinValueSlider(GameSettingsParameter parameter) const override;

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // A reference into the applier, not a copy: a caller who keeps it sees later changes, and must
    // copy it to compare old with new.
    const GraphicSettings& Graphics() const { return m_graphicsAndControlling.GraphicsQualitySettings(); }
    void Change(const engine::Params& parameters);
    // Writes to the preferences; the profile goes to the server separately, on the button
    // OptionsAccept.
    void Save();

    // Until DataInited brings LoadSettings, the graphics here have their constructed values and
    // the four switches are off.
    GraphicsAndControllingSettingsApplier m_graphicsAndControlling;
    // Loaded at the end of StepStart, so earlier than the graphics.
    CommonSettingsApplier m_common;
    ControllsSettingsApplier m_controls;   // start values: no page offers them
    MarkersSettingsApplier m_markers;
    // For pages of graphics or sound alone, which this edition doesn't have. They are never initialised.
    GraphicsSettingsApplier m_graphic;
    SoundSettingsApplier m_sound;

    // Start table, by tab and then by option, with the kind of control for each row. It lists the
    // rows for all devices, and Elements takes out what doesn't fit; a row with a condition
    // therefore needs its test there.
    engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>> m_elements{
        {SettingsTab::Main,
            {{GameSettingsParameter::Login, SettingType::Input},
                {GameSettingsParameter::Server, SettingType::ButtonServer},
                {GameSettingsParameter::Notifications, SettingType::Toggle},
                {GameSettingsParameter::EffectsVolume, SettingType::Slider},
                {GameSettingsParameter::MusicVolume, SettingType::Slider},
                {GameSettingsParameter::Language, SettingType::PickerCycle},
                {GameSettingsParameter::Social, SettingType::Button},
                {GameSettingsParameter::Account, SettingType::Button}}},
        {SettingsTab::GraphicsAndControlling,
            {{GameSettingsParameter::Quality, SettingType::Picker},
                {GameSettingsParameter::FullScreen, SettingType::Toggle},
                {GameSettingsParameter::FloatingJoystickMove, SettingType::Toggle}}}};

    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameData> m_gameData;
    // Subscribed to in StepStart and also a subscriber of this object, so messages run both ways.
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IInput> m_input;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<ILocalization> m_localization;
    // StepDestroy tests this one before use, as it takes back its subscription there.
    engine::Injected<IUI> m_ui;
    engine::Injected<IStore> m_store;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IWebPageManager> m_webPageManager;
    engine::Injected<IPushWoosh> m_pushMessages;
    engine::Injected<ILogger> m_logger{"options"};
};
}
