#pragma once

#include "engine/audio/Hearing.h"

#include <memory>

namespace engine
{
class SoundClip;
struct Waveform;

/// The sound device of the machine.
class Speakers
{
public:
    /// None without a device.
    static std::unique_ptr<Speakers> Open();
    /// Speakers that add what a player would hear to a stereo waveform, by the time of the frames. They wait for each
    /// clip to be made. The waveform must outlive them.
    static std::unique_ptr<Speakers> OpenRecorder(Waveform& mix);
    virtual ~Speakers() = default;

    /// Returns whether the clip can be played. The first call starts making its samples on a background thread.
    virtual bool IsReady(const SoundClip& clip) = 0;
    /// Returns a voice number for the calls below, or -1 when no voice is free.
    virtual int Play(const SoundClip& clip, bool loop, const Hearing& hearing) = 0;
    virtual void Change(int voice, bool loop, const Hearing& hearing) = 0;
    virtual bool HasEnded(int voice) const = 0;
    virtual void Stop(int voice) = 0;
    /// Once a frame.
    virtual void Update(float seconds) = 0;
};
}
