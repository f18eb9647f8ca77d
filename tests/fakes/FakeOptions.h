#pragma once

#include "game/interfaces/settings/IOptions.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Options as the test sets them.
class FakeOptions final : public FakeService<IOptions>
{
public:
    bool showsMarkers = false;
    std::string playerName;
    std::string playerID;
    bool notifications{};
    engine::Ref<CurrencyValue> changeNickPrice;
    bool okAccount{};
    bool fbAccount{};
    bool mailAccount{};
    bool vkAccount{};
    int languageIndex{};
    bool showDamage{};
    int visualGraphicsQuality{};
    int graphicsQuality{};
    int effectsQuality{};
    QualitySettingLevel graphicsQualityLevel{};
    int renderDistance{};
    int renderDistanceQuality{};
    int textureQuality{};
    int postProc{};
    bool shadows{};
    bool addObj{};
    float joystickSens{};
    bool leftHanded{};
    bool shootSecondButton{};
    bool doubleTapShot{};
    bool backingReverse{};
    bool autoAim{};
    bool turretLock{};
    bool cameraVerticalControl{};
    bool compactConsumables{};
    bool alterMobileControl{};
    bool floatingJoystickMove{};
    bool floatingJoystickAiming{};
    float sensitivityAutolock{};
    bool alternativeControls{};
    bool fullScreen{};
    engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>> elements;

    std::string PlayerName() const override { return playerName; }
    std::string PlayerID() const override { return playerID; }
    bool Notifications() const override { return notifications; }
    engine::Ref<CurrencyValue> ChangeNickPrice() const override { return changeNickPrice; }
    bool OKAccount() const override { return okAccount; }
    bool FBAccount() const override { return fbAccount; }
    bool MailAccount() const override { return mailAccount; }
    bool VKAccount() const override { return vkAccount; }
    int LanguageIndex() const override { return languageIndex; }
    bool ShowDamage() const override { return showDamage; }
    int VisualGraphicsQuality() const override { return visualGraphicsQuality; }
    int GraphicsQuality() const override { return graphicsQuality; }
    int EffectsQuality() const override { return effectsQuality; }
    const GraphicSettings& CurrentGraphicsDefaults() const override { Unused(); }
    QualitySettingLevel GraphicsQualityLevel() const override { return graphicsQualityLevel; }
    int RenderDistance() const override { return renderDistance; }
    int RenderDistanceQuality() const override { return renderDistanceQuality; }
    int TextureQuality() const override { return textureQuality; }
    int PostProc() const override { return postProc; }
    bool Shadows() const override { return shadows; }
    bool AddObj() const override { return addObj; }
    float JoystickSens() const override { return joystickSens; }
    bool LeftHanded() const override { return leftHanded; }
    bool ShootSecondButton() const override { return shootSecondButton; }
    bool DoubleTapShot() const override { return doubleTapShot; }
    bool BackingReverse() const override { return backingReverse; }
    bool AutoAim() const override { return autoAim; }
    bool TurretLock() const override { return turretLock; }
    bool CameraVerticalControl() const override { return cameraVerticalControl; }
    bool CompactConsumables() const override { return compactConsumables; }
    bool AlterMobileControl() const override { return alterMobileControl; }
    bool FloatingJoystickMove() const override { return floatingJoystickMove; }
    bool FloatingJoystickAiming() const override { return floatingJoystickAiming; }
    float SensitivityAutolock() const override { return sensitivityAutolock; }
    bool AlternativeControls() const override { return alternativeControls; }
    bool FullScreen() const override { return fullScreen; }
    const engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>>& Elements() override
    {
        return elements;
    }
    bool GetMarker(UnitMarkerType type) const override { return showsMarkers; }
    float GetSoundVolume(GameSettingsParameter volume) const override { return {}; }
    int GetParameter(GameSettingsParameter parameter) const override { return {}; }
    int GetMinValueSlider(GameSettingsParameter parameter) const override { return {}; }
};
}
