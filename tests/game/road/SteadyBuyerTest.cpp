/*
 * Checks that a steady series of clicks on a bank card's button buys once per click, at several
 * frame lengths and with a slow server. The change after the first click serves as the measure for
 * all six.
 */
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct Pace
{
    std::string name;
    double frame;   // s
    double answer;   // s that the server takes
};

/// Clicks each half second, and holds the button for a tenth.
class SteadyBuyerTest : public GarageRoadTest, public testing::WithParamInterface<Pace>
{
protected:
    // One call lasts half a second of game time whatever the frame length: for SlowServer 0.1 s
    // held, 0.3 s without an answer and 0.1 s of rest.
    void ClickInTime()
    {
        constexpr double held = 0.1, interval = 0.5;
        const auto& [name, frame, answer] = GetParam();
        HoldServer(answer > 0);
        Pointer::Set(0, true);
        Run(held, frame);
        Pointer::Set(0, false);
        Run(answer, frame);
        HoldServer(false);
        Run(interval - held - answer, frame);
    }

    // Joins both balances in one number, so that the test needn't know which of them a tab
    // changes.
    static int64_t Wealth() { return Balance().Gold() * 10'000 + Balance().Silver(); }
};

INSTANTIATE_TEST_SUITE_P(, SteadyBuyerTest,
    testing::Values(Pace{"SixtyFrames", 1. / 60, 0}, Pace{"TwentyFrames", 0.05, 0}, Pace{"TenFrames", 0.1, 0},
        Pace{"SlowServer", 0.02, 0.3}),
    [](const auto& pace) { return pace.param.name; });
}

TEST_P(SteadyBuyerTest, BuysWithEachClick)
{
    constexpr int clicks = 6;
    SetStartValue("Gold", 20'000);
    StartInHangar();
    for (const char* tab : {"Silver", "Premium"})
    {
        OpenBank(tab);
        PointAt(*View(KELWindow::Donation).Here().Find("Row/Cards")->Children().front()->Find("Buy"));
        Run(1);
        const int64_t before = Wealth();
        ClickInTime();
        const int64_t afterOne = Wealth();
        for (int i = 1; i < clicks; ++i)
            ClickInTime();
        // Without this check a button that does nothing would pass below, as 0 equals 6 times 0.
        ASSERT_NE(afterOne, before) << tab;
        EXPECT_EQ(Wealth() - before, clicks * (afterOne - before)) << tab;
    }
}
