/*
 * Turns an option into its preferences key and stores or fetches its switch or number, the caller
 * supplying the defaults for each read.
 */
#pragma once

#include "game/settings/model/OptionsParameters.h"

namespace KV::ControlsPrefs
{
/// "ControlsSettings_AutoAim". A switch is stored as 1 or 0.
std::string GetKey(GameSettingsParameter option);
bool GetBool(GameSettingsParameter option, const OptionsParameters& defaults);
void SetBool(GameSettingsParameter option, bool value);
float GetFloat(GameSettingsParameter option, const OptionsParameters& defaults);
void SetFloat(GameSettingsParameter option, float value);
}
