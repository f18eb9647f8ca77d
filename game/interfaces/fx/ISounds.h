#pragma once

#include "engine/base/Pending.h"
#include "engine/base/maths/Math.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class SoundClip;
class SoundSource;
}

namespace KV
{
class Resource;
enum class SoundMixer : int;

/// Plays every short sound of the game. Sounds of the interface come as messages, those of the world by Play.
class ISounds : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::vector<engine::Ref<Resource>> Resources() const = 0;

    /// Plays when the result is requested; an unknown id gives null. Without a source from the caller a pooled one is
    /// used: the caller must stop a looping one, and others return by themselves.
    virtual engine::Pending<engine::Ref<engine::SoundSource>> Play(
        int id, engine::Vec3 position = {}, bool loop = false, engine::Ref<engine::SoundSource> source = {}) = 0;
    virtual void Play(
        engine::Ref<engine::SoundClip> clip, SoundMixer mixer, engine::Vec3 position) = 0;   // once, at once
};
}
