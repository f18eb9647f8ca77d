/*
 * Keeps the control options in two maps, sensitivities and flags, and lets their keys decide what
 * is configured, applied, saved and loaded. A change goes through Set, which stores and announces
 * it; loading writes to the maps directly and sends no event. LoadSettings needs the input from
 * Init to choose the defaults for the device.
 */
#include "game/settings/model/ControllsSettingsApplier.h"

#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/settings/model/ControlsPrefs.h"

using namespace engine;

namespace KV
{
namespace
{
/// The field's name is the option's with a lower-case initial: "autoAim".
template<class T> void OptionFields(FieldList& fields, OrderedMap<GameSettingsParameter, T>& values)
{
    for (auto& [option, value] : values)
    {
        std::string name = NameOf(option);
        name[0] = char(std::tolower(name[0]));
        fields(name, value);
    }
}
}

void ControllsSettingsApplier::Fields(FieldList& fields)
{
    fields("defaults", m_defaults)("sliderMinValue", m_sliderMinValue);
    OptionFields(fields, m_sensitivities);
    OptionFields(fields, m_flags);
}

void ControllsSettingsApplier::Init(const Ref<IOptions>& options, const Ref<IInput>& input)
{
    m_options = options;
    m_input = input;
}

void ControllsSettingsApplier::Apply(const ValueList& parameters)
{
    using enum GameSettingsParameter;
    auto option = PickByValue<GameSettingsParameter>(parameters);
    // The map that holds the option decides which type is read from the list. An option in neither
    // map is ignored.
    if (m_sensitivities.Has(option))
        Set(option, PickByValue<float>(parameters));
    else if (m_flags.Has(option) && option != LeftHanded && option != SecondShootButton)   // no page offers these two
        Set(option, PickByValue<bool>(parameters));
}

void ControllsSettingsApplier::Set(GameSettingsParameter option, float value)
{
    m_sensitivities.At(option) = value;
    m_options->Event(Message::SettingsChanged, {option, value});
}

void ControllsSettingsApplier::Set(GameSettingsParameter option, bool value)
{
    m_flags.At(option) = value;
    m_options->Event(Message::SettingsChanged, {option, value});
    // Saved at once, together with all other options; the rest wait for a call of SaveSettings.
    if (option == GameSettingsParameter::CompactConsumables)
        SaveSettings();
}

void ControllsSettingsApplier::SaveSettings()
{
    for (const auto& [option, value] : m_sensitivities)
        ControlsPrefs::SetFloat(option, value);
    for (const auto& [option, value] : m_flags)
        ControlsPrefs::SetBool(option, value);
    Prefs::Save();
}

void ControllsSettingsApplier::LoadSettings()
{
    // Without defaults for this kind of device nothing is read, not even saved values, and the
    // maps stay as they are.
    const OptionsParameters* defaults = DefaultsFor(m_defaults, m_input->IsMobile());
    if (!defaults)
        return;
    for (auto& [option, value] : m_sensitivities)
        value = ControlsPrefs::GetFloat(option, *defaults);
    for (auto& [option, value] : m_flags)
        value = ControlsPrefs::GetBool(option, *defaults);
    // Comes from the defaults alone; it isn't a saved setting.
    m_sliderMinValue = defaults->GetMinSlider(GameSettingsParameter::SensitivityAutolock);
}
}
