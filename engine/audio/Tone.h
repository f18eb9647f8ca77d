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
    float From = 440;   // pitch; of noise, the frequency up to which it is heard
    float To = 0;   // where that glides; 0: it stays
    float Glide = 0;   // for how long; 0: as long as it takes to fade
    float Gain = 1;

    float At = 0;   // when it begins
    float Attack = 0.001f;
    float Decay = 0;   // until it has faded away; 0: it goes on to its end
    float Length = 0;   // of one that doesn't fade; 0: to the end of the clip
    float Release = 0.05f;   // the way down at the end

    float Low = 0;   // nothing above this frequency
    float High = 0;   // nothing below it
    float Ring = 0;   // how much noise sounds at just its frequency, 0 to 1
    float Drive = 0;   // distortion; 1 warms, 10 roars
    float Pulse = 0;   // so often a second it swells
    float Vibrato = 0;   // the pitch swings by so many hundredths of a semitone
    float Detune = 0;   // sounds twice, so many hundredths of a semitone apart
    float Pan = 0;   // of stereo, -1 left to 1 right

    // Of a voice in music
    std::vector<std::string> Notes;   // see Score.h
    bool Damped = false;   // a note that fades by itself ends when it is no longer held
    float Step = 0.5f;   // beats from one note to the next
    float Echo = 0;   // gain of the first of its echoes
    float EchoStep = 0.75f;   // beats between them

    void Fields(FieldList& fields);
};

/// What a table of sounds says of one clip.
struct SoundDescription
{
    float Length = 0;   // 0: until everything has faded
    bool Loop = false;   // its end goes over into its beginning
    float Volume = 0.8f;   // of its loudest place, 0 to 1
    float Drive = 0;   // of everything together
    float Room = 0;   // how long the room around it rings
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
