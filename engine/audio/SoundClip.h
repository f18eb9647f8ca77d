#pragma once

#include "engine/audio/Waveform.h"
#include "engine/resources/Asset.h"

#include <functional>

namespace engine
{
/// A playable sound. It holds a small description and synthesises or decodes its samples when first played.
class SoundClip final : public Asset
{
public:
    /// Runs on a background thread, so it must not use shared mutable state.
    using Maker = std::function<Waveform()>;

    SoundClip(float length, Maker make) : m_length(length), m_make(std::move(make)) {}

    float Length() const { return m_length; }   // seconds
    const Maker& Make() const { return m_make; }

private:
    float m_length;
    Maker m_make;
};
}
