/*
 * Checks what the battle camera shows, how it zooms and shakes, and how triggers slow down time or
 * ask for a camera focus. Tests begin a battle with one car, put it in a known place and compare
 * what the camera or the time scale does with numbers taken beforehand. Since the car drives by
 * itself, placing it in front of a trigger is enough to send it through.
 */
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/ITimeDispatcher.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"
#include "game/vehicles/camera/EasyCamera.h"
#include "game/vehicles/camera/SlomoState.h"
#include "tests/game/vehicles/ArenaTest.h"

using namespace engine;

using namespace KV;

using BattleCameraTest = ArenaTest;

TEST_F(BattleCameraTest, ShowsTheCarZoomsAndShakesOnHeavyHits)
{
    Begin(Dustfinch);
    Park(Car(), {20, 0, 20}, 120);
    Run(3);
    Camera& camera = Service<IMainCamera>().Camera();
    auto isSeen = [&](Vec3 offset) {
        Vec3 seen = camera.ToViewport(Car().Position() + offset);
        return Rectangle{0, 0, 1, 1}.Contains({seen.x, seen.y});
    };
    const float range = Car().Settings()[Setting::AttackLength]->Max();
    // The attack range has to fit on the screen to both sides, along with 30 ahead and 20 behind
    // along the world's z axis, whichever way the car points.
    EXPECT_TRUE(isSeen({range, 0, 0}) && isSeen({-range, 0, 0}) && isSeen({0, 0, 30}) && isSeen({0, 0, -20}));

    const float wide = camera.FieldOfView;
    Pointer::Turn(1);
    Run(0.5);
    EXPECT_LT(camera.FieldOfView, wide - 10);
    // Pressing button 1 has to undo the zoom completely, hence the exact comparison with the width
    // noted before the wheel was turned.
    Pointer::Set(1, true);
    Run(0.5);
    EXPECT_EQ(camera.FieldOfView, wide);

    const int tenth = Car().HPSystem()->MaxArmor() / 10;
    // Exactly a tenth of the full armour must not shake the camera, and one point more must: with
    // 1000 points, 100 doesn't and 101 does. The harmless hit comes first, since a shake would
    // leave the parent displaced for the next check.
    for (auto [damage, shakes] : {std::pair(tenth, false), std::pair(tenth + 1, true)})
    {
        Car().HPSystem()->ChangeHitPoints(damage, Enemy().OwnerID(), false);
        // A shake moves the camera's parent, not the camera itself, so any local position other
        // than zero shows that one is running.
        EXPECT_EQ(RunUntil([&] { return camera.Here().Parent()->LocalPosition() != Vec3::Zero; }, 0.1), shakes);
    }
    Run(0.5);
    EXPECT_EQ(camera.Here().Parent()->LocalPosition(), Vec3::Zero);

    Ref<SceneObject> copy = Create(R"({ "Camera": { "switchedOn": false }, "EasyCamera": {} })");
    // The copy's camera is switched off and only takes over the values of the real one; both must
    // then project the same point to the same pixel.
    copy->Get<EasyCamera>()->Set(camera);
    EXPECT_LT(Distance(copy->Get<Camera>()->ToScreen(Vec3::Zero), camera.ToScreen(Vec3::Zero)), 0.1);
}

TEST_F(BattleCameraTest, TheMouseShiftsTheViewAndDoesNotAim)
{
    Begin(Dustfinch);
    Park(Car(), {20, 0, 20}, 120);
    Run(3);
    const auto carOnScreen = [&] {
        const Vec3 seen = Service<IMainCamera>().Camera().ToViewport(Car().Position());
        return Vec2{seen.x, seen.y};
    };
    const Vec2 atRest = carOnScreen();
    const SceneObject& turret = *Car().Body()->Find("Turret");
    const Vec3 aim = turret.Forward();
    for (Vec2 direction : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}})
    {
        constexpr float pixels = 100;
        Pointer::MoveBy(direction * pixels);
        Run(3);
        // When the pointer goes right, the car has to go left on the screen, so rest minus present
        // position points the same way as the pointer. The dot product makes this one check for
        // all four directions.
        EXPECT_GT(Dot(atRest - carOnScreen(), direction), 0.05) << "the car moves to the opposite side of the screen";
        EXPECT_LT(Angle(turret.Forward(), aim), 1);
        // The same way back must return the view to rest, which also gives the next direction the
        // same starting point.
        Pointer::MoveBy(direction * -pixels);
        Run(3);
        EXPECT_LT(Distance(carOnScreen(), atRest), 0.02);
    }
}

TEST_F(BattleCameraTest, TriggersActOnTheOwnCarOnlyAndSlowMotionEnds)
{
    Begin(Dustfinch);
    Ref<FakeListener> relayed = Listen(Service<ITriggerSystem>());
    // The slow-motion zone spans z from -1 to 1, the camera zone from -3.5 to -2.5. A car that
    // comes from negative z therefore meets the camera zone first.
    Ref<SceneObject> trigger = Create(R"({ "layer": "Bonus", "BoxShape": { "size": [20, 4, 2], "isTrigger": true },
        "ActionTriggerSlomo": { "value": 0.3, "delay": 0.1, "timer": 1 }, "children": [
        { "name": "Look", "position": [0, 0, -3], "BoxShape": { "size": [20, 4, 1], "isTrigger": true },
          "ActionTriggerCamera": { "message": "CameraFocus", "lookTarget": "Look", "moveTarget": "Look" } }] })");
    // The enemy stands within the slow-motion zone, yet time must go on at full speed.
    Park(Enemy(), {6, 0, -1});
    Run(0.5);
    EXPECT_EQ(Time().Scale, 1);

    Place(Car(), {0, 0, -10}, 0);
    EXPECT_TRUE(RunUntil([] { return Time().Scale == 0.3f; }, 4));
    EXPECT_FALSE(trigger->IsActive());
    EXPECT_EQ(relayed->Count(Message::CameraFocus), 1);
    EXPECT_EQ(relayed->Last(Message::CameraFocus).size(), 5u);
    EXPECT_TRUE(RunUntil([] { return Time().Scale == 1; }, 4));

    // The first pass has switched the trigger off, so it must be activated again before it can be
    // entered a second time.
    trigger->SetActive(true);
    Place(Car(), {0, 0, -4}, 0);
    ASSERT_TRUE(RunUntil([] { return Time().Scale < 1; }, 4));
    // Destroyed while time is still slowed, to show that the scale doesn't stay low when its cause
    // is gone.
    Destroy(trigger);
    Run(0.2);
    EXPECT_EQ(Time().Scale, 1) << "the slow motion ends with its trigger";

    ITimeDispatcher& slowMotion = Service<ITimeDispatcher>();
    Ref<FakeListener> states = Listen(slowMotion);
    EXPECT_TRUE(slowMotion.Slomo(0.2f, 0.1f, 0.5f, 0.2f));
    // Refused because the first request is still running; the scale reached below is the one from
    // the first call.
    EXPECT_FALSE(slowMotion.Slomo(0.2f, 0.5f, 0.5f, 0.2f));
    EXPECT_TRUE(RunUntil([&] { return states->Count(Message::SlomoStateChanged) == 1; }, 2));
    EXPECT_EQ(Time().Scale, 0.2f);
    EXPECT_TRUE(RunUntil([&] { return states->Last(Message::SlomoStateChanged) == Params{SlomoState::None}; }, 2));
    EXPECT_EQ(Time().Scale, 1);
}
