#pragma once

#include "engine/audio/Tone.h"
#include "engine/audio/Waveform.h"

namespace engine
{
/// Makes sounds from their descriptions. The same description gives the same sound everywhere.
namespace Synthesizer
{
/// Seconds. Throws what is wrong with a description.
float LengthOf(const SoundDescription& description);
Waveform Make(const SoundDescription& description);
}
}
