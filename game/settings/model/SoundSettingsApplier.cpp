/*
 * Keeps the volumes in step with the preferences and tells IOptions about them. Init must have
 * supplied m_options before a volume is set or loaded, since both send events through it.
 */
#include "game/settings/model/SoundSettingsApplier.h"

#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/IOptions.h"

using namespace engine;

namespace KV
{
namespace
{
std::string KeyOf(GameSettingsParameter volume) { return "SoundSettings_" + NameOf(volume); }
}

void SoundSettingsApplier::Apply(const ValueList& parameters)
{
    auto option = PickByValue<GameSettingsParameter>(parameters);
    // SetSound doesn't check its option, so other settings are dropped here.
    if (m_soundsVolume.Has(option))
        SetSound(option, PickByValue<float>(parameters));
}

void SoundSettingsApplier::SetSound(GameSettingsParameter volume, float value)
{
    // The value is stored before the event goes out, so a listener that asks for the volume gets
    // the new one.
    m_soundsVolume.At(volume) = value;
    m_options->Event(Message::SettingsChanged, {volume, value});
}

void SoundSettingsApplier::ApplySettings() const
{
    for (const auto& [volume, value] : m_soundsVolume)
        m_options->Event(Message::SettingsChanged, {volume, value});
}

void SoundSettingsApplier::SaveSettings()
{
    for (const auto& [volume, value] : m_soundsVolume)
        Prefs::Set(KeyOf(volume), value);
    Prefs::Save();
}

void SoundSettingsApplier::LoadSettings()
{
    for (auto& [volume, value] : m_soundsVolume)
    {
        // A missing key reads as 1, and a stored 1.5 becomes 1.
        const float stored = Prefs::Float(KeyOf(volume), 1);
        value = stored >= 0 && stored <= 1 ? stored : 1;   // a damaged preference gives the default
    }
    ApplySettings();
}
}
