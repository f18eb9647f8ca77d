/*
 * Holds the player's control options in two maps keyed by option, where the type of the value,
 * float or bool, decides which map and which overload of Set is used. Values start from the
 * initializers below, may be replaced through Fields, and are overwritten by LoadSettings.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/settings/IGameSettingsApplier.h"
#include "game/settings/model/OptionsParameters.h"

namespace KV
{
class IInput;
class IOptions;

/// How the player steers and aims.
class ControllsSettingsApplier final : public IGameSettingsApplier
{
public:
    void Fields(engine::FieldList& fields);
    void Init(const engine::Ref<IOptions>& options, const engine::Ref<IInput>& input);

    // The option has to be a key of the map that is asked: AutoAim belongs here, JoystickSens to
    // Sensitivity.
    bool IsOn(GameSettingsParameter option) const { return m_flags.At(option); }
    float Sensitivity(GameSettingsParameter option) const { return m_sensitivities.At(option); }
    int SensitivitySliderMinValue() const { return m_sliderMinValue; }   // in hundredths

    void Apply(const engine::ValueList& parameters) override;
    // Pass an exact bool or float. An int or a double such as 0.5 converts equally well to both
    // and makes the call ambiguous.
    void Set(GameSettingsParameter option, bool value);
    void Set(GameSettingsParameter option, float value);
    void SaveSettings() override;
    void LoadSettings() override;

private:
    // Filled through Fields; LoadSettings picks the entry for mobile or other devices.
    std::vector<OptionsParameters> m_defaults;
    engine::OrderedMap<GameSettingsParameter, float> m_sensitivities{
        {GameSettingsParameter::JoystickSens, 0.5f}, {GameSettingsParameter::SensitivityAutolock, 0.5f}};
    // An entry here is enough for a new flag to be configured, applied, saved and loaded.
    engine::OrderedMap<GameSettingsParameter, bool> m_flags{{GameSettingsParameter::LeftHanded, false},
        {GameSettingsParameter::SecondShootButton, false}, {GameSettingsParameter::DoubleTapShot, false},
        {GameSettingsParameter::BackingReverse, false}, {GameSettingsParameter::CameraVerticalControl, false},
        {GameSettingsParameter::AlternativeCamera, false}, {GameSettingsParameter::AutoAim, true},
        {GameSettingsParameter::CompactConsumables, false}, {GameSettingsParameter::AlterMobileControl, false},
        {GameSettingsParameter::FloatingJoystickMove, false}, {GameSettingsParameter::FloatingJoystickAiming, false},
        {GameSettingsParameter::TurretLock, false}};
    int m_sliderMinValue = 0;

    engine::Ref<IOptions> m_options;
    engine::Ref<IInput> m_input;
};
}
