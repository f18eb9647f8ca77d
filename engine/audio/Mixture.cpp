/*
 * Sums sounds into one or two channels of fixed length and turns them into 16-bit samples. Add
 * fills the channels, AddRoom puts reverb on what they hold by then, and Finish distorts, filters,
 * normalises and writes them. Sounds added after AddRoom therefore stay without its reverb.
 */
#include "engine/audio/Mixture.h"

#include "engine/audio/Reverb.h"
#include "engine/audio/SoundFilter.h"

namespace engine
{
void Mixture::Add(const Sound& sound, size_t at, float gain, float pan)
{
    for (size_t side = 0; side < m_sides.size(); ++side)
    {
        // The squares of both shares add up to 2 * gain² for any pan from -1 to 1. At 1 the right
        // side gets 1.41 * gain and the left nothing.
        float share = m_sides.size() == 1 ? gain : gain * std::sqrt(1 + (side ? pan : -pan));
        Sound& to = m_sides[side];
        size_t place = at;
        for (float sample : sound)
        {
            if (place >= to.size() && !m_loops)
                break;
            place = place < to.size() ? place : place % to.size();
            to[place++] += sample * share;
        }
    }
}

void Mixture::AddRoom(float seconds, float gain)
{
    Reverb reverb(seconds, soundRate);
    SoundFilter high;
    high.Tune(150, soundRate);   // high-pass: low frequencies make the reverb muddy
    // Copies, since the loop below writes to the sides it would otherwise read. With one channel
    // both are the same.
    const Sound left = m_sides.front();
    const Sound right = m_sides.back();
    size_t count = left.size();
    size_t lead = m_loops ? std::min(count, SamplesOf(seconds)) : 0;   // a loop's reverb tail wraps to its start
    for (size_t i = 0; i < lead + count; ++i)
    {
        // With 10 samples and a lead of 3, places 7, 8 and 9 only fill the reverb, then 0 to 9 are
        // written.
        size_t place = (i + count - lead) % count;
        Reverb::Sides sides = reverb(high((left[place] + right[place]) / 2).High);
        if (i < lead)
            continue;
        m_sides.back()[place] += gain * sides.Right;
        if (m_sides.size() == 2)
            m_sides.front()[place] += gain * sides.Left;
    }
}

Waveform Mixture::Finish(float drive, float volume)
{
    if (drive > 0)
    {
        // Driven expects samples in -1..1.
        Scale(1 / Loudest());
        for (Sound& side : m_sides)
            for (float& sample : side)
                sample = Driven(sample, drive);
    }
    for (Sound& side : m_sides)
    {
        SoundFilter still;
        still.Tune(30, soundRate);   // removes inaudible lows, which would cost headroom
        SendThrough(side, m_loops, [&](float sample) { return still(sample).High; });
    }
    // Distortion and filter have changed the peak, so it is measured again. A volume up to 1 keeps
    // the samples within 16 bits.
    Scale(volume / Loudest());
    return Written();
}

float Mixture::Loudest() const
{
    // Above zero, so that silence can be divided by it.
    float loudest = 1e-6f;
    for (const Sound& side : m_sides)
        for (float sample : side)
            loudest = std::max(loudest, std::abs(sample));
    return loudest;
}

void Mixture::Scale(float gain)
{
    for (Sound& side : m_sides)
        for (float& sample : side)
            sample *= gain;
}

Waveform Mixture::Written() const
{
    size_t count = m_sides[0].size();
    size_t fade = m_loops ? 0 : std::min(count, SamplesOf(0.005));   // a sudden end clicks
    Waveform wave{.Rate = int(soundRate), .Channels = int(m_sides.size()), .Samples = {}};
    wave.Samples.reserve(count * m_sides.size());
    for (size_t i = 0; i < count; ++i)
        for (const Sound& side : m_sides)
        {
            // The last sample gets 0. Without a fade the first case holds for each i, so nothing
            // is divided by zero.
            float gain = i + fade < count ? 1 : float(count - 1 - i) / float(fade);
            wave.Samples.push_back(int16_t(std::lround(side[i] * gain * 32767)));
        }
    return wave;
}
}
