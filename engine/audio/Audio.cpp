/*
 * Holds the output device and the lists of playing sources and listeners, and replaces a device
 * that has gone. Frame polls for a lost or reopened device, then lets each playing source advance
 * and drops those that have ended, and updates the speakers last. While a device is being reopened
 * m_speakers is null and the sources keep their time without it.
 */
#include "engine/audio/Audio.h"

#include "engine/audio/SoundListener.h"
#include "engine/audio/SoundSource.h"

namespace engine
{
namespace
{
Audio* current = nullptr;
}

Audio::Audio(std::unique_ptr<Speakers> speakers) : m_speakers(std::move(speakers)) { current = this; }

Audio::~Audio() { current = nullptr; }

Audio& Audio::Current() { return *current; }

void Audio::Connect(std::unique_ptr<Speakers> speakers)
{
    if (m_speakers)
        throw std::logic_error("the program has speakers already");
    m_speakers = std::move(speakers);
}

/// In another thread, since the sound server may take seconds to come back and to answer.
void Audio::Reopen()
{
    constexpr std::chrono::seconds pause{1};
    // The sources' voices are numbers of the device that is given up here.
    for (SoundSource* source : m_playing)
        source->LoseVoice();
    m_reopened = std::async(std::launch::async, [pause, gone = std::move(m_speakers)]() mutable {
        gone.reset();
        std::this_thread::sleep_for(pause);
        return Speakers::Open();
    });
}

void Audio::Frame(float seconds)
{
    if (m_speakers && !m_speakers->IsConnected())
        Reopen();
    // A wait of zero only polls, so the frame does not stall. A null result starts another
    // attempt.
    if (m_reopened.valid() && m_reopened.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
        if (m_speakers = m_reopened.get(); !m_speakers)
            Reopen();
    // A finished source ends itself without calling Remove, which would change m_playing in the
    // middle of this erase.
    std::erase_if(m_playing, [&](SoundSource* source) { return !source->PlayOn(seconds); });
    if (m_speakers)
        m_speakers->Update(seconds);
}

void Audio::Add(SoundSource& source) { m_playing.push_back(&source); }

void Audio::Remove(SoundSource& source) { std::erase(m_playing, &source); }

void Audio::Add(SoundListener& listener) { m_listeners.push_back(&listener); }

void Audio::Remove(SoundListener& listener) { std::erase(m_listeners, &listener); }

Ref<SoundListener> Audio::Listener() const
{
    return m_listeners.empty() ? nullptr : Ref<SoundListener>(m_listeners.back());
}
}
