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
constexpr const char* usage = R"(Usage: battle-frames [SECONDS [QUALITY [PICTURES]]]
Plays the same battle of ten cars at each quality on the whole screen, and prints what its frames cost: the whole
frame with the game's work, effects and interface, from the battle's start on. Without a display:
  xvfb-run -s '-screen 0 1280x720x24' battle-frames
  SECONDS   of the battle; 45
  QUALITY   Low, Medium, High or all
  PICTURES  a folder for a picture every three seconds
)";

constexpr double frameSeconds = 1. / 30;
constexpr int framesBetweenPictures = 90;

struct FrameCost
{
    double wall, processor, mainThread;   // milliseconds; the last two are CPU time of all threads and of the game's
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
    game.FinishBackgroundWork();
    double processor = CpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
    double mainThread = CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID);
    auto start = std::chrono::steady_clock::now();
    game.Frame();
    return {std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count(),
        CpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - processor, CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID) - mainThread,
        number * frameSeconds};
}

std::string Summary(std::vector<FrameCost> costs, double FrameCost::*time)
{
    std::ranges::sort(costs, {}, time);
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

void Measure(const Workplace& place, QualitySettingLevel quality, double seconds, const std::filesystem::path& pictures)
{
    LocalGame game(place, {.frame = frameSeconds, .hasWindow = true});
    ++*Overlay::Covering;   // skips drawing until the battle
    game.EnterHangar();
    Params choice{SettingsTab::GraphicsAndControlling, GameSettingsParameter::Quality, int(quality)};
    Services::Project().Get<IOptions>()->Reaction(Message::UISettingChange, choice);
    game.LoadBattle(1);
    MakeObject("Autopilot").Add<Autopilot>();
    game.Await("a car", 60, [] { return bool(Services::Active().Get<IBattleController>()->CurrentUnit()); });
    --*Overlay::Covering;
    game.AwaitBattleStart();

    std::vector<FrameCost> costs;
    for (int frame = 0; frame * frameSeconds < seconds; ++frame)
    {
        costs.push_back(TimeFrame(game, frame));
        if (!pictures.empty() && frame % framesBetweenPictures == 0)
            std::ofstream(pictures / Format("{0}-{1:D2}.png", quality, frame / framesBetweenPictures), std::ios::binary)
                << Screen::Picture();
    }
    std::cout << Screen::Size().width << " x " << Screen::Size().height << "  ";
    Print(quality, costs);
}
}

int main(int count, char** words)
{
    double seconds = count > 1 ? std::atof(words[1]) : 45;
    std::string wanted = count > 2 ? words[2] : "all";
    if (seconds <= 0 || (wanted != "all" && !Parse<QualitySettingLevel>(wanted)))
    {
        std::cerr << usage;
        return 2;
    }
    setenv("vblank_mode", "0", 0);   // don't measure the wait for vsync
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);   // as in a player's first battle

    Workplace place("content");
    return !World::Guard("the battle failed", nullptr, [&] {
        for (QualitySettingLevel quality :
            {QualitySettingLevel::Low, QualitySettingLevel::Medium, QualitySettingLevel::High})
            if (wanted == "all" || wanted == NameOf(quality))
                Measure(place, quality, seconds, count > 3 ? words[3] : "");
    });
}
