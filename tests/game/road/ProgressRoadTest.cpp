/*
 * Plays the game through its windows against a test server and compares what they show with the
 * profile the server holds. Where a test needs other rules or another starting record, it edits
 * the tables before StartServer, and the game is started after that. Later moves the clock on to
 * the next day or week. Battles are fought by bare clients, without the game's own battle scene,
 * and the game learns of them when it is started again. Clicks are followed by a short run of game
 * time, so that windows can open or close before they are looked at.
 */
#include "engine/base/App.h"
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Key.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/LevelCalculator.h"
#include "game/core/values/Setting.h"
#include "game/data/catalogue/UIParameter.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/IUIRatings.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/progression/ratings/RatingPeriod.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/progression/windows/ItemTask.h"
#include "game/progression/windows/WndTasks.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/player/ItemDailyBonus.h"
#include "game/ui/hangar/ratings/RatingList.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/server/TestClient.h"

using namespace engine;
using namespace KV;

/// Tasks, the daily bonus, ranks, statistics, ratings and their prizes.
class ProgressRoadTest : public SampleWorldTest
{
protected:
    // Changes one field of the record in the rules table. The tests call it before StartServer, so
    // that the player is there with this value from the beginning.
    void SetRecord(const std::string& key, const Json& value)
    {
        EditTable("rules", [&](Json& rules) { rules.At("readyPlayer").At("record").Set(key, value); });
    }
    // The server keeps running through this, so a second call shows whether something already paid
    // is paid again.
    void Restart()
    {
        StartGame();
        EnterHangar();
    }
    // The text is a localisation key and is looked up first, so the tests do not depend on the
    // wording of a button.
    void ClickAndWait(KELWindow window, const std::string& text)
    {
        ClickText(window, KELGUI::Localize(text));
        Run(0.8);
    }
    /// Today's button is the one that can be pressed.
    void TakeBonus()
    {
        // If no day can be pressed, nothing is clicked and the method just waits, so a caller that
        // relies on the payment has to check it.
        for (const Ref<ItemDailyBonus>& day :
            View(KELWindow::DailyBonus).Here().AllBelow<ItemDailyBonus>(Inactive::Skip))
            if (day->Button().View().IsEnabled())
                Click(day->Button().View());
        Run(0.8);
    }
    // Asks the server through a test client and not through the game's own IProfile, so a payment
    // that is merely shown in a window does not count.
    int64_t OnServer(const char* key) { return Me().Profile()[key].Whole(); }
    /// One battle that the server knows of, while the game is closed.
    void FightAway(int kills)
    {
        // The running game is not told of this battle, so callers start it again before they look
        // at the result. Fight takes a span of players, here a span of one over the local client.
        TestClient me = Me();
        StopGame();
        Fight({&me, 1}, kills);
    }
    static IUIRatings& WorldBoard()
    {
        return *Service<IStatistics>().GetRatings(RatingArea::World, RatingPeriod::Week);
    }

    static ItemTask& Card(int slot)
    {
        return *KELGUI::GetWindowController(KELWindow::Tasks).As<WndTasks>()->GetItem(slot);
    }
    static bool IsOpen(KELWindow window) { return KELGUI::WindowExists(window); }
};

TEST_F(ProgressRoadTest, ATaskIsPaidOnceAndReplacedFirstForFreeThenForGold)
{
    EditTable("rules", [](Json& rules) {
        std::vector<Json>& tasks = rules.At("dailyTasks").Items();
        // With Kill and Win tasks alone in the pool, progress has to come from the battle. An Easy
        // Kill task asks for 5, which the five kills of FightAway(5) reach, while the harder ones
        // ask for 50 and stay open to be replaced.
        std::erase_if(
            tasks, [](const Json& task) { return task["action"].Text() != "Kill" && task["action"].Text() != "Win"; });
        for (Json& task : tasks)
            task.Set("amount", task["difficulty"].Text() == "Easy" ? 5 : 50);   // one battle completes the easy one
    });
    StartServer();
    Restart();
    FightAway(5);
    Restart();
    ClickAndWait(KELWindow::Hangar, "UI_Tasks");
    Picture("tasks");
    const int64_t silver = OnServer("Silver"), gold = OnServer("Gold");
    ClickAndWait(KELWindow::Tasks, "UI_Task_ReceiveReward");
    EXPECT_EQ(OnServer("Silver"), silver + 1500);
    EXPECT_EQ(Card(0).Content()->Status(), Status::Awarded);

    auto replaceLast = [&] {
        Click(*Card(2).Here().Find("Action"));
        Run(0.8);
        Picture("tasks-replace");
        ClickAndWait(KELWindow::MessageBox, "UI_Replace");
    };
    // The order counts: the first replacement of the day leaves the gold as it was, and the second
    // one takes 5.
    replaceLast();
    EXPECT_EQ(OnServer("Gold"), gold);
    replaceLast();
    EXPECT_EQ(OnServer("Gold"), gold - 5);
    Picture("tasks-taken");

    // A fresh start must find the task still marked as awarded and the silver unchanged, so the
    // claim has to be stored on the server and not just in the window.
    Restart();
    ClickAndWait(KELWindow::Hangar, "UI_Tasks");
    EXPECT_EQ(Card(0).Content()->Status(), Status::Awarded);
    EXPECT_EQ(OnServer("Silver"), silver + 1500);

    // A day later the bonus window comes first and is answered before the hangar's button is used.
    // The 0/5 is then a new Easy task with the amount set above.
    StopGame();
    Later(Day);
    Restart();
    TakeBonus();
    ClickAndWait(KELWindow::Hangar, "UI_Tasks");
    EXPECT_EQ(Card(0).Content()->Status(), Status::InProgress);
    EXPECT_TRUE(ShowsText(KELWindow::Tasks, "0/5"));
}

TEST_F(ProgressRoadTest, AtMidnightTheOpenWindowGetsTheNewDaysTasksAndFinishedOnesArePaid)
{
    EditTable("rules", [](Json& rules) {
        // Progress equal to the amount makes each task finished but unclaimed from the start, so
        // the change of day has something to pay.
        for (Json& task : rules.At("dailyTasks").Items())
            task.Set("progress", task["amount"]);
    });
    StartServer();
    Restart();
    ClickAndWait(KELWindow::Hangar, "UI_Tasks");
    const Ref<ITask> old = Card(0).Content();
    // The clock jumps by the time left until the tasks change. After three more seconds slightly
    // less than 24 hours remain, which the window shows as 23 h.
    Later(Service<ITaskManager>().UpdateTime());
    Run(3);
    EXPECT_NE(Card(0).Content(), old);
    EXPECT_TRUE(ShowsText(KELWindow::Tasks, "New tasks in 23 h"));
    Picture("tasks-paid");
    EXPECT_TRUE(ShowsText(KELWindow::Notification, "silver"));
}

TEST_F(ProgressRoadTest, TheDailyBonusIsPaidOnceADayAndBeginsAnewAfterAGap)
{
    SetRecord("DailyBonusIsObtained", false);
    StartServer();
    // Returns the silver gained by coming back, or 0 if no bonus window opens within 5 seconds.
    // The zero is written as int64_t because both returns of the lambda must have the same type.
    auto comeBackAfter = [&](int64_t seconds) {
        StopGame();
        Later(seconds);
        StartGame();
        PassStartScreen();
        if (!RunUntilOpen(KELWindow::DailyBonus, 5))
            return int64_t(0);
        Run(1);
        Picture("daily-bonus");
        const int64_t before = OnServer("Silver");
        TakeBonus();
        EXPECT_FALSE(IsOpen(KELWindow::DailyBonus));
        return OnServer("Silver") - before;
    };
    // The calls build on one another: the first day pays 500, a minute later no window comes,
    // three days later the row is broken and pays 500 again, and the day after that is its second
    // day with 1000.
    EXPECT_EQ(comeBackAfter(0), 500);
    EXPECT_EQ(comeBackAfter(Minute), 0);
    EXPECT_EQ(comeBackAfter(3 * Day), 500);
    EXPECT_EQ(comeBackAfter(Day), 1000);
}

TEST_F(ProgressRoadTest, TheFirstClaimAfterMidnightIsAboutTheOldDay)
{
    SetRecord("DailyBonusIsObtained", false);
    EditTable("rules", [](Json& rules) {
        for (Json& task : rules.At("dailyTasks").Items())
            task.Set("progress", task["difficulty"].Text() == "Easy" ? task["amount"] : 0);
    });
    StartServer();
    TestClient player = OtherPlayer("Sandpiper");
    // Reads slot 0 as it is at the moment of the call. After a change of day another task stands
    // there, so each reward has to be read before silverFor moves the clock.
    const auto reward = [&] {
        return player.Profile()["DailyTasks"]["tasks"]["0"]["reward"]["prices"]["0"]["value"].Whole();
    };
    // The request is the first one after the clock has moved, so the server meets the new day
    // while it handles a claim made for the old one.
    auto silverFor = [&](DataKey key) {
        const int64_t before = player.Profile()["Silver"].Whole();
        Later(Day);
        Request(player, key, {{"slot", "0"}});
        return player.Profile()["Silver"].Whole() - before;
    };
    const int64_t ofFirstTask = reward();
    EXPECT_EQ(silverFor(DataKey::GetDaily), 500 + ofFirstTask) << "the first day's, with its finished task";
    EXPECT_FALSE(player.Profile()["DailyBonusIsObtained"].Bool()) << "the second day's is still open";

    const int64_t ofSecondTask = reward();
    // The difference is the task's reward alone: the bonus of that day was still open, but a task
    // claim does not pay it.
    EXPECT_EQ(silverFor(DataKey::TaskUpdate), ofSecondTask);
    EXPECT_FALSE(player.Profile()["DailyTasks"]["tasks"]["0"]["isRewardReceived"].Bool()) << "the new day's task";

    // This claim falls on the same day as the task, so slot 0 is already paid when the next day
    // begins. The request after that brings 0 silver and, as the last check shows, costs no gold.
    Request(player, DataKey::TaskUpdate, {{"slot", "0"}});
    const int64_t gold = player.Profile()["Gold"].Whole();
    EXPECT_EQ(silverFor(DataKey::TaskUpdate), 0);
    EXPECT_EQ(player.Profile()["Gold"].Whole(), gold) << "a paid task of yesterday is renewed for free";
}

TEST_F(ProgressRoadTest, TwoLevelsAndABonusComeInTurnAndEachIsPaidOnce)
{
    SetRecord("LastLevelUpAward", 2);
    SetRecord("DailyBonusIsObtained", false);
    StartServer();
    StartGame();
    PassStartScreen();
    std::vector<KELWindow> seen;
    // The award stands at 2 and must end at 4, so ranks 3 and 4 are owed. With the bonus that
    // makes three windows, and the loop accepts them in whatever order they come, as long as the
    // two kinds are not open together.
    for (int i = 0; i < 3; ++i)
    {
        ASSERT_TRUE(RunUntil([] { return IsOpen(KELWindow::RankUp) || IsOpen(KELWindow::DailyBonus); })) << i;
        Run(1);
        seen.push_back(IsOpen(KELWindow::RankUp) ? KELWindow::RankUp : KELWindow::DailyBonus);
        if (seen.back() == KELWindow::RankUp)
            Picture("rank-up");
        const int64_t before = OnServer("Silver");
        EXPECT_FALSE(IsOpen(KELWindow::RankUp) && IsOpen(KELWindow::DailyBonus));
        if (seen.back() == KELWindow::RankUp)
            ClickAndWait(KELWindow::RankUp, "UI_Take");
        else
            TakeBonus();
        EXPECT_GT(OnServer("Silver"), before);
    }
    EXPECT_EQ(std::ranges::count(seen, KELWindow::RankUp), 2);
    EXPECT_EQ(OnServer("LastLevelUpAward"), 4);

    const int64_t silver = OnServer("Silver");
    Restart();
    EXPECT_FALSE(IsOpen(KELWindow::RankUp));
    EXPECT_EQ(OnServer("Silver"), silver);
}

TEST_F(ProgressRoadTest, TheOwnStatisticsLeadToAllRanksAndBack)
{
    StartServer();
    Restart();
    Click(View(KELWindow::PanelTop, "StatPlace/Stat"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::Stat, 2));
    Run(1);
    // The 113 looked for below comes from (1500 - 475) / 9 = 113.9, of which the whole part is
    // checked.
    Picture("statistics");
    // 9 battles after the lesson, and 1,500 points, of which every player begins with 475
    EXPECT_TRUE(ShowsText(KELWindow::Stat, "113")) << "experience per battle";
    ClickAndWait(KELWindow::Stat, "UI_AllRanks");
    Picture("ranks");
    EXPECT_TRUE(ShowsText(KELWindow::Ranks, "Reached"));
    // Ranks was opened from Stat, so the two must close in this order with one Esc each. The pause
    // lets one finish closing before the next key.
    for (KELWindow window : {KELWindow::Ranks, KELWindow::Stat})
    {
        Press(Key::Esc);
        EXPECT_TRUE(RunUntilClosed(window, 2)) << NameOf(window);
        Run(0.5);
    }
    EXPECT_TRUE(ShowsText(KELWindow::PanelBot, "Millstone"));
}

TEST_F(ProgressRoadTest, TheRatingsShowRealPlayersAndARowLeadsToItsPlayer)
{
    StartServer();
    Restart();
    EXPECT_FALSE(IsOpen(KELWindow::Rating));
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    Picture("ratings-alone");
    EXPECT_TRUE(ShowsText(KELWindow::Rating, "Nobody has scored yet"));
    EXPECT_FALSE(View(KELWindow::Rating).GetWidget("Wreath1")->Widget().IsLive())
        << "the winner's car covers that text";

    StopGame();
    FillWorld();
    Restart();
    TakeBonus();
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    Picture("ratings");
    for (const char* name : {"Sandpiper", CyrillicName})
        EXPECT_TRUE(ShowsText(KELWindow::Rating, name)) << name;

    ClickAndWait(KELWindow::Rating, "UI_Rating_WholeList");
    EXPECT_TRUE(ShowsText(KELWindow::Rating, "Bold"));

    FightAway(7);
    Restart();
    // The battle's experience can bring new ranks, whose windows come before the hangar can be
    // used. Their number is not fixed here, so the loop takes them until none is left.
    while (IsOpen(KELWindow::RankUp))
        ClickAndWait(KELWindow::RankUp, "UI_Take");
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    Run(5);   // his row climbs
    Picture("ratings-list");
    EXPECT_TRUE(ShowsText(KELWindow::Rating, "+7"));
    ScrollView& list =
        *View(KELWindow::Rating).Here().AllBelow<RatingList>(Inactive::Skip).at(0)->Here().Get<ScrollView>();
    // The place of the player's own row is kept because the clicks need different parts of the
    // list: Sandpiper is clicked at y = 1, and Driver 23 after the return to this position.
    const Vec2 atOwnRow = list.Position();
    list.SetPosition({0, 1});
    ClickText(KELWindow::Rating, "Sandpiper");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PopupPlayer, 1));
    ClickAndWait(KELWindow::PopupPlayer, "UI_AddFriend");
    Run(1.5);
    EXPECT_EQ(list.Position().y, 1) << "the list stays where it was";
    list.SetPosition(atOwnRow);

    ClickText(KELWindow::Rating, "Driver 23");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PopupPlayer, 1));
    Run(0.5);
    Picture("ratings-popup");
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::PopupPlayer, 1));
    ASSERT_TRUE(IsOpen(KELWindow::Rating));
    Run(0.5);
    // The same row is clicked again after Esc, so closing the popup must leave the rating open and
    // its rows clickable.
    ClickText(KELWindow::Rating, "Driver 23");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PopupPlayer, 1));
    Run(0.5);
    ClickAndWait(KELWindow::PopupPlayer, "UI_PlayerProfile");
    ASSERT_TRUE(RunUntilOpen(KELWindow::StatPlayer, 2));
    Run(0.5);
    Picture("player-card");
    EXPECT_TRUE(ShowsText(KELWindow::StatPlayer, "Driver 23"));

    const std::vector<Ref<IUIRating>>& rows = WorldBoard().List();
    // The board holds the other players and the player himself. The order check below allows equal
    // scores next to each other.
    EXPECT_EQ(rows.size(), others.size() + 1);
    EXPECT_TRUE(std::ranges::is_sorted(rows, std::greater(), &IUIRating::Score));
    EXPECT_EQ(WorldBoard().Me()->ID(), Service<IProfile>().ID());
}

TEST_F(ProgressRoadTest, ARowMovesFromItsOldPlaceToItsNewOneInBothDirections)
{
    StartServer();
    Restart();
    FightAway(3);
    for (const char* name : {"First", "Second", "Fourth", "Fifth"})
        others.push_back(OtherPlayer(name));
    // Two players make 9 kills, two make 2 and the player has 3, so he is third of five however
    // the ties fall.
    Fight(std::span(others).first(2), 9);
    Fight(std::span(others).last(2), 2);
    Restart();
    while (IsOpen(KELWindow::RankUp))
        ClickAndWait(KELWindow::RankUp, "UI_Take");
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    EXPECT_EQ(View(KELWindow::Rating, "Page/Head").GetWidget("Award1_Value")->Content(),
        View(KELWindow::Rating, "Page/Step1").GetWidget("Award_Value")->Content());
    ClickAndWait(KELWindow::Rating, "UI_Rating_WholeList");

    RatingList& list = *View(KELWindow::Rating, "Page/List/Rows").Here().Get<RatingList>();
    // Goes through the rows by child index, not by where they stand on the screen, and joins the
    // places they show. Each row must also stand where its place belongs: y = 40 - 80 * place
    // gives -40 for the first and -200 for the third.
    auto placesByRow = [&] {
        std::string places;
        for (int row = 0; row < 5; ++row)
        {
            KELController& item = *list.GetChild(KELItem::Rating, row);
            const std::string place = item.View().GetWidget("Place")->Content();
            EXPECT_NEAR(item.Rect().AnchoredPosition().y, 40 - 80 * std::stoi(place), 0.5) << "row " << row;
            places += place;
        }
        return places;
    };
    // Row 2 is the player's, now third. Coming from place 5 he starts as 5 while the two behind
    // him still hold 3 and 4, which reads 12534, and the change is 5 - 3 = +2. Coming from place 1
    // he starts as 1 with the two leaders at 2 and 3, which reads 23145, and the fall of 2 is
    // shown without a sign.
    for (const auto& [oldPlace, before, change] : {std::tuple(5, "12534", "+2"), {1, "23145", "2"}})
    {
        // Fill sets the rows to their old places and Present starts the move, so the starting
        // order has to be read between the two.
        list.Fill(WorldBoard().List(), oldPlace);
        Run(0.5);
        EXPECT_EQ(placesByRow(), before);
        list.Present();
        Run(6);
        Picture("ratings-moved-from-" + std::to_string(oldPlace));
        EXPECT_EQ(placesByRow(), "12345");
        EXPECT_EQ(list.GetChild(KELItem::Rating, 2)->View().GetWidget("Change")->Content(), change);
    }

    KELView& own = list.GetChild(KELItem::Rating, 2)->View();
    for (int passedRow = 0; passedRow < 5; ++passedRow)   // a long climb passes them faster than the number swells
    {
        own.PlayAnimation(KELAnimationEvent::Custom3);
        Run(0.1);
    }
    // The triggers interrupt one another, yet the scale must settle at exactly 1 once they stop. A
    // replay that began from a half-swollen number would leave it too large.
    Run(0.5);
    EXPECT_EQ(own.GetWidget("Change")->Scale(), Vec3({1, 1, 1}));
}

TEST_F(ProgressRoadTest, NobodyClimbsWithoutAScore)
{
    StartServer();
    Restart();
    for (const char* name : {"First", "Second"})
        others.push_back(OtherPlayer(name));
    // Both others score 9 against the player's 3, which gives him the #3 expected below.
    Fight(others, 9);
    FightAway(3);
    Restart();
    while (IsOpen(KELWindow::RankUp))
        ClickAndWait(KELWindow::RankUp, "UI_Take");
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    EXPECT_TRUE(ShowsText(KELWindow::Rating, "#3"));
    Press(Key::Esc);
    Run(1);

    Later(Week - Hour);   // the scores begin at 0 again, and the players stand in the order in which they came
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    Picture("ratings-of-a-new-week");
    EXPECT_TRUE(ShowsText(KELWindow::Rating, "Nobody has scored yet"));
    // Without a score no place is shown at all, so not even the number sign may appear in the
    // window.
    EXPECT_FALSE(ShowsText(KELWindow::Rating, "#"));
    EXPECT_FALSE(ShowsText(KELWindow::Rating, "First")) << "the list opens for a climb";
}

TEST_F(ProgressRoadTest, ADayOfTheBonusListsParameters)
{
    SetRecord("DailyBonusIsObtained", false);
    StartServer();
    Restart();
    ItemDailyBonus& day = *View(KELWindow::DailyBonus).Here().GetBelow<ItemDailyBonus>(Inactive::Skip);
    auto change = [](Setting setting, float share) -> Ref<IUIParameter> {
        return New<UIParameter>(Clamper(0, 0, 1), 0.f, share, 0.f, setting);
    };
    day.SetParameters({change(Setting::HP, 0.5f)});
    day.SetParameters({change(Setting::Damage, 0.1f), change(Setting::MovingSpeed, -0.2f)});
    // An empty list leaves the lines of the call before it. The second call replaces the first, so
    // +10% (0.1) and -20% (-0.2) remain and +50% is gone.
    day.SetParameters({});
    Run(1);
    Picture("daily-bonus-parameters");
    for (const auto& [text, isShown] : {std::pair("+10%", true), {"-20%", true}, {"+50%", false}})
        EXPECT_EQ(ShowsText(KELWindow::DailyBonus, text), isShown) << text;
}

TEST_F(ProgressRoadTest, AnotherPlayersCardShowsHisRank)
{
    StartServer();
    others.push_back(OtherPlayer("Sandpiper"));
    for (int battle = 0; battle < 3; ++battle)
        Fight(others, 30);
    const int level = LevelCalculator::LevelForExperience(others[0].Profile()["Experience"].Int());
    Restart();
    // If both players had the same rank, the card could show the wrong player's and still pass, so
    // the test stops here unless the other one stands higher.
    ASSERT_GT(level, Service<IProfile>().LevelCalculator().Level());
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    ClickAndWait(KELWindow::Rating, "UI_Rating_WholeList");
    // Row 0 is the leader, who is Sandpiper, as the player himself has not fought.
    Click(View(KELWindow::Rating, "Page/List/Rows").Controller().GetChild(KELItem::Rating, 0)->View());
    Run(0.8);
    ClickAndWait(KELWindow::PopupPlayer, "UI_PlayerProfile");
    Run(0.8);
    // The keys of the rank names count from 0, so level 5 would be UI_NameRank_4.
    EXPECT_TRUE(ShowsText(KELWindow::StatPlayer, KELGUI::Localize("UI_NameRank_" + std::to_string(level - 1))));
}

TEST_F(ProgressRoadTest, ANewRankLeadsToAllRanksAndIsPaidOnce)
{
    SetRecord("LastLevelUpAward", 3);
    StartServer();
    Restart();
    const int64_t silver = OnServer("Silver");
    Click(*View(KELWindow::RankUp).Here().Find("Page/Head"));
    Run(1);
    EXPECT_TRUE(IsOpen(KELWindow::RankUp)) << "a click beside the buttons";
    // The way to all ranks also takes the award: Take is not pressed in this test, yet 1500 silver
    // must have arrived at the end, and the announcement must not return after Esc.
    ClickAndWait(KELWindow::RankUp, "UI_AllRanks");
    Run(1);
    EXPECT_TRUE(ShowsText(KELWindow::Ranks, "Reached"));
    Press(Key::Esc);
    Run(1);
    EXPECT_FALSE(IsOpen(KELWindow::Ranks) || IsOpen(KELWindow::RankUp));
    EXPECT_TRUE(ShowsText(KELWindow::PanelBot, "Millstone"));
    Restart();
    EXPECT_FALSE(IsOpen(KELWindow::RankUp));
    EXPECT_EQ(OnServer("Silver"), silver + 1500);
}

TEST_F(ProgressRoadTest, AllRanksMarkThePlayersOwnWhileALowerOneIsAnnounced)
{
    SetRecord("LastLevelUpAward", 2);
    StartServer();
    Restart();
    ClickAndWait(KELWindow::RankUp, "UI_AllRanks");
    Run(1);
    const SceneObject& ranks = *View(KELWindow::Ranks).Here().Find("Page/List/Grid");
    // Ranks count from 1 and children from 0. The alpha is compared with a bool, so the mark must
    // be fully hidden (0) on the announced rank 3 and fully visible (1) on the player's own rank
    // 4.
    for (size_t rank : {3, 4})
        EXPECT_EQ(ranks.Children().at(rank - 1)->Find("Background/You")->Get<OpacityGroup>()->Alpha(), rank == 4)
            << rank;
}

TEST_F(ProgressRoadTest, TheWeeksWinnerSeesHisPrizeInTheGarageToo)
{
    StartServer();
    Restart();
    FightAway(3);
    Later(Week - Day);
    Restart();
    // Six days passed before the start and the seventh passes with the game open, so the week ends
    // while it runs. The prize does not appear by itself; the focus event raised below is what
    // brings it.
    Later(Day);
    EXPECT_FALSE(IsOpen(KELWindow::TorneioAward));
    (*App::FocusGained)();
    EXPECT_TRUE(RunUntilOpen(KELWindow::TorneioAward, 3));
}

TEST_F(ProgressRoadTest, TheWeeksWinnerSeesHisPrizeOnce)
{
    EditTable("rules", [](Json& rules) {
        for (Json& task : rules.At("dailyTasks").Items())
            task.Set("amount", 100'000);   // a finished one would be told of before the prize
    });
    StartServer();
    Restart();
    const int64_t gold = OnServer("Gold");
    FightAway(3);
    Later(Week);
    StartGame();
    PassStartScreen();
    bool sawPrize = false;
    // Takes prize and bonus windows in whatever order they come and ends when neither opens within
    // 5 seconds. A second prize fails the test at once.
    while (RunUntil([] { return IsOpen(KELWindow::TorneioAward) || IsOpen(KELWindow::DailyBonus); }, 5))
    {
        Run(1);
        const bool isPrize = IsOpen(KELWindow::TorneioAward);
        if (isPrize)
            Picture("weekly-prize");
        ASSERT_FALSE(isPrize && sawPrize);
        sawPrize |= isPrize;
        // Remembered before Esc, so that the check afterwards is about the window that was open.
        const KELWindow window = isPrize ? KELWindow::TorneioAward : KELWindow::DailyBonus;
        Press(Key::Esc);
        Run(0.8);
        ASSERT_FALSE(IsOpen(window));
    }
    EXPECT_TRUE(sawPrize);
    // The prize was closed with Esc and is paid all the same, and the restart below must not add
    // another 30.
    EXPECT_EQ(OnServer("Gold"), gold + 30);

    Restart();
    EXPECT_FALSE(IsOpen(KELWindow::TorneioAward));
    EXPECT_EQ(OnServer("Gold"), gold + 30);
    ClickAndWait(KELWindow::Hangar, "UI_Ratings");
    Picture("ratings-new-week");
    for (const Ref<IUIRating>& row : WorldBoard().List())
        EXPECT_EQ(row->Score(), 0);
}

TEST_F(ProgressRoadTest, TheRatingPromptIsPutOffAndSendsOnlyWithStars)
{
    SetRecord("IsGameRated", false);
    StartServer();
    Restart();
    const auto win = [](int times) {
        for (int i = 0; i < times; ++i)
            Service<IProfile>().CheckRate();
    };
    win(3);
    ASSERT_TRUE(RunUntilOpen(KELWindow::RateGame, 2));
    Run(0.8);
    ClickAndWait(KELWindow::RateGame, "UI_Later");
    // Three calls brought the first prompt. After Later the next twelve must stay quiet, and the
    // thirteenth brings it back.
    win(12);
    Run(1);
    EXPECT_FALSE(IsOpen(KELWindow::RateGame));
    win(1);
    ASSERT_TRUE(RunUntilOpen(KELWindow::RateGame, 2));
    Run(0.8);
    // Sending without a star leaves the window open. The same button closes it once a star is
    // chosen, and the server then holds the player as having rated.
    ClickAndWait(KELWindow::RateGame, "UI_Send");
    ASSERT_TRUE(IsOpen(KELWindow::RateGame));
    Click(*View(KELWindow::RateGame).Here().Find("Main/Stars/Star3"));
    Run(0.5);
    Picture("rate-game");
    ClickAndWait(KELWindow::RateGame, "UI_Send");
    EXPECT_FALSE(IsOpen(KELWindow::RateGame));
    EXPECT_TRUE(Me().Profile()["IsGameRated"].Bool());
}

TEST_F(ProgressRoadTest, AGamepadTakesRankAndBonus)
{
    SetRecord("LastLevelUpAward", 3);
    SetRecord("DailyBonusIsObtained", false);
    StartServer();
    StartGame();
    PassStartScreen();
    // Rank and bonus may come in either order, so the server is asked before each press whether
    // both are taken. The limit of 5 makes a window that ignores the pad fail the checks below
    // instead of looping for ever.
    for (int presses = 0;
         presses < 5 && !(OnServer("LastLevelUpAward") == 4 && Me().Profile()["DailyBonusIsObtained"].Bool());
         ++presses)
    {
        Run(1.5);
        Gamepads::Set(PadButton::A, true);
        // The button is held for one frame so that the game can see it down; set and released
        // without a frame between, the press would be missed.
        Frame();
        Gamepads::Set(PadButton::A, false);
        Run(0.5);
    }
    EXPECT_EQ(OnServer("LastLevelUpAward"), 4);
    EXPECT_TRUE(Me().Profile()["DailyBonusIsObtained"].Bool());
}

/// The figure counts in a release build only.
TEST_F(ProgressRoadTest, AListOfAHundredRowsOpens)
{
    StartServer();
    while (others.size() < 100)
        others.push_back(OtherPlayer("Driver " + std::to_string(others.size() + 1)));
    Restart();
    auto slowestFrame = [&](KELWindow window, const char* button) {
        using Watch = std::chrono::steady_clock;
        Watch::time_point start = Watch::now();
        ClickText(window, KELGUI::Localize(button));
        // The click itself is the first candidate for the slowest step, and the 50 frames after it
        // are compared with it one by one. The result is cut to whole milliseconds, so 16.7
        // becomes 16.
        Watch::duration slowest = Watch::now() - start;
        for (int frame = 0; frame < 50; ++frame)
        {
            start = Watch::now();
            Frame();
            slowest = std::max(slowest, Watch::now() - start);
        }
        return int(slowest / std::chrono::milliseconds(1));
    };
    // The times are recorded in the test's report and not held against a limit, so a slow machine
    // does not fail the test.
    RecordProperty("windowMilliseconds", slowestFrame(KELWindow::Hangar, "UI_Ratings"));
    RecordProperty("listMilliseconds", slowestFrame(KELWindow::Rating, "UI_Rating_WholeList"));
    EXPECT_TRUE(ShowsText(KELWindow::Rating, "Driver 99"));
}

/// The clan window is not needed for it: its opening and its tabs are announced here.
TEST_F(ProgressRoadTest, TheClanCoachExplainsEachTabOnce)
{
    SetRecord("ClanTutorial1", 0);
    StartServer();
    Restart();
    Tell(*Services::Project().Get<IProfile>(), Message::WindowOpened, {KELWindow::Clans});
    ASSERT_TRUE(RunUntilOpen(KELWindow::TutorialClans, 2));
    Run(0.6);
    Picture("clan-coach");
    // The number of steps is not fixed here. The limit of 5 clicks lets a coach that does not end
    // fail the next check.
    for (int clicks = 0; clicks < 5 && IsOpen(KELWindow::TutorialClans); ++clicks)
    {
        Click(View(KELWindow::TutorialClans, "Next"));
        Run(0.6);
    }
    EXPECT_FALSE(IsOpen(KELWindow::TutorialClans));
    EXPECT_EQ(OnServer("ClanTutorial1"), 1);

    // The coach has been seen, so a change of tab must not bring it back, while ForceTutorial
    // opens it in spite of the stored 1.
    KELGUI::Event(KELEvent::ClanAction, {ClanAction::TabChanged, 0});
    EXPECT_FALSE(RunUntilOpen(KELWindow::TutorialClans, 1));
    KELGUI::Event(KELEvent::ClanAction, {ClanAction::ForceTutorial, 0});
    EXPECT_TRUE(RunUntilOpen(KELWindow::TutorialClans, 1));
}
