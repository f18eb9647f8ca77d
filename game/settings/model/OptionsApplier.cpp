/*
 * Registers one applier per option in a map, where the template type gives the option's value type
 * and the argument its settings tab. Calling Init again replaces these entries with new objects.
 */
#include "game/settings/model/OptionsApplier.h"

namespace KV
{
void OptionsApplier::Init()
{
    using enum SettingsTab;
    appliers[GameSettingsParameter::ClippingPlanes] = std::make_unique<IntApplier>(GraphicsAndControlling);
    appliers[GameSettingsParameter::Effects] = std::make_unique<BoolApplier>(GraphicsAndControlling);
    appliers[GameSettingsParameter::Shadows] = std::make_unique<BoolApplier>(GraphicsAndControlling);
    appliers[GameSettingsParameter::Textures] = std::make_unique<IntApplier>(GraphicsAndControlling);
    appliers[GameSettingsParameter::MasterVolume] = std::make_unique<FloatApplier>(Main);
    appliers[GameSettingsParameter::Login] = std::make_unique<StringApplier>(Main);
}
}
