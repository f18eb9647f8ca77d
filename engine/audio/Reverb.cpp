/*
 * Sends each sample into eight delay lines that feed back into one another, and mixes their
 * outputs into two sides with differing signs. The state stays in the lines between calls, so
 * samples must come in order.
 */
#include "engine/audio/Reverb.h"

#include <cmath>

namespace engine
{
Reverb::Reverb(float seconds, float rate)
{
    // Delay lengths without a common divisor, so that the reverb has no single resonance.
    constexpr std::array<float, wayCount> lengths = {
        0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0533f, 0.0617f, 0.0719f, 0.0797f};
    for (size_t i = 0; i < wayCount; ++i)
    {
        m_ways[i].Sound.resize(size_t(lengths[i] * rate));
        // The passes made in `seconds` multiply to 0.001, or -60 decibels: 0.0297 s in 2.97 s is
        // 100 passes of 0.933.
        m_ways[i].Loss = std::pow(0.001f, lengths[i] / seconds);
    }
}

Reverb::Sides Reverb::operator()(float sample)
{
    constexpr float softening = 0.35f;   // high-frequency damping
    std::array<float, wayCount> coming;
    float sum = 0;
    // All lines are read before one is written, since each input needs the whole sum.
    for (size_t i = 0; i < wayCount; ++i)
    {
        Way& way = m_ways[i];
        way.Soft += (1 - softening) * (way.Sound[way.At] - way.Soft);
        sum += coming[i] = way.Soft * way.Loss;
    }
    Sides sides{};
    for (size_t i = 0; i < wayCount; ++i)
    {
        Way& way = m_ways[i];
        way.Sound[way.At] = sample + coming[i] - sum * 2 / wayCount;   // Householder feedback matrix
        way.At = way.At + 1 == way.Sound.size() ? 0 : way.At + 1;
        (i % 2 ? sides.Left : sides.Right) += coming[i] * (i & 2 ? -0.5f : 0.5f);
    }
    return sides;
}
}
