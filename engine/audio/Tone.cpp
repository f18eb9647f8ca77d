/*
 * Ties the keys of a sound table to the members of a tone and of a whole description, whose layers
 * and voices are tones themselves. Members can be renamed freely, but a changed key no longer
 * matches existing tables.
 */
#include "engine/audio/Tone.h"

#include "engine/resources/Fields.h"

namespace engine
{
void Tone::Fields(FieldList& fields)
{
    fields("wave", Wave)("from", From)("to", To)("glide", Glide)("gain", Gain);
    fields("at", At)("attack", Attack)("decay", Decay)("length", Length)("release", Release);
    fields("low", Low)("high", High)("ring", Ring)("drive", Drive)("pulse", Pulse)("vibrato", Vibrato)(
        "detune", Detune)("pan", Pan);
    fields("notes", Notes)("damped", Damped)("step", Step)("echo", Echo)("echoStep", EchoStep);
}

void SoundDescription::Fields(FieldList& fields)
{
    fields("length", Length)("loop", Loop)("volume", Volume)("drive", Drive)("room", Room)("roomGain", RoomGain);
    fields("layers", Layers)("tempo", Tempo)("swing", Swing)("phrases", Phrases)("voices", Voices);
}
}
