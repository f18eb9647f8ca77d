/*
 * Checks the waves that come from descriptions of layers, from notes and from WAV files. Most
 * tests write a resource into the test's content folder, start the program, load the clip and
 * measure its samples; the tests of strings and of reading music call the synthesizer and
 * ReadScore directly. Jump, Loudest and Strength turn a wave into numbers that can be compared.
 */
#include "engine/audio/SoundClip.h"
#include "engine/audio/Score.h"
#include "engine/audio/Synthesizer.h"
#include "engine/resources/Resources.h"
#include "tests/EngineTest.h"

#include <complex>

using namespace engine;

namespace
{
class SoundClipTest : public EngineTest
{
protected:
    Waveform Make(const std::string& description)
    {
        // The description becomes the entry Clip of the file Clips, hence the path Clips/Clip.
        // Make returns a function, and the second pair of brackets calls it for the wave.
        Write("resources/Clips.sounds.json", "{ \"Clip\": " + description + " }");
        Start();
        return Resources::Load<SoundClip>("Clips/Clip")->Make()();
    }

    static int Jump(const Waveform& wave, size_t from, size_t to)
    {
        // Two samples can lie up to 65535 apart, which fits into int but not into int16_t.
        return std::abs(int(wave.Samples[from]) - int(wave.Samples[to]));
    }
};

int Loudest(const Waveform& wave)
{
    int loudest = 0;
    for (int16_t sample : wave.Samples)
        loudest = std::max(loudest, std::abs(int(sample)));
    return loudest;
}

/// How much of a frequency a wave holds.
double Strength(const Waveform& wave, double frequency)
{
    // This is one term of a Fourier transform: each sample is turned by the phase of the
    // frequency, so parts at that frequency add up and the others largely cancel out.
    std::complex<double> sum;
    for (size_t i = 0; i < wave.Samples.size(); ++i)
    {
        // The half sine fades both ends to zero. Cut off hard, the wave would spread its strength
        // over neighbouring frequencies and blur the comparison.
        double window = std::sin(pi * double(i) / double(wave.Samples.size()));
        sum += wave.Samples[i] * window * std::polar(1.0, 2 * pi * frequency * double(i) / wave.Rate);
    }
    return std::abs(sum);
}

TEST_F(SoundClipTest, ItIsAsLongAndAsLoudAsDescribedAndEndsInSilence)
{
    Waveform wave = Make(R"({ "length": 0.5, "volume": 0.6, "drive": 2, "room": 1, "layers": [
        { "wave": "noise", "from": 5000 }, { "wave": "saw", "from": 90 }, { "wave": "metal", "from": 300, "decay": 4 }] })");
    // Half a second at 44100 samples per second.
    EXPECT_EQ(wave.Samples.size(), 22050u);
    EXPECT_NEAR(Loudest(wave), 0.6 * 32767, 2);
    EXPECT_LT(std::abs(wave.Samples.front()), 400);
    EXPECT_EQ(wave.Samples.back(), 0);
}

TEST_F(SoundClipTest, ALoopHasNoSeam)
{
    // No frequency fits into the length by itself.
    Waveform wave = Make(R"({ "length": 0.7, "loop": true, "room": 0.5, "layers": [
        { "wave": "sine", "from": 100.3 }, { "wave": "triangle", "from": 217.9, "low": 900 },
        { "wave": "noise", "from": 300, "pulse": 7.3 }, { "wave": "metal", "from": 80, "at": 0.4, "attack": 0.05, "decay": 2 }] })");
    // The largest step between neighbours inside the wave is the measure: the step from the last
    // sample back to the first must not exceed it.
    int biggest = 0;
    for (size_t i = 1; i < wave.Samples.size(); ++i)
        biggest = std::max(biggest, Jump(wave, i - 1, i));
    EXPECT_LE(Jump(wave, wave.Samples.size() - 1, 0), biggest);
    EXPECT_GT(Loudest(wave), 3 * biggest);   // else a seam would not show
}

TEST_F(SoundClipTest, StringsAreInTune)
{
    // The two neighbours lie about 7 cents below and above the pitch, a fourteenth of a semitone,
    // so a string that is further out of tune fails.
    for (double pitch : {110., 329.63, 1046.5})
    {
        Waveform wave =
            Synthesizer::Make({.Length = 1, .Layers = {{.Wave = "string", .From = float(pitch), .Decay = 4}}});
        EXPECT_GT(Strength(wave, pitch), Strength(wave, pitch * 0.996)) << pitch;
        EXPECT_GT(Strength(wave, pitch), Strength(wave, pitch * 1.004)) << pitch;
    }
}

TEST_F(SoundClipTest, AStringThatIsTooLowToBeHeardFillsNoMemory)
{
    // A whole period at 1e-9 Hz would take 44100 / 1e-9, or 4.4e13 samples. The test passes if the
    // call returns.
    Synthesizer::Make({.Length = 0.1f, .Layers = {{.Wave = "string", .From = 1e-9f}}});
}

TEST_F(SoundClipTest, MusicIsReadWordByWord)
{
    // The dash holds a4 for a second step, the dot rests at step 2 and the bar takes no time. The
    // phrase turn then fills steps 3 to 6 with its two words, twice, and the chord comes at 7,
    // which makes 8 steps.
    Tone voice{.Notes = {"a4 - . | turn*2", "A3+E4"}};
    Score score = ReadScore(voice, {{"turn", "X C#4"}});
    std::string read;
    for (const Note& note : score.Notes)
        read += std::to_string(note.At) + ":" + note.Word + "/" + std::to_string(note.Steps) + " ";
    EXPECT_EQ(read, "0:a4/2 3:X/1 4:C#4/1 5:X/1 6:C#4/1 7:A3+E4/1 ");
    EXPECT_EQ(score.Steps, 8);
    EXPECT_EQ(score.Notes[0].Pitches, std::vector<float>{440});
    // The a4 in small letters is softer than the X after it.
    EXPECT_LT(score.Notes[0].Volume, score.Notes[1].Volume);
    EXPECT_NEAR(score.Notes[5].Pitches[1], 329.63f, 0.01f);
}

TEST_F(SoundClipTest, NotesThatTheEndCutsOffAreHeardAtTheBeginningOfALoop)
{
    Waveform wave = Make(R"({ "tempo": 60, "loop": true, "voices": [
        { "notes": [". . . A4"], "decay": 3 }, { "gain": 0, "step": 2, "notes": ["X"] }] })");
    ASSERT_EQ(wave.Channels, 2);
    EXPECT_EQ(wave.Samples.size(), 2 * 2 * 44100u);
    // The first 2000 values are 1000 for each channel, about 23 ms. The only audible note stands
    // last in its voice, so what sounds here is its tail, carried over the end of the loop.
    EXPECT_GT(*std::max_element(wave.Samples.begin(), wave.Samples.begin() + 2000), 5000);
}

TEST_F(SoundClipTest, ABrokenDescriptionIsNamedAndTheRestLoads)
{
    std::string voices = R"({ "notes": ["X*1000"] })";
    // Each pass doubles the list, so six passes make 64 voices.
    for (int i = 0; i < 6; ++i)
        voices += "," + voices;
    // In Phrases, two nested repeats ask for 1e12 rounds of an empty phrase, so the limit has to
    // hold although no note would come of it.
    Write("resources/Clips.sounds.json", R"({ "Choir": { "tempo": 6000, "voices": [)" + voices + R"(] },
        "Good": { "length": 1, "layers": [{}] },
        "Rests": { "tempo": 60, "voices": [{ "notes": ["."], "step": 1e-9 }, { "notes": ["X"], "step": 500 }] },
        "Wave": { "length": 1, "layers": [{ "wave": "wood" }] },
        "Note": { "tempo": 60, "voices": [{ "notes": ["A2 H2"] }] },
        "Tempo": { "voices": [{ "notes": ["A2"] }] },
        "Length": {}, "Endless": { "length": 1e6, "layers": [{}] },
        "Phrases": { "tempo": 60, "phrases": { "a": "b*1000000", "b": "" }, "voices": [{ "notes": ["a*1000000"] }] },
        "Steps": { "tempo": 60, "voices": [{ "notes": ["X"], "step": 1e-9 }, { "notes": ["X"], "step": 500 }] },
        "Decay": { "length": 600, "layers": [{ "decay": 1e6 }] },
        "Tail": { "length": 1, "layers": [{ "decay": 2000 }] } })");
    // Expected before anything loads, because an error line without a match fails the test at
    // once.
    for (const char* error :
        {"Wave: there is no wave wood", "Note: \"H2\"", "Tempo: music needs a tempo", "Length: a sound needs",
            "Endless: a sound needs", "Phrases: a voice has too many", "Steps: a sound has too many",
            "Decay: a sound has too many", "Tail: a sound has too many", "Choir: music has too many voices"})
        Expect(error);
    Start();
    // Of the twelve entries Good and Rests remain. Rests differs from Steps only in that its tiny
    // step belongs to a rest and not to a note.
    EXPECT_EQ(Resources::LoadAll<SoundClip>("Clips").size(), 2u);
}

TEST_F(SoundClipTest, FilesOfOtherProgramsAreReadToo)
{
    // A quarter of a second at 8000 Hz, 16 bits, one channel
    std::string data(4000, '\x11');
    // Writes the lowest byte first, as WAV files have it: 8000 is 0x1F40 and becomes 40 1F 00 00.
    auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (; bytes-- > 0; value >>= 8)
            text += char(value & 255);
        return text;
    };
    Write("resources/Horn.wav",
        "RIFF" + number(uint32_t(36 + data.size()), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
            number(8000, 4) + number(16000, 4) + number(2, 2) + number(16, 2) + "data" +
            number(uint32_t(data.size()), 4) + data);
    Write("resources/Broken.wav", "RIFF");
    Expect("Broken.wav: no sound");
    Start();
    Ref<SoundClip> clip = Resources::Load<SoundClip>("Horn");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Length(), 0.25f);
    Waveform wave = clip->Make()();
    EXPECT_EQ(wave.Rate, 8000);
    // The 4000 bytes of 0x11 pair up to 2000 samples of 0x1111, and 2000 / 8000 is the quarter of
    // a second above.
    EXPECT_EQ(wave.Samples, std::vector<int16_t>(2000, 0x1111));
    EXPECT_FALSE(Resources::Load<SoundClip>("Broken"));
}
}
