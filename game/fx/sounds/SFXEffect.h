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
/// A sound in the table. Unless it has a clip of its own, the clip is loaded from the bundle of its group.
class SFXEffect final : public Resource
{
public:
    void Fields(engine::FieldList& fields) override;

    SoundMixer Mixer() const { return m_mixer; }
    const engine::Ref<engine::SoundClip>& Clip() const { return m_clip; }
    /// Its last segment names the clip in the bundle. Without a "path" it is the resource's name.
    const std::string& FullPath() const { return m_path.empty() ? Name() : m_path; }
    void SetPath(std::string path) override { m_path = std::move(path); }
    engine::Pending<engine::Ref<engine::SoundClip>> GetClip() const;

private:
    SoundMixer m_mixer = SoundMixer::None;
    std::string m_path;
    engine::Ref<engine::SoundClip> m_clip;
};
}
