#pragma once

#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace engine
{
class FieldList;

/// One simple sound: a wave that begins, changes and fades. Frequencies are in hertz, times in seconds.
struct Tone
{
    std::string Wave = "sine";   // a name of Waves.h
    float From = 440;   // pitch; for noise, the cut-off frequency
    float To = 0;   // the frequency that it glides to; 0: no glide
    float Glide = 0;   // duration of the glide; 0: the decay time
    float Gain = 1;

    float At = 0;   // start time
    float Attack = 0.001f;
    float Decay = 0;   // decay time; 0: sustained
    float Length = 0;   // of a tone without decay; 0: to the end of the clip
    float Release = 0.05f;   // fade-out time

    float Low = 0;   // low-pass cut-off
    float High = 0;   // high-pass cut-off
    float Ring = 0;   // resonance of the noise filter, 0 to 1
    float Drive = 0;   // distortion: 1 is mild, 10 heavy
    float Pulse = 0;   // tremolo rate
    float Vibrato = 0;   // vibrato depth in cents
    float Detune = 0;   // adds a second oscillator, this many cents apart
    float Pan = 0;   // of stereo, -1 left to 1 right

    // Of a voice in music
    std::vector<std::string> Notes;   // see Score.h
    bool Damped = false;   // a decaying note is cut off when it is released
    float Step = 0.5f;   // beats from one note to the next
    float Echo = 0;   // gain of the first of its echoes
    float EchoStep = 0.75f;   // beats between them

    void Fields(FieldList& fields);
};

/// One clip of a `.sounds.json` table.
struct SoundDescription
{
    float Length = 0;   // 0: until everything has faded
    bool Loop = false;   // the clip loops without a seam
    float Volume = 0.8f;   // peak level, 0 to 1
    float Drive = 0;   // distortion of the whole mix
    float Room = 0;   // reverb time
    float RoomGain = 0.2f;
    std::vector<Tone> Layers;

    // Music is heard in stereo.
    float Tempo = 0;   // beats a minute
    float Swing = 0;   // share of a step by which every other note is late
    OrderedMap<std::string, std::string> Phrases;   // notes by a name that voices use
    std::vector<Tone> Voices;

    void Fields(FieldList& fields);
};
}
