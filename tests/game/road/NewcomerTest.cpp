/*
 * These tests follow the newcomer through lessons, coach and first battle and check details at
 * chosen stations. Most set options and edit tables first, call Begin, walk with GoTo to a
 * station, and then look at windows, texts or the profile. GoTo stops at its goal without acting
 * on it, which leaves that screen for the test to handle. The list of stations passed serves as
 * evidence of what was shown and what wasn't. Tests of the final stage start from a player with
 * savings instead of a new one.
 */
#include "engine/input/Key.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/rooms/RoomClient.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Text.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/Input.h"
#include "game/progression/lessons/TutorialHolder.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/NewcomerRoadTest.h"

#include <gmock/gmock-more-matchers.h>

using namespace engine;
using namespace KV;

/// The first hour as it is meant, and what a player may do differently.
class NewcomerTest : public NewcomerRoadTest
{
protected:
    void BeginBeforeFinalStage(int slots, int gold)
    {
        // The savings are written to the rules before Begin starts the server.
        SaveUpForTwinfork(slots, gold);
        Begin();
    }
    static bool OwnsTwinfork() { return Service<IMainData>().GetUnitHangar(6)->Status() == Status::Bought; }
};

TEST_F(NewcomerTest, TheWholeWayLeadsToAFreeHangar)
{
    Begin();
    GoTo("lesson-greeting");
    const double start = Time().RealTime();
    GoTo("lesson-farewell");
    // Recorded in the test's report for comparison; no limit is checked here.
    RecordProperty("lessonSeconds", int(Time().RealTime() - start));
    GoTo("coach-1");
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["Victories"], 1u) << "the lessons end with one";
    // This is the id of a consumable and hides the inherited constant of the same name, which is
    // the tutorial id of a control.
    constexpr int patchKit = 11;
    const auto carriesKit = [] {
        return bool(Service<IMainData>().SelectedHangarUnit()->InstalledConsumables().GetByID(patchKit));
    };
    EXPECT_FALSE(carriesKit()) << "the coach's button would sell it";
    GoTo("coach-9");
    EXPECT_TRUE(carriesKit());
    GoTo("BattleResult");
    Run(2);
    // GoTo stopped at the result without closing it, so the pages can be turned here.
    for (int tab = 0; tab < 2; ++tab)   // past the details of the reward
        Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Picture("result-tasks");
    for (const Ref<ITask>& task : Service<IProfile>().DailyTasks())
        EXPECT_TRUE(ShowsText(KELWindow::BattleResult, KELGUI::Localize(task->Name())));
    ExpectFreeHangar();
    // The order doesn't matter to this matcher, and further stations are allowed. That is why the
    // absence of a notification and the single RankUp are checked separately.
    EXPECT_THAT(way,
        testing::IsSupersetOf({"License", "Login", "lesson-steering", "lesson-ram", "lesson-fire", "lesson-repair",
            "coach-1", "coach-4", "coach-9", "battle", "RankUp", "DailyBonus"}));
    EXPECT_THAT(way, testing::Not(testing::Contains("Notification"))) << "the welcome leaves the first return alone";
    EXPECT_EQ(std::ranges::count(way, "RankUp"), 1);
}

TEST_F(NewcomerTest, WhoSkipsEverythingFindsBankAndMapFilled)
{
    skipsLessons = true;
    Begin();
    GoTo("coach-1");
    // Skipped lessons still count as one battle.
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["BattlesCount"], 1u) << "the lessons";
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

TEST_F(NewcomerTest, TheCoachWaitsForWhoLooksElsewhereFirst)
{
    skipsLessons = true;
    Begin();
    GoTo("EndBattle");
    Run(3);   // until the way out is offered
    ClickText(KELWindow::EndBattle, KELGUI::Localize("UI_Battle_ToHangar"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::Hangar));
    // The click has to come in the short time between the hangar's opening and the coach's
    // arrival, hence the small pause and the click made by hand.
    Run(0.1);
    PointAt(View(KELWindow::Hangar, "SocialPlace/Social").Here());
    Pointer::Set(0, true);
    Frame();
    Pointer::Set(0, false);
    ASSERT_TRUE(RunUntilOpen(KELWindow::Social, 1));
    Run(2);
    EXPECT_FALSE(IsOpen(KELWindow::Tutorial)) << "he would point at nothing";
    Press(Key::Esc);
    // GoTo presses nothing in the free hangar, so the coach must come back by himself, and within
    // 10 seconds instead of the usual 400.
    GoTo("coach-1", 10);
}

TEST_F(NewcomerTest, TheCoachFollowsTheWindowsShape)
{
    skipsLessons = true;
    screenSize = {2400, 1080};
    Begin();
    GoTo("coach-1");
    // The screen becomes 480 pixels narrower while the control is lifted onto the coach's sheet,
    // so its place has to be worked out again.
    Screen::SetSize({1920, 1080});
    Run(1);
    EXPECT_GT(PointedAt()->Here().Position().x, 0) << "it has left the screen";
}

TEST_F(NewcomerTest, AGamepadGoesTheWholeWayInRussian)
{
    locale = "ru_RU.UTF-8";
    // This only tells the helpers which device to use. It is set before Begin so that even the
    // loader is answered by a button.
    hasGamepad = true;
    Begin();
    GoTo("hangar");
    EXPECT_THAT(way,
        testing::IsSupersetOf({"License", "Login", "lesson-fire", "lesson-farewell", "coach-1", "coach-9", "battle",
            "BattleResult", "RankUp", "DailyBonus"}));
}

TEST_F(NewcomerTest, TheLessonsSpeakOfTheKeysOrButtonsInUse)
{
    // Asked anew on each call, because the sign changes with the device in use. The spaces around
    // it keep a one-letter sign from being found inside a word.
    const auto sign = [] { return " " + Korvane::Input::SignOf("Slot_3", NIMBOManager::IsGamepad()) + " "; };
    Begin();
    GoTo("lesson-steering");
    EXPECT_TRUE(ShowsText(KELWindow::BattleTutorialTask, "Steer with <key=A> and <key=D>"));
    EXPECT_THAT(KELGUI::Localize("UI_Lesson_RepairKeys"), testing::HasSubstr(sign()));
    // A single press is enough to switch the game to the gamepad, and the text on screen must
    // change without a new lesson.
    PressPad(PadButton::Up);
    EXPECT_TRUE(ShowsText(KELWindow::BattleTutorialTask, "Steer with the left stick"));
    EXPECT_THAT(KELGUI::Localize("UI_Lesson_RepairKeys"), testing::HasSubstr(sign()));
}

TEST_F(NewcomerTest, TheLessonsAreATeamBattleOnADeathmatchServerToo)
{
    SetDeathmatch();
    Begin();
    GoTo("lesson-steering", 60);
    EXPECT_TRUE(GameData::IsTeamMode());
    // Act reads this at each call, so the lessons can be broken off in the middle. The server's
    // own mode must then hold in the real battle.
    skipsLessons = true;
    GoTo("battle");
    EXPECT_FALSE(GameData::IsTeamMode());
}

TEST_F(NewcomerTest, AGamepadSkipsTheCoach)
{
    skipsLessons = true;
    Begin();
    GoTo("coach-1");
    // From here on the helpers use the gamepad, though he came this far with keys and mouse.
    hasGamepad = true;
    GoTo("coach-3");
    PressPad(PadButton::B, 1);
    EXPECT_TRUE(IsOpen(KELWindow::Tutorial)) << "who wants back doesn't want to skip";
    PressPad(PadButton::Start, 1);
    EXPECT_FALSE(IsOpen(KELWindow::Tutorial));
    EXPECT_TRUE(IsOpen(KELWindow::Shop)) << "the same press must not also lead back";
}

TEST_F(NewcomerTest, TheCoachsLineTakesAClickAfterTheAltKeyAndTheSettings)
{
    Begin();
    GoTo("lesson-greeting");
    Press(Key::LeftAlt);
    EXPECT_TRUE(Cursor::IsVisible());
    // The first Esc opens the settings and the second closes them; the line must still take a
    // click afterwards.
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

// The button changes its state on each pass, and a pass takes one frame, so A goes down every
// second frame. The set keeps each line once, however many frames it is shown.
TEST_F(NewcomerTest, WhoHammersOnASeesEachLineGoAndMissesNothingElse)
{
    constexpr double longest = 200;   // seconds
    Begin();
    GoTo("lesson-greeting");
    hasGamepad = true;
    const SceneObject& card = *View(KELWindow::BattleTutorialTask).Here().Find("Content/Coach");
    std::set<std::string> lines;
    // The limit ends the loop if a lesson hangs; the check for a null lesson after it then fails.
    const double end = Time().Time() + longest;
    for (bool isDown = true; Lesson() && Time().Time() < end; isDown = !isDown)
    {
        // Copied, because the frame run below can end the lesson. For the same reason it is asked
        // for again before the card is read.
        const std::string lesson = Lesson()->StepName;
        Gamepads::Set(PadButton::A, isDown);
        // A dark line gets nothing but the hammering, as Learn would add a press of its own. In
        // other lessons Learn drives and leaves A alone.
        if (Lesson()->Dark)
            Frame();
        else
            Act("lesson-" + lesson);
        // A card that is fully transparent can't be read, so its text doesn't count.
        if (Lesson() && card.Get<OpacityGroup>()->Alpha() > 0)
            lines.insert(card.Find("Bubble/Label")->Get<Text>()->Content());
        for (KELWindow bar : {KELWindow::BattleConsumables, KELWindow::BattleAmmunition})
            ASSERT_TRUE(lesson != "repair" || IsOpen(bar)) << NameOf(bar);
    }
    EXPECT_EQ(Lesson(), nullptr);
    EXPECT_EQ(lines.size(), 5u) << testing::PrintToString(lines);
    EXPECT_FALSE(lines.contains("")) << "an empty card";
}

TEST_F(NewcomerTest, TheFinalStageBuysTheCarIntoAFreeSlot)
{
    locale = "ru_RU.UTF-8";
    // Four slots leave one free, so the car can be bought without Gold.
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
    // Thirty frames of a quarter of a second make 7.5 seconds of play in very few steps. Station
    // gives coach-6 only if the card was found and lifted by then.
    for (int frame = 0; frame < 30; ++frame)
        Frame(slowFrame);
    EXPECT_EQ(Station(), "coach-6");
}

TEST_F(NewcomerTest, TheFinalStageHidesNoReward)
{
    SaveUpForTwinfork(4, 0);
    // A second edit of the same table: it leaves a level reward and the daily bonus still to be
    // collected when the final stage begins.
    EditTable("rules", [](Json& rules) {
        Json& record = rules.At("readyPlayer").At("record");
        record.Set("LastLevelUpAward", 3);
        record.Set("DailyBonusIsObtained", false);
    });
    Begin();
    GoTo("coach-7");
    ExpectFreeHangar();
    EXPECT_TRUE(OwnsTwinfork());
    EXPECT_THAT(way, testing::IsSupersetOf({"RankUp", "DailyBonus"}));
}

TEST_F(NewcomerTest, AnInvitationDoesNotOpenBehindTheCoach)
{
    BeginBeforeFinalStage(4, 0);
    GoTo("coach-10");
    TestClient founder = NewClient();
    founder.Enter();
    founder.SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    const std::string me = std::to_string(Service<IProfile>().ID());
    // The test stops here unless the invitation was really sent; otherwise its absence below would
    // prove nothing.
    ASSERT_EQ(founder.Ask("/data/ClanActionSendInvite", {{"playerId", me}})["status"].Int(), 1);
    Run(65);
    EXPECT_FALSE(IsOpen(KELWindow::Invitation));
    // Once the coach is put off, the invitation that was held back must appear.
    ClickText(KELWindow::Tutorial, KELGUI::Localize("UI_NotNow"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::Invitation, 125));
}

TEST_F(NewcomerTest, TheFinalStageBuysASlotOnlyWithAClickOnItsPrice)
{
    BeginBeforeFinalStage(3, 50);
    // As the goal, the message is left open; on the way to another goal, Act would close it with
    // Esc.
    GoTo("MessageBox");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The garage is full"));
    // Reaching the message must not have cost anything yet. The click on Buy then takes the 50
    // Gold for the slot, and the car itself needs a further click.
    EXPECT_EQ(Service<IProfile>().Balance().Gold(), 50);
    ClickText(KELWindow::MessageBox, "Buy");
    Run(1);
    EXPECT_EQ(Service<IProfile>().Balance().Gold(), 0);
    Click(View(KELWindow::TavroTree, "Bottom/Action"));
    ExpectFreeHangar();
    EXPECT_TRUE(OwnsTwinfork());
}

TEST_F(NewcomerTest, TheFinalStageCanWaitUntilAnotherDay)
{
    locale = "ru_RU.UTF-8";
    SaveUpForTwinfork(4, 0);
    // Both ways out are tried by the same player on one server, so putting the coach off must not
    // keep him from coming at the next start.
    StartServer();
    const std::function<void()> waysOut[] = {
        [&] { ClickText(KELWindow::Tutorial, "Не сейчас"); }, [&] { Press(Key::Esc); }};
    for (const auto& putOff : waysOut)
    {
        StartGame();
        way.clear();
        GoTo("coach-10");
        putOff();
        EXPECT_TRUE(RunUntilClosed(KELWindow::Tutorial, 2));
        Service<IProfile>().CheckTutorial(false);   // as after the next battle
        ExpectFreeHangar();
        // If the coach returned in the same session, GoTo would follow him and could spend the
        // Silver. The untouched sum shows that it didn't.
        EXPECT_EQ(Service<IProfile>().Balance().Silver(), 10'000);
    }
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
    // With three slots and no Gold the purchase is impossible, yet the coach must come to his last
    // step and let the player go.
    BeginBeforeFinalStage(3, 0);
    GoTo("coach-7");
    ExpectFreeHangar();
    EXPECT_FALSE(OwnsTwinfork());
}

TEST_F(NewcomerTest, OnATouchScreenTheLessonsFrameTheirControlsAndTapsOnThemCount)
{
    // The option is for the game and the flag for the helpers; both are needed before the start.
    gameOptions = {"--touch"};
    hasTouchScreen = true;
    std::map<std::string, int> framed;
    atEachStation = [&](const std::string& station) {
        if (!station.starts_with("lesson"))
            return;
        Run(1);
        if (station == "lesson-greeting")
            EXPECT_TRUE(ShowsText(KELWindow::BattleTutorialTask, "Tap to go on")) << "nobody can click";
        for (int id : {patchKit, steeringStick, fireButton})
            if (ControlOf(id) && ControlOf(id)->Here().Parent() == Ref(View(KELWindow::BattleTutorialTask).Here()))
                framed[station] = id;
        if (station == "lesson-burning" || station == "lesson-repair")
        {
            const auto isShown = [this](KELWindow bar) { return IsOpen(bar) && View(bar).IsEnabled(); };
            // Two truth values that differ: exactly one of the two bars may be shown and enabled.
            EXPECT_NE(isShown(KELWindow::BattleConsumables), isShown(KELWindow::WndBattleConsumablesCompact))
                << station;
            Click(ControlOf(patchKit)->View());
            // The tap itself has to end the lesson; the helpers would otherwise drive on and hide
            // a tap without effect.
            EXPECT_TRUE(RunUntil([&] { return Station() != station; }, 2)) << station;
        }
    };
    Begin();
    GoTo("coach-9");
    // The whole map is compared, so a lesson that isn't listed, such as lesson-ram, must frame
    // none of the three controls.
    EXPECT_EQ(framed,
        (std::map<std::string, int>{{"lesson-greeting", steeringStick}, {"lesson-steering", steeringStick},
            {"lesson-fire", fireButton}, {"lesson-burning", patchKit}, {"lesson-repair", patchKit}}));
}

TEST_F(NewcomerTest, TheLessonsBonusesActWithoutARoomService)
{
    Begin();
    GoTo("lesson-repair");
    ASSERT_TRUE(Service<RoomClient>().IsOffline());
    Truce();
    // The barrels come first, since a car without damage would have nothing to repair.
    for (auto [group, sign] : {std::pair("Barrels/0", -1), {"Repair/0", 1}})
    {
        const int before = HitPoints(Me());
        // He is set down 7 to the left of the bonus, turned by 90 degrees to face it, and drives
        // into it.
        Place(Me(), OnPlane(FindObject("Bonuses")->Find(group)->Position(), Vec3::Up) - Vec3::Right * 7, 90);
        // The sign lets one condition serve both: a fall from 100 to 80 gives -20 times -1, which
        // is above 0, as is a gain times 1.
        EXPECT_TRUE(RunUntil([&] { return (HitPoints(Me()) - before) * sign > 0; }, 4)) << group;
    }
}

TEST_F(NewcomerTest, FlaresGreetTheLastRingAndMarkTheBase)
{
    // Looks the flare up anew on each call. It needs an active tutorial, so it is used during
    // lessons only.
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
    const SceneObject &arm = *FindObject("Base1")->Find("Arm"), &flare = *FindObject("Beacon")->Find("Flare");
    // The product is negative when the flare lies behind the arm, against its forward direction: 3
    // behind gives -3.
    EXPECT_LT(Dot(flare.Position() - arm.Position(), arm.Forward()), 0) << "it hides the arm that is to be pushed";
}

TEST_F(NewcomerTest, TheBaseCantBeCapturedBeforeItsLesson)
{
    Begin();
    GoTo("lesson-ram");
    const double start = Time().RealTime();
    while (Time().RealTime() - start < 60)   // it would take 3 at the arm
    {
        // PushArm is called directly instead of Act, so he works at the arm while the current
        // lesson asks for something else.
        PushArm();
        Frame();
    }
    EXPECT_EQ(Allies().size() + Enemies().size(), 2u) << "a capture wrecks them";
    GoTo("coach-1");
    // The vain attempt must not have broken the lessons: they still run to their last step.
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
        // Straight distances between samples a second apart, so the real path is at least this
        // long. The sum is there because an ally standing still would also keep clear of the wall.
        driven += Distance(before, ally->Position());
        farthest = std::max(farthest, Length(ally->Position()));
    }
    // The distance is measured from the origin and must stay below 58 - 8 = 50 at each sample.
    EXPECT_LT(farthest, wallDistance - margin);
    EXPECT_GT(driven, 100);
}
