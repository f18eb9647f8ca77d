/*
 * Checks how rigid bodies fall, rest, sleep, collide and turn, by running the simulation for a
 * while and comparing with values from simple mechanics. The expected numbers rest on a step of
 * 0.02 s, which is also what a plain Frame advances. A body has a place of its own in the physics,
 * read with Position(), and its object has the place that is shown, read through Here(); moving
 * either one has to reach the other. Bodies without a Floor or a shelf below them fall for ever
 * unless Falls is off.
 */
#include "tests/engine/physics/PhysicsTest.h"

using namespace engine;

namespace
{
class RigidBodyTest : public PhysicsTest
{
protected:
    // Gives back the body rather than the box; the tests reach the object with Here(). Objects
    // made this way share one name.
    RigidBody& Body(Vec3 place, Vec3 size = Vec3::One) { return Box("Body", place, size).Add<RigidBody>(); }
};

TEST_F(RigidBodyTest, TemplatesSetItUpWithItsColliders)
{
    Write("resources/Car.object.json", R"({ "name": "Car",
        "RigidBody": { "mass": 1200, "drag": 0.1, "kinematic": true, "frozen": ["PositionY", "TurnX"] },
        "BoxShape": { "center": [0, 1, 0], "size": [2, 1, 4], "surface": "Metal" },
        "SphereShape": { "radius": 3, "isTrigger": true },
        "CapsuleShape": { "radius": 1, "height": 5, "surface": "Metal" },
        "PhysicsWheel": { "radius": 0.46, "travel": 0.2, "spring": 1, "damper": 2, "forwardGrip": 3, "sideGrip": 4 } })");
    Ref<SceneObject> car = Services::Active().Create("Car");
    Ref<RigidBody> body = car->Get<RigidBody>();
    EXPECT_EQ(body->Mass, 1200);
    EXPECT_TRUE(body->Kinematic);
    EXPECT_EQ(body->Frozen, Freeze::PositionY | Freeze::TurnX);
    // The order is that of the template, so 0 is the box, 1 the sphere and 2 the capsule. The
    // wheel does not count as a collider.
    std::vector<Ref<Collider>> colliders = car->GetAll<Collider>();
    ASSERT_EQ(colliders.size(), 3u);
    // Centre (0, 1, 0) plus half of the size (2, 1, 4) gives (1, 1.5, 2).
    EXPECT_EQ(colliders[0]->WorldBounds().Max, Vec3(1, 1.5f, 2));
    EXPECT_TRUE(colliders[1]->IsTrigger());
    EXPECT_EQ(colliders[0]->Surface->Name, "Metal");
    EXPECT_EQ(colliders[0]->Surface, colliders[2]->Surface);   // one for each name
    EXPECT_FALSE(colliders[1]->Surface);
}

// Each cause gets a body asleep on a shelf and must make it leave the shelf and fall. A body that
// slept on would hang in the air or stay at height 1.
TEST_F(RigidBodyTest, ASleepingBodyWakesForWhateverWouldMoveIt)
{
    using Cause = std::function<void(RigidBody & body, SceneObject & shelf)>;
    const std::pair<const char*, Cause> causes[] = {
        {"a force",
            [](RigidBody& body, SceneObject&) {
                body.AddForce({8, 0, 0}, Push::Velocity);
            }},
        {"a velocity",
            [](RigidBody& body, SceneObject&) {
                body.SetVelocity({8, 0, 0});
            }},
        {"a teleport",
            [](RigidBody& body, SceneObject&) {
                body.SetPosition(body.Position() + Vec3{3, 0, 0});
            }},
        {"no shelf", [](RigidBody&, SceneObject& shelf) { Destroy(shelf); }},
        {"a moved shelf",
            [](RigidBody&, SceneObject& shelf) {
                shelf.SetPosition(shelf.Position() + Vec3{3, 0, 0});
            }},
        {"a blow",
            [&](RigidBody& body, SceneObject&) {
                // Starts half a metre from the body and with its underside 0.2 above the shelf, so
                // it strikes the body and not the shelf.
                RigidBody& other = Body(body.Position() + Vec3{-1.5f, 0.2f, 0});
                other.Mass = 100;
                other.SetVelocity({10, 0, 0});
            }},
    };
    float z = 0;
    for (const auto& [what, cause] : causes)
    {
        // A new row for each cause keeps the remains of the last one out of the way.
        z += 10;
        SceneObject& shelf = Box("Shelf", {0, 0, z}, Vec3::One);
        RigidBody& body = Body({0, 1.1f, z});
        Run(2);
        // An unchanged count over the next 0.2 s shows that the body sleeps. Without this check a
        // cause could pass on a body that had never slept.
        const uint32_t moves = body.Here().MoveCount();
        Run(0.2);
        ASSERT_EQ(body.Here().MoveCount(), moves) << "it is not asleep before " << what;
        ASSERT_NEAR(body.Position().y, 1, 0.02f);

        cause(body, shelf);
        Run(1.5);
        EXPECT_LT(body.Position().y, 0) << what;
    }
}

TEST_F(RigidBodyTest, FallsAndComesToRestOnTheFloor)
{
    Floor();
    RigidBody& body = Body({0, 3, 0});
    Run(0.5);
    // After half a second the speed is 4.9 and the way 1.23, so the box is still well above the
    // floor. The place gets a wider tolerance, as adding up steps differs a little from the exact
    // formula.
    EXPECT_NEAR(body.Velocity().y, -9.81f * 0.5f, 0.01f);
    EXPECT_NEAR(body.Here().Position().y, 3 - 9.81f * 0.25f / 2, 0.15f);
    Run(2);
    EXPECT_NEAR(body.Here().Position().y, 0.5f, near);
    EXPECT_LT(Length(body.Velocity()), 0.01f);
}

TEST_F(RigidBodyTest, PushesChangeItsVelocity)
{
    struct Case
    {
        Push push;
        float speed;   // of 4 kg after one step
    };
    // With 4 kg and a step of 0.02 s, 10 as a force gives 10 / 4 * 0.02 = 0.05, as an impulse 10 /
    // 4 = 2.5, as an acceleration 10 * 0.02 = 0.2, and as a velocity 10.
    for (Case c : {Case{Push::Force, 0.05f}, {Push::Impulse, 2.5f}, {Push::Acceleration, 0.2f}, {Push::Velocity, 10}})
    {
        RigidBody& body = Body({0, 0, 0});
        body.Mass = 4;
        body.Falls = false;
        body.AddForce({10, 0, 0}, c.push);
        Frame();
        EXPECT_NEAR(body.Velocity().x, c.speed, 1e-4f) << int(c.push);
        Destroy(body.Here());
    }
}

TEST_F(RigidBodyTest, DragTakesItsShareInEveryStep)
{
    RigidBody& body = Body({0, 0, 0});
    body.Falls = false;
    body.Drag = 2;
    body.SetVelocity({10, 0, 0});
    body.SetAngularVelocity({0, 1, 0});
    Run(0.04);
    // Two steps, each leaving 1 - 2 * 0.02 = 0.96 of the speed. The turn loses a thousandth in
    // each step although no TurnDrag is set here.
    EXPECT_NEAR(body.Velocity().x, 10 * 0.96f * 0.96f, 1e-4f);
    EXPECT_NEAR(body.AngularVelocity().y, 0.999f * 0.999f, 1e-4f);
}

TEST_F(RigidBodyTest, FrozenAxesHoldIt)
{
    RigidBody& body = Body({0, 0, 0});
    body.Here().SetAngles({0, 90, 0});   // its own x axis lies along the world's z
    body.Frozen = Freeze::PositionY | Freeze::TurnX;
    body.SetVelocity({1, 0, 0});
    body.AddTorque({0, 2, 2}, Push::Velocity);
    Run(0.2);
    EXPECT_EQ(body.Here().Position().y, 0);
    EXPECT_NEAR(body.Here().Position().x, 0.2f, 1e-3f);
    // The body turns on by about 0.4 radians meanwhile and takes its frozen axis with it, away
    // from the world's z, so some turn about z is allowed for.
    EXPECT_NEAR(body.AngularVelocity().z, 0, 0.5f);
    EXPECT_GT(body.AngularVelocity().y, 1.9f);
}

TEST_F(RigidBodyTest, MovingTheObjectTeleportsItAndKeepsTheVelocity)
{
    RigidBody& body = Body({0, 0, 0});
    body.Falls = false;
    body.Interpolated = true;
    body.SetVelocity({10, 0, 0});
    Run(0.05, 0.01);   // ends half way to the next step
    // Two steps are done, at 0.2 and 0.4. The object is shown half way between them, at 0.3.
    EXPECT_NEAR(body.Position().x, 0.4f, 1e-3f);
    EXPECT_NEAR(body.Here().Position().x, 0.3f, 1e-3f);

    body.Here().SetAngles({0, 30, 0});   // leaves the place alone, also the one that physics has
    EXPECT_NEAR(body.Position().x, 0.4f, 1e-3f);
    body.SetPosition({50, 0, 0});
    // A teleport shows at once and is not blended with the old place. The next 0.01 s completes a
    // step, which adds 10 * 0.02 = 0.2.
    EXPECT_EQ(body.Here().Position(), Vec3(50, 0, 0));
    Frame(0.01);
    EXPECT_NEAR(body.Position().x, 50.2f, 1e-3f);
    EXPECT_NEAR(body.Here().Angles().y, 30, 1e-2f);
}

TEST_F(RigidBodyTest, CollidersBelongToTheNearestBodyWhereverTheyGo)
{
    Floor();
    RigidBody& body = Body({0, 2, 0}, {1, 1, 1});
    // Reaches from 0.5 to 2.5 below the middle of the body, which therefore comes to rest at 2.5.
    // Cut to a height of 1 about the same centre, it ends 2 below.
    SceneObject& legs = Box("Legs", {0, -1.5f, 0}, {0.8f, 2, 0.8f}, body.Here());
    Ref<BoxShape> shape = legs.Get<BoxShape>();
    EXPECT_EQ(shape->Body(), Ref<RigidBody>(body));
    Run(2);
    EXPECT_NEAR(body.Here().Position().y, 2.5f, near);   // stands on its legs

    shape->SetSize({0.8f, 1, 0.8f});
    Run(1);
    EXPECT_NEAR(body.Here().Position().y, 2, near);
    shape->SwitchOn(false);
    Run(1);
    EXPECT_NEAR(body.Here().Position().y, 0.5f, near);

    // Left behind as a thing of its own it bears the body.
    shape->SwitchOn(true);
    legs.SetParent({});
    legs.SetPosition({0, 0.5f, 0});
    // The legs now stand from 0 to 1 and the body's underside is at 1.5, so it drops half a metre
    // and rests at 1 + 0.5.
    body.SetPosition({0, 2, 0});
    EXPECT_FALSE(shape->Body());
    Run(1);
    EXPECT_NEAR(legs.Position().y, 0.5f, 1e-3f);
    EXPECT_NEAR(body.Here().Position().y, 1.5f, near);
}

TEST_F(RigidBodyTest, OverlappingBodiesPartSlowlyAndThenRest)
{
    RigidBody& body = Body({0, 0, 0});
    body.Falls = false;
    body.MaxSeparationSpeed = 1;
    Box("Wall", {0.6f, 0, 0}, {1, 1, 1});   // 0.4 deep
    Run(0.2);
    EXPECT_LT(body.Here().Position().x, -0.05f);
    // At no more than 1 m/s it can have moved 0.2 in 0.2 s, half of the way out.
    EXPECT_GT(body.Here().Position().x, -0.21f);
    Run(2);
    EXPECT_NEAR(body.Here().Position().x, -0.4f, near);
    EXPECT_LT(Length(body.Velocity()), 0.01f);
}

TEST_F(RigidBodyTest, OnlyAContinuousBodyStopsAtAThinWall)
{
    Box("Wall", {10, 0, 0}, {0.05f, 20, 20});
    for (bool isContinuous : {false, true})
    {
        RigidBody& body = Body({0, 0, 0}, {0.2f, 0.2f, 0.2f});
        body.Falls = false;
        body.Continuous = isContinuous;
        // At 170 m/s a step is 3.4 m long. The places 6.8 and 10.2 lie on either side of the wall,
        // and the small box touches it at neither.
        body.SetVelocity({170, 0, 0});
        Run(0.2);
        EXPECT_EQ(body.Here().Position().x < 10, isContinuous);
        Destroy(body.Here());
    }
}

TEST_F(RigidBodyTest, AKinematicBodyPushesOthersAndIsNeverPushed)
{
    Floor();
    RigidBody& pusher = Body({0, 0.6f, 0});
    pusher.Kinematic = true;
    RigidBody& pushed = Body({1.2f, 0.5f, 0});
    for (int i = 0; i < 50; ++i)
    {
        // 0.04 m in each frame of 0.02 s makes 2 m/s, which the body has to work out from the
        // moves. The last place is 49 * 0.04 = 1.96, and two half boxes further the other one
        // starts, at 2.96.
        pusher.Here().SetPosition({i * 0.04f, 0.6f, 0});
        Frame();
    }
    EXPECT_NEAR(pusher.Velocity().x, 2, 0.01f);
    EXPECT_NEAR(pusher.Here().Position().x, 1.96f, 1e-5f);
    EXPECT_GT(pushed.Here().Position().x, 2.9f);

    // It has hovered 0.1 above the floor until now; with its own motion back it falls to 0.5.
    pusher.Kinematic = false;
    Run(1);
    EXPECT_NEAR(pusher.Here().Position().y, 0.5f, near);
}

TEST_F(RigidBodyTest, WhatAKinematicBodyPressesAgainstAWallIsNotShotAway)
{
    Box("Wall", {4, 0, 0}, {1, 4, 40}).SetTurn(Rotation::FromAngles({0, 10, 0}));
    RigidBody& pusher = Body({-1, 0, 0}, {1, 4, 40});
    pusher.Kinematic = true;
    RigidBody& pressed = Body({2, 0, 0});
    pressed.Falls = false;
    float most = 0;
    for (int i = 0; i < 50; ++i)
    {
        pusher.Here().SetPosition({-1 + i * 0.2f, 0, 0});   // at 10 m/s
        Frame();
        // The peak over the whole run counts, since a short burst of speed could be over by the
        // last frame.
        most = std::max(most, Length(pressed.Velocity()));
    }
    EXPECT_GT(most, 15);
    EXPECT_LT(most, 17);
}

TEST_F(RigidBodyTest, WhatTouchesNothingMayGetFasterThanAPush)
{
    RigidBody& body = Body({});
    Run(4);
    // Four seconds of free fall make about 39 m/s, far above the 17 allowed to the pressed body in
    // the test before.
    EXPECT_LT(body.Velocity().y, -35);
}

TEST_F(RigidBodyTest, LayersDecideForEachColliderOfABody)
{
    Floor();
    RigidBody& body = Body({0, 2, 0});
    SceneObject& legs = Box("Legs", {0, -1.5f, 0}, {0.8f, 2, 0.8f}, body.Here());
    legs.Layer = Layers::Number("Ghost");
    Run(2);
    // The ghostly legs pass through the floor and the body lands on its own box. With legs that
    // collide it would stand at 2.5.
    EXPECT_NEAR(body.Here().Position().y, 0.5f, near);
}

TEST_F(RigidBodyTest, TurnsAboutItsCentreOfMass)
{
    RigidBody& body = Body({0, 0, 0}, {1, 1, 1});
    body.Falls = false;
    body.SetCentreOfMass({0, 0, 1});
    body.SetAngularVelocity({0, pi / 2, 0});
    body.TurnDrag = 0;
    Run(1);
    // A quarter turn about the centre of mass, which stays at (0, 0, 1). The object's origin, 1
    // behind it, swings round to 1 at its left: (-1, 0, 1).
    EXPECT_NEAR(Distance(body.Here().Position(), {-1, 0, 1}), 0, 0.02f);
    EXPECT_NEAR(body.Here().Angles().y, 90, 1);
}
}
