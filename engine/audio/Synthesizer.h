#pragma once

#include "engine/audio/Tone.h"
#include "engine/audio/Waveform.h"

namespace engine
{
/// Makes sounds from their descriptions. The same description gives the same sound everywhere.
namespace Synthesizer
{
/// Returns the length in seconds. Throws for an invalid description.
float LengthOf(const SoundDescription& description);
Waveform Make(const SoundDescription& description);
}
}
