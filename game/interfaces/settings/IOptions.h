#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class CurrencyValue;
class GraphicSettings;
enum class GameSettingsParameter : int;
enum class QualitySettingLevel : int;
enum class SettingsTab : int;
enum class SettingType : int;
enum class UnitMarkerType : int;

/// The player's options. Whoever wants to hear of changes subscribes here: SettingsChanged carries the
/// GameSettingsParameter and its new value.
class IOptions : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::string PlayerName() const = 0;
    virtual std::string PlayerID() const = 0;   // with the version, for support
    virtual bool Notifications() const = 0;
    virtual engine::Ref<CurrencyValue> ChangeNickPrice() const = 0;
    virtual bool OKAccount() const = 0;
    virtual bool FBAccount() const = 0;
    virtual bool MailAccount() const = 0;
    virtual bool VKAccount() const = 0;
    virtual int LanguageIndex() const = 0;   // among ILocalization::AvailableLanguages
    virtual bool ShowDamage() const = 0;

    virtual int VisualGraphicsQuality() const = 0;   // -1 while the player has parts of his own
    virtual int GraphicsQuality() const = 0;   // the last preset then
    virtual int EffectsQuality() const = 0;
    virtual const GraphicSettings& CurrentGraphicsDefaults() const = 0;
    virtual QualitySettingLevel GraphicsQualityLevel() const = 0;
    virtual int RenderDistance() const = 0;
    virtual int RenderDistanceQuality() const = 0;
    virtual int TextureQuality() const = 0;   // 0 is full resolution, each step halves it
    virtual int PostProc() const = 0;
    virtual bool Shadows() const = 0;
    virtual bool AddObj() const = 0;

    virtual float JoystickSens() const = 0;   // 0..1
    virtual bool LeftHanded() const = 0;
    virtual bool ShootSecondButton() const = 0;   // the option SecondShootButton
    virtual bool DoubleTapShot() const = 0;
    virtual bool BackingReverse() const = 0;
    virtual bool AutoAim() const = 0;
    virtual bool TurretLock() const = 0;
    virtual bool CameraVerticalControl() const = 0;
    virtual bool CompactConsumables() const = 0;
    virtual bool AlterMobileControl() const = 0;
    virtual bool FloatingJoystickMove() const = 0;
    virtual bool FloatingJoystickAiming() const = 0;
    virtual float SensitivityAutolock() const = 0;   // 0..1
    virtual bool AlternativeControls() const = 0;   // the option AlternativeCamera
    virtual bool FullScreen() const = 0;

    /// What the pages of the settings show, in order. Lines that don't suit device or player are taken out for good.
    virtual const engine::OrderedMap<SettingsTab, engine::OrderedMap<GameSettingsParameter, SettingType>>&
    Elements() = 0;
    virtual bool GetMarker(UnitMarkerType type) const = 0;
    virtual float GetSoundVolume(GameSettingsParameter volume) const = 0;
    /// Any option as a number: switches as 0 and 1, shares of 1 as percent, others that aren't numbers as 0.
    virtual int GetParameter(GameSettingsParameter parameter) const = 0;
    virtual int GetMinValueSlider(GameSettingsParameter parameter) const = 0;
};
}
