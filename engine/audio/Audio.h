#pragma once

#include "engine/audio/Speakers.h"
#include "engine/base/objects/Object.h"

#include <future>
#include <vector>

namespace engine
{
class SoundListener;
class SoundSource;

/// The program's audio system: its playing sources, listeners and output device.
class Audio
{
public:
    /// Without speakers nothing is output, but sources still play for their clips' length.
    explicit Audio(std::unique_ptr<Speakers> speakers);
    ~Audio();
    static Audio& Current();

    /// Attaches an output device. Playing sounds become audible when they next loop.
    void Connect(std::unique_ptr<Speakers> speakers);

    /// Advances all playing sources by this much real time. Called once a frame, after everything has moved.
    void Frame(float seconds);

    // For sources and listeners
    void Add(SoundSource& source);
    void Remove(SoundSource& source);
    void Add(SoundListener& listener);
    void Remove(SoundListener& listener);
    Ref<SoundListener> Listener() const;
    Speakers* TheSpeakers() { return m_speakers.get(); }

private:
    void Reopen();

    std::unique_ptr<Speakers> m_speakers;
    std::future<std::unique_ptr<Speakers>> m_reopened;   // in place of a device that is gone
    std::vector<SoundSource*> m_playing;
    std::vector<SoundListener*> m_listeners;   // the last one is the active listener
};
}
