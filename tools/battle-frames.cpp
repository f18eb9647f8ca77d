/*
 * Times the frames of one seeded battle at one or all quality levels and prints the spread of
 * their costs. ReadOptions turns the command line into Options, and main calls Measure for each
 * wanted level with a shared Workplace. Measure starts a new game, brings it to the battle's start
 * and collects a FrameCost from TimeFrame for each frame, which Print and Summary reduce to a few
 * figures. Drawing is held back through the counter Overlay::Covering while the battle loads.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Drawer.h"
#include "engine/render/Overlay.h"
#include "engine/render/Screen.h"
#include "engine/scene/World.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/QualitySettingLevel.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "tools/LocalGame.h"

#include <iostream>

using namespace engine;
using namespace KV;
using namespace KV::Trials;

namespace
{
constexpr const char* usage = R"(Usage: battle-frames [--map NAME] [SECONDS [QUALITY [PICTURES]]]
Plays the same battle of ten cars at each quality on the whole screen, and prints what its frames cost: the whole
frame with the game's work, effects and interface, from the battle's start on. Without a display:
  xvfb-run -s '-screen 0 1280x720x24' battle-frames
  --map     by its scene's name; scnb_flotsa_1
  SECONDS   of the battle; 45
  QUALITY   Low, Medium, High or all
  PICTURES  a folder for a picture every three seconds
)";

constexpr double frameSeconds = 1. / 30;
// 90 frames of 1/30 s make 3 s of battle.
constexpr int framesBetweenPictures = 90;

struct FrameCost
{
    double wall, processor, mainThread;   // milliseconds; the last two are CPU time of all threads and of the game's
    // Seconds by frame number, not measured: frame 60 is at 2 s however long the frames took.
    double battleTime;
};

double CpuMilliseconds(clockid_t clock)
{
    timespec used{};
    clock_gettime(clock, &used);
    return double(used.tv_sec) * 1e3 + double(used.tv_nsec) / 1e6;
}

FrameCost TimeFrame(LocalGame& game, int number)
{
    // Jobs left from the frame before end here, ahead of the first clock reading, so they don't
    // count towards this frame.
    game.FinishBackgroundWork();
    double processor = CpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
    double mainThread = CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID);
    auto start = std::chrono::steady_clock::now();
    game.Frame();
    // Braced values are evaluated from left to right, so the wall clock is read first and the CPU
    // queries don't add to it.
    return {std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count(),
        CpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - processor, CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID) - mainThread,
        number * frameSeconds};
}

// Takes a copy, since it sorts by the chosen member. The list must not be empty, or size() - 1
// wraps round; ReadOptions ensures this by demanding more than 0 seconds, which gives at least
// frame 0.
std::string Summary(std::vector<FrameCost> costs, double FrameCost::*time)
{
    std::ranges::sort(costs, {}, time);
    // The index is rounded down: of 1000 costs, 0.5 picks number 499 and 0.99 picks number 989,
    // counted from 0.
    auto at = [&](double share) { return costs[size_t(share * double(costs.size() - 1))]; };
    return Format("median {0:F1} ms, 10 % {1:F1}, 99 % {2:F1}, worst {3:F1} at {4:F1} s", at(0.5).*time, at(0.1).*time,
        at(0.99).*time, at(1).*time, at(1).battleTime);
}

void Print(QualitySettingLevel quality, const std::vector<FrameCost>& costs)
{
    std::cout << Format("{0,-6}  {1}\n  CPU, all threads: {2}\n  CPU, main thread: {3}", quality,
                     Summary(costs, &FrameCost::wall), Summary(costs, &FrameCost::processor),
                     Summary(costs, &FrameCost::mainThread))
              << std::endl;
}

struct Options
{
    MapId map = MapId::scnb_flotsa_1;
    double seconds = 45;
    std::optional<QualitySettingLevel> quality;   // all without it
    std::filesystem::path pictures;
};

std::optional<Options> ReadOptions(std::vector<std::string> words)
{
    Options options;
    // Recognised only as the first word. Once it and its value are erased, the other words can be
    // read by position.
    if (words.size() > 1 && words[0] == "--map")
    {
        const std::optional<MapId> map = Parse<MapId>(words[1]);
        if (!map)
            return std::nullopt;
        options.map = *map;
        words.erase(words.begin(), words.begin() + 2);
    }
    // atof gives 0 for text that is no number, which the check at the end turns down.
    if (words.size() > 0)
        options.seconds = std::atof(words[0].c_str());
    if (words.size() > 1)
        options.quality = Parse<QualitySettingLevel>(words[1]);
    if (words.size() > 2)
        options.pictures = words[2];
    // Both "all" and a misspelt level leave quality empty, so the word itself has to tell them
    // apart.
    const bool isQualityKnown = words.size() < 2 || words[1] == "all" || options.quality;
    return options.seconds > 0 && isQualityKnown ? std::optional(options) : std::nullopt;
}

void Measure(const Workplace& place, QualitySettingLevel quality, const Options& options)
{
    LocalGame game(
        place, {.frame = frameSeconds, .isDeathmatch = place.IsForDeathmatch(options.map), .hasWindow = true});
    // A counter, so this must be matched by the decrement below.
    ++*Overlay::Covering;   // skips drawing until the battle
    game.EnterHangar();
    // Chosen before the battle loads, so that the whole battle is loaded at this quality.
    Params choice{SettingsTab::GraphicsAndControlling, GameSettingsParameter::Quality, int(quality)};
    Services::Project().Get<IOptions>()->Reaction(Message::UISettingChange, choice);
    // The seed is the same for each quality, which makes their costs comparable.
    game.LoadBattle(1);
    MakeObject("Autopilot").Add<Autopilot>();
    game.Await("a car", 60, [] { return bool(Services::Active().Get<IBattleController>()->CurrentUnit()); });
    --*Overlay::Covering;
    game.AwaitBattleStart();

    std::vector<FrameCost> costs;
    for (int frame = 0; frame * frameSeconds < options.seconds; ++frame)
    {
        costs.push_back(TimeFrame(game, frame));
        // Taken after TimeFrame has returned, so making the picture isn't part of this frame's
        // cost. Frame 0 gives number 00, frame 90 number 01.
        if (!options.pictures.empty() && frame % framesBetweenPictures == 0)
            std::ofstream(
                options.pictures / Format("{0}-{1:D2}.png", quality, frame / framesBetweenPictures), std::ios::binary)
                << Screen::Picture();
    }
    std::cout << Screen::Size().width << " x " << Screen::Size().height << "  ";
    Print(quality, costs);
}
}

int main(int count, char** words)
{
    const std::optional<Options> options = ReadOptions({words + 1, words + count});
    if (!options)
    {
        std::cerr << usage;
        return 2;
    }
    // The last 0 keeps a value that the environment already has. Both variables are set before any
    // game opens a window, since the graphics driver reads them from the environment.
    setenv("vblank_mode", "0", 0);   // don't measure the wait for vsync
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);   // as in a player's first battle

    Workplace place("content");
    place.OfferOnlyMap(options->map);
    return !World::Guard("the battle failed", nullptr, [&] {
        for (QualitySettingLevel quality :
            {QualitySettingLevel::Low, QualitySettingLevel::Medium, QualitySettingLevel::High})
            if (options->quality.value_or(quality) == quality)
                Measure(place, quality, *options);
    });
}
