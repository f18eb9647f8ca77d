#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace engine
{
class SoundSource;
}

namespace KV
{
ENGINE_ENUM(AudioChannel, Master = 0, Voice = 1, Crash = 2)

/// A sound source that animation events can start, and that remembers when it was last played.
class AudioSourceInsert final : public engine::Component
{
public:
    using Channel = AudioChannel;
    static constexpr float RECENTLY_DURATION = 20;   // seconds

    engine::Ref<engine::SoundSource> source;
    engine::Ref<engine::SceneObject> initialParent;
    Channel channel = Channel::Master;

    void Play();
    bool IsPlayedRecently() const;

    void Fields(engine::FieldList& fields) override;

private:
    double m_lastPlayed = -RECENTLY_DURATION;
};
}
