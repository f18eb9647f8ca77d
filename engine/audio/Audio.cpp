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

void Audio::Frame(float seconds)
{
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
