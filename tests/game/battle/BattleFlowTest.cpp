/*
 * Plays whole battles against bots and checks how cars are lost and replaced, what the statistics
 * count and how a battle ends. Bots, lives and table edits are set before the battle is entered; a
 * test then kills, hits or moves cars directly and lets game time run. Many tests begin with
 * EnterQuietBattle(), which stops the fighting and attaches an EndSpy, and read the outcome from
 * that spy about two seconds after the deciding event.
 */
#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/LiveObjects.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Scenes.h"
#include "game/battle/statistics/ScoreCounter.h"
#include "game/battle/statistics/StatisticsSummary.h"
#include "game/battle/teams/SpawnPoints.h"
#include "game/battle/teams/TeamManager.h"
#include "game/core/values/Clamper.h"
#include "game/devtools/console/RealtimeConsole.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct BattleFlowTest : BattleTest
{
    /// Enters a battle in which nobody moves or hurts anybody.
    void EnterQuietBattle(int bots)
    {
        SetBots(bots);
        EnterBattle();
        Truce();
        end = New<EndSpy>();
        end->Listen();
    }

    static int Stat(int playerId, StatisticParameter parameter)
    {
        return Battle().GameStat().At(playerId)->Stats().Get(parameter);
    }

    // The unit is looked up anew at each call, since a player's next car may be another object. A
    // player without a unit counts as dead.
    static bool IsAlive(int playerId)
    {
        Unit unit = Battle().GetUnitByPlayerID(playerId);
        return unit && !unit->IsDestroyed();
    }

    // Null until EnterQuietBattle() has run, so a test that calls EnterBattle() itself must not
    // read it.
    Ref<EndSpy> end;
};

TEST_F(BattleFlowTest, EachBoughtCarIsALife)
{
    SetBotLives(1);
    EnterQuietBattle(3);
    Unit enemy = Enemies().at(0);
    const int me = Me().OwnerID();

    Kill(Me(), *enemy);
    // The choice of a car opens about 3 s after the death: 2.8 s is too early, 2.8 + 0.4 = 3.2 s
    // is enough.
    Run(2.8);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::UnitSelection));
    Run(0.4);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::UnitSelection));
    ChooseCar(Millstone);
    Await(
        "the second car", [&] { return IsAlive(me); }, 3);
    EXPECT_EQ(Me().Data().unitId, Millstone);

    Truce();
    Kill(Me(), *enemy);
    // Nothing is chosen this time. The window takes about 3 s to open, and 8.5 s later the player
    // still has no car; the automatic choice must follow within the next 3 s.
    Run(3 + 8.5);
    EXPECT_FALSE(IsAlive(me));
    Await(
        "the automatic choice", [&] { return IsAlive(me); }, 3);
    EXPECT_EQ(Me().Data().unitId, Tinhorn);

    Kill(Me(), *enemy);
    Run(3 + 11);
    EXPECT_FALSE(IsAlive(me));
    EXPECT_EQ(Stat(me, StatisticParameter::Deaths), 3);
    EXPECT_EQ(Stat(enemy->OwnerID(), StatisticParameter::Kills), 3);
    EXPECT_EQ(end->result, BattleResult::None) << "the ally still fights";

    Kill(*Allies().at(0), *enemy);
    Run(2.1);
    EXPECT_EQ(end->result, BattleResult::Defeat);
    EXPECT_EQ(end->cause, EndBattleCause::TeamDefeated);
}

TEST_F(BattleFlowTest, TheMetresOfALostCarCount)
{
    EnterQuietBattle(3);
    const int me = Me().OwnerID();
    float driven = 0;
    // Me() is evaluated again at each call, so the second call adds the odometer of the second car
    // to the metres of the first.
    auto drive = [&] {
        Place(Me(), {0, 0, 0});
        Run(2);
        driven += Me().Odometer();
    };
    drive();
    Kill(Me(), *Enemies().at(0));
    Run(3.5);
    ChooseCar(Tinhorn);
    Await(
        "the second car", [&] { return IsAlive(me); }, 3);
    drive();
    QuitBattle();
    Run(2.1);
    EXPECT_NEAR(double(Service<IBattleStatistics>().OverallBattleStats()["TotalMileage"]), driven, 10);
}

TEST_F(BattleFlowTest, TheMetresAfterTheLastShotCountForTheDailyTask)
{
    // All daily tasks become the same one, so it does not matter which is active at index 0. An
    // amount of 100000 lies far beyond a drive of a few seconds, so the task cannot be completed.
    EditTable("rules", [](Json& rules) {
        for (Json& task : rules.At("dailyTasks").Items())
        {
            task.Set("action", "Move");
            task.Set("condition", "AnyBattles");
            task.Set("amount", 100000);
        }
    });
    EnterQuietBattle(1);
    Place(Me(), {0, 0, 0});
    Run(2);
    const float driven = Me().Odometer();
    // Without this check a car that never moved would pass, as a progress of 0 is within 2 of 0
    // metres driven.
    ASSERT_GT(driven, 5);
    QuitBattle();
    ReturnToHangar();
    EXPECT_NEAR(Service<ITaskManager>().ActiveTasks().at(0)->Progress()->Current(), driven, 2);
}

TEST_F(BattleFlowTest, BotsReturnTwiceAndATeamWithoutACarLeftLoses)
{
    EnterQuietBattle(3);
    const int bot = Enemies().at(0)->OwnerID();
    for (int life = 1; life <= 3; ++life)
    {
        Kill(*Battle().GetUnitByPlayerID(bot), Me());
        Run(1.8);
        EXPECT_FALSE(IsAlive(bot));
        // After the first two deaths the bot is back between 1.8 and 3.8 s. After the third,
        // RunUntil() gives up and returns false, which equals life < 3.
        EXPECT_EQ(RunUntil([&] { return IsAlive(bot); }, 2), life < 3);
        Truce();
    }
    EXPECT_EQ(end->result, BattleResult::None);

    for (int life = 1; life <= 3; ++life)   // of the only other enemy
    {
        Await(
            "the enemy's next car", [&] { return !Enemies().empty(); }, 5);
        EXPECT_FALSE(Service<IMainData>().BattleEnded()) << "it had a car left";
        Truce();
        Kill(*Enemies().at(0), Me());
    }
    // The end is held back for about 2 s after the last kill: nothing at 1.9 s, the result at 2.1
    // s. Three kills of each of the two enemies make the six in a row below.
    Run(1.9);
    EXPECT_FALSE(Battle().BattleEnded());
    Run(0.2);
    EXPECT_EQ(end->result, BattleResult::Victory);
    EXPECT_EQ(end->reason, EndReason::NoEnemiesLeft);
    EXPECT_EQ(end->cause, EndBattleCause::AllTanksDestroyed);
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["MaxKillsInARow"], 6u) << "also in a first battle";
}

// Damage dealt before the time runs out, and the outcome it must lead to. In a deathmatch
// allyDamage is dealt by a second rival instead of an ally.
struct TimeoutCase
{
    bool isDeathmatch;
    int ownDamage, allyDamage, enemyDamage;
    BattleResult result;
    int place;
};

struct BattleTimeoutTest : BattleFlowTest, testing::WithParamInterface<TimeoutCase>
{
};

TEST_P(BattleTimeoutTest, TheDamageDecides)
{
    const TimeoutCase& row = GetParam();
    SetOption("GameData", "battleDuration", 12);
    if (row.isDeathmatch)
        SetDeathmatch();
    EnterQuietBattle(3);
    std::vector<Unit> bots = Enemies();
    Unit enemy = bots.at(0), second = row.isDeathmatch ? bots.at(1) : Allies().at(0);
    Hit(*enemy, Me(), row.ownDamage);
    Hit(*enemy, *second, row.allyDamage);
    Hit(Me(), *enemy, row.enemyDamage);
    // The player hurts himself here. If the 300 counted for the rival, each row would end in
    // defeat; decidingDamage.rival must stay at enemyDamage.
    Me().ChangeHitPoints(Me().OwnerID(), 300, Me().Position(), ShellType::Usual, false);   // counts for nobody

    Await(
        "the timeout", [] { return Service<IMainData>().BattleEnded(); }, 12);
    EXPECT_NEAR(Battle().TimeAfterStartBattlePhoton(), 12, 0.1);
    EXPECT_EQ(Battle().TimeRemaining(), 0);
    EXPECT_EQ(Service<IMainData>().PlayerListInfo().MyPlayer()->GetStatisticItem(StatisticParameter::Damage, 0),
        row.ownDamage)
        << "the room still hears of it";
    Run(2.1);
    EXPECT_EQ(end->result, row.result);
    EXPECT_EQ(end->place, row.place);
    EXPECT_EQ(ScoreCounter::ScoreOf(-1), 0) << "the battle also ends for a player who never got a team";
    EXPECT_EQ(end->reason, EndReason::Damage);
    EXPECT_EQ(end->decidingDamage.own, row.ownDamage + (row.isDeathmatch ? 0 : row.allyDamage));
    EXPECT_EQ(end->decidingDamage.rival, row.enemyDamage);
    Run(4);
    Picture("end-by-damage");
}

// Between teams the sums decide: 60 + 50 = 110 beats 100, and 50 + 50 equals 100. In a deathmatch
// each player stands alone, so 60 loses to 100 and comes second, ahead of 50. In the team rows the
// place is 1 despite the enemy's 100, so it ranks within the own team.
INSTANTIATE_TEST_SUITE_P(, BattleTimeoutTest,
    testing::Values(TimeoutCase{false, 60, 50, 100, BattleResult::Victory, 1},
        TimeoutCase{false, 50, 50, 100, BattleResult::Draw, 1},
        TimeoutCase{true, 60, 50, 100, BattleResult::Defeat, 2}));

TEST_F(BattleFlowTest, ADeathmatchEndsWhenOnePlayerIsLeft)
{
    SetDeathmatch();
    SetBotLives(1);
    EnterQuietBattle(3);
    EXPECT_EQ(Scenes::ActiveName(), "scnb_flotsa_2");
    ASSERT_EQ(Enemies().size(), 3u);

    // Enemies() drops a dead car, so the indices shift: of A, B and C, A goes first and then C,
    // which has become at(1). B is left for the last kill as at(0).
    Kill(*Enemies().at(0), Me());
    Kill(*Enemies().at(1), Me());   // the other team is gone now
    Run(3);
    EXPECT_EQ(end->result, BattleResult::None);
    Kill(*Enemies().at(0), Me());
    Run(2.1);
    EXPECT_EQ(end->result, BattleResult::Victory);
    ReturnToHangar();
}

TEST_F(BattleFlowTest, InADeathmatchShellsHurtEverybody)
{
    SetDeathmatch();
    SetBots(3);
    EnterBattle();
    Truce();
    const std::vector<Unit> others = Enemies();
    ASSERT_EQ(others.size(), 3u);
    // The targets wait in a row at z 50, spread by the last digit of their player id: id 4 stands
    // at x 24. Each in turn is brought beside the player and taken back, so the shells have one
    // close target at a time.
    for (const Unit& other : others)
        Park(*other, {float(other->OwnerID() % 10) * 6, 0, 50});
    Park(Me(), {0, 0, -12});
    Pointer::Set(0, true);
    for (const Unit& other : others)
    {
        const Vec3 waitsAt = other->Position();
        const int before = HitPoints(*other);
        Park(*other, {8, 0, -12});
        EXPECT_TRUE(RunUntil([&] { return HitPoints(*other) < before; }, 4)) << "team " << other->Team();
        Park(*other, {waitsAt.x, 0, waitsAt.z});
    }
}

TEST_F(BattleFlowTest, ACarBeyondTheBorderDiesOnce)
{
    EnterQuietBattle(3);
    const int me = Me().OwnerID();
    // The car stays outside for many frames of the second that follows, yet must lose just one
    // life, and its death must not count as a kill of its own.
    Me().Transform()->SetPosition({0, 15, 90});
    Run(1);
    EXPECT_FALSE(IsAlive(me));
    EXPECT_EQ(Stat(me, StatisticParameter::Deaths), 1);
    EXPECT_EQ(Stat(me, StatisticParameter::Kills), 0);
}

TEST_F(BattleFlowTest, WrecksCloseSpawnPointsButNotTheLastOne)
{
    EnterQuietBattle(3);
    SpawnPoints& spawns = *SpawnPoints::FindForMode();
    Unit enemy = Enemies().at(0);
    const int team = enemy->Team();
    const size_t all = spawns.Points()[team].size();
    for (int draw = 0; draw < 20; ++draw)
        for (const Unit& other : Enemies())
            EXPECT_GT(Distance(spawns.GetRandomPoint(team, -1)->Position(), other->Position()), 4);

    Kill(*enemy, Me());
    EXPECT_EQ(spawns.Points()[team].size(), all - 1);
    // Loops over a copy, because CheckPointsOnBlock() takes points out of the list itself.
    // Blocking each point in turn must still leave one.
    for (const Ref<SceneObject>& point : std::vector(spawns.Points()[team]))
        spawns.CheckPointsOnBlock(point->Position());
    EXPECT_EQ(spawns.Points()[team].size(), 1u);
}

TEST_F(BattleFlowTest, OnlyEnemiesHideAndAreDetected)
{
    EnterQuietBattle(3);
    TeamManager& markers = *Ref(Service<ITeamManager>()).As<TeamManager>();
    Unit enemy = Enemies().at(0), ally = Allies().at(0);
    EXPECT_EQ(markers.UnitsBattle().size(), 4u);

    // The ally stays marked in spite of this call, so of the four cars just the enemy is missing
    // afterwards. Aiming at it twice brings it back but counts as one detection.
    markers.UnitUndetected(ally);
    markers.UnitUndetected(enemy);
    enemy->SetIsDetected(false);
    EXPECT_EQ(markers.UnitsBattle().size(), 3u);
    EXPECT_EQ(std::ranges::count(markers.UnitsBattle(), enemy), 0);

    markers.UnitAimed(enemy, Me(), true);
    markers.UnitAimed(enemy, Me(), true);
    EXPECT_EQ(markers.UnitsBattle().size(), 4u);
    EXPECT_EQ(Service<IStatistics>().GetStatByParameter(StatisticParameter::Detection)->Value(), 1);
}

TEST_F(BattleFlowTest, ARespawnSetsTheCarOnTheGroundAtAPointWithFullHealth)
{
    EnterQuietBattle(1);
    const int full = HitPoints(Me());
    Hit(Me(), *Enemies().at(0), 100);
    Run(0.5);
    ASSERT_LT(HitPoints(Me()), full);

    const Vec3 point = SpawnPoints::FindForMode()->GetRandomPoint(Me(), Me().Team(), -1)->Position();
    Me().Respawn(point, {}, true, false);
    Run(0.1);
    EXPECT_LT(Distance(Me().Position(), point), 1);
    EXPECT_EQ(HitPoints(Me()), full);
}

TEST_F(BattleFlowTest, AnExitInMidBattleLeadsToTheHangarAndTheSummaryRemembersTheExperience)
{
    EnterQuietBattle(1);
    Battle().ExitToHangar(true);
    Await("the hangar", [] { return KELGUI::WindowExists(KELWindow::PanelBot); });

    Ref<IUIBattleResult> summary =
        Services::Active().Make<StatisticsSummary>(BattleResult::Defeat, std::vector<Ref<IUIPlayer>>(), false);
    EXPECT_GT(summary->Level(), 1);
    EXPECT_EQ(summary->PreviousExp(), 0);
    EXPECT_EQ(summary->PreviousExp(), summary->CurrentExp());
}

TEST_F(BattleFlowTest, APausedApplicationEndsTheBattleOnce)
{
    EnterQuietBattle(3);
    // Read before the kill, so that the check at the end can compare a difference of one.
    const uint64_t frags = Service<IBattleStatistics>().OverallBattleStats()["TotalFrags"];
    Kill(*Enemies().at(0), Me());
    (*App::Paused)();
    (*App::Paused)();
    Run(3);
    EXPECT_EQ(end->count, 1);
    EXPECT_EQ(end->cause, EndBattleCause::ApplicationPaused);
    EXPECT_EQ(end->result, BattleResult::Defeat);
    ReturnToHangar();
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["BattlesCount"], 11u);
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["TotalFrags"], frags + 1);
}

TEST_F(BattleFlowTest, ABattleCanBeLeftAtEveryStageOfItsBeginning)
{
    SetBots(3);
    // Even 12 s after loading the fight has not begun. Each pass confirms the question about
    // quitting and must reach the hangar. The battle entered after the loop lists four players,
    // three bots and the own one, so none is left over from the five passes.
    for (double seconds : {0.0, 0.5, 3.0, 9.0, 12.0})
    {
        SCOPED_TRACE(seconds);
        LoadBattle();
        Run(seconds);
        EXPECT_FALSE(Battle().BattleStarted());
        KELGUI::Event(KELEvent::MessageBoxResult, {MessageBoxType::QuitToHangar, true});
        EXPECT_TRUE(RunUntilOpen(KELWindow::PanelBot));
        Run(2);
    }
    EnterBattle();
    EXPECT_EQ(Battle().GameStat().Count(), 4u);
}

TEST_F(BattleFlowTest, TheLastOfHisSideGoesOnWithHisNextCar)
{
    SetBots(1);
    EnterBattle(Dustfinch);
    // The player has no ally, so each death leaves his side without a car on the field. Running 4
    // s outlasts the usual delay of about 2 s, so a premature end would show.
    for (int car : {Tinhorn, Millstone})
    {
        Kill(Me(), *Enemies().at(0));
        AwaitWindow(KELWindow::UnitSelection);
        ChooseCar(car);
        Run(4);
        EXPECT_FALSE(Battle().BattleEnded());
    }
    Kill(Me(), *Enemies().at(0));
    Await("the defeat", [] { return Battle().BattleEnded(); });
}

TEST_F(BattleFlowTest, BattlesLeaveNoObjectsBehind)
{
    SetBots(3);
    EditTable("rules", [](Json& rules) {   // so that bots drive two kinds of cars, and the assets of both load soon
        rules.At("readyPlayer").At("vehicles").Items().front().Set("ids", Json::List({int(Dustfinch)}));
    });
    std::vector<int64_t> counts;
    for (int battle = 0; battle < 10; ++battle)
    {
        EnterBattle();
        for (size_t line = 0; battle == 0 && line < RealtimeConsole::keptEntries; ++line)
            engine::Log::Info("fills the console's history, which grows until it is full");
        Me().UseConsumable(12);
        Kill(*Enemies().at(0), Me());
        QuitBattle();
        ReturnToHangar();
        Run(5);
        counts.push_back(LiveObjects());
    }

    // An asset or a pool that a battle is the first to need stays. A leak would add objects in every battle.
    SCOPED_TRACE(testing::PrintToString(counts));
    // Ten battles give nine comparisons, and a steady leak grows in all of them. The limit of 100
    // catches larger steps: eight battles lie between counts[1] and the last, so 13 more objects
    // in each make 104 and fail.
    int withoutGrowth = 0;
    for (size_t battle = 1; battle < counts.size(); ++battle)
        withoutGrowth += counts[battle] <= counts[battle - 1];
    EXPECT_GE(withoutGrowth, 4);
    EXPECT_LT(counts.back() - counts[1], 100);
}
}
