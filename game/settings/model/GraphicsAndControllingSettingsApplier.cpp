/*
 * Adds a few battle switches to the graphics page. Apply takes the options it knows and leaves the
 * rest to the base class; saving and loading treat the switches first and the graphics second.
 */
#include "game/settings/model/GraphicsAndControllingSettingsApplier.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/settings/model/ControlsPrefs.h"

using namespace engine;

namespace KV
{
void GraphicsAndControllingSettingsApplier::Fields(FieldList& fields)
{
    fields("defaults", m_defaults);
    GraphicsSettingsApplier::Fields(fields);
}

void GraphicsAndControllingSettingsApplier::Apply(const ValueList& parameters)
{
    auto option = PickByValue<GameSettingsParameter>(parameters);
    // TurretLock falls through to the base class, whose switch ignores it.
    if (m_flags.Has(option) && option != GameSettingsParameter::TurretLock)   // no page offers that one
        Set(option, PickByValue<bool>(parameters));
    else
        GraphicsSettingsApplier::Apply(parameters);
}

void GraphicsAndControllingSettingsApplier::Set(GameSettingsParameter option, bool value)
{
    m_flags.At(option) = value;
    m_options->Event(Message::SettingsChanged, {option, value});
}

void GraphicsAndControllingSettingsApplier::SaveSettings()
{
    for (const auto& [option, value] : m_flags)
        ControlsPrefs::SetBool(option, value);
    // The base ends with Prefs::Save, which then covers the switches too.
    GraphicsSettingsApplier::SaveSettings();
}

void GraphicsAndControllingSettingsApplier::LoadSettings()
{
    const OptionsParameters* defaults = DefaultsFor(m_defaults, m_input->IsMobile());
    if (!defaults)
        return;
    for (auto& [option, value] : m_flags)
        value = ControlsPrefs::GetBool(option, *defaults);
    // Must come after the switches are read: the base may call SaveSettings, which would otherwise
    // store their start values over the stored ones.
    GraphicsSettingsApplier::LoadSettings();
}
}
