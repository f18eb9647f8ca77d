/*
 * Tests the capture of a base, whose arm is pushed round by cars: its speed, its alarm, the part
 * of the defenders and the reward. Enter starts a battle and sorts the bases into own and theirs;
 * the tests then put cars at the arm again in each step, except for the drive test, which steers
 * with keys. Progress falls from 1 as the capture grows, so the captured share is 1 minus it.
 */
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/App.h"
#include "engine/input/Keyboard.h"
#include "game/battle/bases/TeamBase.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/battle/statistics/IStatisticItem.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IProfile.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
// Units for a full capture. A share of the progress times this number gives the server's units, so
// 10 units a second take 15 seconds.
constexpr float captureTime = 150;

struct BaseTest : BattleTest
{
    void Enter(int bots, int car = Dustfinch)
    {
        SetBots(bots);
        EnterBattle(car);
        Truce();
        for (const Ref<TeamBase>& base : FindAll<TeamBase>(Inactive::Skip))
            (base->IsMine() ? own : theirs) = base;
    }

    /// Puts the car's nose at the enemy base's arm, so far from the hub, to push it clockwise or back.
    void PutAtArm(IUnitBehaviour& car, float radius, bool clockwise)
    {
        const SceneObject& arm = *theirs->Here().Find("Arm");
        float side = clockwise ? -1 : 1;
        // The distance from the car's middle to its front, so that a long car is set back further
        // and all noses have the same gap to the arm.
        float nose = Dot(car.FrontPoint() - car.Position(), car.Transform()->Forward());
        Park(car, arm.ToWorld({side * (nose + 0.65f), 0, radius}), arm.Angles().y - side * 90);
    }

    /// How fast the capture grows, in the server's units a second, while these cars stay at the arm.
    float Rate(const std::vector<Unit>& attackers, const std::vector<Unit>& defenders = {})
    {
        // The cars are put back in each step because the arm moves on. Returning false keeps
        // RunUntil going for its full time.
        auto hold = [&] {
            // The attackers stand 2.7 apart along the arm, at 2.2, 4.9 and 7.6, so they don't
            // overlap.
            for (size_t i = 0; i < attackers.size(); ++i)
                PutAtArm(*attackers[i], 2.2f + 2.7f * float(i), true);
            for (const Unit& defender : defenders)
                PutAtArm(*defender, 5, false);
            return false;
        };
        // The first 0.2 seconds bring the cars into place and aren't measured.
        RunUntil(hold, 0.2);
        float before = theirs->Progress();
        RunUntil(hold, 1.2);
        // A fall of the progress by 0.08 in 1.2 seconds gives 0.08 * 150 / 1.2 = 10. A base that
        // recovers gives a negative rate.
        float rate = (before - theirs->Progress()) * captureTime / 1.2f;
        // The cars leave the arm before the next measurement, side by side by their owner's
        // number, so that they don't push in it.
        for (const std::vector<Unit>& cars : {attackers, defenders})
            for (const Unit& car : cars)
                Park(*car, {float(car->OwnerID() % 10) * 6, 0, 70});
        return rate;
    }

    static bool IsAlarmRinging()
    {
        return std::ranges::any_of(FindAll<SoundSource>(Inactive::Skip), [](const Ref<SoundSource>& source) {
            return source->IsPlaying() && source->Clip->AssetName.starts_with("CaptureAlarm");
        });
    }

    void PushUntilTheAlarmRings()
    {
        Await(
            "the alarm",
            [&] {
                PutAtArm(Me(), 2.2f, true);
                return IsAlarmRinging();
            },
            3);
    }

    Ref<TeamBase> own, theirs;
};

TEST_F(BaseTest, TheRateDependsOnWhoPushes)
{
    Enter(5);
    std::vector<Unit> allies = Allies();
    Unit me = Me(), defender = Enemies().at(0);
    // The order of these calls matters, as the captured share carries over from one to the next.
    // This one needs an untouched base, and those with a negative rate need something to undo.
    EXPECT_EQ(Rate({}, {defender}), 0) << "a defender can't turn an untouched base";
    EXPECT_NEAR(Rate({me}), 10, 1);
    EXPECT_EQ(theirs->State(), CaptureState::Capturing);
    EXPECT_NEAR(Rate({me, allies.at(0)}), 13, 1.3);
    EXPECT_NEAR(Rate({me, allies.at(0), allies.at(1)}), 15, 1.5);
    EXPECT_NEAR(Rate({}), -2, 0.5);
    EXPECT_NEAR(Rate({me}, {defender}), 0, 0.5);
    EXPECT_NEAR(Rate({}, {defender}), -10, 1);

    // About 36 units are left by now. Falling by 2 a second they need some 18 seconds, well within
    // the 30.
    Await(
        "the base's rest", [&] { return theirs->State() == CaptureState::Idle; }, 30);
}

TEST_F(BaseTest, TheAlarmSoundsDuringACaptureOnly)
{
    Enter(3);
    EXPECT_FALSE(RunUntil(IsAlarmRinging, 1));
    PushUntilTheAlarmRings();
    Park(Me(), {0, 0, 70});
    EXPECT_TRUE(RunUntil([] { return !IsAlarmRinging(); }, 10));
}

TEST_F(BaseTest, TheAlarmEndsWhenAPauseOfTheApplicationEndsTheBattle)
{
    Enter(3);
    PushUntilTheAlarmRings();
    (*App::Paused)();
    // The pause ends the battle while the car is still at the arm, so the alarm can't count on the
    // capture's own end to silence it.
    Run(0.5);
    EXPECT_FALSE(IsAlarmRinging());
}

TEST_F(BaseTest, ADefenderCountsFromATwentiethOn)
{
    Enter(3);
    Unit defender = Enemies().at(0);
    auto captured = [&] { return 1 - theirs->Progress(); };
    auto pushUpTo = [&](float share) {
        Await(
            "the push",
            [&] {
                PutAtArm(Me(), 2.2f, true);
                PutAtArm(*defender, 5, false);
                return captured() >= share;
            },
            2);
    };
    pushUpTo(0.04f);
    // Up to a twentieth, or 7.5 units, the attacker pushes as if alone; from then on the two
    // cancel out. Without the defender the way from 0.04 to 0.07 would take about half a second,
    // so running out of the two seconds, which throws, shows that the capture stands still.
    EXPECT_THROW(pushUpTo(0.07f), std::runtime_error);
    EXPECT_NEAR(captured(), 0.05, 0.015);
}

struct BaseDriveTest : BaseTest, testing::WithParamInterface<int>
{
};

TEST_P(BaseDriveTest, ACarSteeredWithKeysPushesTheArmRound)
{
    Enter(3, GetParam());
    const SceneObject& arm = *theirs->Here().Find("Arm");
    Place(Me(), arm.ToWorld({-5, 0, 5}), arm.Angles().y + 90);
    const double start = Time().Time();
    auto steerAtTheArm = [&] {
        // The goal is worked out from the arm in each step and so moves round with it. The car
        // keeps chasing it and pushes the arm along.
        Vec3 goal = arm.ToWorld({2, 0, 4.5f});   // just beyond its middle
        float error = SignedAngle(Me().Transform()->Forward(), OnPlane(goal - Me().Position(), Vec3::Up), Vec3::Up);
        // Within 5 degrees to either side both keys are released, which keeps the car from
        // swinging to and fro.
        Keyboard::Set(Key::D, error > 5);
        Keyboard::Set(Key::A, error < -5);
        return theirs->State() == CaptureState::Captured;
    };
    const auto glow = [&] {
        return std::pair(own->Here().Find("Zone")->IsActive(), theirs->Here().Find("Zone")->IsActive());
    };
    EXPECT_EQ(glow(), std::pair(true, true));
    Await("the capture", steerAtTheArm, 25);
    // A lone car pushes 10 of the 150 units a second, which makes 15 seconds; the rest is the way
    // to the arm. The light and the heavy car must need the same time.
    EXPECT_NEAR(Time().Time() - start, 16, 1.5);
    EXPECT_EQ(own->State(), CaptureState::Blocked);
    EXPECT_EQ(glow(), std::pair(false, false)) << "nothing is left to capture";

    Run(0.2);
    // The capture gives a buff to the whole team, not only to the car that pushed, and none to the
    // enemy.
    EXPECT_EQ(Me().ActiveBuffs().size(), 1u);
    EXPECT_EQ(Allies().at(0)->ActiveBuffs().size(), 1u);
    EXPECT_EQ(Enemies().at(0)->ActiveBuffs().size(), 0u);
    EXPECT_EQ(Service<IStatistics>().GetStatByParameter(StatisticParameter::Capture)->Value(), 1);
    EXPECT_FALSE(Battle().BattleEnded());

    const int64_t silver = Service<IProfile>().Balance().Silver();
    // Quitting leaves out the pay for a victory, so what comes in is the reward for the capture
    // alone: 250, doubled to 500.
    QuitBattle();
    ReturnToHangar();
    EXPECT_EQ(Service<IProfile>().Balance().Silver() - silver, 2 * 250)
        << "double in the car's first battle of the day";
}

INSTANTIATE_TEST_SUITE_P(, BaseDriveTest, testing::Values(1, 3));   // the lightest and the heaviest car
}
