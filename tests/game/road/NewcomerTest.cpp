#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Key.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/battle/bases/TeamBase.h"
#include "game/battle/flow/EndBattle.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/BattleResult.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/DailyBonus.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/RateGame.h"
#include "game/interfaces/progression/ratings/RankUp.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/multiplayer/rooms/MatchMaker.h"
#include "game/progression/lessons/BattleTutorial.h"
#include "game/progression/lessons/CheckPoint.h"
#include "game/progression/lessons/TutorialHolder.h"
#include "game/progression/tutorial/TutorStep.h"
#include "game/progression/tutorial/TutorStepType.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/WithGamepad.h"

#include <gmock/gmock-more-matchers.h>

using namespace engine;
using namespace KV;

/// A new player's way from an empty data folder, by keys and clicks alone. He does whatever the screen asks of him.
class NewcomerTest : public WithGamepad<BattleTest>
{
protected:
    NewcomerTest()
    {
        serverOptions.ReadyPlayers = false;
        SetOption("GameData", "battleDuration", 45);
        SetOption("AdsVideoSettings", "maxAdsWatches", 6);   // as shipped: their window is on the way
        SetBots(3);
    }

    static bool IsOpen(KELWindow window) { return KELGUI::WindowExists(window); }
    static const TutorStep* Lesson()
    {
        Ref<BattleTutorial> tutorial = FindFirst<BattleTutorial>(Inactive::Skip);
        return tutorial ? tutorial->CurrentStep() : nullptr;
    }
    /// The control that the hangar's coach has lifted onto his sheet.
    Ref<VNController> PointedAt()
    {
        for (const Ref<VNController>& control : NIMBOTools::GetTutorialController(NIMBOManager::Notes().tutorialID))
            if (control->Here().Parent() == Ref(View(KELWindow::Tutorial).Here()))
                return control;
        return {};
    }

    /// What the screen asks for; "hangar" when he is free, empty while nothing can be done.
    std::string Station()
    {
        using enum KELWindow;
        for (KELWindow window : {MessageBox, License, Login, RankUp, DailyBonus, BattleResult, EndBattle, UnitSelection,
                 RateGame, AdvertisingModule, Notification})
            if (IsOpen(window))
                return NameOf(window);
        if (IsOpen(Loader))
            return View(Loader, "Prompt").GetWidget("Text")->Content().empty() ? "" : "Loader";
        if (const TutorStep* lesson = Lesson())
            return "lesson-" + lesson->StepName;
        if (IsOpen(Tutorial))
            return PointedAt() ? Format("coach-{0}", NIMBOManager::Notes().tutorialID) : "";
        if (Service<ISceneManager>().InBattle())
            return Battle().BattleIsOn() && Battle().CurrentUnit() ? "battle" : "";
        if (IsOpen(TavroTree) || IsOpen(Shop) || IsOpen(Ranks))
            return "page";
        return IsOpen(Hangar) && IsOpen(PanelBot) && !IsOpen(MatchMaker) ? "hangar" : "";
    }

    /// Tells apart two steps in which the coach points at the same control.
    std::string CoachLine(const std::string& station)
    {
        return station.starts_with("coach") ? View(KELWindow::Tutorial).GetWidget("Text")->Content() : "";
    }

    /// Follows the screen until this station has come. Each new one is noted and pictured. Throws at a dead end.
    void GoTo(const std::string& goal, double seconds = 400)
    {
        const double end = Time().RealTime() + seconds;
        while (Time().RealTime() < end)
        {
            const std::string station = Station();
            if (!station.empty() && (way.empty() || way.back() != station || m_coachLine != CoachLine(station)))
            {
                LetGo();
                Run(station.starts_with("lesson") ? 1.6 : 0.8);
                if (Station() != station)
                    continue;
                way.push_back(station);
                m_coachLine = CoachLine(station);
                Picture(Format("way-{0:00}-{1}", int(way.size()), station));
                if (atEachStation)
                {
                    atEachStation(station);
                    continue;
                }
            }
            if (station == goal)
                return LetGo();
            Act(station);
        }
        Picture("dead-end");
        throw std::runtime_error("no way to " + goal + " after " + testing::PrintToString(way));
    }

    void Act(const std::string& station)
    {
        if (station.starts_with("lesson"))
            return skipsLessons ? SkipLessons() : Learn(*Lesson());
        if (station == "battle")
            return Fight();
        if (hasGamepad)
            ActWithGamepad(station);
        else if (station == "Loader")
            Press(Key::J);
        else if (station == "License")
            for (const char* path : {"Ticket/Tick", "Ticket/Accept"})
            {
                Click(View(KELWindow::License, path));
                Run(0.4);
            }
        else if (station == "Login")
        {
            Click(*View(KELWindow::Login).Here().Find("Form/Name/Input"));
            View(KELWindow::Login).Here().Find("Form/Name/Input/Field")->Get<TextField>()->SelectAll();
            Type(device.substr(0, 10));
            Run(0.3);
            Click(View(KELWindow::Login, "Form/Confirm"));
        }
        else if (station.starts_with("coach"))
            Click(PointedAt()->View());
        else if (station == "EndBattle")
        {
            if (const std::string leave = KELGUI::Localize("UI_Battle_ToHangar");
                ShowsText(KELWindow::EndBattle, leave))
                ClickText(KELWindow::EndBattle, leave);
        }
        else if (station == "UnitSelection")
            Press(Key::Space);
        else if (!station.empty() && station != "hangar")
            Press(Key::Esc);
        Run(station.empty() ? 0.1 : 1);
    }

    void ActWithGamepad(const std::string& station)
    {
        auto use = [this](KELWindow window, const char* path) {
            PressPad(PadButton::Up);   // shows the focus frame
            MoveFocusTo(View(window, path).Here());
            PressPad(PadButton::A, 0.5);
        };
        if (station == "License")
        {
            use(KELWindow::License, "Ticket/Tick");
            use(KELWindow::License, "Ticket/Accept");
        }
        else if (station == "Login")
            use(KELWindow::Login, "Form/Other");
        else if (station == "AdvertisingModule" || station == "BattleResult" || station == "page")
            PressPad(PadButton::Start);
        else if (!station.empty() && station != "hangar")
            PressPad(PadButton::A);
    }

    void SkipLessons()
    {
        Keyboard::Set(Key::LeftAlt, true);   // frees the mouse while he drives
        Run(0.1);
        if (IsOpen(KELWindow::BattleTutorialTask))
            ClickText(KELWindow::BattleTutorialTask, KELGUI::Localize("UI_Battle_SkipLesson"));
        Keyboard::Set(Key::LeftAlt, false);
        Run(1);
    }

    void ClickAround(const std::string& station)
    {
        for (Vec2 place : {Vec2{1700, 700}, Vec2{100, 900}, Vec2{960, 1050}})
        {
            Pointer::MoveTo(place);
            Pointer::Set(0, true);
            Frame();
            Pointer::Set(0, false);
            Run(0.3);
        }
        if (station.starts_with("coach"))
            for (Key key : {Key::Esc, Key::Space, Key::Tab, Key::Enter})
                Press(key);
    }

    void Fight()
    {
        Fire(true);
        if (const std::vector<Unit> enemies = Enemies(); !enemies.empty())
            SteerTo(enemies[0]->Position());
        Frame();
    }

    void Learn(const TutorStep& lesson)
    {
        const std::vector<Unit> enemies = Enemies();
        if (hasGamepad && lesson.Dark)
        {
            const std::string line = lesson.StepName;
            PressPad(PadButton::A);
            EXPECT_TRUE(!Lesson() || Lesson()->StepName != line) << "A doesn't end the line " << line;
            return;
        }
        Fire(lesson.StepType == TutorStepType::Attack);
        if (!lesson.Dark && IsStuck())
            TurnAway();
        if (Ref<CheckPoint> ring = FindFirst<CheckPoint>(Inactive::Skip))
            SteerTo(ring->Position());
        else if (lesson.StepType == TutorStepType::CapturingWithAlly)
            PushArm();
        else if (!enemies.empty())
            SteerTo(enemies[0]->Position());
        Frame();
    }

    /// Returns whether the car has hardly moved for some seconds.
    bool IsStuck()
    {
        constexpr float metres = 2;
        constexpr double seconds = 4;
        if (Distance(Me().Position(), m_restPlace) > metres)
        {
            m_restPlace = Me().Position();
            m_restStart = Time().Time();
        }
        return Time().Time() - m_restStart > seconds;
    }

    /// Steers to the left for a moment, as a player does in front of an obstacle.
    void TurnAway()
    {
        const double end = Time().Time() + 1;
        while (Time().Time() < end && Lesson())
        {
            SteerTo(Me().Position() - Me().Transform()->Right());
            Frame();
        }
        m_restStart = Time().Time();
    }

    void Fire(bool isFiring)
    {
        if (hasGamepad)
            Gamepads::Set(PadAxis::RightTrigger, isFiring);
        else if (!hasTouchScreen)
            Pointer::Set(0, isFiring);
        else if (isFiring)
            Touches::Set(firingFinger, PixelOf(*View(KELWindow::BattleShooting).Here().Find("Fire")));
        else
            Touches::Lift(firingFinger);
    }

    /// The stick of a touch screen names the heading.
    void DragStick(Vec3 heading)
    {
        constexpr float reach = 120;   // pixels
        if (!m_stickMiddle)
        {
            m_stickMiddle = PixelOf(*View(KELWindow::BattleJoystick).Here().Find("Left/Stick"));
            Touches::Set(steeringFinger, *m_stickMiddle);
            Run(0.1);
        }
        Touches::Set(steeringFinger, *m_stickMiddle + Vec2{heading.x, heading.z} * reach);
    }

    void SteerTo(Vec3 goal)
    {
        const Vec3 ahead = Me().Transform()->Forward(), way = goal - Me().Position();
        if (hasTouchScreen)
            return DragStick(Normalised(way));
        const float angle = std::atan2(ahead.z * way.x - ahead.x * way.z, ahead.x * way.x + ahead.z * way.z);
        if (hasGamepad)
            return Gamepads::Set(PadAxis::LeftX, std::clamp(angle * 6, -1.f, 1.f));
        Keyboard::Set(Key::D, angle > 0.08f);
        Keyboard::Set(Key::A, angle < -0.08f);
    }

    /// Takes a run-up, and drives against the arm from its right side.
    void PushArm()
    {
        const SceneObject& spot = *FindFirst<TeamBase>(Inactive::Skip)->Here().Find("Arm/PushPoint");
        const Vec3 side = spot.Position() - spot.Forward() * 2.5f + spot.Right();   // the spot lies beyond the arm
        const float ahead = Dot(Me().Position() - side, spot.Forward());
        m_isRunningUp = ahead > (m_isRunningUp ? -18 : 1);
        SteerTo(side + spot.Forward() * (m_isRunningUp ? -30 : std::min(ahead + 7, 2.f)));
    }

    void LetGo()
    {
        Keyboard::Set(Key::A, false);
        Keyboard::Set(Key::D, false);
        Pointer::Set(0, false);
        Gamepads::Set(PadAxis::LeftX, 0);
        Gamepads::Set(PadAxis::RightTrigger, 0);
        Touches::Lift(firingFinger);
        Touches::Lift(steeringFinger);
        m_stickMiddle.reset();
        Frame();
    }

    void Begin()
    {
        StartServer();
        StartGame();
        Random::Global().Seed(seed);
        MiscTools::random->Seed(seed);
    }

    /// The hangar answers: the tasks open, and Esc closes them.
    void ExpectFreeHangar()
    {
        do
        {
            GoTo("hangar");
            Run(2);
        } while (Station() != "hangar");
        ClickText(KELWindow::Hangar, KELGUI::Localize("UI_Tasks"));
        EXPECT_TRUE(RunUntilOpen(KELWindow::Tasks, 2)) << testing::PrintToString(way);
        Run(0.5);
        Press(Key::Esc);
        EXPECT_TRUE(RunUntilClosed(KELWindow::Tasks, 2));
    }

    /// One who has learnt all and saved up for the Twinfork.
    void SaveUpForTwinfork(int slots, int gold)
    {
        serverOptions.ReadyPlayers = true;
        EditTable("rules", [&](Json& rules) {
            Json& ready = rules.At("readyPlayer");
            ready.At("vehicles").Items().pop_back();   // the Twinfork is not researched yet
            ready.At("record").Set("TavroSlots", slots);
            ready.At("record").Set("Gold", gold);
            ready.At("record").Set("Silver", 10'000);
            ready.At("record").Set("ExperiencePoints", 2'000);
        });
    }
    void BeginBeforeFinalStage(int slots, int gold)
    {
        SaveUpForTwinfork(slots, gold);
        Begin();
    }
    static bool OwnsTwinfork() { return Service<IMainData>().GetUnitHangar(6)->Status() == Status::Bought; }

    std::vector<std::string> way;
    bool skipsLessons = false;
    bool hasTouchScreen = false;
    bool hasGamepad = false;
    std::function<void(const std::string&)> atEachStation;

private:
    static constexpr int firingFinger = 1, steeringFinger = 2;

    std::string m_coachLine;   // at the last station of the way
    bool m_isRunningUp = false;
    Vec3 m_restPlace;
    double m_restStart = 0;
    std::optional<Vec2> m_stickMiddle;   // while a finger is on the stick
};

TEST_F(NewcomerTest, TheWholeWayLeadsToAFreeHangar)
{
    Begin();
    GoTo("lesson-greeting");
    const double start = Time().RealTime();
    GoTo("lesson-farewell");
    RecordProperty("lessonSeconds", int(Time().RealTime() - start));
    GoTo("coach-1");
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["Victories"], 1u) << "the lessons end with one";
    GoTo("BattleResult");
    Run(2);
    Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Picture("result-tasks");
    for (const Ref<ITask>& task : Service<IProfile>().DailyTasks())
        EXPECT_TRUE(ShowsText(KELWindow::BattleResult, KELGUI::Localize(task->Name())));
    ExpectFreeHangar();
    EXPECT_THAT(way,
        testing::IsSupersetOf({"License", "Login", "lesson-steering", "lesson-ram", "lesson-fire", "lesson-repair",
            "coach-1", "coach-4", "coach-9", "battle", "RankUp", "DailyBonus", "Notification"}));
    EXPECT_EQ(std::ranges::count(way, "RankUp"), 1);
}

TEST_F(NewcomerTest, WhoQuitsComesBackWhereHeBelongs)
{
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
        way.clear();
        StartGame();
        GoTo(returnsTo);
        EXPECT_EQ(way, (std::vector<std::string>{"Loader", returnsTo})) << "after a quit at " << quitAt;
        skipsLessons = quitAt.starts_with("lesson");
    }
    ExpectFreeHangar();
}

TEST_F(NewcomerTest, EveryStepOfTheCoachCanBeSkipped)
{
    skipsLessons = true;
    StartServer();
    for (const std::string step : {"coach-1", "coach-3", "coach-4", "coach-8", "coach-9"})
    {
        device = step;
        StartGame();
        GoTo(step);
        ClickText(KELWindow::Tutorial, KELGUI::Localize("UI_SkipLesson"));
        ASSERT_TRUE(RunUntilClosed(KELWindow::Tutorial, 2)) << step;
        ExpectFreeHangar();
    }
}

TEST_F(NewcomerTest, WhoSkipsEverythingFindsBankAndMapFilled)
{
    skipsLessons = true;
    Begin();
    GoTo("coach-1");
    ClickText(KELWindow::Tutorial, KELGUI::Localize("UI_SkipLesson"));
    ExpectFreeHangar();
    Run(1);
    Click(View(KELWindow::PanelTop, "Balances/Gold"));
    Run(1);
    EXPECT_FALSE(View(KELWindow::Donation).Here().Find("Row/Cards")->Children().empty());
    Press(Key::Esc);
    Run(1);
    Click(View(KELWindow::Hangar, "MapPlace/Map"));
    Run(1);
    EXPECT_TRUE(ShowsText(KELWindow::GlobalMap, KELGUI::Localize("UI_ItemProduction_Exchange")))
        << Join(VisibleTexts(KELWindow::GlobalMap), " | ");
}

TEST_F(NewcomerTest, TheCoachFollowsTheWindowsShape)
{
    skipsLessons = true;
    screenSize = {2400, 1080};
    Begin();
    GoTo("coach-1");
    Screen::SetSize({1920, 1080});
    Run(1);
    EXPECT_GT(PointedAt()->Here().Position().x, 0) << "it has left the screen";
}

TEST_F(NewcomerTest, AGamepadGoesTheWholeWayInRussian)
{
    locale = "ru_RU.UTF-8";
    hasGamepad = true;
    Begin();
    GoTo("Notification");
    GoTo("hangar");
    EXPECT_THAT(way,
        testing::IsSupersetOf({"License", "Login", "lesson-fire", "lesson-farewell", "coach-1", "coach-9", "battle",
            "BattleResult", "RankUp", "DailyBonus"}));
}

TEST_F(NewcomerTest, TheLessonsAreATeamBattleOnADeathmatchServerToo)
{
    SetDeathmatch();
    Begin();
    GoTo("lesson-steering", 60);
    EXPECT_TRUE(GameData::IsTeamMode());
    skipsLessons = true;
    GoTo("battle");
    EXPECT_FALSE(GameData::IsTeamMode());
}

TEST_F(NewcomerTest, AGamepadSkipsTheCoach)
{
    skipsLessons = true;
    Begin();
    GoTo("coach-1");
    hasGamepad = true;
    GoTo("coach-3");
    PressPad(PadButton::Start, 1);
    EXPECT_FALSE(IsOpen(KELWindow::Tutorial));
    EXPECT_TRUE(IsOpen(KELWindow::Shop)) << "the same press must not also lead back";
}

TEST_F(NewcomerTest, StrayClicksAndKeysLeadNowhereElse)
{
    atEachStation = [&](const std::string& station) {
        if (station == "Loader" || station == "hangar")
            return;
        ClickAround(station);
    };
    Begin();
    GoTo("coach-9");
    atEachStation = {};
    ExpectFreeHangar();
}

TEST_F(NewcomerTest, TheCoachsLineTakesAClickAfterTheAltKeyAndTheSettings)
{
    Begin();
    GoTo("lesson-greeting");
    Press(Key::LeftAlt);
    EXPECT_TRUE(Cursor::IsVisible());
    for (bool opens : {true, false})
    {
        Press(Key::Esc);
        Run(1);
        EXPECT_EQ(IsOpen(KELWindow::Settings), opens);
    }
    Click(View(KELWindow::BattleTutorialTask, "Content/Notice"));
    Run(0.5);
    EXPECT_NE(Lesson()->StepName, "greeting");
    Run(2);
    EXPECT_FALSE(Cursor::IsVisible()) << "he steers";
}

class NewcomerWithoutServerTest : public NewcomerTest, public testing::WithParamInterface<const char*>
{
};

INSTANTIATE_TEST_SUITE_P(Stations, NewcomerWithoutServerTest,
    testing::Values("License", "Login", "lesson-greeting", "EndBattle", "coach-1", "coach-3", "coach-4", "coach-9"));

TEST_P(NewcomerWithoutServerTest, TheGameGoesOn)
{
    const std::string station = GetParam();
    skipsLessons = true;
    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the failures are logged as errors
    StartServer();
    StartGame();
    GoTo(station);
    StopServer();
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

TEST_F(NewcomerTest, TheFinalStageBuysTheCarIntoAFreeSlot)
{
    locale = "ru_RU.UTF-8";
    BeginBeforeFinalStage(4, 0);
    GoTo("coach-7");
    ExpectFreeHangar();
    EXPECT_TRUE(OwnsTwinfork());
}

TEST_F(NewcomerTest, TheCoachFindsTheNewCarsCardOnASlowComputerToo)
{
    constexpr double slowFrame = 0.25;   // s
    BeginBeforeFinalStage(4, 0);
    GoTo("coach-10");
    Click(PointedAt()->View());
    for (int frame = 0; frame < 30; ++frame)
        Frame(slowFrame);
    EXPECT_EQ(Station(), "coach-6");
}

TEST_F(NewcomerTest, TheFinalStageBuysASlotFirstWhenAllAreFull)
{
    BeginBeforeFinalStage(3, 50);
    GoTo("coach-7");
    ExpectFreeHangar();
    EXPECT_TRUE(OwnsTwinfork());
}

TEST_F(NewcomerTest, AGamepadFollowsTheFinalStage)
{
    hasGamepad = true;
    BeginBeforeFinalStage(4, 0);
    GoTo("coach-7", 30);
    GoTo("hangar", 30);
    EXPECT_TRUE(OwnsTwinfork());
}

TEST_F(NewcomerTest, TheFinalStageEndsAlsoWithoutGoldForASlot)
{
    BeginBeforeFinalStage(3, 0);
    Expect("SHOP_NOT_ENOUGH_MONEY");
    GoTo("coach-7");
    ExpectFreeHangar();
    EXPECT_FALSE(OwnsTwinfork());
}

TEST_F(NewcomerTest, TheLessonsCanBeDoneOnATouchScreen)
{
    gameOptions = {"--touch"};
    hasTouchScreen = true;
    Begin();
    GoTo("lesson-farewell", 200);
    GoTo("coach-9");
}

TEST_F(NewcomerTest, TheLessonsBonusesActWithoutARoomService)
{
    Begin();
    GoTo("lesson-repair");
    ASSERT_TRUE(Service<RoomClient>().IsOffline());
    Truce();
    for (auto [group, sign] : {std::pair("Barrels/0", -1), {"Repair/0", 1}})
    {
        const int before = HitPoints(Me());
        Place(Me(), OnPlane(FindObject("Bonuses")->Find(group)->Position(), Vec3::Up) - Vec3::Right * 7, 90);
        EXPECT_TRUE(RunUntil([&] { return (HitPoints(Me()) - before) * sign > 0; }, 4)) << group;
    }
}

TEST_F(NewcomerTest, FlaresGreetTheLastRingAndMarkTheBase)
{
    auto burns = [](const char* path) {
        return FindFirst<TutorialHolder>(Inactive::Skip)->Wrapper()->Find(path)->IsActive();
    };
    Begin();
    GoTo("lesson-steering");
    EXPECT_FALSE(burns("Finish/Flares"));
    GoTo("lesson-enemy");
    EXPECT_TRUE(burns("Finish/Flares"));
    GoTo("lesson-base");
    EXPECT_FALSE(burns("Finish/Flares"));
    EXPECT_FALSE(burns("Beacon/Flare"));
    GoTo("lesson-farewell");
    EXPECT_TRUE(burns("Beacon/Flare"));
}

TEST_F(NewcomerTest, ABaseCapturedTooEarlyDoesNotStopTheLessons)
{
    Begin();
    GoTo("lesson-ram");
    Await(
        "the capture",
        [this] {
            PushArm();
            return Allies().empty();   // it wrecks all bots
        },
        90);
    GoTo("coach-1");
    EXPECT_THAT(way, testing::Contains("lesson-farewell"));
}

TEST_F(NewcomerTest, TheAllyKeepsDrivingClearOfTheWall)
{
    constexpr float wallDistance = 58, margin = 8;
    Begin();
    GoTo("lesson-repair");
    ASSERT_EQ(Allies().size(), 1u);
    const Unit ally = Allies()[0];
    float farthest = 0, driven = 0;
    for (int second = 0; second < 30; ++second)
    {
        const Vec3 before = ally->Position();
        Run(1);
        driven += Distance(before, ally->Position());
        farthest = std::max(farthest, Length(ally->Position()));
    }
    EXPECT_LT(farthest, wallDistance - margin);
    EXPECT_GT(driven, 100);
}

ENGINE_ENUM(Mishap, Skip, Quit, StrayClick, NoMoney, ServerGone)

/// Meets one kind of mishap once at every step. A mishap may take a player past later steps, so new players follow
/// until no step is left.
class NewcomerMishapTest : public NewcomerTest, public testing::WithParamInterface<Mishap>
{
protected:
    void TryAtEveryStep(const std::vector<std::string>& steps)
    {
        const int filter = Log::AddHandler([](const Log::Line& line, const auto& next) {
            if (GetParam() != Mishap::NoMoney || line.text.find("SHOP_NOT_ENOUGH_MONEY") == std::string::npos)
                next(line);
        });
        atEachStation = [this](const std::string& station) { TryOnceAt(station); };
        size_t triedBefore = 0;
        do
        {
            triedBefore = tried.size();
            device = "player-" + std::to_string(triedBefore);
            skipsLessons = std::ranges::count(tried, "lesson-farewell");
            way.clear();
            Begin();
            ExpectFreeHangar();
            StartGame();
            ExpectFreeHangar();
        } while (tried.size() > triedBefore && !testing::Value(tried, testing::IsSupersetOf(steps)));
        Log::RemoveHandler(filter);
        EXPECT_THAT(tried, testing::IsSupersetOf(steps));
    }

    void TryOnceAt(const std::string& station)
    {
        if (station == "hangar" || !m_steps.insert(station + CoachLine(station)).second)
            return;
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
            tried.size() % 2 ? SkipInSettings() : SkipLessons();
            EXPECT_FALSE(Lesson()) << station;
        }
        else if (station.starts_with("coach") && !serverOptions.ReadyPlayers)   // the final stage has no such button
        {
            ClickText(KELWindow::Tutorial, KELGUI::Localize("UI_SkipLesson"));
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
    if (GetParam() == Mishap::NoMoney)
        EditTable("rules", [](Json& rules) {
            for (const char* currency : {"Gold", "Silver"})
                rules.At("newPlayer").At("record").Set(currency, 0);
        });
    TryAtEveryStep({"Loader", "License", "Login", "lesson-greeting", "lesson-steering", "lesson-enemy", "lesson-ram",
        "lesson-fire", "lesson-burning", "lesson-repair", "lesson-base", "lesson-capture", "lesson-farewell",
        "EndBattle", "coach-1", "coach-3", "coach-4", "coach-3", "coach-8", "coach-9", "UnitSelection", "battle",
        "BattleResult", "RankUp", "DailyBonus"});
}

TEST_P(NewcomerMishapTest, NoStepOfTheFinalStageIsADeadEnd)
{
    SaveUpForTwinfork(3, GetParam() == Mishap::NoMoney ? 0 : 50);
    TryAtEveryStep({"coach-10", "coach-6", "coach-7", "coach-7"});
}

INSTANTIATE_TEST_SUITE_P(, NewcomerMishapTest,
    testing::Values(Mishap::Skip, Mishap::Quit, Mishap::StrayClick, Mishap::NoMoney, Mishap::ServerGone),
    [](const auto& test) { return NameOf(test.param); });
