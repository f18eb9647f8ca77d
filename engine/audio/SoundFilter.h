#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace engine
{
/// Parts a sound at a frequency into what lies below and above it.
class SoundFilter
{
public:
    struct Parts
    {
        float Low, Band, High;
    };

    /// `ring` from 0 to 1: how much the frequency itself stands out.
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

/// Distorts a sample between -1 and 1: 1 warms, 10 roars.
inline float Driven(float sample, float drive) { return std::tanh(sample * (1 + drive)) / std::tanh(1 + drive); }

/// Sends a sound through something that remembers. One that loops goes through twice, so that its beginning follows on
/// its end.
template<class Step> void SendThrough(std::vector<float>& sound, bool loops, Step step)
{
    if (loops)
        for (float sample : sound)
            step(sample);
    for (float& sample : sound)
        sample = step(sample);
}
}
