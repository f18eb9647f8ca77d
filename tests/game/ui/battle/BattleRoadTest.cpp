/*
 * Plays a complete round on four simulated devices: search, car choice, fight, loss of all cars,
 * spectating, the end screen and the result, then back to the hangar, saving a picture at each
 * stop. The helpers of the fixture hand over to one another and have to run in the order of the
 * first test, because each expects the window the previous one left open. Three more tests are
 * disabled by their names and mostly take pictures of screens that this road doesn't pass. The
 * device parameter sets language, screen size and touch mode before the game starts.
 */
#include "engine/base/Clock.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/devtools/script/BattleProbe.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/TaskState.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/battle/selection/WndUnitSelection.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

using namespace engine;
using namespace KV;

namespace
{
// One set of start conditions for the suite. The name becomes part of the picture names and,
// through PrintTo, of the test names, so it has to be unique and may hold only letters, digits and
// underscores.
struct Device
{
    const char* name;
    const char* locale;
    PixelSize screen;
    bool isTouch;
};

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of
// Device.
void PrintTo(const Device& device, std::ostream* out) { *out << device.name; }
}

/// The way from the hangar through a battle and back by clicks and keys, with a picture of every window.
class BattleRoadTest : public BattleScreensTest, public testing::WithParamInterface<Device>
{
protected:
    BattleRoadTest()
    {
        // These are set in the constructor so that they are in place before a test body starts the
        // game.
        locale = GetParam().locale;
        screenSize = GetParam().screen;
        if (GetParam().isTouch)
            gameOptions.push_back("--touch");
    }

    // The device's name comes first, so that the four runs don't overwrite each other's pictures.
    void Look(const std::string& name) { Picture(std::string(GetParam().name) + "-" + name); }
    void ClickCar(int place) { Click(WindowOf<WndUnitSelection>(KELWindow::UnitSelection).Items().at(place)->View()); }
    void AwaitDisplay()
    {
        // The battle may already have begun when a later car is chosen, so the choice window has
        // to be gone as well. The truce follows at once, to keep bots from disturbing the arranged
        // damage.
        Await(
            "the display", [] { return Battle().BattleStarted() && !KELGUI::WindowExists(KELWindow::UnitSelection); },
            60);
        Truce();
    }

    void SearchAndChoose()
    {
        Click(View(KELWindow::PanelBot, "Battle/Button"));
        AwaitWindow(KELWindow::MatchMaker);
        Look("1-search");
        // Waiting for one fixed second of the countdown makes the pictures after it comparable
        // between runs. The window is checked first, because it opens only during this wait.
        Await("the countdown", [&] {
            return KELGUI::WindowExists(KELWindow::UnitSelection) && ShowsText(KELWindow::UnitSelection, "00:09");
        });
        Run(2);
        Look("2-choice");
        ClickCar(0);
        Run(0.5);
        Look("3-chosen");
        EXPECT_TRUE(ShowsText(KELWindow::UnitSelection, KELGUI::Localize("UI_Battle_Waiting")));
        AwaitDisplay();
    }

    void Fight()
    {
        Park(Me(), {0, 0, -6});
        Park(*Enemies()[0], {14, 0, 2});
        Park(*Allies()[0], {-14, 0, -4});
        Run(2);
        Press(Key::Digit3);
        // Hit takes the victim first and the attacker second. These 140 points are the own damage
        // that the result window is searched for at the end, so a change here has to be made there
        // too.
        Hit(*Enemies()[0], Me(), 140);
        Hit(Me(), *Enemies()[0], 200);
        Run(0.45);
        Look("4-battle");

        Press(Key::Enter);
        Run(0.5);
        Look("5-chat");
        // The first Esc may close only the chat. The second one, with no chat open, brings up the
        // settings.
        Press(Key::Esc);
        Run(0.5);
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Settings)) << "Esc closes the chat and nothing else";
        Press(Key::Esc);
        AwaitWindow(KELWindow::Settings);
        Run(0.7);
        Look("6-settings");
        Click(View(KELWindow::Settings, "Content/Ok"));
        Run(0.5);
    }

    void LoseAllCars()
    {
        // Card 0 is already in battle. The first wreck leads to card 1, the second to card 2, and
        // after the third no car is left, so the loop stops with the choice window still open for
        // the click on Spectate.
        for (int next = 1; next <= 3; ++next)
        {
            Kill(Me(), *Enemies()[0]);
            AwaitWindow(KELWindow::UnitSelection);
            Look(next < 3 ? "7-again" : "8-none");
            if (next == 3)
                break;
            ClickCar(next);
            AwaitDisplay();
        }
        Click(View(KELWindow::UnitSelection, "Content/Bottom/Anchor/Spectate"));
        AwaitWindow(KELWindow::BattleSpectator);
        Look("9-spectator");
    }
};

TEST_P(BattleRoadTest, FromTheSearchToTheResult)
{
    SetBots(3);
    // With one life per bot, a single Kill for each enemy is enough to end the battle.
    SetBotLives(1);
    StartInHangar();
    SearchAndChoose();
    Fight();
    LoseAllCars();
    for (const Unit& enemy : Enemies())
        Kill(*enemy, *Allies()[0]);

    Await("the end", [] { return KELGUI::WindowExists(KELWindow::EndBattle); });
    KELView& toHangar = View(KELWindow::EndBattle, "Content/Hangar");
    // The button exists before it can be used. The time is taken as the window opens, and the
    // button must become enabled about 4.8 seconds later.
    const double opened = Time().Time();
    Await("the button", [&] { return toHangar.IsEnabled(); });
    EXPECT_NEAR(Time().Time() - opened, 4.8, 0.1);
    Run(0.5);
    Look("a-end");
    Click(toHangar);

    AwaitWindow(KELWindow::BattleResult);
    Look("b-result");
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "140")) << "the own row's damage";
    EXPECT_FALSE(ShowsText(KELWindow::BattleResult, KELGUI::Localize("UI_Result_Invite"))) << "he leads no clan";
    Click(View(KELWindow::BattleResult, "Page/Previous"));
    Run(0.5);
    Look("c-personal");
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "140"));
    EXPECT_FALSE(View(KELWindow::BattleResult, "Page/Previous").IsEnabled());
    // Three steps lead from the personal page to the last one, where Next must be disabled.
    for (int tab = 0; tab < 3; ++tab)
        Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Look("d-tasks");
    EXPECT_FALSE(View(KELWindow::BattleResult, "Page/Panels/Tasks").Children().empty());
    EXPECT_FALSE(View(KELWindow::BattleResult, "Page/Next").IsEnabled());
    Click(View(KELWindow::BattleResult, "Page/Rewards/General/Button"));
    EXPECT_TRUE(RunUntilClosed(KELWindow::BattleResult));
}

/// Pictures to look at, not a check: run it with PICTURES set and --gtest_also_run_disabled_tests.
TEST_P(BattleRoadTest, DISABLED_PicturesOfTheOtherWindows)
{
    SetOption("GameData", "baseCaptureTime", 20);
    StartInHangar();
    for (VNPage page : {VNPage::BattleSlots, VNPage::Settings})
    {
        NIMBOManager::Layout(page);
        Run(2);
        Look("e-" + NameOf(page));
    }
    const char* tab =
        GetParam().isTouch ? "UI_TouchSettings_GraphicsAndControlling" : "UI_Settings_GraphicsAndControlling";
    ClickText(KELWindow::Settings, KELGUI::Localize(tab));
    Run(0.5);
    Look("f-quality");
    Press(Key::Esc);
    Run(1);

    EnterQuietBattle(9);
    Press(Key::Tab);
    Run(1.5);
    Look("g-table");
    Press(Key::Tab);
    const std::vector<Unit> enemies = Enemies();
    Park(*enemies[1], {6, 0, 4});
    // The probe has to act again at each poll, since the capture goes on only while the base is
    // held. The wait ends when the message appears.
    Await("the capture", [&] {
        BattleProbe::HoldAgainstBase(*enemies[0], Me().Team());
        return ShowsText(KELWindow::BattleCenter, KELGUI::Localize("UI_Battle_BaseCaptureFail"));
    });
    Run(0.4);
    Look("h-captured");
    Run(3);
    Press(Key::Digit4);
    Press(Key::Digit5);
    Kill(*enemies[2], Me());
    // The multiplication comes first, because 9 / 10 alone is 0 in whole numbers. A car with 1000
    // points loses 900 and survives.
    Hit(Me(), *enemies[1], HitPoints(Me()) * 9 / 10);
    Run(0.5);
    Look("i-kill");

    KELGUI::Event(KELEvent::TutorialTask,
        {0, /*element*/ 1, "UI_Lesson_Base", "UI_Lesson_Repair", "", 2.f, true, false, TaskState::Begin});
    for (const char* name : {"j-coach", "k-task"})
    {
        Run(1.6);
        Look(name);
    }
    QuitBattle();
    Run(7);
    Look("l-defeat");
    ReturnToHangar();
    AwaitWindow(KELWindow::BattleResult);
    Look("m-ten");
    Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Look("n-rewards");
}

TEST_P(BattleRoadTest, DISABLED_PicturesOfACrowd)
{
    EnterQuietBattle(9);
    int place = 0;
    for (const std::vector<Unit>& side : {Allies(), Enemies()})
        for (const Unit& unit : side)
        {
            // Rows of five, with place running on over both sides so that no two cars share a
            // spot. Place 7 gives x = -8 + 4 * 2 = 0, z = -14 - 5 * 1 = -19 and a turn of 280
            // degrees.
            Park(*unit, {-8.f + 4 * float(place % 5), 0, -14.f - 5 * float(place / 5)}, 40 * float(place));
            ++place;
        }
    Run(2.5);
    Look("r-crowd");
    Tell(Service<IOptions>(), Message::UISettingChange,
        {SettingsTab::GraphicsAndControlling, GameSettingsParameter::Quality,
            0});   // the zoom's frame stands in for the blur
    Pointer::Turn(1);
    Run(1);
    Look("s-zoom");
}

TEST_P(BattleRoadTest, DISABLED_PicturesOfADeathmatch)
{
    SetDeathmatch();
    StartInHangar();
    LoadBattle();
    AwaitWindow(KELWindow::UnitSelection);
    Run(3);
    Look("o-choice");
    ClickCar(0);
    AwaitDisplay();
    Kill(*Enemies()[0], Me());
    Run(1);
    Look("p-battle");
    QuitBattle();
    ReturnToHangar();
    AwaitWindow(KELWindow::BattleResult);
    Look("q-result");
}

INSTANTIATE_TEST_SUITE_P(Devices, BattleRoadTest,
    testing::Values(Device{"en_720", "en_GB.UTF-8", {1280, 720}, false},
        Device{"ru_wide", "ru_RU.UTF-8", {2400, 1080}, false}, Device{"ru_720_touch", "ru_RU.UTF-8", {1280, 720}, true},
        Device{"en_wide_touch", "en_GB.UTF-8", {2400, 1080}, true}),
    testing::PrintToStringParamName());
