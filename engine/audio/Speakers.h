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
    /// Opens the default device. Returns null when there is none.
    static std::unique_ptr<Speakers> Open();
    /// Opens an output that records into a stereo waveform, in step with the frames. It blocks until each clip is
    /// synthesised. The waveform must outlive it.
    static std::unique_ptr<Speakers> OpenRecorder(Waveform& mix);
    virtual ~Speakers() = default;

    /// Returns false for good once the device is gone, as after a restart of the sound server.
    virtual bool IsConnected() const = 0;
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
