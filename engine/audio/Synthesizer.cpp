/*
 * Turns a sound description into samples by mixing its layers with the notes of its voices.
 * LengthOf also validates: it rejects unknown waves, music without a tempo and too much work. Make
 * doesn't repeat these checks, so a description should pass LengthOf first. Both take the duration
 * from the same Length function and therefore agree on it. Random generators start from a fixed
 * seed, which keeps the result repeatable.
 */
#include "engine/audio/Synthesizer.h"

#include "engine/audio/Mixture.h"
#include "engine/audio/Score.h"
#include "engine/audio/Waves.h"
#include "engine/base/maths/Random.h"

namespace engine
{
namespace
{
/// Adds up how long the tones of a sound are, and throws when they would take minutes to make.
class Effort
{
public:
    void Add(const Tone& tone, double held, size_t pitches)
    {
        constexpr double least = 0.01;   // seconds; an empty tone takes time too
        const double heard = HeardFor(tone, float(held));
        // Each pitch of a chord is rendered separately, so a chord of three pitches heard for 2 s
        // counts as 6 s.
        m_seconds += std::max(heard, least) * double(std::max<size_t>(pitches, 1));
        // Written as a negation so that NaN is refused too.
        if (!(heard <= Waveform::Longest && m_seconds < mostSeconds))
            throw std::runtime_error("a sound has too many or too long tones");
    }

private:
    static constexpr double mostSeconds = 3000;   // five times as many as the longest music has
    double m_seconds = 0;
};

/// The voices of a piece of music.
class Band
{
public:
    explicit Band(const SoundDescription& description) : m_description(description)
    {
        for (const Tone& voice : description.Voices)
        {
            // Scores stay in the order of the voices, as ForEachNote finds the voice by the
            // score's index.
            m_scores.push_back(ReadScore(voice, description.Phrases));
            m_length = std::max(m_length, m_scores.back().Steps * StepOf(voice));
        }
    }

    void AddTo(Effort& effort) const
    {
        // Counts each repetition, although Play renders equal notes only once, so the estimate is
        // on the high side.
        ForEachNote([&](const Tone& voice, const Note& note, double) {
            effort.Add(voice, note.Steps * StepOf(voice), note.Pitches.size());
        });
    }

    /// The time until the last note has faded, or the length of the loop.
    double Length() const
    {
        double length = m_length;
        ForEachNote([&](const Tone& voice, const Note& note, double at) {
            length = std::max(length, at + HeardFor(voice, float(note.Steps * StepOf(voice))));
        });
        // A loop has to end on the beat, so fading notes don't lengthen it.
        return m_description.Loop ? m_length : length;
    }

    void Play(Mixture& mixture) const
    {
        // Equal notes of a voice share one rendering. Volume and start time aren't part of the key
        // because AddNote applies them.
        std::map<std::tuple<const Tone*, std::string, int>, Sound> played;
        ForEachNote([&](const Tone& voice, const Note& note, double at) {
            Sound& sound = played[{&voice, note.Word, note.Steps}];
            if (sound.empty())
                sound = PlayNote(voice, note);
            AddNote(mixture, voice, note, sound, at);
        });
    }

private:
    // Converts beats to seconds: half a beat at 120 beats a minute is 0.25 s.
    double StepOf(const Tone& voice) const { return voice.Step * 60 / m_description.Tempo; }

    /// A voice that is shorter than the longest one starts again.
    template<class F> void ForEachNote(F function) const
    {
        for (size_t i = 0; i < m_scores.size(); ++i)
        {
            if (m_scores[i].Notes.empty())
                continue;   // short rests would start again without end
            const Tone& voice = m_description.Voices[i];
            double step = StepOf(voice);
            double length = m_scores[i].Steps * step;
            // The half step of tolerance keeps rounding errors from starting one pass too many: a
            // 4 s voice in 16 s of music starts at 0, 4, 8 and 12. Swing delays odd steps: with
            // 0.2 and steps of 0.25 s, step 3 starts at 0.8 s instead of 0.75 s.
            for (double from = 0; length > 0 && from < m_length - step / 2; from += length)
                for (const Note& note : m_scores[i].Notes)
                    function(voice, note, from + (note.At + (note.At % 2 ? m_description.Swing : 0)) * step);
        }
    }

    Sound PlayNote(const Tone& voice, const Note& note) const
    {
        // A new generator for each note makes its samples independent of the playing order, which
        // sharing them in Play relies on.
        Random random(1);
        return PlayTone(voice, note.Pitches, float(note.Steps * StepOf(voice)), random);
    }

    void AddNote(Mixture& mixture, const Tone& voice, const Note& note, const Sound& sound, double at) const
    {
        constexpr float leastHeard = 0.03f;
        double between = voice.EchoStep * 60 / m_description.Tempo;
        float pan = voice.Pan;
        // The first pass is the note itself, and the echoes alternate between the sides. An echo
        // of 0.5 gives five repeats, the last at 0.031. The cap of 0.9 makes sure that the loop
        // ends.
        for (float gain = 1; gain > leastHeard; gain *= std::min(voice.Echo, 0.9f), at += between, pan = -pan)
            mixture.Add(sound, SamplesOf(at), voice.Gain * note.Volume * gain, pan);
    }

    // Only a reference, so the description must outlive the band.
    const SoundDescription& m_description;
    std::vector<Score> m_scores;
    double m_length = 0;
};

double Length(const SoundDescription& description, const Band& band)
{
    if (description.Length > 0)
        return description.Length;
    double length = band.Length();
    // A sustained layer without a length counts only up to its start plus release here, as it
    // adapts to the others.
    for (const Tone& layer : description.Layers)
        length = std::max(length, double(layer.At + HeardFor(layer, 0)));
    return length + (description.Loop ? 0 : description.Room);
}
}

float Synthesizer::LengthOf(const SoundDescription& description)
{
    for (const std::vector<Tone>* tones : {&description.Layers, &description.Voices})
        for (const Tone& tone : *tones)
            if (!Wave::Find(tone.Wave))
                throw std::runtime_error("there is no wave " + tone.Wave);
    // Has to precede the band, which divides by the tempo.
    if (!description.Voices.empty() && description.Tempo <= 0)
        throw std::runtime_error("music needs a tempo");
    constexpr size_t mostVoices = 30;   // three times as many as the game's music has; each may have many notes
    if (description.Voices.size() > mostVoices)
        throw std::runtime_error("music has too many voices");
    const Band band(description);
    Effort effort;
    band.AddTo(effort);
    double length = Length(description, band);
    if (!(length > 0 && length <= Waveform::Longest))
        throw std::runtime_error("a sound needs a length of up to ten minutes");
    // Layers come last because a sustained one is held to the end, which is known only now.
    for (const Tone& layer : description.Layers)
        effort.Add(layer, length - layer.At, 1);
    return float(length);
}

Waveform Synthesizer::Make(const SoundDescription& description)
{
    Band band(description);
    size_t count = SamplesOf(Length(description, band));
    Mixture mixture(count, !description.Voices.empty(), description.Loop);
    // The layers draw from one generator in turn, so reordering them can change their noise.
    Random random(1);
    for (const Tone& layer : description.Layers)
    {
        // Only a sustained layer can fill the whole loop without attack and release; others are
        // rendered as single tones.
        bool goesOn = description.Loop && layer.Decay <= 0 && layer.Length <= 0;
        Sound sound = goesOn ? PlayToneOn(layer, count, random)
                             : PlayTone(layer, {}, float(count) / soundRate - layer.At, random);
        mixture.Add(sound, SamplesOf(layer.At), layer.Gain, layer.Pan);
    }
    band.Play(mixture);
    // Comes after the band, so that layers and notes share the reverb.
    if (description.Room > 0)
        mixture.AddRoom(description.Room, description.RoomGain);
    return mixture.Finish(description.Drive, description.Volume);
}
}
