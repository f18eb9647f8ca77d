/*
 * Ties a piece of music to a placement, a battle result and maps, and plays it on a source that
 * the caller supplies.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class SoundSource;
}

namespace KV
{
enum class BattleResult : int;
enum class MusicPlacement : int;

/// A piece of music and where it belongs.
class ISoundTrackEntity
{
public:
    virtual ~ISoundTrackEntity() = default;

    virtual int ID() const = 0;
    virtual std::string Name() const = 0;
    // The return type needs its namespace because the method's own name hides the enum inside the
    // class.
    virtual KV::MusicPlacement MusicPlacement() const = 0;
    virtual BattleResult Result() const = 0;
    virtual const std::vector<int>& MapID() const = 0;   // empty: every map
    virtual float FadeIn() const = 0;   // seconds
    virtual float FadeOut() const = 0;
    virtual void Init() = 0;
    virtual void Play(engine::SoundSource& source, bool log) = 0;
    virtual void Stop(engine::SoundSource& source) = 0;
};
}
