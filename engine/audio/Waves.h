#pragma once

#include "engine/base/maths/Random.h"

#include <span>
#include <string_view>

namespace engine
{
/// The input of a wave generator.
struct WaveSource
{
    std::span<const float> Pitch;   // hertz, for every sample
    float Rate;   // samples a second
    float Decay;   // seconds until it has faded; 0: it doesn't
    Random& Noise;
};

/// A kind of wave, from -1 to 1.
struct Wave
{
    std::string_view Name;
    void (*Fill)(const WaveSource& source, std::span<float> wave);
    bool FadesItself = false;   // the wave applies its own decay, highs first
    bool IsNoise = false;   // its pitch is a filter's cut-off

    /// Returns null for an unknown name.
    static const Wave* Find(std::string_view name);
};
}
