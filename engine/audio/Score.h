#pragma once

#include "engine/audio/Tone.h"

namespace engine
{
/// A note of a voice.
struct Note
{
    std::string Word;   // equal words sound alike
    std::vector<float> Pitches;   // hertz; none: the tone's own
    float Volume = 1;
    int At = 0;   // in steps of the voice
    int Steps = 1;
};

struct Score
{
    std::vector<Note> Notes;
    int Steps = 0;   // of the whole voice
};

/// One word is one step: "A2" plays a note and "a2" a soft one, "A2+C3" are played together, "X" and "x" strike the
/// tone's own pitch, "-" holds the note before it and "." is silence. "|" is for the reader's eye. Another word is the
/// name of a phrase, and after a star follows how often a word is played: "verse*2". Throws for a word that is nothing.
Score ReadScore(const Tone& voice, const OrderedMap<std::string, std::string>& phrases);
}
