/*
 * Gives the player's settings as a test has set them in the public fields, with a fixed answer for
 * those that have no field. The interface as shown here only reads, so a value changes when the
 * test writes the field. Parameters asked for by their enum value are not looked up in the
 * elements map; the two are separate.
 */
#pragma once

#include "game/interfaces/settings/IOptions.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Options as the test sets them.
class FakeOptions final : public FakeService<IOptions>
{
public:
    // One switch for all marker types, since GetMarker() doesn't look at the type it is asked
    // about.
    bool showsMarkers = false;
    bool notifications{};
    engine::Ref<CurrencyValue> changeNickPrice;
    // The one graphics number that a test can choose; the quality and distance levels around it
    // stay at 0.
    int postProc{};
    bool doubleTapShot{};
    bool cameraVerticalControl{};
    bool compactConsumables{};
    engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>> elements;

    std::string PlayerName() const override { return {}; }
    std::string PlayerID() const override { return {}; }
    bool Notifications() const override { return notifications; }
    engine::Ref<CurrencyValue> ChangeNickPrice() const override { return changeNickPrice; }
    // All four account queries say no, so the player appears to have no linked account.
    bool OKAccount() const override { return false; }
    bool FBAccount() const override { return false; }
    bool MailAccount() const override { return false; }
    bool VKAccount() const override { return false; }
    int LanguageIndex() const override { return 0; }
    bool ShowDamage() const override { return false; }
    int VisualGraphicsQuality() const override { return 0; }
    int GraphicsQuality() const override { return 0; }
    int EffectsQuality() const override { return 0; }
    // Throws because it must return a reference and there is no settings object here to refer to.
    const GraphicSettings& CurrentGraphicsDefaults() const override { Unused(); }
    QualitySettingLevel GraphicsQualityLevel() const override { return {}; }
    int RenderDistance() const override { return 0; }
    int RenderDistanceQuality() const override { return 0; }
    int TextureQuality() const override { return 0; }
    int PostProc() const override { return postProc; }
    bool Shadows() const override { return false; }
    bool AddObj() const override { return false; }
    // Zero, as is SensitivityAutolock(), so a movement multiplied by either comes out as zero.
    float JoystickSens() const override { return 0; }
    bool LeftHanded() const override { return false; }
    bool ShootSecondButton() const override { return false; }
    bool DoubleTapShot() const override { return doubleTapShot; }
    bool BackingReverse() const override { return false; }
    bool AutoAim() const override { return false; }
    bool TurretLock() const override { return false; }
    bool CameraVerticalControl() const override { return cameraVerticalControl; }
    bool CompactConsumables() const override { return compactConsumables; }
    bool AlterMobileControl() const override { return false; }
    bool FloatingJoystickMove() const override { return false; }
    bool FloatingJoystickAiming() const override { return false; }
    float SensitivityAutolock() const override { return 0; }
    bool AlternativeControls() const override { return false; }
    bool FullScreen() const override { return false; }
    // Gives out the field itself, so a later change by the test is seen through a reference taken
    // earlier.
    const engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>>& Elements() override
    {
        return elements;
    }
    bool GetMarker(UnitMarkerType type) const override { return showsMarkers; }
    float GetSoundVolume(GameSettingsParameter volume) const override { return 0; }
    // Zero for any parameter, even one that has an entry in elements.
    int GetParameter(GameSettingsParameter parameter) const override { return 0; }
    int GetMinValueSlider(GameSettingsParameter parameter) const override { return 0; }
};
}
