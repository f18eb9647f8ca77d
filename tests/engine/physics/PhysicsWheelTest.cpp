#include "engine/physics/PhysicsWheel.h"

#include "engine/meshes/Mesh.h"
#include "engine/physics/MeshShape.h"
#include "tests/engine/physics/PhysicsTest.h"

using namespace engine;

namespace
{
/// A car of 1000 kg on four wheels with their usual springs, above a floor.
class PhysicsWheelTest : public PhysicsTest
{
protected:
    void SetUp() override
    {
        PhysicsTest::SetUp();
        Floor();
        SceneObject& object = Box("Car", {0, 1, 0}, {1.7f, 0.6f, 3.6f});
        object.Get<BoxShape>()->SetCentre({0, 0.7f, 0});
        car = object.Add<RigidBody>();
        car->Mass = 1000;
        car->SetCentreOfMass({0, 0.3f, 0});
        for (Vec3 place :
            {Vec3{-0.9f, 0.6f, 1.3f}, Vec3{0.9f, 0.6f, 1.3f}, Vec3{-0.9f, 0.6f, -1.3f}, Vec3{0.9f, 0.6f, -1.3f}})
        {
            SceneObject& wheel = MakeObject("Wheel", object);
            wheel.SetLocalPosition(place);
            wheels.push_back(wheel.Add<PhysicsWheel>());
        }
    }

    void Drive(float motor, float brake)
    {
        for (const Ref<PhysicsWheel>& wheel : wheels)
        {
            wheel->MotorTorque = motor;
            wheel->BrakeTorque = brake;
        }
    }
    float Speed() { return car->Here().DirectionToLocal(car->Velocity()).z; }

    void Place(Vec3 position, Rotation turn, float speed)
    {
        car->Here().SetPose(position, turn);
        car->SetVelocity(turn * Vec3::Forward * speed);
        car->SetAngularVelocity({});
    }

    /// What stands for the car of another player, whose game moves it.
    SceneObject& Copy()
    {
        SceneObject& copy = Box("Copy", farAway, {1.7f, 0.6f, 3.6f});
        copy.Get<BoxShape>()->SetCentre({0, 0.7f, 0});
        copy.Add<RigidBody>().Kinematic = true;
        return copy;
    }

    static constexpr Vec3 farAway{0, 5000, 0};

    Ref<RigidBody> car;
    std::vector<Ref<PhysicsWheel>> wheels;
};

TEST_F(PhysicsWheelTest, SettlesWithTheSpringsPressedByItsWeight)
{
    EXPECT_FALSE(wheels[0]->OnGround());
    Run(3);
    Hit ground;
    ASSERT_TRUE(wheels[0]->OnGround(&ground));
    EXPECT_EQ(ground.What->Here().Name, "Floor");
    Vec3 position;
    Rotation turn;
    wheels[0]->Pose(position, turn);
    EXPECT_NEAR(position.y, 0.4f, 0.005f);   // its radius
    EXPECT_NEAR(wheels[0]->Here().Position().y - position.y, 0.3f - 0.07f, 0.005f);
    EXPECT_LT(Length(car->Velocity()), 0.01f);
}

TEST_F(PhysicsWheelTest, DrivesAndBrakesToAStandWithoutRollingBack)
{
    Run(1);
    Drive(500, 0);
    Run(2);
    EXPECT_NEAR(Speed(), 2 * 5, 0.2f);   // 4 * 500 / 0.4 newtons on 1000 kg
    EXPECT_NEAR(wheels[0]->Rpm(), Speed() / (2 * pi * 0.4f) * 60, 3);   // before the last push
    Drive(0, 3500);
    float slowest = Speed();
    for (int i = 0; i < 100; ++i)
    {
        Frame();
        slowest = std::min(slowest, Speed());
    }
    EXPECT_GT(slowest, -0.01f);
    EXPECT_LT(Speed(), 0.01f);
    Drive(-500, 0);
    Run(1);
    EXPECT_LT(wheels[0]->Rpm(), -60);
}

TEST_F(PhysicsWheelTest, TheVelocityFollowsTheHeadingThroughATurn)
{
    Run(1);
    car->SetVelocity({0, 0, 10});
    for (int i = 0; i < 50; ++i)
    {
        car->SetAngularVelocity({0, 1, 0});
        Frame();
    }
    EXPECT_GT(car->Here().Angles().y, 50);
    EXPECT_LT(Angle(car->Here().Forward(), car->Velocity()), 3);
    EXPECT_NEAR(Length(car->Velocity()), 10, 0.5f);
    EXPECT_GT(car->Here().Up().y, 0.99f);   // and it doesn't lean
}

TEST_F(PhysicsWheelTest, StandsOnASlopeWithItsBrakesOn)
{
    FindObject("Floor")->SetAngles({15, 0, 0});
    car->Here().SetPose({0, 0.5f, 0}, Rotation::FromAngles({15, 0, 0}));
    Drive(0, 3500);
    Run(2);
    Vec3 place = car->Here().Position();
    Run(5);
    EXPECT_LT(Distance(car->Here().Position(), place), 0.02f);
}

TEST_F(PhysicsWheelTest, AWheelThatIsSwitchedOffOrOfOthersDoesNotPush)
{
    for (const Ref<PhysicsWheel>& wheel : wheels)
        wheel->SwitchOn(false);
    Run(2);
    EXPECT_FALSE(wheels[0]->OnGround());
    EXPECT_NEAR(car->Here().Position().y, -0.4f, near);   // lies on its belly

    for (const Ref<PhysicsWheel>& wheel : wheels)
        wheel->SwitchOn(true);
    car->Kinematic = true;
    car->SetPosition({0, 0.05f, 0});
    Run(0.2);
    EXPECT_TRUE(wheels[0]->OnGround());
    EXPECT_EQ(car->Here().Position().y, 0.05f);
}

TEST_F(PhysicsWheelTest, InTheAirMotorAndBrakeTurnIt)
{
    car->Here().SetPosition({0, 50, 0});
    Drive(8, 0);   // 20 kg with a radius of 0.4 m: 5 radians in a second, every second
    Run(1);
    EXPECT_NEAR(wheels[0]->Rpm(), 5 * 60 / (2 * pi), 1);
    Drive(0, 100);
    Run(0.5);
    EXPECT_EQ(wheels[0]->Rpm(), 0);
}

TEST_F(PhysicsWheelTest, WhatDoesNotYieldThrowsNoCarAway)
{
    SceneObject& wall = Box("Wall", farAway, {40, 8, 1});
    SceneObject& copy = Copy();
    SceneObject& opposite = Copy();
    for (bool isAtWall : {true, false})
        for (float turn : {0, 30, 60, 90, 120, 150})
            for (float aside : {-0.6f, 0.f, 0.6f})
                for (float speed : {8.f, 16.f})
                {
                    wall.SetPosition(isAtWall ? Vec3{0, 4, 3} : farAway);
                    Place({0, 0.3f, 0}, Rotation::About(Vec3::Up, turn), 0);
                    float highest = 0, fastest = 0;
                    for (float way = -8; way < 16; way += speed * 0.02f)
                    {
                        copy.SetPosition(way < 0 ? Vec3{aside, 0, way} : farAway);
                        opposite.SetPosition(way < 0 && !isAtWall ? Vec3{-aside, 0, -way} : farAway);
                        Frame();
                        highest = std::max(highest, car->Position().y);
                        fastest = std::max(fastest, Length(car->Velocity()));
                    }
                    EXPECT_TRUE(highest < 5 && fastest < 17)
                        << highest << " m high, " << fastest << " m/s: " << (isAtWall ? "at a wall, " : "between two, ")
                        << turn << " degrees, " << aside << " m aside, " << speed << " m/s";
                }
}

TEST_F(PhysicsWheelTest, BesideWhatDoesNotYieldACarClimbsARampAsItDoesAlone)
{
    FindObject("Floor")->SetLocalPosition({0, -0.5f, -50});
    SceneObject& ramp = Box("Ramp", {}, {100, 1, 100});
    SceneObject& copy = Copy();
    for (float slope : {13, 20, 28})
        for (float speed : {8, 12, 17})
        {
            const Rotation up = Rotation::FromAngles({-slope, 0, 0});
            ramp.SetPose(up * Vec3{0, -0.5f, 50}, up);
            float way[2];
            for (bool isBeside : {false, true})
            {
                Place({0, 0, -5}, {}, speed);
                for (int i = 0; i < 75; ++i)
                {
                    const Rotation turn = car->Turn();
                    copy.SetPose(isBeside ? car->Position() + turn * Vec3{1.69f, 0, 0} : farAway, turn);
                    Frame();
                }
                way[isBeside] = car->Position().z;
            }
            EXPECT_NEAR(way[true], way[false], 0.1f * way[false]) << slope << " degrees, " << speed << " m/s";
        }
}

/// A square plain of triangles, as the maps have.
MeshData Plain()
{
    constexpr uint32_t side = 40;
    constexpr float cell = 4;   // metres
    MeshData data;
    for (uint32_t z = 0; z < side; ++z)
        for (uint32_t x = 0; x < side; ++x)
        {
            data.Vertices.push_back({.Position = {(float(x) - side / 2) * cell, 0, (float(z) - side / 2) * cell}});
            if (const uint32_t at = z * side + x; x > 0 && z > 0)
                data.Indices.insert(data.Indices.end(), {at - side - 1, at - 1, at, at - side - 1, at, at - side});
        }
    return data;
}

TEST_F(PhysicsWheelTest, WhatDoesNotYieldPressesNoCarIntoTheGround)
{
    FindObject("Floor")->SetActive(false);
    const Owned<Mesh> plain = MakeOwned<Mesh>(Plain());
    SceneObject& ground = MakeObject("Ground");
    ground.Add<MeshShape>().SetMesh(*plain);
    SceneObject& wall = Box("Wall", farAway, {40, 16, 1});
    SceneObject& sideWall = Box("SideWall", farAway, {1, 16, 40});
    SceneObject& copy = Copy();
    SceneObject& opposite = Copy();
    car->MaxSeparationSpeed = 5;   // as in a battle
    car->Drag = 2;
    car->Continuous = true;

    // One copy climbs over the car to a height. The other one comes from the opposite side, or walls stand there.
    auto depthAfterSqueeze = [&](bool isInCorner, Rotation slope, float turn, float aside, float speed, float height) {
        Place({}, slope * Rotation::About(Vec3::Up, turn), 0);
        for (float way = -6; way < 20; way += speed * 0.02f)
        {
            const float over = std::clamp(1 - std::abs(way) / 3, 0.f, 1.f) * height;
            copy.SetPose(way < 2 ? slope * Vec3{aside, over, way} : farAway, slope);
            opposite.SetPose(way < 0 && !isInCorner ? slope * Vec3{-aside, 0, -way} : farAway, slope);
            Frame();
        }
        return -Dot(car->Position(), slope * Vec3::Up);
    };
    for (float degrees : {-25, 0, 25})
        for (bool isInCorner : {false, true})
        {
            const Rotation slope = Rotation::FromAngles({-degrees, 0, 0});
            ground.SetTurn(slope);
            wall.SetPosition(isInCorner ? slope * Vec3{0, 0, 3.5f} : farAway);
            sideWall.SetPosition(isInCorner ? slope * Vec3{2.7f, 0, 0} : farAway);
            int trials = 0, sunk = 0;
            for (float turn : {0, 20, 45, 70, 90, 110, 135, 160})
                for (float aside : {-1.2f, -0.6f, 0.f, 0.6f, 1.2f})
                    for (float speed : {8.f, 12.f, 16.f})
                        for (float height : {0.f, 0.3f, 0.6f, 0.9f, 1.2f})
                        {
                            ++trials;
                            sunk += depthAfterSqueeze(isInCorner, slope, turn, aside, speed, height) > 0.1f;
                        }
            EXPECT_EQ(sunk, 0) << "of " << trials << (isInCorner ? " in a corner, " : ", ") << degrees << " degrees";
        }
}
}
