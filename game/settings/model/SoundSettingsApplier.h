/*
 * Holds a fixed set of volumes and reports their changes through IOptions. Init comes before
 * anything that sends an event. GetSoundVolume and SetSound don't check their option, so HasVolume
 * should be asked first when it may not be a volume.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IGameSettingsApplier.h"

namespace KV
{
class IOptions;

/// The volumes, from 0 to 1.
class SoundSettingsApplier : public IGameSettingsApplier
{
public:
    void Init(const engine::Ref<IOptions>& options) { m_options = options; }

    bool HasVolume(GameSettingsParameter option) const { return m_soundsVolume.Has(option); }
    float GetSoundVolume(GameSettingsParameter volume) const { return m_soundsVolume.At(volume); }
    void SetSound(GameSettingsParameter volume, float value);

    void Apply(const engine::ValueList& parameters) override;
    /// Sends SettingsChanged for every value.
    void ApplySettings() const;
    void SaveSettings() override;
    void LoadSettings() override;

protected:
    engine::Ref<IOptions> m_options;

private:
    // These keys decide what counts as a volume, and saving and loading go through the same ones.
    engine::OrderedMap<GameSettingsParameter, float> m_soundsVolume{{GameSettingsParameter::MasterVolume, 1},
        {GameSettingsParameter::MusicVolume, 1}, {GameSettingsParameter::SpeechVolume, 1},
        {GameSettingsParameter::EffectsVolume, 1}};
};
}
