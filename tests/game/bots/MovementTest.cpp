/*
 * Drives a fake vehicle over a small navigation mesh and checks both the movers as a whole and the
 * parts they rest on. The fixture writes a project and a scene, runs one frame and then installs
 * the bots' services, so that each test can take a mover, a logic or a calculator from the active
 * container. In the driving tests the test itself is the game loop: it runs a frame, moves the
 * vehicle and reads the axes. The logic tests ask for decisions directly, and since the logic
 * remembers earlier trouble, the order of their calls matters.
 */
#include "engine/scene/inject/Services.h"
#include "game/bots/movement/BotMoverComplex.h"
#include "game/bots/movement/BotMoverSimple.h"
#include "game/bots/movement/CalculatorPath.h"
#include "game/bots/obstacles/BotCheckerObstacles.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/ICalculatorAxes.h"
#include "game/wiring/BotsInstaller.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/fakes/FakeBotMovable.h"

using namespace engine;
using namespace KV;
using namespace Navigation;

namespace
{
/// Reports a vehicle in the way for as long as the test says so.
struct TrafficJam final : BotCheckerObstacles
{
    bool isBlocked = false;

    // Both checks read the same flag, whatever the unit or the direction, so a test blocks or
    // frees the way by setting one field.
    bool CheckDirection(const IBotMovable&, Vec3) override { return isBlocked; }
    std::vector<PotentialCollision> PotentialCollisionsDirection(const IBotMovable&, Vec3) override
    {
        // The flag serves as the number of entries: one default collision while blocked, none
        // otherwise.
        return std::vector<PotentialCollision>(isBlocked);
    }
};

/// A floor of 200 by 200 metres. A wall at z = 20 stands between the origin and what lies north of it.
struct MovementTest : EngineTest
{
    void SetUp() override
    {
        Write("project.json", R"({ "layers": ["Default", "Terrain"], "firstScene": "map" })");
        // The tests lean on these values: 1.2 seconds of creeping exceed the StuckTime of 0.5, and
        // a section limit of 20 is half the distance to behindWall, so one section can't cover
        // that way.
        Write("resources/BattleContext/BotSettings.object.json", R"({ "BotSettings":
            { "AreaMask": 1, "StuckTime": 0.5, "MaxDistanceSectionPath": 20, "DisableLocalNavigation": true } })");
        // The floor reaches from -50 to 50 in x and z with its top at y = 0. With an agent radius
        // of 2.5 the mesh ends near 47.5. The wall covers x from -10 to 20, so the shorter way
        // round it is the western one.
        Write("scenes/map.scene.json", R"({ "navigation": { "agent": "Tank", "radius": 2.5 }, "objects": [
            { "name": "Floor", "layer": "Terrain", "position": [0, -0.5, 0], "BoxShape": { "size": [100, 1, 100] } },
            { "name": "Wall", "position": [5, 1, 20], "BoxShape": { "size": [30, 2, 1] } }] })");
        Frame();
        Binder bind = Services::Active().Bind();
        bind.Contract<IBattleController>().FromInstance(New<FakeBattleController>());
        // The checker is bound before the installer runs, and it is the same object that the tests
        // switch through jam.
        bind.Contract<IBotCheckerObstacles>("BotCheckerObstaclesDynamic").FromInstance(jam);
        DI::BotsInstaller(DI::BotsInstaller::Scene::Sandbox).Install(bind);
        unit = New<FakeBotMovable>();
    }

    Ref<TrafficJam> jam = New<TrafficJam>();
    Ref<FakeBotMovable> unit;
    static constexpr Vec3 behindWall{0, 0, 40};
};

TEST_F(MovementTest, BothMoversLeadRoundAWallThroughAllSections)
{
    for (bool isSimple : {false, true})
    {
        SceneObject& car = *unit->object;
        // Both rounds share one vehicle, so the second must start from the origin again.
        car.SetPose({}, {});
        Ref<IBotMover> mover =
            isSimple ? Ref<IBotMover>(Services::Active().Make<BotMoverSimple>()) : Services::Active().Make<IBotMover>();
        ASSERT_TRUE(mover->BeginMove(unit, behindWall, {}));
        float widestDetour = 0;
        // The limit turns a mover that never arrives into a failed check instead of an endless
        // loop. 1500 steps of 0.2 metres make 300, far more than the detour needs.
        for (int frame = 0; frame < 1500 && !mover->EndedMove(); ++frame)
        {
            Frame();
            InputAxes axes = mover->GetAxes(false);
            // The simple mover steers like a tank: AxisX turns the car, 4 degrees a frame at full
            // lock, and AxisY pushes it along its own front. The other mover's axes are taken as a
            // direction in the world, so the car isn't turned at all.
            if (isSimple)
                car.SetTurn(car.Turn() * Rotation::About(Vec3::Up, axes.AxisX * 4));
            car.SetPosition(
                car.Position() + (isSimple ? car.Forward() * axes.AxisY : Vec3{axes.AxisX, 0, axes.AxisY}) * 0.2f);
            widestDetour = std::max(widestDetour, std::abs(car.Position().x));
        }
        EXPECT_TRUE(mover->EndedMove()) << isSimple;
        EXPECT_LT(Distance(car.Position(), behindWall), 1.5f) << isSimple;
        // The wall ends at x = -10 and the agent keeps 2.5 away from it, so a detour of more than
        // 11 shows that the car went round and not through.
        EXPECT_GT(widestDetour, 11) << isSimple;
    }
}

TEST_F(MovementTest, ReportsAndActionsPrintTheirValuesAndAResetKeepsTheLastingOnes)
{
    const StatusMove status{.Sections = {{}, {}}, .IndexPoint = 3};
    // Sections are printed as a count, and IndexSection, which the initialiser leaves out, as 0.
    EXPECT_TRUE(status.Clone().ToString().starts_with("Sections: 2\nIndexSection: 0\nIndexPoint: 3\n"));

    ActionsOfMovement actions{.Pause = true, .Error = ErrorCode::IncorrectPath, .RotateOnlyFront = true};
    EXPECT_NE(actions.Clone().ToString().find("Error: IncorrectPath"), std::string::npos);
    actions.Reset();
    EXPECT_FALSE(actions.Pause);
    EXPECT_TRUE(actions.RotateOnlyFront);
}

TEST_F(MovementTest, AStuckUnitIsSteeredSidewaysUntilItMoves)
{
    unit->object->SetPose({-30, 0, -30}, Rotation::About(Vec3::Up, 0));
    Ref<BotMoverComplex> mover = Services::Active().Make<BotMoverComplex>();
    ASSERT_TRUE(mover->BeginMove(unit, {-25, 0, 10}, {}));
    // Moves the unit at a speed of the test's choosing, whatever the mover asks for, and returns
    // the axes of the last step.
    auto drive = [&](float speed, float seconds) {
        InputAxes axes;
        for (float passed = 0; passed < seconds; passed += 0.02f)
        {
            Frame();
            unit->object->SetPosition(unit->object->Position() + Vec3::Forward * (speed * 0.02f));
            axes = mover->GetAxes(false);
        }
        return axes;
    };
    EXPECT_GT(drive(1.3f, 2).AxisY, 0.9f);
    // Half a metre a second still moves the unit, yet it counts as stuck, while 1.3 above does
    // not.
    EXPECT_EQ(drive(0.5f, 1.2f), (InputAxes{1, 0}));   // the waypoint lies to the right
    EXPECT_TRUE(mover->BotStuck());
    EXPECT_GT(drive(4, 0.5f).AxisY, 0.9f);
    EXPECT_FALSE(mover->BotStuck());
}

TEST_F(MovementTest, AVehicleInTheWayCostsASectionThenThePathThenAPause)
{
    Ref<IMoveLogic> logic = Services::Active().Make<IMoveLogic>();
    ASSERT_TRUE(logic->BeginMove(unit, {0, 0, 10}, {}));
    // Built by hand in place of a mover's status. The path has two points, so an IndexPoint of 1
    // means the last one.
    StatusMove status{.Sections = {{0, 0, 10}},
        .CurrentPath = {{}, {0, 0, 10}},
        .CurrentWaypoint = {0, 0, 10},
        .IndexPoint = 1,
        .RecalculatedGlobalPath = true,
        .TakedNewWaypoint = true,
        .UnitTargetDirection = Vec3::Forward};
    jam->isBlocked = true;
    EXPECT_TRUE(logic->WhatShouldDo(status, false).PotentialCollisions.empty());   // a new path ignores other units
    status.RecalculatedGlobalPath = status.TakedNewWaypoint = false;
    Run(1.1);

    // Each further question while the way is blocked gets a costlier answer: a new section, then a
    // new path, then a pause.
    ActionsOfMovement first = logic->WhatShouldDo(status, false);
    EXPECT_TRUE(first.RecalculateSectionPath && !first.RecalculateFromCenterUnit);
    // The point lies 10 metres away at 45 degrees: 10 * 0.7071 = 7.07 on both axes.
    EXPECT_LT(Distance(first.RecalculateFromPoint, {7.07f, 0, 7.07f}), 0.01f);   // ahead and to the right
    EXPECT_TRUE(logic->WhatShouldDo(status, false).RecalculateGlobalPath);
    int pausedFrames = 0;
    // The way is freed after the first paused call, yet the pause goes on. No frame runs in this
    // loop, so it is the calls that use it up.
    for (; logic->WhatShouldDo(status, false).Pause && pausedFrames < 100; jam->isBlocked = false)
        ++pausedFrames;
    EXPECT_NEAR(pausedFrames, 26, 1);

    unit->object->SetPosition({3, 0, 11});   // past the waypoint
    EXPECT_FALSE(logic->WhatShouldDo(status, true).EndMove);
    // One past the end of the two points, which is reported as an error.
    status.IndexPoint = 2;
    Expect("некорректные входные данные");
    EXPECT_EQ(logic->WhatShouldDo(status, false).Error, ErrorCode::IncorrectPath);
    status.IndexPoint = 1;
    EXPECT_TRUE(logic->WhatShouldDo(status, false).EndMove);
    // The end is reported once; asking again doesn't repeat it.
    EXPECT_FALSE(logic->WhatShouldDo(status, false).EndMove);
}

TEST_F(MovementTest, TroubleWhileTurningOnTheSpotCostsATurnTheOtherWayFirst)
{
    Ref<LogicModule> logic = Services::Active().Make<LogicModule>();
    unit->object->SetPosition({0, 0, 70});   // off the mesh
    ASSERT_TRUE(logic->BeginMove(unit, {0, 0, 10}, {}));
    jam->isBlocked = true;
    // The members stand in the order in which the logic must set them. Each round passes fresh
    // actions, so the progress is kept in the logic itself.
    for (bool ActionsOfMovement::*step :
        {&ActionsOfMovement::ChangeDirectionRotate, &ActionsOfMovement::RecalculateSectionPath,
            &ActionsOfMovement::RecalculateGlobalPath, &ActionsOfMovement::Pause})
    {
        ActionsOfMovement actions;
        Expect("столкновение с динамическим препятствием");
        logic->ChecksWhenOnlyRotation(actions);
        EXPECT_TRUE(actions.*step) << actions.ToString();
    }
}

TEST_F(MovementTest, PathEndsOffTheMeshAreSnappedAndImpossibleOnesGiveNoPath)
{
    Ref<ICalculatorPath> paths = Services::Active().Get<ICalculatorPath>();
    // The start lies 10 metres outside the floor and is moved to the mesh's edge, -50 + 2.5 =
    // -47.5.
    std::vector<Vec3> path = paths->Calculate(*unit, {-60, 0, 0}, {-20, 0, 0});
    ASSERT_EQ(path.size(), 2u);
    EXPECT_NEAR(path[0].x, -47.5f, 1);
    EXPECT_TRUE(paths->Calculate(*unit, {-INFINITY, -INFINITY, -INFINITY}).empty());
    EXPECT_NEAR(paths->Calculate(*unit, {-1e6f, 0, 0}, {-20, 0, 0}).at(0).x, -20, 1) << "all of that way was probed";

    auto ends = CalculatorPath::CalculatePointOnLinePathByRaycast(*unit, {0, 0, 0}, {-90, 0, 0});
    EXPECT_NEAR(ends->target.x, -47.5f, 1);
    Expect("не на навмеше");
    // Both ends lie off the mesh here, so there is no result, although the line between them
    // crosses the floor.
    EXPECT_FALSE(CalculatorPath::CalculatePointOnLinePathByRaycast(*unit, {90, 0, 0}, {-90, 0, 0}));
}

TEST_F(MovementTest, TankAxesReverseTowardsWhatLiesBehind)
{
    Ref<ICalculatorAxes> calculator = Services::Active().Get<ICalculatorAxes>();
    // The turn is three times the sine of the angle, cut to the range from -1 to 1: 3 * sin(10) =
    // 0.5209, while 3 * sin(-30) = -1.5 becomes -1. At 170 degrees the tank reverses, which flips
    // the sign.
    const std::tuple<float, float, float> cases[] = {{0, 0, 1}, {10, 0.5209f, 1}, {-30, -1, 1}, {170, -0.5209f, -1}};
    for (auto [degrees, turn, throttle] : cases)
    {
        InputAxes axes = calculator->Calculate(*unit, Rotation::About(Vec3::Up, degrees) * Vec3::Forward);
        EXPECT_NEAR(axes.AxisX, turn, 0.001f) << degrees;
        EXPECT_EQ(axes.AxisY, throttle) << degrees;
    }
    // The target is about 6 degrees off straight behind. The front would reach it by a long turn
    // to the right, the rear by a short one to the left, and the flag chooses between them.
    EXPECT_EQ(calculator->CalculateOnlyRotate(*unit, {0.1f, 0, -1}, true), (InputAxes{1, 0}));
    EXPECT_EQ(calculator->CalculateOnlyRotate(*unit, {0.1f, 0, -1}, false), (InputAxes{-1, 0}));
}

TEST_F(MovementTest, SteeringPushesTowardsTheTargetAndAwayFromObstacles)
{
    SteeringBehaviors& steering = *Services::Active().Get<SteeringBehaviors>();
    steering.SetUnit(unit);
    steering.SetUnitTargetDirection(Vec3::Right);
    // The wanted direction less the present one is (0, 0, 1) - (1, 0, 0), scaled to length 1. The
    // target's height plays no part.
    EXPECT_LT(Distance(steering.SeekFlee({0, 3, 9}), {-0.7071f, 0, 0.7071f}), 0.001f);
    EXPECT_NEAR(Length(steering.SeekFlee(Rotation::About(Vec3::Up, 5) * Vec3::Right)), 0.5f, 0.001f);

    // The other vehicle stands 6 metres ahead and 1 to the right, so the push goes left.
    SteeringBehavior avoidance = steering.Avoidance(*New<FakeBotMovable>(Vec3{1, 0, 6})->Obstacle());
    EXPECT_LT(Distance(SteeringBehaviors::SumSteerings({avoidance}, true), {-0.08f, 0, 0}), 0.001f);
}
}
