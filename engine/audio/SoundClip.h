#pragma once

#include "engine/audio/Waveform.h"
#include "engine/resources/Asset.h"

#include <functional>

namespace engine
{
/// A sound that can be played. What it is made from is small; its samples are made when it is first heard.
class SoundClip final : public Asset
{
public:
    /// Called on another thread, so it may use nothing that others change.
    using Maker = std::function<Waveform()>;

    SoundClip(float length, Maker make) : m_length(length), m_make(std::move(make)) {}

    float Length() const { return m_length; }   // seconds
    const Maker& Make() const { return m_make; }

private:
    float m_length;
    Maker m_make;
};
}
