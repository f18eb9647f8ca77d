#pragma once

#include "engine/audio/Tone.h"

namespace engine
{
class Random;

/// Samples in -1..1.
using Sound = std::vector<float>;
constexpr float soundRate = 44100;

inline size_t SamplesOf(double seconds) { return size_t(std::max(0., seconds * soundRate + 0.5)); }

/// Returns how long a tone is audible when held for `held` seconds.
float HeardFor(const Tone& tone, float held);
/// Renders a tone with attack and release. Without `pitches` it uses the tone's own.
Sound PlayTone(const Tone& tone, const std::vector<float>& pitches, float held, Random& random);
/// Renders a sustained tone as a seamless loop of `loop` samples.
Sound PlayToneOn(const Tone& tone, size_t loop, Random& random);
}
