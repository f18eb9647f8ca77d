#pragma once

#include "engine/base/Pending.h"
#include "game/fx/effects/Resource.h"
#include "game/interfaces/fx/SoundMixer.h"

namespace engine
{
class SoundClip;
}

namespace KV
{
/// A sound in the table. Its clip lies in the bundle of its group, unless it brings one.
class SFXEffect final : public Resource
{
public:
    void Fields(engine::FieldList& fields) override;

    SoundMixer Mixer() const { return m_mixer; }
    engine::Pending<engine::Ref<engine::SoundClip>> GetClip() const;

private:
    SoundMixer m_mixer = SoundMixer::None;
    engine::Ref<engine::SoundClip> m_clip;
};
}
