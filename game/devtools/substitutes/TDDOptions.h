/*
 * Answers settings queries with constants and has neither setters nor fields, so the answers are
 * the same throughout a run. A few queries that have no constant go to NotImplemented instead and
 * must not be reached in the sandbox.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/settings/IOptions.h"

namespace KV
{
/// Fixed settings, which never touch the preferences.
class TDDOptions final : public Substitute<IOptions>
{
public:
    // Blank here, while TDDProfile answers the same question with "Tester", so the two sources are
    // not interchangeable.
    std::string PlayerName() const override { return {}; }
    std::string PlayerID() const override { return {}; }
    bool Notifications() const override { return false; }
    // An empty Ref means that no price exists, so it must be tested before it is read.
    engine::Ref<CurrencyValue> ChangeNickPrice() const override { return {}; }
    bool OKAccount() const override { return false; }
    bool FBAccount() const override { return false; }
    bool MailAccount() const override { return false; }
    bool VKAccount() const override { return false; }
    int LanguageIndex() const override { return 0; }
    bool ShowDamage() const override { return false; }
    int VisualGraphicsQuality() const override { return 0; }
    int GraphicsQuality() const override { return 0; }
    // Differs from the other quality getters, which return 0; effects that depend on this level
    // therefore see 2.
    int EffectsQuality() const override { return 2; }
    // Returns a reference and there is no settings object to refer to, so the call must not be
    // reached.
    const GraphicSettings& CurrentGraphicsDefaults() const override { NotImplemented(); }
    // Value-initialised: for an enum this is the enumerator with the value zero, whichever that
    // is.
    QualitySettingLevel GraphicsQualityLevel() const override { return {}; }
    int RenderDistance() const override { return 0; }
    int RenderDistanceQuality() const override { return 0; }
    int TextureQuality() const override { return 0; }
    int PostProc() const override { return 0; }
    bool Shadows() const override { return false; }
    bool AddObj() const override { return false; }
    // Input multiplied by this comes out as zero, so a stick scaled by it would move nothing.
    float JoystickSens() const override { return 0; }
    bool LeftHanded() const override { return false; }
    bool ShootSecondButton() const override { return false; }
    bool DoubleTapShot() const override { return false; }
    bool BackingReverse() const override { return false; }
    bool AutoAim() const override { return false; }
    bool TurretLock() const override { return false; }
    bool CameraVerticalControl() const override { return false; }
    bool CompactConsumables() const override { return false; }
    bool AlterMobileControl() const override { return false; }
    bool FloatingJoystickMove() const override { return false; }
    bool FloatingJoystickAiming() const override { return false; }
    float SensitivityAutolock() const override { return 0; }
    bool AlternativeControls() const override { return false; }
    bool FullScreen() const override { return false; }
    // The table is returned by reference and therefore comes from Empty, not from a temporary.
    // Loops over the tabs simply do not run.
    const engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>>& Elements() override
    {
        return Empty<engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>>>();
    }
    // Marker, volume and slider minimum lookups have no default answer, unlike GetParameter below.
    bool GetMarker(UnitMarkerType type) const override { NotImplemented(); }
    float GetSoundVolume(GameSettingsParameter volume) const override { NotImplemented(); }
    // Gives 1 for whichever parameter is asked. The value is not tied to the named getters above,
    // so a setting can read as 1 here while its own getter returns 0 or false.
    int GetParameter(GameSettingsParameter parameter) const override { return 1; }
    int GetMinValueSlider(GameSettingsParameter parameter) const override { NotImplemented(); }
};
}
