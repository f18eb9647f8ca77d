#pragma once

#include "engine/audio/Tone.h"

namespace engine
{
class Random;

/// Samples from -1 to 1, so many a second.
using Sound = std::vector<float>;
constexpr float soundRate = 44100;

inline size_t SamplesOf(double seconds) { return size_t(std::max(0., seconds * soundRate + 0.5)); }

/// How long a tone is heard that is held for so many seconds.
float HeardFor(const Tone& tone, float held);
/// A tone that begins and ends. Without pitches it has its own.
Sound PlayTone(const Tone& tone, const std::vector<float>& pitches, float held, Random& random);
/// A tone that fills a loop of so many samples and never ends.
Sound PlayToneOn(const Tone& tone, size_t loop, Random& random);
}
