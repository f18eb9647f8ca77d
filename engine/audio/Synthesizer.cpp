#include "engine/audio/Synthesizer.h"

#include "engine/audio/SoundFilter.h"
#include "engine/audio/Reverb.h"
#include "engine/audio/Score.h"
#include "engine/audio/Waves.h"

namespace engine
{
namespace
{
constexpr float rate = 44100;
using Sound = std::vector<float>;

size_t SamplesOf(double seconds)
{
    return size_t(std::max(0., seconds * rate + 0.5));
}

const Wave& WaveOf(const Tone& tone)
{
    const Wave* wave = Wave::Find(tone.Wave);
    return wave ? *wave : throw std::runtime_error("there is no wave " + tone.Wave);
}

// One tone

/// In a loop, what goes on without fading must fit into it in whole rounds.
float Fitted(float frequency, size_t loop)
{
    return loop ? std::max(1.f, std::round(frequency * float(loop) / rate)) * rate / float(loop) : frequency;
}

/// Quick at first, then ever slower, as everything that is struck or fired.
Sound Glide(float from, float to, float seconds, size_t count)
{
    Sound pitch(count, from);
    if (to <= 0 || seconds <= 0)
        return pitch;
    float way = std::log2(from / to);
    float fall = std::exp(-5 / (seconds * rate));
    for (float& sample : pitch)
    {
        sample = to * std::exp2(way);
        way *= fall;
    }
    return pitch;
}

void FilterNoise(Sound& sound, const Sound& pitch, float ring, bool loops)
{
    constexpr size_t block = 32;
    SoundFilter filter;
    float gain = 1;
    size_t place = 0;
    SendThrough(sound, loops,
        [&](float sample)
        {
            if (place % block == 0)
            {
                float frequency = pitch[place % pitch.size()];
                filter.Tune(frequency, rate, ring);
                gain = std::sqrt(8000 / std::max(frequency, 500.f)); // narrow noise is weak
            }
            ++place;
            SoundFilter::Parts parts = filter(sample);
            return gain * 0.5f * (parts.Low * (1 - ring) + parts.Band * ring);
        });
}

float Driven(float sample, float drive)
{
    return std::tanh(sample * (1 + drive)) / std::tanh(1 + drive);
}

void Colour(Sound& sound, const Tone& tone, bool loops)
{
    if (tone.Drive > 0)
        for (float& sample : sound)
            sample = Driven(sample, tone.Drive);
    SoundFilter low, high;
    low.Tune(tone.Low, rate);
    high.Tune(tone.High, rate);
    if (tone.Low > 0)
        SendThrough(sound, loops, [&](float sample) { return low(sample).Low; });
    if (tone.High > 0)
        SendThrough(sound, loops, [&](float sample) { return high(sample).High; });
}

void Swell(Sound& sound, float pulse)
{
    for (size_t i = 0; i < sound.size() && pulse > 0; ++i)
    {
        float swell = 0.5f + 0.5f * std::cos(2 * pi * float(std::fmod(double(i) * pulse / rate, 1.)));
        sound[i] *= swell * swell;
    }
}

void Shape(Sound& sound, const Tone& tone, bool fadesItself)
{
    float fade = tone.Decay > 0 && !fadesItself ? std::pow(0.001f, 1 / (tone.Decay * rate)) : 1;
    float gain = 1;
    float rise = std::max(1.f, tone.Attack * rate);
    float fall = std::max(1.f, tone.Release * rate);
    for (size_t i = 0; i < sound.size(); ++i, gain *= fade)
        sound[i] *= gain * std::min(1.f, float(i) / rise) * std::min(1.f, float(sound.size() - i) / fall);
}

/// How long a tone is heard that is held for so many seconds.
float Heard(const Tone& tone, float held)
{
    return (tone.Length > 0 ? tone.Length : tone.Decay > 0 ? tone.Decay : held) + tone.Release;
}

std::vector<float> PitchesOf(const Tone& tone, const std::vector<float>& notes)
{
    std::vector<float> pitches;
    for (float pitch : notes.empty() ? std::vector{tone.From} : notes)
        if (tone.Detune > 0)
            pitches.insert(pitches.end(), {pitch * std::exp2(-tone.Detune / 2400), pitch * std::exp2(tone.Detune / 2400)});
        else
            pitches.push_back(pitch);
    return pitches;
}

Sound Fill(const Tone& tone, const std::vector<float>& pitches, size_t count, size_t loop, Random& random)
{
    const Wave& wave = WaveOf(tone);
    Sound sum(count);
    Sound one(count);
    for (float from : PitchesOf(tone, pitches))
    {
        Sound pitch = wave.IsNoise || !loop
            ? Glide(from, tone.To, tone.Glide > 0 ? tone.Glide : tone.Decay, count)
            : Sound(count, Fitted(from, loop));
        wave.Fill({pitch, rate, tone.Decay, random}, one);
        if (wave.IsNoise)
            FilterNoise(one, pitch, tone.Ring, loop);
        for (size_t i = 0; i < count; ++i)
            sum[i] += one[i];
    }
    Colour(sum, tone, loop);
    return sum;
}

/// A tone that begins and ends.
Sound Play(const Tone& tone, const std::vector<float>& pitches, float held, Random& random)
{
    Sound sound = Fill(tone, pitches, SamplesOf(Heard(tone, held)), 0, random);
    Swell(sound, tone.Pulse);
    Shape(sound, tone, WaveOf(tone).FadesItself);
    return sound;
}

/// A tone that fills a loop and never ends.
Sound PlayOn(const Tone& tone, size_t loop, Random& random)
{
    Sound sound = Fill(tone, {}, loop, loop, random);
    Swell(sound, tone.Pulse > 0 ? Fitted(tone.Pulse, loop) : 0);
    return sound;
}

// All of them together

class Mixture
{
public:
    Mixture(size_t samples, bool isStereo, bool loops) : m_loops(loops), m_sides(isStereo ? 2 : 1, Sound(samples)) {}

    void Add(const Sound& sound, size_t at, float gain, float pan)
    {
        for (size_t side = 0; side < m_sides.size(); ++side)
        {
            float share = m_sides.size() == 1 ? 1 : std::sqrt(1 + (side ? pan : -pan));
            Sound& to = m_sides[side];
            size_t place = at;
            for (float sample : sound)
            {
                if (place >= to.size())
                {
                    if (!m_loops)
                        break;
                    place %= to.size(); // what the end cuts off is heard at the beginning
                }
                to[place++] += sample * gain * share;
            }
        }
    }

    void AddRoom(float seconds, float gain)
    {
        Reverb reverb(seconds, rate);
        SoundFilter high;
        high.Tune(150, rate); // low tones would turn to mud
        size_t count = m_sides[0].size();
        const Sound dryLeft = m_sides.front();
        const Sound dryRight = m_sides.back();
        size_t lead = m_loops ? std::min(count, SamplesOf(seconds)) : 0;
        for (size_t i = 0; i < lead + count; ++i)
        {
            size_t place = (i + count - lead) % count;
            Reverb::Sides sides = reverb(high((dryLeft[place] + dryRight[place]) / 2).High);
            if (i < lead)
                continue;
            m_sides.back()[place] += gain * sides.Right;
            if (m_sides.size() == 2)
                m_sides.front()[place] += gain * sides.Left;
        }
    }

    Waveform Finish(float drive, float volume)
    {
        float loudest = 1e-6f;
        for (Sound& side : m_sides)
        {
            SoundFilter still;
            still.Tune(30, rate); // a membrane that stands off its middle is not heard, but costs loudness
            SendThrough(side, m_loops, [&](float sample) { return still(sample).High; });
            loudest = std::max(loudest, Loudest(side));
        }
        for (Sound& side : m_sides)
            for (float& sample : side)
                sample = (drive > 0 ? Driven(sample / loudest, drive) : sample / loudest) * volume;
        return Written();
    }

private:
    static float Loudest(const Sound& sound)
    {
        float loudest = 0;
        for (float sample : sound)
            loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }

    Waveform Written() const
    {
        size_t count = m_sides[0].size();
        size_t fade = m_loops ? 0 : std::min(count, SamplesOf(0.005)); // a sudden end clicks
        Waveform wave{.Rate = int(rate), .Channels = int(m_sides.size()), .Samples = {}};
        wave.Samples.reserve(count * m_sides.size());
        for (size_t i = 0; i < count; ++i)
            for (const Sound& side : m_sides)
            {
                float gain = i + fade < count ? 1 : float(count - 1 - i) / float(fade);
                wave.Samples.push_back(int16_t(std::lround(side[i] * gain * 32767)));
            }
        return wave;
    }

    bool m_loops;
    std::vector<Sound> m_sides;
};

// Music

class Band
{
public:
    explicit Band(const SoundDescription& description) : m_description(description)
    {
        for (const Tone& voice : description.Voices)
        {
            m_scores.push_back(ReadScore(voice, description.Phrases));
            m_length = std::max(m_length, m_scores.back().Steps * StepOf(voice));
        }
    }

    /// Until the last note has faded, unless it loops.
    double Length() const
    {
        double length = m_length;
        ForEachNote([&](const Tone& voice, const Note& note, double at)
            { length = std::max(length, at + Heard(voice, float(note.Steps * StepOf(voice)))); });
        return m_description.Loop ? m_length : length;
    }

    void Play(Mixture& mixture) const
    {
        std::map<std::tuple<const Tone*, std::string, int>, Sound> played;
        ForEachNote(
            [&](const Tone& voice, const Note& note, double at)
            {
                Sound& sound = played[{&voice, note.Word, note.Steps}];
                if (sound.empty())
                    sound = PlayNote(voice, note);
                AddNote(mixture, voice, note, sound, at);
            });
    }

private:
    double StepOf(const Tone& voice) const { return voice.Step * 60 / m_description.Tempo; }

    /// A voice that is shorter than the longest one starts again.
    template <class F>
    void ForEachNote(F function) const
    {
        for (size_t i = 0; i < m_scores.size(); ++i)
        {
            const Tone& voice = m_description.Voices[i];
            double step = StepOf(voice);
            double length = m_scores[i].Steps * step;
            for (double from = 0; length > 0 && from < m_length - step / 2; from += length)
                for (const Note& note : m_scores[i].Notes)
                    function(voice, note, from + (note.At + (note.At % 2 ? m_description.Swing : 0)) * step);
        }
    }

    Sound PlayNote(const Tone& voice, const Note& note) const
    {
        Random random(1);
        return engine::Play(voice, note.Pitches, float(note.Steps * StepOf(voice)), random);
    }

    void AddNote(Mixture& mixture, const Tone& voice, const Note& note, const Sound& sound, double at) const
    {
        constexpr float leastHeard = 0.03f;
        double between = voice.EchoStep * 60 / m_description.Tempo;
        float pan = voice.Pan;
        for (float gain = 1; gain > leastHeard; gain *= voice.Echo, at += between, pan = -pan)
            mixture.Add(sound, SamplesOf(at), voice.Gain * note.Volume * gain, pan);
    }

    const SoundDescription& m_description;
    std::vector<Score> m_scores;
    double m_length = 0;
};

double Length(const SoundDescription& description, const Band& band)
{
    if (description.Length > 0)
        return description.Length;
    double length = band.Length();
    for (const Tone& layer : description.Layers)
        length = std::max(length, double(layer.At + Heard(layer, 0)));
    return length + (description.Loop ? 0 : description.Room);
}
} // namespace

float Synthesizer::LengthOf(const SoundDescription& description)
{
    for (const std::vector<Tone>* tones : {&description.Layers, &description.Voices})
        for (const Tone& tone : *tones)
            WaveOf(tone);
    if (!description.Voices.empty() && description.Tempo <= 0)
        throw std::runtime_error("music needs a tempo");
    double length = Length(description, Band(description));
    return length > 0 ? float(length) : throw std::runtime_error("a sound needs a length");
}

Waveform Synthesizer::Make(const SoundDescription& description)
{
    Band band(description);
    size_t count = SamplesOf(Length(description, band));
    Mixture mixture(count, !description.Voices.empty(), description.Loop);
    Random random(1);
    for (const Tone& layer : description.Layers)
    {
        bool goesOn = description.Loop && layer.Decay <= 0 && layer.Length <= 0;
        Sound sound = goesOn ? PlayOn(layer, count, random) : Play(layer, {}, float(count) / rate - layer.At, random);
        mixture.Add(sound, SamplesOf(layer.At), layer.Gain, layer.Pan);
    }
    band.Play(mixture);
    if (description.Room > 0)
        mixture.AddRoom(description.Room, description.RoomGain);
    return mixture.Finish(description.Drive, description.Volume);
}
} // namespace engine
