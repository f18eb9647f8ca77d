/*
 * Fires the vehicles' weapons in a running battle and checks the results that a player would
 * notice: firing rhythm, range, damage, locking, ramming, wrecks and guided shells. Begin() starts
 * the battle with a chosen car, Park() and Place() set the scene, and Pointer::Set(0, true) holds
 * the trigger while time runs. Outcomes are read from DamageTaken(), from a ShotLog that records
 * firing times, or from a listener that counts messages. Damage adds up over a test, so later
 * steps compare it with a value taken before.
 */
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "game/core/bus/StaticContainer.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IShellItemHolder.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/ShellPoolManager.h"
#include "game/vehicles/aiming/AimingBehaviour.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/parts/CrashTransformVehicle.h"
#include "game/vehicles/shells/Shell.h"
#include "game/vehicles/shells/ShellItem.h"
#include "game/vehicles/weapons/Weapon.h"
#include "tests/game/battle/ShotLog.h"
#include "tests/game/vehicles/ArenaTest.h"

using namespace engine;

using namespace KV;

namespace
{
// The expected figures of one car's gun, measured in EachCarTest from the times at which its
// shells leave.
struct Armament
{
    int car;
    int shellsInSalvo;
    double secondsBetweenSalvos;
    // Counted in shells and not in salvos: 24 shells at 6 a salvo make four salvos.
    int magazine;
    // Comes on top of the pause between salvos: 2.5 and 0.2 s give 2.7 s between the last shell of
    // one magazine and the first of the next.
    double magazineSeconds;
};

class EachCarTest : public ArenaTest, public testing::WithParamInterface<Armament>
{
};

using WeaponsTest = ArenaTest;
}

INSTANTIATE_TEST_SUITE_P(Vehicles, EachCarTest,
    testing::Values(Armament{ArenaTest::Dustfinch, 1, 0.2, 40, 2.5}, Armament{ArenaTest::Tinhorn, 1, 1.5, 6, 4},
        Armament{ArenaTest::Millstone, 1, 0.5, 20, 4}, Armament{ArenaTest::Brushfox, 6, 1, 24, 3},
        Armament{ArenaTest::Kettle, 1, 1, 6, 4.5}, Armament{ArenaTest::Twinfork, 2, 2, 8, 4},
        Armament{ArenaTest::Saltfox, 1, 0.2, 40, 2.5}, Armament{ArenaTest::Hayfork, 2, 2, 8, 4},
        Armament{ArenaTest::Grindstone, 1, 0.5, 20, 4}, Armament{ArenaTest::Goldpan, 1, 1, 6, 4.5}));

TEST_P(EachCarTest, ClimbsTheRampEmptiesItsMagazineAndHitsACrossingCarAtItsRange)
{
    const Armament& expected = GetParam();
    Begin(expected.car);
    EXPECT_LT(SecondsUntil([&] { return Car().SpeedPercent() > 0.95f; }), 3.5);
    Create(R"({ "extends": "styles/things/ramp", "position": [-60, 0, 0] })");
    Place(Car(), {-60, 0, -12}, 0);
    EXPECT_TRUE(RunUntil([&] { return Car().Position().y > 1; }, 4));
    // Having been above 1 m, the car must come down again beyond the ramp, so it has to cross it
    // and not just climb it.
    EXPECT_TRUE(RunUntil([&] { return Car().IsOnGround() && Car().Position().z > 20; }, 4));

    const float range = Car().Settings()[Setting::AttackLength]->Max();
    Ref<ShotLog> shots = New<ShotLog>();
    Car().Weapon()->AddSubscriber(shots);
    MakeTough(Enemy());
    Park(Car(), {0, 0, 0});
    constexpr float beyondAnyMuzzle = 8;   // the range counts from the gun
    Park(Enemy(), {0, 0, range + beyondAnyMuzzle}, 90);
    Pointer::Set(0, true);
    Run(0.5);
    EXPECT_TRUE(shots->times.empty()) << "no target in range";

    Park(Enemy(), {0, 0, 12}, 90);
    // Waits for one shell more than a magazine holds, so the log includes the first shell after
    // the reload and the indices below exist.
    ASSERT_TRUE(RunUntil([&] { return int(shots->times.size()) > expected.magazine; }));
    const std::vector<double>& times = shots->times;
    // The shells of a salvo leave in the same frame and carry equal times, so comparing them
    // exactly is enough to count them.
    EXPECT_EQ(std::ranges::count(times, times[0]), expected.shellsInSalvo);
    EXPECT_NEAR(times[expected.shellsInSalvo] - times[0], expected.secondsBetweenSalvos, 0.03);
    EXPECT_NEAR(times[expected.magazine] - times[expected.magazine - 1],
        expected.magazineSeconds + expected.secondsBetweenSalvos, 0.05);
    Run(0.01);
    Pointer::Set(0, false);
    // Lets shells in flight land, as the average divides the damage by all logged shots, including
    // any fired since the wait ended.
    Run(0.6);
    const Clamper& damage = *Car().Settings()[Setting::Damage];
    const float perShell = float(DamageTaken(Enemy())) / float(times.size());
    EXPECT_GE(perShell, std::trunc(damage.Min()));
    EXPECT_LE(perShell, damage.Max());
    const auto& stats = Service<IBattleStatistics>().BattleStats();
    EXPECT_EQ(stats.Get("Hits"), stats.Get("Shoots")) << "no salvo missed";

    // The enemy crosses at 14 m/s, and the car fires once, when the enemy is straight ahead.
    Park(Enemy(), {-3, 0, range - 1}, 90);
    Run(2.4);
    const int before = DamageTaken(Enemy());
    for (float x = -3; x < 12; x += 14 * 0.02f)
    {
        // At 0.28 m a frame the trigger is held for seven frames, from x 0.08 to 1.76. That is
        // about 0.14 s, less than the shortest pause between salvos, 0.2 s.
        Pointer::Set(0, x > 0 && x < 2);
        Enemy().Transform()->SetPosition({x, 0, range - 1});
        Frame();
    }
    Run(0.4);
    EXPECT_GT(DamageTaken(Enemy()), before);
}

TEST_F(WeaponsTest, TheGunIsReadyOnlyWhenReloadedAndAimed)
{
    Begin(Tinhorn);
    Weapon& gun = *Car().Weapon().As<Weapon>();
    ASSERT_TRUE(RunUntil([&] { return gun.IsReady(); }));
    gun.SetIsAimingReady(false);
    EXPECT_FALSE(gun.IsReady());

    gun.SetIsReloaded(false);
    gun.SetReloadingProgress(0.5f);
    // Half the progress leaves half the reloading time. Readiness to aim was set to false above
    // and isn't set back here, so the car has to restore it by itself in the meantime.
    EXPECT_NEAR(SecondsUntil([&] { return gun.IsReady(); }), gun.ReloadingTimeSeconds() / 2, 0.05);
}

TEST_F(WeaponsTest, TheGunWaitsForItsElevationAndFiresAtItsLimit)
{
    Begin(Tinhorn);
    MakeTough(Enemy());
    Park(Car(), {0, 0, 0});
    Park(Enemy(), {0, 0, 30}, 90);
    Ref<ShotLog> shots = New<ShotLog>();
    Car().Weapon()->AddSubscriber(shots);
    // Holds the trigger until a shot is logged or 3 s have passed, then leaves a second for the
    // shell to land. Tells whether a shot was fired.
    auto fireOnce = [&] {
        shots->times.clear();
        Pointer::Set(0, true);
        const bool hasFired = RunUntil([&] { return !shots->times.empty(); }, 3);
        Pointer::Set(0, false);
        Run(1);
        return hasFired;
    };
    // The gun starts 40 degrees off a level target, so a hit shows that it waited until it was
    // raised.
    Car().TurretController()->SetCannonAngle(-40);
    ASSERT_TRUE(fireOnce());
    EXPECT_GT(DamageTaken(Enemy()), 0);

    // With limits that leave out the level position the gun can't point at the enemy, yet it must
    // still fire. No damage is expected.
    Car().TurretController()->SetVerticalAngles({-30, -20, -10});
    EXPECT_TRUE(fireOnce());
}

TEST_F(WeaponsTest, WithoutAutoAimOnlyAnEnemyStraightAheadIsShotAt)
{
    EditContent("resources/_ProjectContext/Options.object.json",
        [](Json& object) { object.At("Options").At("controlsApplier").Set("autoAim", false); });
    Begin(Dustfinch);
    MakeTough(Enemy());
    Park(Car(), {0, 0, 0});
    Pointer::Set(0, true);
    // The places lie about 22 degrees to the side, about 3 degrees to the side, and behind.
    for (auto [place, isHit] : {std::pair(Vec3{8, 0, 20}, false), {{1, 0, 20}, true}, {{0, 0, -20}, false}})
    {
        Park(Enemy(), place);
        // Shells fired at the previous place land in this second, before the damage is noted.
        Run(1);
        const int before = DamageTaken(Enemy());
        Run(1);
        EXPECT_EQ(DamageTaken(Enemy()) > before, isHit) << place.x << " " << place.z;
    }
}

TEST_F(WeaponsTest, ASteeringCarFiresAtAnyFrameRate)
{
    Begin(Dustfinch);
    MakeTough(Enemy());
    Park(Enemy(), {8, 0, 20});
    Keyboard::Set(Key::D, true);
    Pointer::Set(0, true);
    for (double frame : {1 / 20.0, 1 / 60.0})
    {
        Place(Car(), {0, 0, 0}, 0);
        const int before = DamageTaken(Enemy());
        Run(3, frame);
        // Asks for more than 160 points, such as ten hits of 16, at 20 as well as at 60 frames a
        // second.
        EXPECT_GT(DamageTaken(Enemy()) - before, 10 * 16) << frame;
    }
}

TEST_F(WeaponsTest, WallsStopShellsFriendsTakeNothingAndSpentAmmunitionIsReplaced)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    Park(Enemy(), {0, 0, 20}, 90);
    Ref<SceneObject> wall = Wall({0, 2, 10}, {6, 4, 0.1f});
    Pointer::Set(0, true);
    Run(1);
    // More than three of the 40 shells are gone, so the enemy's zero damage isn't due to a silent
    // gun.
    EXPECT_LT(Car().Weapon()->CurrentCage(), 37);
    // The friend takes his place before the wall goes, so at no moment is the way to the enemy
    // open.
    Park(Friend(), {0, 0, 15}, 90);
    Destroy(wall);
    Run(1);
    Pointer::Set(0, false);
    Run(0.5);
    EXPECT_EQ(DamageTaken(Enemy()), 0);
    EXPECT_EQ(DamageTaken(Friend()), 0);
    EXPECT_LE(FindAll<Shell>(Inactive::Include).size(), 2u) << "shells are reused";

    // Kept in a Ref because Consumable() returns another one once this is used up.
    Ref<IConsumableBattle> first = Car().Weapon()->Consumable();
    first->ChangeAmount(2, true);
    Pointer::Set(0, true);
    Run(1);
    EXPECT_EQ(first->Amount()->Whole(), 0);
    EXPECT_EQ(Car().Weapon()->Consumable()->SlotID(), Weapon::SECOND_AMMUNITION_SLOT);
}

TEST_F(WeaponsTest, ShellsPassAMarkedWallButSightDoesNot)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    Park(Enemy(), {0, 0, 20}, 90);
    // The wall spans x from -6.5 to 0.5. Turned by 90 degrees, the enemy points along x, so its
    // front sticks out on the right.
    Ref<SceneObject> wall = Wall({-3, 2, 18}, {7, 4, 0.1f});   // the enemy's front stands out
    wall->Add("IgnoreShellCollisionMark");
    Pointer::Set(0, true);
    Run(1);
    EXPECT_GT(DamageTaken(Enemy()), 0);
    const AimPointInfo seen = Car().AimingBehaviour().As<AimingBehaviour>()->VisiblePointOf(Enemy(), {});
    // In the enemy's own coordinates this is 2.25 m towards its front, at about x 2.25 in the
    // world and so clear of the wall's edge at 0.5.
    EXPECT_EQ(seen.LocalPoint, Vec3({0, 1, 2.25f}));
}

TEST_F(WeaponsTest, HitsAreSentInBatchesAndGoldShellsCritAndSetFire)
{
    constexpr int fire = 3;
    Begin(Dustfinch);
    MakeTough(Enemy());
    Ref<FakeListener> hits = Listen(Enemy());
    Run(0.4);
    for (int i = 0; i < 10; ++i)
        Enemy().ChangeHitPoints(Car().OwnerID(), 15, Enemy().Position(), ShellType::Usual, false);
    Run(0.4);
    // Ten hits are reported in one message, while all 10 times 15 points count.
    EXPECT_EQ(hits->Count(Message::Hit), 1);
    EXPECT_EQ(DamageTaken(Enemy()), 150);

    const float plainDamage = Car().Settings()[Setting::Damage]->Max();
    Press(Key::Digit2);
    IConsumableBattle& gold = *Car().Weapon()->Consumable();
    ASSERT_EQ(gold.SlotID(), Weapon::SECOND_AMMUNITION_SLOT);
    EXPECT_GT(Car().Settings()[Setting::Damage]->Max(), plainDamage);
    // A probability above 1 makes every hit critical, which takes chance out of the first check.
    // With factor 10, 160 points mean a plain damage of at least 16.
    gold.Settings().Add(Setting::CritProbability, Clamper(1.1f));
    gold.Settings().Add(Setting::CritFactor, Clamper(10));

    Park(Car(), {0, 0, 0});
    Park(Enemy(), {0, 0, 12}, 90);
    Pointer::Set(0, true);
    ASSERT_TRUE(RunUntil([&] { return hits->Count(Message::Hit) > 1; }, 2));
    EXPECT_GE(DamageTaken(Enemy()), 150 + 160) << "the first hit; it may also set fire at once";
    ASSERT_TRUE(RunUntil([&] { return bool(Enemy().BuffController()->GetActiveBuff(fire)); }, 8));

    // A player who leaves takes the buffs that they caused with them.
    Pointer::Set(0, false);
    // The trigger is released first, so that no further shell sets the enemy on fire again.
    Run(0.1);
    Dispatcher::SendLocalEvent(EventId::PlayerDisconnected, EventInfo_I(Car().OwnerID()));
    EXPECT_FALSE(Enemy().BuffController()->GetActiveBuff(fire));
}

TEST_F(WeaponsTest, OnlyThePlayersOwnMissesAreSpoken)
{
    Begin(Dustfinch);
    Park(Enemy(), {5, 0, 0});
    Park(Car(), {-5, 0, 0});
    Wall({0, 2, 10}, {20, 4, 0.1f});
    Ref<FakeListener> voices = Listen(StaticContainer::Instance());
    // The enemy has to shoot first: the count keeps growing, and it must be 0 after his miss and 1
    // after the player's. Both shots are marked as the player's, so the silence depends on who
    // owns the weapon.
    for (IUnitBehaviour* shooter : {&Enemy(), static_cast<IUnitBehaviour*>(&Car())})
    {
        shooter->Weapon().As<Weapon>()->Shoot(
            {.position = shooter->Position() + Vec3{0, 1.5f, 3}, .hitMask = Car().HitMask(), .isMine = true});
        Run(1);
        EXPECT_EQ(voices->Count(Message::VoiceRequest), shooter->IsMine());
    }
}

TEST_F(WeaponsTest, ARocketSplashesEachEnemyNearItsImpactOnce)
{
    Begin(Kettle);
    Park(Car(), {0, 0, 0});
    Park(Enemy(0), {0, 0, 20}, 0);
    Park(Enemy(1), {3.5f, 0, 20.8f}, 0);
    Park(Enemy(2), {-7, 0, 21}, 0);
    // The friend stands as far from the impact as Enemy(1), mirrored, so he is spared for his side
    // and not for his distance.
    Park(Friend(), {-3.5f, 0, 20.8f}, 0);
    Pointer::Set(0, true);
    Run(1, 0.05);
    EXPECT_NEAR(DamageTaken(Enemy(0)), 170, 18);
    EXPECT_NEAR(DamageTaken(Enemy(1)), DamageTaken(Enemy(0)) / 2, 1);
    EXPECT_EQ(DamageTaken(Enemy(2)), 0);
    EXPECT_EQ(DamageTaken(Friend()), 0);
}

TEST_F(WeaponsTest, ARocketThatMissesBurstsAtItsRange)
{
    Begin(Kettle);
    const float range = Car().Settings()[Setting::AttackLength]->Max();
    Park(Car(), {0, 0, 0});
    // The rocket flies along z and passes the enemy 2.5 m to the side, so what hurts him is the
    // burst at the end of its range. The 85 expected below is half of a direct hit's 170.
    Park(Enemy(), {2.5f, 0, range + 3}, 0);
    Run(0.1);
    Weapon& gun = *Car().Weapon().As<Weapon>();
    gun.Shoot({.position = {0, 1.5f, 1}, .hitMask = Car().HitMask(), .isMine = true});
    Run(1);
    EXPECT_NEAR(DamageTaken(Enemy()), 85, 10);
}

TEST_F(WeaponsTest, AShotgunSpreadsItsShellsEvenly)
{
    Begin(Brushfox);
    Park(Car(), {0, 0, 0});
    Park(Enemy(), {0, 0, 21});
    Pointer::Set(0, true);
    ASSERT_TRUE(RunUntil([] { return bool(FindFirst<Shell>(Inactive::Skip)); }, 1));
    // Six shells at steps of 2.8 degrees run from -7 to 7. The next step would be 9.8, so the
    // final check also proves that there were six. The loop relies on finding the shells in the
    // order of their angles.
    float yaw = -7;
    for (const Ref<Shell>& shell : FindAll<Shell>(Inactive::Skip))
        EXPECT_NEAR(AngleDifference(0, shell->Here().Angles().y), std::exchange(yaw, yaw + 2.8f), 0.3);
    EXPECT_NEAR(yaw, 9.8, 0.01);
}

TEST_F(WeaponsTest, RamsHurtEnemiesFromTheFrontOnly)
{
    Begin(Dustfinch);
    for (auto [victim, least, most] : {std::tuple(&Enemy(), 55, 60), std::tuple(&Friend(), 0, 0)})
    {
        Park(*victim, {0, 0, 0}, 90);
        Place(Car(), {0, 0, -40}, 0);
        Run(5);
        EXPECT_GE(DamageTaken(*victim), least);
        EXPECT_LE(DamageTaken(*victim), most);
        // Clears the lane for the next victim. The upper bound is worked into the place, so the
        // enemy goes to x 90 and the friend to x 30.
        Park(*victim, {float(30 + most), 0, 0});
    }

    Park(Enemy(1), {0, 0, 0});
    // The car faces away and is pushed backwards into the enemy at 12 m/s, so it is the rear that
    // hits.
    Place(Car(), {0, 0, -5}, 180);
    Car().UnitOptions().rigidbody->SetVelocity({0, 0, 12});
    Run(1);
    EXPECT_EQ(DamageTaken(Enemy(1)), 0);
}

TEST_F(WeaponsTest, ASecondRamHurtsOnlyAfterAPause)
{
    Begin(Dustfinch);
    MakeTough(Enemy());
    Park(Enemy(), {0, 0, 0}, 90);
    Place(Car(), {0, 0, -40}, 0);
    ASSERT_TRUE(RunUntil([&] { return DamageTaken(Enemy()) > 0; }, 5));
    // Rams from 6 m at 16 m/s, which makes contact well within the half second, and returns just
    // the damage that this ram added.
    auto ramAgain = [&] {
        const int before = DamageTaken(Enemy());
        Place(Car(), {0, 0, -6}, 0);
        Car().UnitOptions().rigidbody->SetVelocity({0, 0, 16});
        Run(0.5);
        return DamageTaken(Enemy()) - before;
    };
    EXPECT_EQ(ramAgain(), 0);
    // Back at z -40 for 0.3 s, the car is out of touch with the enemy, which gives the pause after
    // which a ram counts again.
    Place(Car(), {0, 0, -40}, 0);
    Run(0.3);
    EXPECT_GT(ramAgain(), 0);
}

TEST_F(WeaponsTest, AKillLeavesAWreckThatSinksAndTheCameraFollowsTheKiller)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    Park(Enemy(), {0, 0, 15}, 90);
    // Held as a Ref, which becomes empty if the car is removed; the condition below checks that
    // before it asks anything of the victim.
    Ref<IUnitBehaviour> victim = Enemy();
    // Leaves few points, so the kill comes within the 2 s.
    victim->HPSystem()->SetArmor(10, -1, 0, false);
    Pointer::Set(0, true);
    ASSERT_TRUE(RunUntil([&] { return !victim || victim->IsDestroyed(); }, 2));
    Pointer::Set(0, false);
    Ref<CrashTransformVehicle> wreck = FindFirst<CrashTransformVehicle>(Inactive::Skip);
    ASSERT_TRUE(wreck);
    EXPECT_NEAR(wreck->Here().Position().z, 15, 0.1);
    Picture("wreck");
    const float top = wreck->Here().Position().y;
    const auto burns = [&] {
        return std::ranges::any_of(wreck->Here().AllBelow<Particles>(Inactive::Skip), &Particles::IsPlaying);
    };
    const auto heights = [&] {
        std::vector<float> all;
        for (const Ref<RigidBody>& piece : wreck->Here().AllBelow<RigidBody>(Inactive::Skip))
            all.push_back(piece->Position().y);
        return all;
    };
    Run(0.5);
    // The smallest of an empty list is undefined, so the pieces must be there first.
    ASSERT_FALSE(heights().empty());
    EXPECT_GT(std::ranges::min(heights()), 2) << "wheels and plates fly";
    // At 9.9 s after the wreck was found it must not have sunk at all; 2.1 s later it lies one
    // metre lower.
    Run(9.4);
    EXPECT_LT(std::ranges::max(heights()), 1);
    EXPECT_EQ(wreck->Here().Position().y, top);
    EXPECT_TRUE(burns());
    Run(2.1);
    EXPECT_NEAR(wreck->Here().Position().y, top - 1, 0.05);

    Ref<IUnitBehaviour> killer = Enemy(1);
    Car().ChangeHitPoints(killer->OwnerID(), 5000, Car().Position(), ShellType::Usual, false);
    EXPECT_NEAR(SecondsUntil([&] { return Service<IMainCamera>().CurrentTarget() == killer; }), 1.15, 0.2);
    // The wreck is checked first because burns() looks into it. The loop ends either way, and the
    // next check tells whether the smoke or the wreck went first.
    RunUntil([&] { return !wreck || !burns(); });
    EXPECT_TRUE(wreck) << "its smoke has faded before it goes";
    EXPECT_TRUE(RunUntil([&] { return !wreck; }, 12));
}

TEST_F(WeaponsTest, TheWreckOfAJumpingCarLiesOnTheGround)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    // The enemy dies 3 m up and rolled by 60 degrees. Its wreck must drop the height and the roll
    // but keep the heading of 30.
    Enemy().Transform()->SetPose({0, 3, 15}, Rotation::FromAngles({0, 30, 60}));
    Kill(Enemy(), Car());
    const SceneObject& wreck = FindFirst<CrashTransformVehicle>(Inactive::Skip)->Here();
    EXPECT_NEAR(wreck.Position().y, 0, 0.01);
    EXPECT_NEAR(wreck.Up().y, 1, 0.01);
    EXPECT_NEAR(wreck.Find("Body/Turret")->Up().y, 1, 0.01);
    EXPECT_NEAR(wreck.Angles().y, 30, 1);
}

TEST_F(WeaponsTest, TheLockPrefersTheNearestThenTheOneAheadAndEndsOutOfRange)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    // A second without the trigger lets the old lock go, so each call shows a fresh choice after
    // 0.04 s.
    auto locked = [&] {
        Pointer::Set(0, false);
        Run(1);
        Pointer::Set(0, true);
        Run(0.04);
        return Car().AimPoint().Target();
    };
    // Places are set from the muzzle, so the distances compared are exactly 20 m to the side and
    // 20.6 or 20.4 m ahead. Being ahead thus makes up for 0.4 m but not for 0.6.
    const float muzzle = Car().TurretController()->ShotPoint()->Position().z;
    Park(Enemy(0), {20, 0, muzzle});
    Park(Enemy(1), {0, 0, muzzle + 20.6f});
    EXPECT_EQ(locked(), Ref<IUnitBehaviour>(Enemy(0)));
    Park(Enemy(1), {0, 0, muzzle + 20.4f});
    EXPECT_EQ(locked(), Ref<IUnitBehaviour>(Enemy(1)));
    EXPECT_EQ(Service<BattleDataContainer>().Target(), Ref<IUnitBehaviour>(Enemy(1)));

    auto& aiming = *Car().AimingBehaviour().As<AimingBehaviour>();
    Run(0.5);
    // Points the barrel by hand, so that the next two checks differ in the target alone.
    Car().TurretController()->ShotPoint()->LookAt(Enemy(1).Position());
    EXPECT_TRUE(aiming.CheckTarget2(Enemy(1)));
    EXPECT_FALSE(aiming.CheckTarget2(Enemy(0))) << "the barrel points elsewhere";
    Wall({0, 2, 10}, {6, 4, 0.1f});
    EXPECT_FALSE(aiming.CheckTarget2(Enemy(1)));

    // Beyond the gun's range the lock must pass to the other enemy while the trigger is still
    // held.
    Park(Enemy(1), {0, 0, 50});
    Run(0.1);
    EXPECT_EQ(Car().AimPoint().Target(), Ref<IUnitBehaviour>(Enemy(0)));
    EXPECT_TRUE(aiming.WasReleasedRecently(Enemy(1)));
}

TEST_F(WeaponsTest, AnEnemyInTheMiddleOfTheViewIsLockedBeforeANearerOne)
{
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    Park(Enemy(0), {-2.6f, 0, 0});
    Park(Enemy(1), {0, 0, 40});
    Ref<BattleDataContainer> data = Service<BattleDataContainer>();
    InputPlayer::Get().Feed("Cam_Y", 1);
    Run(3);
    // The camera has been tilted down for 3 s, so the middle of the view meets the ground about 5
    // m ahead. Enemy(1) is put there, farther from the car than Enemy(0) at 2.6 m.
    const Vec3 middle = data->CameraHitPoint();
    ASSERT_NEAR(middle.z, 5, 1);
    Park(Enemy(1), middle + Vec3{1, 0, 0}, 90);
    Run(0.1);
    Pointer::Set(0, true);
    Run(1.5);
    EXPECT_GT(DamageTaken(Enemy(1)), 0);
    EXPECT_EQ(DamageTaken(Enemy(0)), 0);

    // While the point moves, the lock holds as long as the middle of the screen is within the target's rectangle.
    auto& aiming = *Car().AimingBehaviour().As<AimingBehaviour>();
    aiming.SetLockingState(AimingBehaviour::LockingStates::MovePoint);
    // The ray reports the point but no unit, so the lock must come from the screen rectangle, and
    // IsCameraOnTarget stays false.
    data->SetCameraRaycastHit({}, middle);
    EXPECT_EQ(aiming.LockingState(), AimingBehaviour::LockingStates::Locked);
    EXPECT_NEAR(aiming.AimPoint().ScreenPoint.x, 0.3, 0.15);
    EXPECT_FALSE(aiming.AimPoint().IsCameraOnTarget);
}

TEST_F(WeaponsTest, GuidedMissilesFollowTheirVictimAndDecoysDrop)
{
    // Both shell templates must exist before the battle starts, since launch() asks the pool for
    // them by name.
    Write("bundles/shells/Shell_SACLOSMissile.object.json",
        R"({ "extends": "styles/shell", "SACLOSMissile": { "trackingOwnersEnabled": true } })");
    Write("bundles/shells/Shell_IRCM.object.json", R"({ "extends": "styles/shell", "IRCM": {} })");
    Begin(Dustfinch);
    Park(Car(), {0, 0, 0});
    Park(Enemy(), {30, 0, 30});
    auto launch = [&](ShellType type, Vec3 from) {
        Shell::Shot shot{.damage = 70, .hitMask = Car().HitMask(), .info = GunShellInfo::GetShellInfoForType(type)};
        shot.info.maxDistance = 100;
        shot.victimId = Enemy().OwnerID();
        Ref<Shell> shell;
        // The pool may hand out nothing at first, so it is asked again until a shell comes. The
        // assignment inside the condition is intended.
        EXPECT_TRUE(RunUntil([&] {
            return bool(shell = Service<IBattleController>().ShellPoolManager().GetShell(
                            shot.info.shellTemplateName, from, {}));
        }));
        shell->Activate(Car(), shot);
        return shell;
    };

    // The start lies about 52 m from the enemy, within the 100 m set above, and the missile has to
    // turn to reach him. Exactly 70 points mean one hit.
    Ref<Shell> missile = launch(ShellType::Missile_SACLOS, {0, 30, 0});
    EXPECT_EQ(Shell::ActiveShells(Car().OwnerID()), std::vector{missile});
    Run(1);
    EXPECT_EQ(DamageTaken(Enemy()), 70);
    EXPECT_TRUE(Shell::ActiveShells(Car().OwnerID()).empty());

    Ref<Shell> decoy = launch(ShellType::IRCM, {10, 3, 0});
    EXPECT_TRUE(RunUntil([&] { return !decoy->IsLive(); }, 0.2));
    EXPECT_EQ(decoy->Here().Position().x, 10);

    Ref<IShellItemHolder> database = Service<IMainData>().LoadShellItemHolder();
    for (ShellNames gun : Members<ShellNames>())
        EXPECT_EQ(database->GetByName(NameOf(gun))->templateName, NameOf(gun) + "Shell");
    // An unknown id falls back to the first entry instead of giving nothing.
    EXPECT_EQ(database->GetById(-5), database->GetByName(database->GetNames().front()));
}
