/*
 * Renders one tone to samples. Fill makes a pitch curve for each oscillator, lets the wave turn it
 * into sound, adds the results up and colours the sum. PlayTone then applies tremolo and envelope,
 * while PlayToneOn leaves out the envelope, as a loop has no beginning or end. A loop length of 0
 * stands for no loop. The tone's wave must be a known one, since Wave::Find returns null for
 * others.
 */
#include "engine/audio/ToneSound.h"

#include "engine/audio/SoundFilter.h"
#include "engine/audio/Waves.h"

namespace engine
{
namespace
{
/// Rounds a frequency to a whole number of periods in the loop, so that the loop has no seam.
float Fitted(float frequency, size_t loop)
{
    // In a loop of one second, 440.3 Hz becomes 440 Hz. At least one period is kept.
    return loop ? std::max(1.f, std::round(frequency * float(loop) / soundRate)) * soundRate / float(loop) : frequency;
}

/// A pitch glide that starts fast and slows down, like that of something struck or fired.
Sound Glide(float from, float to, float seconds, size_t count)
{
    Sound pitch(count, from);
    if (to <= 0 || seconds <= 0)
        return pitch;
    // The distance to the target in octaves, which shrinks by a constant factor per sample. From
    // 880 to 220 Hz it starts at 2, and after `seconds` e^-5 of it is left, about 0.013.
    float way = std::log2(from / to);
    float fall = std::exp(-5 / (seconds * soundRate));
    for (float& sample : pitch)
    {
        sample = to * std::exp2(way);
        way *= fall;
    }
    return pitch;
}

// When all three are 0, Glide keeps the pitch constant.
float GlideOf(const Tone& tone) { return tone.Glide > 0 ? tone.Glide : tone.Decay > 0 ? tone.Decay : tone.Length; }

/// Adds a vibrato that sets in after a short delay.
void Swing(Sound& pitch, float hundredths)
{
    constexpr float perSecond = 5.4f;
    constexpr float begin = 0.25f;
    for (size_t i = 0; i < pitch.size() && hundredths > 0; ++i)
    {
        float time = float(i) / soundRate;
        // The depth is in octaves and grows from 0 at 0.25 s to its full value at 0.5 s. The
        // factor 0.693, ln 2, turns small octave shares into frequency shares: 50 cents give about
        // 2.9 %.
        float depth = hundredths / 1200 * Limit01((time - begin) / begin);
        pitch[i] *= 1 + 0.693f * depth * std::sin(2 * pi * perSecond * time);
    }
}

void FilterNoise(Sound& sound, const Sound& pitch, float ring, bool loops)
{
    constexpr size_t block = 32;
    SoundFilter filter;
    float gain = 1;
    size_t place = 0;
    SendThrough(sound, loops, [&](float sample) {
        // The filter is tuned once per block, not for each sample. The modulo keeps the index
        // valid should more samples pass through than there are pitches.
        if (place % block == 0)
        {
            float frequency = pitch[place % pitch.size()];
            filter.Tune(frequency, soundRate, ring);
            // This gives 1 at 8000 Hz, 2 at 2000 Hz and at most 4, from 500 Hz down.
            gain = std::sqrt(8000 / std::max(frequency, 500.f));   // compensates the lower energy of narrow-band noise
        }
        ++place;
        SoundFilter::Parts parts = filter(sample);
        return gain * 0.5f * (parts.Low * (1 - ring) + parts.Band * ring);
    });
}

void Colour(Sound& sound, const Tone& tone, bool loops)
{
    // Distortion comes first, so that the filters also act on the overtones it adds.
    if (tone.Drive > 0)
        for (float& sample : sound)
            sample = Driven(sample, tone.Drive);
    SoundFilter low, high;
    low.Tune(tone.Low, soundRate);
    high.Tune(tone.High, soundRate);
    if (tone.Low > 0)
        SendThrough(sound, loops, [&](float sample) { return low(sample).Low; });
    if (tone.High > 0)
        SendThrough(sound, loops, [&](float sample) { return high(sample).High; });
}

void Swell(Sound& sound, float pulse)
{
    for (size_t i = 0; i < sound.size() && pulse > 0; ++i)
    {
        // Starts at full level and is silent half a period later. The phase is reduced in double
        // precision, as a float would get coarse in long sounds.
        float swell = 0.5f + 0.5f * std::cos(2 * pi * float(std::fmod(double(i) * pulse / soundRate, 1.)));
        sound[i] *= swell * swell;
    }
}

void Shape(Sound& sound, const Tone& tone, bool fadesItself)
{
    // The factor per sample that brings the gain to 0.001 after the decay time. Waves that fade by
    // themselves would otherwise fade twice.
    float fade = tone.Decay > 0 && !fadesItself ? std::pow(0.001f, 1 / (tone.Decay * soundRate)) : 1;
    float gain = 1;
    // At least one sample, as both values are divisors below.
    float rise = std::max(1.f, tone.Attack * soundRate);
    float fall = std::max(1.f, tone.Release * soundRate);
    for (size_t i = 0; i < sound.size(); ++i, gain *= fade)
        sound[i] *= gain * std::min(1.f, float(i) / rise) * std::min(1.f, float(sound.size() - i) / fall);
}

std::vector<float> PitchesOf(const Tone& tone, const std::vector<float>& notes)
{
    std::vector<float> pitches;
    for (float pitch : notes.empty() ? std::vector{tone.From} : notes)
        if (tone.Detune > 0)
            pitches.insert(
                pitches.end(), {pitch * std::exp2(-tone.Detune / 2400), pitch * std::exp2(tone.Detune / 2400)});
        else
            pitches.push_back(pitch);
    return pitches;
}

Sound Fill(const Tone& tone, const std::vector<float>& pitches, size_t count, size_t loop, Random& random)
{
    const Wave& wave = *Wave::Find(tone.Wave);
    Sound sum(count);
    Sound one(count);
    for (float from : PitchesOf(tone, pitches))
    {
        // A pitched wave in a loop holds one fitted pitch and ignores the glide.
        Sound pitch =
            wave.IsNoise || !loop ? Glide(from, tone.To, GlideOf(tone), count) : Sound(count, Fitted(from, loop));
        Swing(pitch, tone.Vibrato);
        // `one` is reused without clearing, so each wave has to overwrite all samples.
        wave.Fill({pitch, soundRate, tone.Decay, random}, one);
        if (wave.IsNoise)
            FilterNoise(one, pitch, tone.Ring, loop);
        for (size_t i = 0; i < count; ++i)
            sum[i] += one[i];
    }
    Colour(sum, tone, loop);
    return sum;
}
}

float HeardFor(const Tone& tone, float held)
{
    // With a decay of 1 s, a release of 0.05 s and a note held for 0.25 s, a damped tone lasts 0.3
    // s and an undamped one 1.05 s.
    float fades = tone.Decay > 0 ? tone.Decay : held;
    return (tone.Length > 0 ? tone.Length : tone.Damped ? std::min(held, fades) : fades) + tone.Release;
}

Sound PlayTone(const Tone& tone, const std::vector<float>& pitches, float held, Random& random)
{
    Sound sound = Fill(tone, pitches, SamplesOf(HeardFor(tone, held)), 0, random);
    Swell(sound, tone.Pulse);
    Shape(sound, tone, Wave::Find(tone.Wave)->FadesItself);
    return sound;
}

Sound PlayToneOn(const Tone& tone, size_t loop, Random& random)
{
    Sound sound = Fill(tone, {}, loop, loop, random);
    // Fitted would raise a rate of 0 to one swell per loop, so 0 is passed on as it is.
    Swell(sound, tone.Pulse > 0 ? Fitted(tone.Pulse, loop) : 0);
    return sound;
}
}
