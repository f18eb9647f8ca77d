/*
 * These tests disturb a newcomer on his way to the hangar and check that he still arrives. They
 * quit, skip, click astray, run out of money or lose the server, then let GoTo and
 * ExpectFreeHangar of the base class find the way on; GoTo throws when it finds none. The mishaps
 * mostly hang on the atEachStation callback, which GoTo runs at each newly noted station. The last
 * fixture records what it has tried and sends new players until the expected steps are covered.
 */
#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/input/Key.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/ICoach.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/NewcomerRoadTest.h"

#include <gmock/gmock-more-matchers.h>

using namespace engine;
using namespace KV;

class NewcomerDetourTest : public NewcomerRoadTest
{
};

TEST_F(NewcomerDetourTest, WhoQuitsComesBackWhereHeBelongs)
{
    // One server serves the whole table, so the player keeps his progress from row to row and the
    // order of the rows matters.
    StartServer();
    const std::pair<std::string, std::string> quitAndReturn[] = {
        {"License", "License"},
        {"Login", "Login"},
        {"lesson-ram", "lesson-greeting"},
        {"EndBattle", "coach-1"},
        {"coach-1", "coach-1"},
        {"coach-3", "DailyBonus"},
    };
    for (const auto& [quitAt, returnsTo] : quitAndReturn)
    {
        StartGame();
        GoTo(quitAt);
        // Emptying the way after the quit leaves in it just what the second start shows.
        way.clear();
        StartGame();
        GoTo(returnsTo);
        EXPECT_EQ(way, (std::vector<std::string>{"Loader", returnsTo})) << "after a quit at " << quitAt;
        // Having quit at lesson-ram he has to begin the lessons again, so the next row skips them
        // to reach EndBattle.
        skipsLessons = quitAt.starts_with("lesson");
    }
    ExpectFreeHangar();
}

TEST_F(NewcomerDetourTest, EveryStepOfTheCoachCanBeSkipped)
{
    skipsLessons = true;
    StartServer();
    for (const std::string step : {"coach-1", "coach-3", "coach-4", "coach-8", "coach-9"})
    {
        // A new device name makes a new player, who hasn't skipped the coach yet.
        device = step;
        StartGame();
        GoTo(step);
        ClickText(KELWindow::Tutorial, KELGUI::Localize("UI_SkipLesson"));
        ASSERT_TRUE(RunUntilClosed(KELWindow::Tutorial, 2)) << step;
        ExpectFreeHangar();
    }
}

TEST_F(NewcomerDetourTest, StrayClicksAndKeysLeadNowhereElse)
{
    atEachStation = [&](const std::string& station) {
        if (station == "Loader" || station == "hangar")
            return;
        ClickAround(station);
    };
    Begin();
    GoTo("coach-9");
    // ExpectFreeHangar also walks with GoTo, so the callback is removed first, or it would click
    // around there too.
    atEachStation = {};
    ExpectFreeHangar();
}

class NewcomerWithoutServerTest : public NewcomerRoadTest, public testing::WithParamInterface<const char*>
{
};

INSTANTIATE_TEST_SUITE_P(Stations, NewcomerWithoutServerTest,
    testing::Values("License", "Login", "lesson-greeting", "EndBattle", "coach-1", "coach-3", "coach-4", "coach-9"));

TEST_P(NewcomerWithoutServerTest, TheGameGoesOn)
{
    const std::string station = GetParam();
    skipsLessons = true;
    // A handler that doesn't call its second argument swallows the line. It stays until the end
    // because errors may come late.
    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the failures are logged as errors
    StartServer();
    StartGame();
    GoTo(station);
    StopServer();
    // The step is taken once against the stopped server. The game may then either offer to quit or
    // go on, and both must end in a free hangar after a restart.
    Act(station);
    Run(5);
    Picture("server-gone-" + station);
    StartServer();
    if (!App::WantsToQuit())
        ExpectFreeHangar();
    StartGame();
    ExpectFreeHangar();
    Log::RemoveHandler(filter);
}

ENGINE_ENUM(Mishap, Skip, Quit, StrayClick, NoMoney, ServerGone)

/// Meets one kind of mishap once at every step. A mishap may take a player past later steps, so new players follow
/// until no step is left.
class NewcomerMishapTest : public NewcomerRoadTest, public testing::WithParamInterface<Mishap>
{
protected:
    void TryAtEveryStep(const std::vector<std::string>& steps)
    {
        // With NoMoney a refused purchase is expected, so that one message is dropped. Other lines
        // go on to the next handler.
        const int filter = Log::AddHandler([](const Log::Line& line, const auto& next) {
            if (GetParam() != Mishap::NoMoney || line.text.find("SHOP_NOT_ENOUGH_MONEY") == std::string::npos)
                next(line);
        });
        atEachStation = [this](const std::string& station) { TryOnceAt(station); };
        size_t triedBefore = 0;
        do
        {
            triedBefore = tried.size();
            // The loop goes on only while the list grows, so no device name repeats: if the first
            // player tries 7 steps, the second is player-7.
            device = "player-" + std::to_string(triedBefore);
            // Lessons are played through until the last of them has been tried; later players skip
            // them to reach the remaining steps sooner.
            skipsLessons = std::ranges::count(tried, "lesson-farewell");
            way.clear();
            Begin();
            ExpectFreeHangar();
            StartGame();
            // Ends when a round adds nothing or the wanted steps are covered. The first condition
            // keeps an unreachable step from looping forever; the expectation below then names it.
            ExpectFreeHangar();
        } while (tried.size() > triedBefore && !testing::Value(tried, testing::IsSupersetOf(steps)));
        Log::RemoveHandler(filter);
        EXPECT_THAT(tried, testing::IsSupersetOf(steps));
    }

    void TryOnceAt(const std::string& station)
    {
        // The coach's line is part of the key, so two steps at the same control both count. A
        // known step is left to GoTo, which acts on it normally and moves the player towards new
        // ones.
        if (station == "hangar" || !m_steps.insert(station + CoachLine(station)).second)
            return;
        // Noted before the mishap, as Skip reads the parity of the count. NoMoney has no branch
        // below: its mishap lies in the edited rules.
        tried.push_back(station);
        if (GetParam() == Mishap::Skip)
            Skip(station);
        else if (GetParam() == Mishap::StrayClick)
            ClickAround(station);
        else if (GetParam() == Mishap::ServerGone)
            ActWithoutServer(station);
        if (GetParam() == Mishap::Quit || App::WantsToQuit())
            StartGame();
    }

    /// The lessons are skipped by their own button and through the settings in turn.
    void Skip(const std::string& station)
    {
        if (station.starts_with("lesson"))
        {
            // The count includes this station. If Loader, License and Login came before,
            // lesson-greeting is the fourth, so its own button is used; a fifth would go through
            // the settings.
            tried.size() % 2 ? SkipInSettings() : SkipLessons();
            EXPECT_FALSE(Lesson()) << station;
        }
        else if (station.starts_with("coach"))
        {
            // A coach who can wait offers to be put off, another one to be skipped, and the
            // button's text differs.
            const bool canWait = NIMBOManager::FindWindow<ICoach>(KELWindow::Tutorial)->CanWait();
            ClickText(KELWindow::Tutorial, KELGUI::Localize(canWait ? "UI_NotNow" : "UI_SkipLesson"));
            EXPECT_TRUE(RunUntilClosed(KELWindow::Tutorial, 2)) << station;
        }
        else if (station == "Login")
            Click(View(KELWindow::Login, "Form/Other"));
        else if (station == "battle")
            QuitBattle();
        else
            Press(Key::Esc);
        Run(1);
    }

    void SkipInSettings()
    {
        Press(Key::Esc);
        Await(
            "the settings", [] { return IsOpen(KELWindow::Settings); }, 2);
        Run(0.6);
        Picture("lesson-settings");
        ClickText(KELWindow::Settings, "Leave the battle");
        EXPECT_TRUE(RunUntilClosed(KELWindow::Settings, 2));
    }

    void ActWithoutServer(const std::string& station)
    {
        const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the failures are logged as errors
        StopServer();
        Act(station);
        // Acting in a lesson or battle leaves the trigger and steering held, and they would stay
        // so during the five seconds.
        LetGo();
        Run(5);
        StartServer();
        Log::RemoveHandler(filter);
    }

    std::vector<std::string> tried;

private:
    std::set<std::string> m_steps;
};

TEST_P(NewcomerMishapTest, NoStepIsADeadEnd)
{
    // The table is edited before TryAtEveryStep starts the server.
    if (GetParam() == Mishap::NoMoney)
        EditTable("rules", [](Json& rules) {
            for (const char* currency : {"Gold", "Silver"})
                rules.At("newPlayer").At("record").Set(currency, 0);
        });
    // IsSupersetOf counts duplicates: coach-3 stands here twice, so it must have been tried with
    // two different lines.
    TryAtEveryStep({"Loader", "License", "Login", "lesson-greeting", "lesson-steering", "lesson-enemy", "lesson-ram",
        "lesson-fire", "lesson-burning", "lesson-repair", "lesson-base", "lesson-capture", "lesson-farewell",
        "EndBattle", "coach-1", "coach-3", "coach-4", "coach-3", "coach-8", "coach-9", "UnitSelection", "battle",
        "BattleResult", "RankUp", "DailyBonus"});
}

TEST_P(NewcomerMishapTest, NoStepOfTheFinalStageIsADeadEnd)
{
    // Three slots leave no room for the car, so a slot must be bought; 50 Gold pays for it and 0
    // doesn't.
    SaveUpForTwinfork(3, GetParam() == Mishap::NoMoney ? 0 : 50);
    TryAtEveryStep({"coach-10", "coach-6", "coach-7", "coach-7"});
}

INSTANTIATE_TEST_SUITE_P(, NewcomerMishapTest,
    testing::Values(Mishap::Skip, Mishap::Quit, Mishap::StrayClick, Mishap::NoMoney, Mishap::ServerGone),
    [](const auto& test) { return NameOf(test.param); });
