/*
 * Reads and writes single control options in the preferences, with the caller's defaults for an
 * option that was never saved.
 */
#include "game/settings/model/ControlsPrefs.h"

#include "engine/resources/Prefs.h"

using namespace engine;

namespace KV::ControlsPrefs
{
// AutoAim gives "ControlsSettings_AutoAim", so renaming an option loses its saved value.
std::string GetKey(GameSettingsParameter option) { return "ControlsSettings_" + NameOf(option); }

bool GetBool(GameSettingsParameter option, const OptionsParameters& defaults)
{
    return Prefs::Int(GetKey(option), defaults.Get<bool>(option)) == 1;
}

void SetBool(GameSettingsParameter option, bool value) { Prefs::Set(GetKey(option), int(value)); }

float GetFloat(GameSettingsParameter option, const OptionsParameters& defaults)
{
    return Prefs::Float(GetKey(option), defaults.Get<float>(option));
}

void SetFloat(GameSettingsParameter option, float value) { Prefs::Set(GetKey(option), value); }
}
