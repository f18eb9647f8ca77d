// battle-sound FILE.wav [SECONDS]: plays a battle of ten cars, records what its player hears, and tells how loud that
// is and where it clicks.
#include "engine/audio/Audio.h"
#include "engine/audio/Waveform.h"
#include "engine/base/Format.h"
#include "engine/scene/World.h"
#include "game/devtools/trials/Autopilot.h"
#include "tools/LocalGame.h"

#include <iostream>

using namespace engine;
using namespace KV;
using namespace KV::Trials;

namespace
{
constexpr double fullScale = 32768;

/// A click is a step between two samples far larger than any in the surrounding milliseconds. Shots don't qualify,
/// since they ring on.
void PrintClicks(const Waveform& mix)
{
    constexpr size_t blockSize = 256;   // samples of both channels: 3 ms
    constexpr int outstanding = 4, audible = 300;
    auto channels = size_t(mix.Channels);
    std::vector<int> steps(mix.Samples.size() / blockSize + 1);   // the largest of each block
    for (size_t i = channels; i < mix.Samples.size(); ++i)
        steps[i / blockSize] = std::max(steps[i / blockSize], std::abs(mix.Samples[i] - mix.Samples[i - channels]));
    int clicks = 0;
    for (size_t i = 2; i + 2 < steps.size(); ++i)
        if (steps[i] > audible &&
            steps[i] > outstanding * std::max({steps[i - 2], steps[i - 1], steps[i + 1], steps[i + 2]}))
        {
            ++clicks;
            std::cout << Format("a click at {0:F3} s\n", double(i * blockSize / channels) / mix.Rate);
        }
    std::cout << clicks << " clicks\n";
}

void PrintLevels(const Waveform& mix)
{
    int peak = 0, clipped = 0;
    double energy = 0;
    for (int16_t sample : mix.Samples)
    {
        peak = std::max(peak, std::abs(sample));
        clipped += std::abs(sample) >= fullScale - 1;
        energy += double(sample) * sample;
    }
    auto decibels = [](double level) { return 20 * std::log10(level / fullScale); };
    std::cout << Format("{0:F0} s, peak {1:F1} dB, mean {2:F1} dB, {3} samples at full scale\n",
        double(mix.Samples.size()) / mix.Channels / mix.Rate, decibels(peak),
        decibels(std::sqrt(energy / double(mix.Samples.size()))), clipped);
}

void Record(Waveform& mix, double seconds)
{
    Workplace place("content");
    LocalGame game(place, {});
    game.EnterHangar();
    game.LoadBattle(1);
    MakeObject("Autopilot").Add<Autopilot>();
    game.AwaitBattleStart();
    Audio::Current().Connect(Speakers::OpenRecorder(mix));
    double end = Time().Time() + seconds;
    game.Await("the battle's end", seconds + 1,
        [&] { return Time().Time() >= end || Services::Active().Get<IBattleController>()->BattleEnded(); });
}
}

int main(int count, char** words)
{
    if (count < 2)
    {
        std::cerr << "usage: battle-sound FILE.wav [SECONDS]\n";
        return 2;
    }
    return !World::Guard("the battle failed", nullptr, [&] {
        Waveform mix;
        Record(mix, count > 2 ? std::atof(words[2]) : 1000);
        WriteWav(mix, words[1]);
        PrintLevels(mix);
        PrintClicks(mix);
    });
}
