/*
 * Checks how bots decide and fight: attack, flight, bases, patrol, consumables, aim and rate of
 * fire. The tests first edit weights and options, then enter the battle, bring a bot into a known
 * state and wait for its reaction. Limits are mostly tested from both sides, with one value just
 * short of them and one beyond. The last tests fight whole battles with an autopilot and a
 * recorder, to compare two runs with one seed and to keep the figures within bounds.
 */
#include "engine/base/maths/Random.h"
#include "engine/navigation/NavObstacle.h"
#include "game/battle/bases/TeamBase.h"
#include "game/bots/obstacles/PotentialCollision.h"
#include "game/bots/states/BaseStates.h"
#include "game/bots/states/CombatStates.h"
#include "game/bots/states/PatrolStates.h"
#include "game/core/values/Settings.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/devtools/trials/BattleRecorder.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IBonusSpawnPoint.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/bots/navigation/IBotCheckerObstacles.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "tests/game/battle/ShotLog.h"
#include "tests/game/bots/BotBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct BotFightingTest : BotBattleTest
{
    /// The bots start nothing by themselves.
    void MakeBotsIdle()
    {
        SetWeight("_newTargetChaseProbability", 0);
        SetWeight("_bonusReactionProbability", 0);
    }
    // Lowers the health by a hit of the difference, with the unit as its own attacker. With 1000
    // of 1000 points and a share of 0.55 the hit is 450. The unit must have more health than the
    // share asks for, as the difference would be negative otherwise.
    static void SetHealth(IUnitBehaviour& unit, float share)
    {
        Hit(unit, unit, HitPoints(unit) - Cut(share * unit.HPSystem()->MaxArmor()));
    }
    static constexpr int patchKit = 11;

    /// Gives the bots patch kits for the time when they have lost half of their health.
    void GivePatchKits()
    {
        // The id in the text must be the same as patchKit, and the value is a percentage, so 50 is
        // half of the health.
        SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([{ "consumableId": 11, "weight": 1,
            "conditions": [[{ "type": "health", "operator": "<", "value": 50 }]] }])"));
    }
    static bool UsesPatchKit(int botId)
    {
        return Car(botId).InstalledBattleConsumables().GetByID(patchKit)->IsActive();
    }
    static IBaseIndicator& BaseOf(int team)
    {
        std::vector<Ref<IBaseIndicator>> bases = FindAll<IBaseIndicator>(Inactive::Skip);
        // Relies on two bases in the battle: if the first one is not the team's, the second is
        // taken without a look at its team.
        return *bases.at(bases.at(0)->Team() == team ? 0 : 1);
    }
};

TEST_F(BotFightingTest, AHitBotAttacksWhileHealthyAndFleesWhenHurtAndTheLastFourHunt)
{
    MakeBotsIdle();
    SetWeight("_incomingDamageReactionProbability", 1);
    SetWeight("_healthPercentageForAttack", 0.6f);
    SetWeight("_targetLeaveDistance", 500);
    SetOption("BotSettings", "scenariosConsumables", Json::List());
    // With one life a killed bot stays out, which the count of the last four depends on.
    SetBotLives(1);
    SetDispatcher("teamMatesRoles", *Json::Parse(R"(["Extravagant"])"));
    EnterWithBots({1, 1, 1, 1, 1});

    // The limit for an attack is 0.6. The hit of 1 point below leaves the first case just above it
    // and takes the second just under it.
    for (auto [health, reaction] : {std::pair(0.62f, BotStateType::Attack), {0.6f, BotStateType::Retreat}})
    {
        SetHealth(Car(firstBot), health);
        Run(1.5);
        // Both rounds begin on patrol, so the state found afterwards is the answer to the hit and
        // not a remainder.
        BotState::Enter<PatrolState>(Behaviour(firstBot));
        Hit(Car(firstBot), Me(), 1);
        Run(0.4);
        EXPECT_EQ(StateOf(firstBot), reaction);
        EXPECT_EQ(Behaviour(firstBot).State()->Target(), Unit(Me()));
    }

    Kill(Car(900), Me());
    // Five are left with the player, so the role is still the one that was set.
    EXPECT_EQ(Behaviour(901).Role(), BotRoles::Extravagant);
    Kill(Car(902), Me());
    // The second kill leaves four: the player and these three bots. Each of them must now be a
    // hunter, on both sides.
    for (int id : {901, 903, 904})
    {
        EXPECT_EQ(Behaviour(id).Role(), BotRoles::Dominator) << id;
        EXPECT_EQ(StateOf(id), BotStateType::Agressive) << id;
    }
}

TEST_F(BotFightingTest, ALoneAssaulterTakesTheBaseAndADefenderIsCalledAtItsProgress)
{
    MakeBotsIdle();
    SetWeight("_allyBaseAttackReactionProbability", 1);
    SetWeight("_allyBaseProgressReaction", 0.6f);
    // Damage must not draw the assaulter or the defender away from the base.
    SetWeight("_incomingDamageReactionProbability", 0);
    SetDispatcher("teamMatesRoles", *Json::Parse(R"(["Assaulter"])"));
    EnterWithBots({Tinhorn, Dustfinch, Dustfinch});
    IBaseIndicator& base = BaseOf(Me().Team());
    // Bot 901 is an ally, so the player's base is his own. He gets his role and state by hand,
    // since the option above makes assaulters of his team.
    Behaviour(901).SetRole(BotRoles::Defender);
    BotState::Enter<BasePatrolState>(Behaviour(901));
    for (const Ref<TeamBase>& each : FindAll<TeamBase>(Inactive::Skip))
        if (Distance(each->Here().Position(), base.Position()) < 1)
        {
            const SceneObject& spot = *each->Here().Find("Arm/PushPoint");
            // The car starts 11 metres before the pushing point and already faces it.
            const Vec3 runUp = spot.Position() - spot.Forward() * 11;
            Place(Car(firstBot), runUp, SignedAngle(Vec3{0, 0, 1}, spot.Forward(), Vec3::Up));
        }
    BotState::Enter<AssaultingState>(Behaviour(firstBot));

    // The progress falls during the attack, and the reaction is set to 0.6. At just under 0.65 the
    // defender must still patrol, and at 0.58 he must be on his way.
    ASSERT_TRUE(RunUntil([&] { return base.Progress() < 0.65f; }, 40));
    EXPECT_EQ(StateOf(901), BotStateType::BasePatrol);
    ASSERT_TRUE(RunUntil([&] { return base.Progress() < 0.58f; }, 10));
    EXPECT_EQ(StateOf(901), BotStateType::Defending);
    // Once the base is taken the assaulter has no goal left and has to change to another state.
    ASSERT_TRUE(RunUntil([&] { return !Behaviour(firstBot).TargetBaseAvailable(); }, 25));
    Run(0.2);
    EXPECT_EQ(StateOf(firstBot), BotStateType::Agressive);
}

/// An error line would fail the test.
TEST_F(BotFightingTest, BotsPatrolAndRetreatAlsoWhileOnlyBarrelsAreLeft)
{
    constexpr int barrel = 10003;
    // Each bonus point gets the barrel as its single choice, so nothing worth a drive can appear.
    EditTable("rules", [&](Json& rules) {
        for (Json& point : rules.At("bonusPoints").Items())
            point.Set("buffs", Json::List({Json::Object({{"buffId", barrel}, {"weight", 1}})}));
    });
    EnterWithBots({Tinhorn, Dustfinch, Dustfinch});
    Run(2);   // the points fill one after another
    ASSERT_FALSE(Behaviour(firstBot).TryGetPatrolTarget());
    BotState::Enter<PatrolState>(Behaviour(firstBot));
    constexpr Vec3 offTheMap{2000, 0, 0};
    // So far outside, the retreat has to begin from a place that is not on the map.
    Park(Car(901), offTheMap);
    BotState::Enter<RetreatState>(Behaviour(901), Ref(Car(firstBot)).As<ITarget>());
    EXPECT_EQ(StateOf(firstBot), BotStateType::Patroling);
    EXPECT_EQ(StateOf(901), BotStateType::Retreat);
}

/// An error line would fail the test.
TEST_F(BotFightingTest, BotsPatrolElsewhereWhileWrecksLieOnABonus)
{
    EnterWithBots({Tinhorn});
    for (const Ref<Dustline::IBonusSpawnPoint>& point : FindAll<Dustline::IBonusSpawnPoint>(Inactive::Skip))
    {
        // An obstacle of 10 by 10 metres cuts the ground round each bonus point out of the
        // navigation mesh, as wrecks lying there would.
        NavObstacle& wrecks = point.As<Component>()->Here().Add<NavObstacle>();
        wrecks.Size = {10, 2, 10};
        wrecks.Carve = true;
    }
    Run(2);   // the mesh changes tile by tile
    EXPECT_FALSE(Behaviour(firstBot).TryGetPatrolTarget());
}

TEST_F(BotFightingTest, ThePatchKitIsUsedBelowHalfHealthAndNotAgainDuringItsCoolDown)
{
    GivePatchKits();
    // The list of items that this kind of bot refuses is emptied, so that the condition alone
    // decides.
    SetWeight("_unusedConsumables", Json::List());
    EnterWithBots({Millstone});
    auto isActive = [] { return UsesPatchKit(firstBot); };
    // At 55 % the condition is not met. The kit has to stay unused for 3 seconds, longer than the
    // 2.4 it may take below.
    SetHealth(Car(firstBot), 0.55f);
    EXPECT_FALSE(RunUntil(isActive, 3));
    SetHealth(Car(firstBot), 0.05f);
    ASSERT_TRUE(RunUntil(isActive, 2.4));
    const int before = HitPoints(Car(firstBot));
    ASSERT_TRUE(RunUntil([&] { return !isActive(); }, 6));
    EXPECT_GT(HitPoints(Car(firstBot)), before);
    // Health starts at 5 % and must still be under half after the repair, or the bot would have no
    // reason for a second kit. The two waits place the next use between 24 and 31 seconds after
    // the first effect has ended.
    EXPECT_FALSE(RunUntil(isActive, 24));
    EXPECT_TRUE(RunUntil(isActive, 7));
}

TEST_F(BotFightingTest, AKindOfBotMayLeaveAnItemAlone)
{
    GivePatchKits();
    // The setup is that of the test before but for this list, so the refusal explains why the kit
    // stays unused.
    SetWeight("_unusedConsumables", Json::List({patchKit}));
    EnterWithBots({Millstone});
    SetHealth(Car(firstBot), 0.05f);
    EXPECT_FALSE(RunUntil([] { return UsesPatchKit(firstBot); }, 3));
}

TEST_F(BotFightingTest, AConditionAboutTheEnemyHoldsForWhomTheBotAimsAt)
{
    constexpr int hotMix = 12;
    // The id in the text must match hotMix. The limit is 20 metres, and the player stands first 30
    // and then 15 metres away.
    SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([{ "consumableId": 12, "weight": 1,
        "conditions": [[{ "type": "distanceToGoal", "operator": "<", "value": 20 }]] }])"));
    // The bot must aim at the player, because the distance in the condition is measured to its
    // target.
    SetWeight("_newAimTargetFocusProbability", 1);
    SetWeight("_unusedConsumables", Json::List());
    EnterWithBots({Dustfinch});
    auto isActive = [] { return Car(firstBot).InstalledBattleConsumables().GetByID(hotMix)->IsActive(); };
    Park(Car(firstBot), openGround);
    Park(Me(), openGround + Vec3::Right * 30);
    EXPECT_FALSE(RunUntil(isActive, 4));
    Park(Me(), openGround + Vec3::Right * 15);
    EXPECT_TRUE(RunUntil(isActive, 4));
}

TEST_F(BotFightingTest, ABotHitsEachStandingCarInRangeKeepsItsRateAndHoldsFireBeyond)
{
    constexpr int gunner = 901;   // the only enemy of the even ids
    SetOption("GameData", "maxPlayers", 14);
    SetOption("BotSettings", "scenariosConsumables", Json::List());
    // The even ids are the enemies and drive the cars 1 to 6. The gunner has the second place of
    // the list, and the other odd ids are his allies.
    EnterWithBots({1, Dustfinch, 2, 1, 3, 1, 4, 1, 5, 1, 6});
    Settings& gun = Car(gunner).Settings();
    // With 1 point of damage the targets survive the many hits that the test needs.
    gun[Setting::Damage]->Set(1, 1, 1);
    const float range = gun[Setting::AttackLength]->Current();
    Park(Car(gunner), openGround);
    Ref<ShotLog> shots = New<ShotLog>();
    Car(gunner).Weapon()->AddSubscriber(shots);

    for (int id = firstBot; id <= 910; id += 2)
    {
        const Vec3 parkingPlace = Car(id).Position();
        // Each car is tried well inside the range and near its end, then it leaves, so that the
        // gunner has one target at a time.
        for (float distance : {0.4f * range, 0.9f * range})
        {
            Park(Car(id), openGround + Vec3::Right * distance);
            Run(0.4);
            const int before = HitPoints(Car(id));
            EXPECT_TRUE(RunUntil([&] { return HitPoints(Car(id)) < before; }, 6))
                << "car " << Car(id).Data().unitId << " at " << distance;
        }
        Park(Car(id), {parkingPlace.x, 0, parkingPlace.z});
    }

    Park(Car(firstBot), openGround + Vec3::Right * 1.1f * range);
    // Shots at the earlier targets are forgotten once the last one is beyond the range.
    shots->times.clear();
    Run(2);
    EXPECT_TRUE(shots->times.empty());

    Park(Car(firstBot), openGround + Vec3::Right * 0.5f * range);
    const float interval = 60 / gun[Setting::RPM]->Current(), pause = gun[Setting::Cooldown]->Current();
    // Long enough to empty a magazine and load the next. With 10 shells, 0.5 seconds between them
    // and a pause of 3, it is 10 * 0.5 * 1.3 + 3 + 2 = 11.5 seconds.
    Run(gun[Setting::Cage]->Current() * interval * 1.3 + pause + 2);
    std::vector<double> gaps;
    std::adjacent_difference(shots->times.begin(), shots->times.end(), std::back_inserter(gaps));
    ASSERT_GT(gaps.size(), 2u);
    // The first value of adjacent_difference is the first time itself and not a gap, so it is
    // dropped before sorting.
    gaps.erase(gaps.begin());
    std::ranges::sort(gaps);
    // After sorting, the first gap shows that no shot came too early, the middle one gives the
    // usual rate however long a few others are, and the last one is the pause for loading.
    EXPECT_GE(gaps.front(), interval - 0.021);
    EXPECT_LE(gaps[gaps.size() / 2], interval + 0.041);
    EXPECT_NEAR(gaps.back(), pause, interval + 0.1);
}

TEST_F(BotFightingTest, EachCheckerTellsAFreeWayFromACarAhead)
{
    using Checker = Navigation::IBotCheckerObstacles;
    EnterWithBots({Dustfinch});
    const Navigation::IBotMovable& bot = *AI(firstBot).UnitAsBot();
    auto checker = [](const char* id) { return Services::Active().Get<Checker>(id); };
    const Vec3 goal = openGround + Vec3::Right * 40;
    Park(Car(firstBot), openGround, 90);
    TakeTheWheel(firstBot);
    AI(firstBot).MoveTo(goal, true);
    Run(0.1);
    // For this checker true means that something is in the way, the opposite of the next one.
    EXPECT_FALSE(checker("BotCheckerObstaclesDynamic")->Check(bot, goal));
    EXPECT_TRUE(checker("BotCheckerOutNavMesh")->Check(bot, goal)) << "for this one, true means clear";

    Park(Me(), openGround + Vec3::Right * 9, 90);
    // The parked car may take some steps to be noticed, so the answer is awaited for up to a
    // second.
    ASSERT_TRUE(RunUntil([&] { return checker("BotCheckerObstaclesDynamic")->Check(bot, goal); }, 1));
    EXPECT_FALSE(checker("BotCheckerObstaclesDynamic")->PotentialCollisions(bot, goal).empty());
    // This checker must report a clear way even with the car standing 9 metres ahead.
    EXPECT_FALSE(checker("BotCheckerObstaclesFake")->Check(bot, goal));
    EXPECT_TRUE(checker("BotCheckerObstaclesFake")->PotentialCollisions(bot, goal).empty());
}

TEST_F(BotFightingTest, OneSeedGivesOneBattle)
{
    SetOption("GameData", "battleDuration", 35);
    std::vector<Trials::BattleFigures> runs;
    for (const char* name : {"first", "second"})
    {
        device = name;
        // Each run gets a database of its own, so the second does not start with what the first
        // has stored.
        serverOptions.Database = folder / (device + ".db");
        StartInHangar();
        Random::Global().Seed(seed);   // again, since the hangar has drawn from them
        LoadBattle();
        MakeObject().Add<Trials::Autopilot>();
        Ref<Trials::BattleRecorder> recorder = Trials::BattleRecorder::AddToScene();
        Await(
            "the battle's end", [&] { return recorder->Figures().hasEnded; }, 60);
        runs.push_back(recorder->Figures());
        StopGame();
    }
    // Two battles without a fight would have equal fingerprints as well, so damage on both sides
    // is required first.
    EXPECT_GT(runs[0].botDamage, 0);
    EXPECT_GT(runs[0].playerDamage, 0);
    EXPECT_EQ(runs[0].Fingerprint(), runs[1].Fingerprint());
}

struct BotSeedTest : BotBattleTest, testing::WithParamInterface<int>
{
};

TEST_P(BotSeedTest, AWholeBattleIsFoughtOut)
{
    SetOption("GameData", "battleDuration", 100);
    StartInHangar();
    Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", 10);
    LoadBattle();
    Random::Global().Seed(GetParam());
    MakeObject().Add<Trials::Autopilot>();
    Ref<Trials::BattleRecorder> recorder = Trials::BattleRecorder::AddToScene();
    // This is a reference, so the wait below sees the recorder's figures change.
    const Trials::BattleFigures& figures = recorder->Figures();
    Await(
        "the battle's end", [&] { return figures.hasEnded; }, 160);

    // A battle without a hit counts as 99 seconds and fails.
    EXPECT_LT(figures.firstHit.value_or(99), 20);
    EXPECT_GE(figures.kills, 4);   // in this shortened battle
    // Allows a share of hits from 23 to 67 %.
    EXPECT_NEAR(100 * figures.hits / figures.shots, 45, 22) << "with the player's fast shells bots hit with 80 %";
    EXPECT_EQ(figures.badPoses, 0);
    for (const auto& stuck : figures.stuckCases)
        EXPECT_LE(stuck.seconds, 15) << stuck.place.x << ", " << stuck.place.z;
}

// Each seed is a test of its own, so a failure names the battle that can be repeated.
INSTANTIATE_TEST_SUITE_P(Seeds, BotSeedTest, testing::Values(1, 2, 3));
}
