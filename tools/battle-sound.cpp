// battle-sound FILE.wav [SECONDS]: plays a battle of ten cars, records what its player hears, and tells how loud that
// is.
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
    });
}
