/*
 * Plays whole battles against the test server and checks that a reward is paid once, in the right
 * amount, whatever happens to the connection. Most tests go through Begin, Enter and Win: Enter
 * notes the balance and the enemy's hit points, and Win leaves the result in the end spy. The sums
 * are then compared in the result window, in the profile and, where it matters, after a new login.
 * LossyLine drops answers and counts the posts to a path, which separates a repeated report from a
 * repeated payment.
 */
#include "engine/base/Log.h"
#include "engine/input/Pointer.h"
#include "game/battle/awards/AwardMultiplier.h"
#include "game/battle/awards/AwardRatio.h"
#include "game/battle/flow/UnitBattleResult.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/IBattleTasksManager.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/progression/IBattleTask.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/TaskAction.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/LossyLine.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr const char* startPath = "/battle/start";
constexpr const char* endPath = "/battle/end";

// Gives -1 if no line has this currency, so a line that is absent can be told from one that says
// 0.
int64_t AmountOf(const IUIBattleResult::Values& lines, CurrencyType currency = CurrencyType::Silver)
{
    auto line = std::ranges::find(lines, currency, [](const auto& one) { return one->Type(); });
    return line == lines.end() ? -1 : (*line)->AmountWhole();
}

// There is one bot with one life, so a single kill decides the battle and the damage dealt in a
// victory equals that bot's hit points.
struct AwardsTest : BattleTest
{
    AwardsTest()
    {
        SetBots(1);
        SetBotLives(1);
    }

    // The line needs the running game's client, hence the order. Tests that neither lose answers
    // nor count posts start in the hangar without it.
    void Begin()
    {
        StartInHangar();
        line.emplace(NewClient());
    }

    // Silver and experience are read again on each call. A test with two battles must work out its
    // expected total before the second Enter, or it would lose the starting balance.
    void Enter()
    {
        silver = Balance().Silver();
        experience = Balance().Expa();
        EnterBattle(Tinhorn);
        Truce();
        end = New<EndSpy>();
        end->Listen();
        // Read before the first hit, since the reward formulas below need the full hit points.
        damage = HitPoints(*Enemies().at(0));
    }

    void Win()
    {
        Run(20);   // the server pays only for what the time allows
        Kill(*Enemies().at(0), Me());
        Run(2.1);
        ReturnToHangar();
        ASSERT_TRUE(end->summary);
    }

    /// For a victory with one kill. A car's first battle of the day counts double.
    int64_t SilverFor(int factor) const { return Rounded((damage * 0.4 + 100) * 1.5 * factor); }
    // Both parts are a tenth of those for silver. With 500 hit points and factor 2, this gives (20
    // + 10) * 1.5 * 2 = 90, and SilverFor gives (200 + 100) * 1.5 * 2 = 900.
    int64_t ExperienceFor(int factor) const { return Rounded((damage * 0.04 + 10) * 1.5 * factor); }

    // Starts the game anew, so the balance seen afterwards is the one the server holds and not a
    // sum kept by the client.
    void LogInAgain()
    {
        StartGame();
        EnterHangar();
    }

    static Currency& Balance() { return Service<IProfile>().Balance(); }
    static float Total(StatisticParameter parameter)
    {
        return Service<IStatistics>().GetStatByParameter(parameter)->Value();
    }

    // The game stops first, while the line it talks through still exists. The line goes next,
    // before the base class takes down the rest.
    void TearDown() override
    {
        StopGame();
        line.reset();
        BattleTest::TearDown();
    }

    std::optional<LossyLine> line;
    Ref<EndSpy> end;
    int64_t silver = 0, experience = 0;
    int damage = 0;
};

// The parameter is the number of answers to the end report that get lost: none, all but the last,
// or all.
struct LostAnswersTest : AwardsTest, testing::WithParamInterface<int>
{
};

// After four lost answers the game gives up, and the window shows its own estimate.
TEST_P(LostAnswersTest, ABattleIsPaidOnceAndTheResultAndANewLoginAgree)
{
    constexpr int tries = 4;
    const int lost = GetParam();
    Begin();
    line->LoseAnswers(endPath, lost);
    Enter();
    const int battleId = Service<IBattleServer>().BattleID();
    // Lost answers leave complaints in the log, which are stopped here. With nothing lost the
    // lines pass on as usual.
    int filter = Log::AddHandler([=](const Log::Line& logged, const auto& next) {
        if (lost == 0)
            next(logged);
    });
    Win();
    Log::RemoveHandler(filter);

    // Nothing lost means one post. Three lost means min(4, 4), and four lost min(5, 4), so four
    // posts in both cases.
    EXPECT_EQ(line->Posts(endPath), std::min(lost + 1, tries));
    EXPECT_EQ(Service<IAwards>().BattleID(), battleId);
    EXPECT_EQ(AmountOf(end->summary->NormalValues()), SilverFor(2));
    EXPECT_EQ(AmountOf(end->summary->NormalValues(), CurrencyType::Exp), ExperienceFor(2));
    // Premium adds half: 900 becomes 1350. The multiplication comes first because the division is
    // in whole numbers.
    EXPECT_EQ(AmountOf(end->summary->PremiumValues()), SilverFor(2) * 3 / 2);
    EXPECT_EQ(AmountOf(end->summary->ResultValues()), SilverFor(2));
    // When all four answers are lost the client can't know that it was paid, so the balance is
    // checked only after the login below.
    if (lost < tries)
        EXPECT_EQ(Balance().Silver(), silver + SilverFor(2));

    LogInAgain();
    // The server may have received the report four times by now. The silver, the experience and
    // the frag must each count once all the same.
    EXPECT_EQ(Balance().Silver(), silver + SilverFor(2));
    EXPECT_EQ(Balance().Expa(), experience + ExperienceFor(2));
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["TotalFrags"], 1u);
}

INSTANTIATE_TEST_SUITE_P(, LostAnswersTest, testing::Values(0, 3, 4));

// What the player does while his reward is still owed. Each way must lead to the same single
// payment.
enum class Then
{
    Waits,
    FightsAgain,
    StartsAgain,
};

struct LateRewardTest : AwardsTest, testing::WithParamInterface<Then>
{
};

/// The server is away when the battle ends. What the result window shows is paid once it is back, less the costs, so
/// the window names no total.
TEST_P(LateRewardTest, IsPaidOnce)
{
    // The record is edited before the game starts and reads it. The experience is set so high that
    // this reward brings the next rank, whose window then shows that the payment has arrived.
    if (GetParam() == Then::Waits)   // his next rank is close
        EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("Experience", 2300); });
    StartInHangar();
    Enter();
    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});
    // The server stops before the victory, so the end can't be reported and the window has to show
    // the client's own estimate while the balance stays as it was.
    StopServer();
    Win();
    EXPECT_EQ(AmountOf(end->summary->NormalValues()), SilverFor(2));
    EXPECT_EQ(Balance().Silver(), silver);
    AwaitWindow(KELWindow::BattleResult);
    Picture("result-paid-later");
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "Paid when the server answers"));
    EXPECT_FALSE(ShowsText(KELWindow::BattleResult, "Received"));
    int64_t expected = silver + SilverFor(2);

    StartServer();
    if (GetParam() == Then::Waits)
    {
        // He only waits here, so the reward must come without any action of his. The rank window
        // is awaited after the result window is closed.
        Run(5.1);
        Press(Key::Esc);   // from the result window
        EXPECT_TRUE(RunUntilOpen(KELWindow::RankUp, 5));
    }
    else if (GetParam() == Then::StartsAgain)
        LogInAgain();
    else
    {
        // The late reward and that of the new battle must both arrive. This is the car's second
        // battle of the day, so it counts with factor 1: 900 + 450 in the example above. The late
        // sum is already in expected, which this Enter doesn't touch.
        Enter();
        Win();
        EXPECT_EQ(AmountOf(end->summary->NormalValues()), SilverFor(1));
        expected += SilverFor(1);
    }
    Log::RemoveHandler(filter);
    EXPECT_EQ(Balance().Silver(), expected);
    // Another login would bring to light a reward that was booked twice or only on the client.
    LogInAgain();
    EXPECT_EQ(Balance().Silver(), expected);
}

INSTANTIATE_TEST_SUITE_P(, LateRewardTest, testing::Values(Then::Waits, Then::FightsAgain, Then::StartsAgain));

/// As the question before it says.
TEST_F(AwardsTest, WhoLeavesABattleKeepsWhatHeHasEarned)
{
    Begin();
    Enter();
    Run(20);
    Hit(*Enemies().at(0), Me(), 100);
    Run(1);
    QuitBattle();
    ReturnToHangar();
    EXPECT_EQ(end->result, BattleResult::Defeat);
    // Damage pays 0.4 each and the day's first battle doubles it: 100 * 0.4 * 2 = 80. The 100 for
    // the kill and the factor 1.5 for the victory are not part of it.
    EXPECT_EQ(Balance().Silver(), silver + Rounded(100 * 0.4 * 2));
}

TEST_F(AwardsTest, PremiumThatEndsDuringTheBattleStillCountsForIt)
{
    constexpr int64_t untilDriving = 40;   // s, at most
    EditTable(
        "rules", [&](Json& rules) { rules.At("readyPlayer").At("record").Set("VipExpiration", Now() + untilDriving); });
    Begin();
    Enter();
    const auto hasPremium = [] { return Service<IProfile>().IsVip(); };
    ASSERT_TRUE(hasPremium());
    // Premium has to run out before the victory, or the test would prove nothing about a battle
    // that outlasts it.
    ASSERT_TRUE(RunUntil([&] { return !hasPremium(); }, untilDriving));
    Win();
    // Premium held at the start decides, so the balance grows by the premium sum, while the window
    // still carries the normal one for comparison.
    EXPECT_EQ(Balance().Silver(), silver + SilverFor(2) * 3 / 2);
    EXPECT_EQ(AmountOf(end->summary->PremiumValues()), SilverFor(2) * 3 / 2);
    EXPECT_EQ(AmountOf(end->summary->NormalValues()), SilverFor(2));
    AwaitWindow(KELWindow::BattleResult);
    Picture("result-premium-ended");
    EXPECT_FALSE(ShowsText(KELWindow::BattleResult, "Get premium")) << "it is his reward, not an offer";
    EXPECT_FALSE(ShowsText(KELWindow::BattleResult, "Your reward")) << "above what premium has replaced";
}

TEST_F(AwardsTest, ShellsAndTheClanCostAndBarrelsEarnNothing)
{
    constexpr int barrel = 10003, feePercent = 20;
    StartInHangar();
    TestClient me = RoadTest::Me();
    me.SendForm("/public/clan", "name=Rust&slogan=Shiny&image=clan_2");
    me.Ask("/data/ClanActionPersonalFee",
        {{"playerId", std::to_string(Service<IProfile>().ID())}, {"fee", std::to_string(feePercent)}});
    // The clan and its fee were set through a separate client, so the game logs in again to learn
    // of them. The line is fitted after that, to the new client.
    LogInAgain();
    line.emplace(NewClient());

    Enter();
    Park(Me(), {0, 0, -6});
    // The enemy stands straight ahead and turned by 90 degrees, which offers his long side to the
    // shells.
    Park(*Enemies().at(0), {0, 0, 10}, 90);
    const int full = HitPoints(Me());
    Service<IBuffDispatcher>().AddBuff(Me().BuffController(), Me().OwnerID(), barrel, 0, false, false);
    Pointer::Set(0, true);
    // The fire button stays down until a shell has hit, so the number of shots isn't fixed. The
    // sums below use the counted number.
    Await("a hit", [&] { return HitPoints(*Enemies().at(0)) < damage; });
    Pointer::Set(0, false);
    Run(1);
    // The barrel costs the player's own car 150 hit points. That damage must not appear in the
    // award, which is still SilverFor(2).
    EXPECT_EQ(HitPoints(Me()), full - 150);
    const int shots = int(Total(StatisticParameter::Shots));
    EXPECT_GT(shots, 0);
    Win();

    // A shell costs one silver, and the clan takes its share of what is left, rounded down. With
    // an award of 900 and 7 shots, left is 893, the fee 893 * 20 / 100 = 178, and 715 remain.
    const int64_t left = SilverFor(2) - shots, fee = left * feePercent / 100;
    EXPECT_EQ(AmountOf(end->summary->AwardValues()), SilverFor(2));
    EXPECT_EQ(AmountOf(end->summary->AmmoValues()), -shots);
    EXPECT_EQ(AmountOf(end->summary->FeeValues()), -fee);
    EXPECT_EQ(AmountOf(end->summary->ResultValues()), left - fee);
    EXPECT_EQ(Balance().Silver(), silver + left - fee);

    Enter();
    Win();
    EXPECT_EQ(AmountOf(end->summary->AwardValues()), SilverFor(1));
    // No shell was fired in this battle. The ammo line must be there and say 0, since AmountOf
    // would give -1 without it.
    EXPECT_EQ(AmountOf(end->summary->AmmoValues()), 0);
}

TEST_F(AwardsTest, EventsLeaveEveryFiveSecondsAndCountOnceThoughAnAnswerIsLost)
{
    constexpr const char* eventsPath = "/data/BattleEvents";
    Begin();
    Enter();
    const int before = line->Posts(eventsPath);
    int filter = Log::AddHandler([](const Log::Line&, const auto&) {});
    line->LoseAnswers(eventsPath, 1);
    for (int second = 0; second < 20; ++second)
    {
        Hit(*Enemies().at(0), Me(), 10);
        Run(1);
    }
    Log::RemoveHandler(filter);
    // Twenty seconds hold four intervals of five. The lost answer adds no fifth post, so the
    // events are repeated within the regular rhythm.
    EXPECT_EQ(line->Posts(eventsPath) - before, 4);
    Win();
    // The twenty small hits are part of the enemy's hit points. Had the batch with the lost answer
    // been dropped or counted twice, the sum would differ from SilverFor.
    EXPECT_EQ(Balance().Silver(), silver + SilverFor(2));
}

/// Another player may hand the master role to and fro.
TEST_F(AwardsTest, WhatOthersCauseWithoutEndDisplacesNoKillAndFitsIntoTheReport)
{
    constexpr size_t mostBytes = 1 << 20;   // that the server takes
    StartInHangar();
    Enter();
    std::string name;
    // The character takes four bytes in UTF-8, so the loop ends with 32 of them. Encoding for the
    // form makes them longer still, which makes this a hard case for the size limit.
    while (name.size() < 4 * 32)
        name += "\U0001F697";
    Ref<IBattleEventQueue> queue = Services::Active().Get<IBattleEventQueue>();
    // The flood comes both before and after the kill. A queue that kept just its oldest or just
    // its newest events would lose the kill.
    for (int i = 0; i < 10'000; ++i)
        queue->AddEvent({BattleEventType::MasterChange, OrderedMap<std::string, int>{{"deviceType", 3}, {"gram", 8192}},
            100, "gave master " + name});
    queue->AddEvent({StatisticParameter::Kills, BattleEventType::Kill, int(Tinhorn), int(Dustfinch), 1});
    for (int i = 0; i < 10'000; ++i)
        queue->AddEvent({StatisticParameter::Detection, BattleEventType::Detection, int(Tinhorn)});
    const Json events = queue->GetDataEvents(false);
    EXPECT_EQ(std::ranges::count(events.Items(), Json(int(BattleEventType::Kill)),
                  [](const Json& event) -> const Json& { return event["type"]; }),
        1);
    // The limit applies to the encoded form, so that is what gets measured, not the shorter JSON.
    EXPECT_LT(EncodeForm({{"json", events.Write()}}).size(), mostBytes);
}

TEST_F(AwardsTest, TasksAdvanceInTheBattleAsOnTheServer)
{
    // Only tasks for kills are left in the table, so the first active task is sure to be one that
    // this victory advances.
    EditTable("rules", [](Json& rules) {
        std::erase_if(rules.At("dailyTasks").Items(), [](const Json& task) { return task["action"].Text() != "Kill"; });
    });
    Begin();
    Enter();
    Ref<IBattleTask> task = Service<IBattleTasksManager>().ActiveTasks().at(0);
    ASSERT_EQ(task->Task()->Action(), TaskAction::Kill);
    Win();
    EXPECT_EQ(task->Progress()->Current(), 1);
    Enter();
    // The task is fetched anew after the next start. A count of 1 means that the client's own step
    // and the server's agree and weren't added up.
    EXPECT_EQ(Service<IBattleTasksManager>().ActiveTasks().at(0)->Progress()->Current(), 1);
}

TEST_F(AwardsTest, ABattleThatTheServerDoesNotConfirmEndsInABox)
{
    Begin();
    // This is more than the game can use up while the test waits, so the start stays unconfirmed
    // until the box opens.
    line->LoseAnswers(startPath, 100);
    int filter = Log::AddHandler([](const Log::Line&, const auto&) {});
    ISceneManager& scenes = Service<ISceneManager>();
    Click(View(KELWindow::PanelBot, "Battle/Button"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 60));
    Log::RemoveHandler(filter);
    Run(1);
    EXPECT_TRUE(scenes.InBattle());
    ClickText(KELWindow::MessageBox, "Quit");
    EXPECT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    // A battle that was not confirmed has no end to report, so quitting it must send nothing.
    EXPECT_EQ(line->Posts(endPath), 0);
}
}

TEST(AwardRecordsTest, ARatioIsNamedByItsParameterAndValue)
{
    EXPECT_EQ((AwardRatio{StatisticParameter::Kills, 0.5f}.Name()), "Kills: 0.5");
}

TEST(AwardRecordsTest, NewRecordsAreNeutralAndShareNothing)
{
    AwardMultiplier plain;
    AwardMultiplier doubled = plain;
    doubled.ratios.SetSilver(2);
    // The copy's own ratios are left out because they were changed. If the copy shared them with
    // plain, the product for plain.ratios would be 2 and not 1.
    for (Currency* factors : {&plain.ratios, &plain.bonusRatios, &doubled.bonusRatios})
        EXPECT_EQ(factors->Silver() * factors->Expa() * factors->Gold(), 1);

    const UnitBattleResult first, second;
    EXPECT_TRUE(first.consumables->GetList().empty());
    EXPECT_NE(first.consumables, second.consumables);
}
