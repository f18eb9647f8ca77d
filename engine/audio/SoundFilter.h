#pragma once

#include "engine/base/maths/Math.h"

#include <vector>

namespace engine
{
/// A filter that splits a signal at a frequency into a low and a high band.
class SoundFilter
{
public:
    struct Parts
    {
        float Low, Band, High;
    };

    /// `ring` is the resonance, from 0 to 1.
    void Tune(float frequency, float rate, float ring = 0)
    {
        m_damping = 1.414f - 1.3f * ring;
        m_frequency = std::tan(pi * Limit(frequency / rate, 0.0005f, 0.45f));
        m_gain = 1 / (1 + m_frequency * (m_frequency + m_damping));
    }

    Parts operator()(float sample)
    {
        float rest = sample - m_low;
        float band = m_gain * (m_band + m_frequency * rest);
        float low = m_low + m_frequency * band;
        m_band = 2 * band - m_band;
        m_low = 2 * low - m_low;
        return {low, band, sample - m_damping * band - low};
    }

private:
    float m_frequency = 0, m_damping = 1, m_gain = 1;
    float m_band = 0, m_low = 0;
};

/// Soft clipping of a sample in -1..1. A drive of 1 is mild, 10 is heavy.
inline float Driven(float sample, float drive) { return std::tanh(sample * (1 + drive)) / std::tanh(1 + drive); }

/// Runs a sound through a stateful filter. A loop goes through twice, so that it has no seam.
template<class Step> void SendThrough(std::vector<float>& sound, bool loops, Step step)
{
    if (loops)
        for (float sample : sound)
            step(sample);
    for (float& sample : sound)
        sample = step(sample);
}
}
