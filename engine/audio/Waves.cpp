#include "engine/audio/Waves.h"

#include "engine/base/maths/Math.h"

namespace engine
{
namespace
{
constexpr float silence = 0.001f;   // 60 dB below the beginning

/// Fills `wave` by evaluating a shape at the oscillator's phase for each sample.
template<class Shape> void Turn(const WaveSource& source, std::span<float> wave, Shape shape)
{
    double place = 0;
    for (size_t i = 0; i < wave.size(); ++i)
    {
        double step = source.Pitch[i] / source.Rate;
        wave[i] = shape(float(place), float(step));
        place += step;
        place -= std::floor(place);
    }
}

/// Band-limits the step that a wave makes at phase 0, against aliasing.
float Softened(float place, float step)
{
    if (place < step)
    {
        float t = place / step;
        return t + t - t * t - 1;
    }
    if (place > 1 - step)
    {
        float t = (place - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

void Sine(const WaveSource& source, std::span<float> wave)
{
    Turn(source, wave, [](float place, float) { return std::sin(2 * pi * place); });
}

void Triangle(const WaveSource& source, std::span<float> wave)
{
    Turn(source, wave, [](float place, float) { return 1 - 4 * std::abs(std::fmod(place + 0.25f, 1.f) - 0.5f); });
}

void Saw(const WaveSource& source, std::span<float> wave)
{
    Turn(source, wave, [](float place, float step) { return 2 * place - 1 - Softened(place, step); });
}

void Square(const WaveSource& source, std::span<float> wave)
{
    Turn(source, wave, [](float place, float step) {
        float half = place < 0.5f ? place + 0.5f : place - 0.5f;
        return (place < 0.5f ? 1.f : -1.f) + Softened(place, step) - Softened(half, step);
    });
}

void Noise(const WaveSource& source, std::span<float> wave)
{
    for (float& sample : wave)
        sample = float(source.Noise.Unit() * 2 - 1);
}

/// Short grains of noise, some hundred a second: fire, gravel, falling pieces.
void Crackle(const WaveSource& source, std::span<float> wave)
{
    constexpr double grains = 150;   // a second
    constexpr float grainSeconds = 0.004f;   // a grain of a single sample would be heard as a fault in the mix
    constexpr float loudest = 0.75f;
    const float fade = std::exp(-1 / (grainSeconds * source.Rate));
    float level = 0;
    for (float& sample : wave)
    {
        double draw = source.Noise.Unit() * source.Rate / grains;
        level = std::max(level * fade, draw < 1 ? float(draw) * loudest : 0);
        sample = float(source.Noise.Unit() * 2 - 1) * level;
    }
}

/// Sheet metal: inharmonic partials, of which the high ones decay first.
void Metal(const WaveSource& source, std::span<float> wave)
{
    constexpr float tones[] = {1, 1.58f, 2.24f, 2.92f, 3.55f, 4.43f, 5.39f, 6.72f, 8.35f, 10.1f};
    std::ranges::fill(wave, 0.f);
    for (float tone : tones)
    {
        float turned = float(source.Noise.Unit());
        float gain = 0.35f / std::pow(tone, 0.3f);
        float fade = source.Decay > 0 ? std::pow(silence, std::pow(tone, 0.6f) / (source.Decay * source.Rate)) : 1;
        for (size_t i = 0; i < wave.size() && gain > silence / 10; ++i, gain *= fade)
        {
            float step = source.Pitch[i] * tone / source.Rate;
            turned += step;
            turned -= std::floor(turned);
            if (step < 0.45f)
                wave[i] += gain * std::sin(2 * pi * turned);
        }
    }
}

/// A plucked string (Karplus-Strong): a noise burst in a delay line of one period, low-pass filtered on each pass.
void String(const WaveSource& source, std::span<float> wave)
{
    constexpr float smoothing = 0.35f;
    constexpr float lowest = 10;   // hertz; a lower tone isn't heard, and its period would fill the memory
    float pitch = std::max(source.Pitch.empty() ? 440 : source.Pitch[0], lowest);
    float length = source.Rate / pitch - smoothing;
    size_t whole = size_t(std::max(2.f, length - 0.5f));
    float rest = length - float(whole);
    float delay = (1 - rest) / (1 + rest);   // all-pass coefficient for the fractional delay
    float loss = source.Decay > 0 ? std::pow(silence, 1 / (pitch * source.Decay)) : 1;

    std::vector<float> loop(whole);
    float soft = 0;
    for (float& sample : loop)
        sample = soft += 0.5f * (float(source.Noise.Unit() * 2 - 1) - soft);
    size_t plucked = whole / 5;   // pluck position; harmonics with a node there are missing
    std::vector<float> burst = loop;
    for (size_t i = 0; i < whole; ++i)
        loop[i] = burst[i] - burst[(i + whole - plucked) % whole];
    float loudest = *std::ranges::max_element(loop, {}, [](float sample) { return std::abs(sample); });

    float last = 0, heldIn = 0, heldOut = 0;
    for (size_t i = 0, at = 0; i < wave.size(); ++i, at = at + 1 == whole ? 0 : at + 1)
    {
        float sample = loop[at];
        wave[i] = sample / loudest;
        float smooth = (1 - smoothing) * sample + smoothing * last;
        last = sample;
        heldOut = delay * (smooth - heldOut) + heldIn;
        heldIn = smooth;
        loop[at] = heldOut * loss;
    }
}

constexpr Wave waves[] = {
    {"sine", Sine},
    {"triangle", Triangle},
    {"square", Square},
    {"saw", Saw},
    {"noise", Noise, false, true},
    {"crackle", Crackle, false, true},
    {"metal", Metal, true},
    {"string", String, true},
};
}

const Wave* Wave::Find(std::string_view name)
{
    auto found = std::ranges::find(waves, name, &Wave::Name);
    return found == std::end(waves) ? nullptr : found;
}
}
