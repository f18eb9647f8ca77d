/*
 * Drives real cars over the flat test map and measures speed, turning rate, height and heading. A
 * car accelerates without any key, so tests only place it, steer or put something in its way, and
 * then wait in game time. Most limits are narrow bands around the intended handling, so a change
 * to engine, wheel or steering values is likely to show up here.
 */
#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/render/Particles.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/InputSender.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/parts/PhysicEffects.h"
#include "tests/game/vehicles/ArenaTest.h"

using namespace engine;

using namespace KV;

using DrivingTest = ArenaTest;

TEST_F(DrivingTest, TheCarDrivesByItselfAndOnlyAAndDSteer)
{
    Begin(Dustfinch);
    Place(Car(), {0, 0, -80}, 0);
    // S is held throughout the test and must change nothing: the car still reaches its top speed
    // of about 16 and keeps to a straight line.
    Keyboard::Set(Key::S, true);
    EXPECT_NEAR(SecondsUntil([&] { return Speed() > 15.9f; }), 1.5, 0.3);
    Run(1);
    EXPECT_NEAR(Speed(), 16, 0.4);
    EXPECT_NEAR(Car().Position().x, 0, 0.2);
    EXPECT_NEAR(Car().Position().y, 0, 0.05) << "the wheels stand where the model has them";

    for (auto [key, rate] : {std::pair(Key::D, 2.3f), std::pair(Key::A, -2.3f)})
    {
        Keyboard::Set(key, true);
        Run(1.5);
        EXPECT_NEAR(Car().AngularVelocity().y, rate, 0.05);
        EXPECT_LT(Angle(Car().Velocity(), Car().Transform()->Forward()), 8) << "it goes where it points";
        EXPECT_GT(Speed(), 14);
        // Released before the other direction is tried, or both keys would be down at once.
        Keyboard::Set(key, false);
    }
    EXPECT_GT(Car().Odometer(), 75);
}

TEST_F(DrivingTest, ACarGetsFreeFromAShedAndFromItsRoof)
{
    Begin(Millstone);
    Create(R"({ "extends": "styles/things/shed", "position": [0, 0, 20], "rotation": [0, 180, 0] })");
    Place(Car(), {0, 0, 0}, 0);
    Run(4);
    // The car has to be stuck first. If it weren't, gaining speed afterwards would say nothing
    // about getting free.
    ASSERT_LT(Speed(), 0.5);
    Keyboard::Set(Key::D, true);
    EXPECT_LT(SecondsUntil([&] { return Speed() > 5; }), 3.5);
    Keyboard::Set(Key::D, false);

    // With its usual low centre of mass the car would roll back onto its wheels by itself.
    RigidBody& body = *Car().UnitOptions().rigidbody;
    body.SetCentreOfMass({0, 1.8f, 0});
    Place(Car(), {0, 2.7f, -30}, 0);
    Car().Transform()->SetAngles({0, 70, 180});
    // The car must lie almost still, and the wait ends only on a frame whose number divides by 50.
    // The measurement below thus starts at a fixed phase of the frame count.
    ASSERT_TRUE(RunUntil([&] { return Length(Car().Velocity()) < 0.05f && Time().FrameCount() % 50 == 0; }));
    const float lying = Car().Position().y;
    // An up vector with y above 0.99 is within about 8 degrees of upright. The height check after
    // it shows that the car is lifted by about 3 while it is righted.
    EXPECT_LT(SecondsUntil([&] { return Car().Transform()->Up().y > 0.99f; }), 2.7);
    EXPECT_NEAR(Car().Position().y, lying + 3, 0.2);
    EXPECT_TRUE(RunUntil([&] { return Car().IsOnGround() && Speed() > 3; }, 4));
}

TEST_F(DrivingTest, ATouchStickNamesTheHeadingAndAReleasedOneKeepsIt)
{
    gameOptions = {"--touch"};
    Begin(Dustfinch);
    Place(Car(), {0, 0, 0}, 0);
    // The stick at (-0.7, -0.7) stands for a heading of 225 degrees. From 0 that is 135 to the
    // left or 225 to the right, so the turning rate must be negative.
    InputPlayer::Get().Feed("Horizontal", -0.7f);
    InputPlayer::Get().Feed("Vertical", -0.7f);
    Run(0.2);
    InputPlayer::Get().Feed("Horizontal", 0);
    InputPlayer::Get().Feed("Vertical", 0);
    Run(0.1);
    EXPECT_LT(Car().AngularVelocity().y, -1.9f) << "the shorter way round";
    // The front wheel is turned 35 degrees to the left against the body, while the rear one stays
    // in line with it.
    EXPECT_NEAR(AngleAbout(Car().Here().Right(), Car().Here().Find("WheelFL")->Right(), Vec3::Up), -35, 1);
    EXPECT_NEAR(Angle(Car().Here().Right(), Car().Here().Find("WheelRL")->Right()), 0, 1);
    // The stick was let go long ago, yet the car has to complete the turn to the heading it named.
    Run(2);
    EXPECT_NEAR(Car().Transform()->Angles().y, 225, 2);
}

TEST_F(DrivingTest, SimplifiedWheelsEaseTheSteeringAndRockTheBody)
{
    ExtendCar(Dustfinch,
        R"({ "PhysicEffects": { "effects": { "Steering": { "duration": 0.2, "torque": 5, "forceMode": "Velocity" } } } })");
    Begin(Dustfinch);
    Ref<FakeListener> heard = Listen(Car());
    Place(Car(), {0, 0, -80}, 0);
    Car().InitWheels(false);
    Run(0.5);
    EXPECT_GT(Speed(), 20) << "the doubled drive value is the velocity itself";

    Keyboard::Set(Key::D, true);
    Run(0.1);
    // After a tenth of a second the steering has covered only part of its way to 1, which is the
    // easing in question.
    EXPECT_NEAR(Car().XAxisAcceleration(), 0.4, 0.09);
    EXPECT_EQ(heard->Count(Message::SteerStateChange), 1);
    EXPECT_GT(std::abs(Car().LocalAngularVelocity().z), 0.3) << "the kick rolls the body";
    Keyboard::Set(Key::D, false);
    Keyboard::Set(Key::W, true);
    Run(0.5);
    EXPECT_EQ(heard->Last(Message::SteerStateChange).at(0), Value(0));
    EXPECT_EQ(heard->Last(Message::MoveStateChange), (Params{1, false}));

    // With physics switched off the effects component is off too and gravity is 45, but the car
    // must still move by itself.
    Car().SwitchPhysics(false);
    EXPECT_EQ(Car().Gravity(), 45);
    EXPECT_FALSE(Car().Here().Get<PhysicEffects>()->SwitchedOn());
    const Vec3 before = Car().Position();
    Run(0.5);
    EXPECT_GT(Distance(before, Car().Position()), 5);
}

TEST_F(DrivingTest, ACarSlidesAlongAWallGlancesOffARockAndStaysLevelInACrash)
{
    struct Crash
    {
        const char* obstacle;
        // The bound for the head-on wall is slightly below zero, which leaves room for a small
        // bounce backwards. The slanted wall and the rock must let the car keep going.
        float leastSpeed;   // at any moment
    };
    const Crash crashes[] = {
        {R"({ "position": [0, 1, 0], "rotation": [0, 20, 0], "BoxShape": { "size": [1, 4, 100] } })", 9},
        {R"({ "extends": "styles/things/rockTall", "position": [1, 0, 0] })", 4},
        {R"({ "position": [0, 1, 0], "BoxShape": { "size": [100, 4, 1] } })", -0.5f},
    };
    Begin(Dustfinch);
    for (const auto& [obstacle, leastSpeed] : crashes)
    {
        Ref<SceneObject> made = Create(obstacle);
        Place(Car(), {0, 0, -40}, 0);
        // Measuring starts shortly before the obstacle at z = 0, so the acceleration from a
        // standstill doesn't count as the slowest moment.
        ASSERT_TRUE(RunUntil([&] { return Car().Position().z > -12; }, 4));
        float slowest = Speed(), steepest = 0;
        for (int frame = 0; frame < 100; ++frame)
        {
            Frame();
            slowest = std::min(slowest, Speed());
            steepest = std::max(steepest, Angle(Car().Transform()->Up(), Vec3::Up));
        }
        EXPECT_GE(slowest, leastSpeed) << obstacle;
        EXPECT_LT(steepest, 15) << obstacle;
        // Removed so that the next run meets only its own obstacle.
        Destroy(*made);
    }
}

TEST_F(DrivingTest, ACarWithoutWheelsSlidesOnItsTerrainContacts)
{
    // No wheel is listed as a collider any more, the four usual ones are inactive and only an
    // unlisted spare is left. Ground contact then has to come from the body touching the terrain.
    ExtendCar(Dustfinch, R"({ "UnitOptions": { "wheelColliders": [] }, "children": [
        { "name": "Spare", "Wheel": {} },
        { "name": "WheelFL", "active": false }, { "name": "WheelFR", "active": false },
        { "name": "WheelRL", "active": false }, { "name": "WheelRR", "active": false }] })");
    Begin(Dustfinch);
    // Dropped from a height of 2, so that the car is seen in the air first and on the ground
    // afterwards.
    Place(Car(), {0, 2, -80}, 0);
    Run(0.2);
    EXPECT_FALSE(Car().IsOnGround());
    EXPECT_TRUE(RunUntil([&] { return Car().IsOnGround() && Speed() > 10; }, 3));
}

TEST_F(DrivingTest, RampsWaterAndCruiseControl)
{
    Begin(Dustfinch);
    Create(R"({ "layer": "Bonus", "Springboard": { "jumpForce": 10 },
        "BoxShape": { "size": [40, 4, 1], "isTrigger": true } })");
    // The push depends on how straight the car meets the ramp: the full 10 at 0 degrees, half of
    // it at 32.5 and none at 45.
    for (auto [yaw, push] : {std::pair(0.f, 10.f), std::pair(32.5f, 5.f), std::pair(45.f, 0.f)})
    {
        Place(Car(), {0, 0, -4}, yaw);
        float biggestGain = 0;
        for (float last = 0; Car().Position().z < 4; last = Speed())
        {
            Frame();
            // The largest gain within one frame sets the ramp's sudden push apart from the
            // engine's steady acceleration, which adds little per frame and is covered by the
            // tolerance of 0.7.
            biggestGain = std::max(biggestGain, Speed() - last);
        }
        EXPECT_NEAR(biggestGain, push, 0.7) << yaw;
        Run(1);
        EXPECT_EQ(Car().UnitOptions().rigidbody->Frozen, Freeze::None);
    }

    constexpr int waterDebuff = 200;
    Create(R"({ "layer": "Water", "tag": "WaterDrown", "position": [60, 0, 0],
        "BoxShape": { "size": [20, 4, 20], "isTrigger": true } })");
    Place(Car(), {60, 0, 0}, 0);
    // The flag is set and the water routine started by hand. The debuff must come after one second
    // and outlast the water by half a second.
    Car().SetInWater(true);
    Car().RunRoutine(Car().WaterRoutine());
    EXPECT_NEAR(SecondsUntil([&] { return bool(Car().GetActiveBuff(waterDebuff)); }), 1, 0.1);
    ASSERT_TRUE(RunUntil([&] { return !Car().InWater(); }, 4));
    EXPECT_NEAR(SecondsUntil([&] { return !Car().GetActiveBuff(waterDebuff); }), 0.5, 0.1);

    auto send = [&](Message message, Params parameters) { Tell(Car(), message, parameters); };
    send(Message::Button, {ButtonKey::CruiseControl, ButtonMode::Down});
    // Pulling back by 0.9 still leaves cruise control in charge with full drive; 0.91 is past the
    // limit and ends it.
    send(Message::Axis, {Axis::Vertical, -0.9f, InputSender::UI});
    EXPECT_EQ(Car().YAxisControl(), 1);
    send(Message::Axis, {Axis::Vertical, -0.91f, InputSender::UI});
    EXPECT_FALSE(Car().CruiseControl());
    // Switched on again, because the last step needs it running to show that a starting buff ends
    // it too.
    Car().SetCruiseControl(true);
    Dispatcher::SendLocalEvent(EventId::StartBuff, EventInfo_U({Car().OwnerID(), -1, 100, 0}));
    EXPECT_FALSE(Car().CruiseControl());
}

TEST_F(DrivingTest, TheEndOfABattleSettlesTheDustOfTheCarsThatItStops)
{
    // Looks through the whole scene, not just the player's car. A false result therefore means
    // that no active car is raising dust.
    auto raisesDust = [] {
        return std::ranges::any_of(FindAll<Particles>(Inactive::Skip),
            [](const Ref<Particles>& particles) { return particles->Here().Name == "Dust" && particles->IsPlaying(); });
    };
    Begin(Dustfinch);
    EXPECT_LT(SecondsUntil([&] { return Speed() > 10 && raisesDust(); }), 2);
    Service<IMainData>().SetBattleEnded(true);
    EXPECT_LT(SecondsUntil([&] { return !raisesDust(); }), 2);
    EXPECT_EQ(Car().SpeedPercent(), 0) << "the engine's sound follows it";
}
