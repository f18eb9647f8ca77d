#pragma once

#include "engine/audio/Tone.h"

namespace engine
{
/// A note of a voice.
struct Note
{
    std::string Word;   // equal words sound alike
    std::vector<float> Pitches;   // hertz; empty: the tone's own
    float Volume = 1;
    int At = 0;   // in steps of the voice
    int Steps = 1;
};

struct Score
{
    std::vector<Note> Notes;
    int Steps = 0;   // of the whole voice
};

/// Parses a voice's notes. Each word is one step: "A2" plays a note and "a2" a soft one, "A2+C3" is a chord, "X" and
/// "x" play the tone's own pitch, "-" holds the previous note and "." is a rest. "|" is ignored. Any other word names a
/// phrase, and "verse*2" repeats one. Throws for an unknown word.
Score ReadScore(const Tone& voice, const OrderedMap<std::string, std::string>& phrases);
}
