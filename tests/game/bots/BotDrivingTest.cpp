/*
 * Lets bots drive real cars and checks where they get to. A test usually enters with a list of
 * cars, takes the wheel from a bot's behaviour, places the car and gives its AI a goal, then runs
 * the battle until the car is there or the time is up. Other tests replace the AI, run dummies
 * without effect, or ask the avoidance services directly. Cars share one open ground, so those
 * that have been tested are parked at their old places again.
 */
#include "engine/physics/Physics.h"
#include "engine/scene/inject/Binder.h"
#include "game/bots/ai/BotAiFactory.h"
#include "game/bots/ai/CarBotAiTest.h"
#include "game/bots/ai/TankBotAI.h"
#include "game/bots/movement/BotMoverSimple.h"
#include "game/bots/obstacles/BotCheckerObstaclesAvoidance.h"
#include "game/bots/tactics/AttackTactics.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/IAttackTacticsChecker.h"
#include "game/interfaces/bots/IBotDummyAiFactory.h"
#include "game/interfaces/bots/IBotRoutes.h"
#include "game/interfaces/bots/navigation/IGabaritPointsCalculator.h"
#include "game/interfaces/bots/navigation/ISeekerPointAvoidance.h"
#include "tests/game/bots/BotBattleTest.h"

using namespace engine;
using namespace KV;
using namespace Navigation;

namespace
{
struct BotDrivingTest : BotBattleTest
{
    // Leaves out the height, so a goal on the plane can be compared with a car that stands on
    // uneven ground.
    static float FlatDistance(Vec3 a, Vec3 b) { return Length(OnPlane(a - b, Vec3::Up)); }
};

TEST_F(BotDrivingTest, EveryCarGetsAwayFromAShedARockAndTheRim)
{
    struct Obstacle
    {
        const char* name;
        Vec3 from;   // the obstacle lies to the north of it
        Vec3 goal;
    };
    // The goals of the shed and the rock lie behind them, to the north, while that of the rim lies
    // 40 metres to the west, so the car must turn along it.
    const Obstacle obstacles[] = {
        {"shed", {18, 0, -42}, {18, 0, -15}}, {"rock", {6, 0, 42}, {4, 0, 68}}, {"rim", {10, 0, 62}, {-30, 0, 62}}};

    SetOption("GameData", "maxPlayers", 12);
    // The eleven bots and the player fill the 12 places. The loop tests the first ten, which drive
    // the cars 1 to 10; the last one is there to make six against six.
    EnterWithBots({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 1});
    for (int id = firstBot; id < firstBot + 10; ++id)
    {
        TakeTheWheel(id);
        Vec3 parkingPlace = Car(id).Position();
        for (const Obstacle& obstacle : obstacles)
        {
            engine::Hit wall;
            // The ray runs 1.2 metres above the plane to the north, so it meets the obstacle's
            // face and not flat ground.
            ASSERT_TRUE(Physics::Ray(obstacle.from + Vec3::Up * 1.2f, Vec3::Forward, 40,
                Layers::Mask({"Default", "Terrain"}), wall, Triggers::Ignore));
            // The front of the body ends 0.3 metres before the wall. With a wall at z = -20 and a
            // front 2 metres ahead of the car's position, the car starts at z = -22.3.
            Vec3 start{wall.Point.x, 0, wall.Point.z - Car(id).BodyMeshBounds().Max.z - 0.3f};
            Place(Car(id), start);
            AI(id).MoveTo(obstacle.goal, false);
            // Getting more than 10 metres away within 5 seconds is enough; the goal itself need
            // not be reached.
            EXPECT_TRUE(RunUntil([&] { return FlatDistance(Car(id).Position(), start) > 10; }, 5))
                << "car " << id - 899 << " at the " << obstacle.name;
        }
        Park(Car(id), {parkingPlace.x, 0, parkingPlace.z});
    }
}

TEST_F(BotDrivingTest, EveryCarReachesAPointBesideItInsteadOfCirclingIt)
{
    constexpr double pathInterval = 0.5;   // like a bot that chases an enemy
    EnterWithBots({1, 2, 3, 4, 5, 6, 7, 8, 9});
    for (int id = firstBot; id < firstBot + 9; ++id)
    {
        const Vec3 parkingPlace = Car(id).Position();
        TakeTheWheel(id);
        Place(Car(id), openGround, 90);
        // The car first drives east for 2 seconds, so that it has speed when the goal jumps to its
        // side.
        AI(id).MoveTo(openGround + Vec3::Right * 60, false);
        Run(2);

        // The car heads east, so 7 metres to the south are on its right, where a car that keeps
        // its speed could circle the point.
        const Vec3 goal = Car(id).Position() - Vec3::Forward * 7;
        bool isThere = false;
        // The goal is given anew twice a second, at most 16 times in the 8 seconds.
        for (double time = 0; time < 8 && !isThere; time += pathInterval)
        {
            AI(id).MoveTo(goal, false);
            isThere = RunUntil([&] { return FlatDistance(Car(id).Position(), goal) < 3; }, pathInterval);
        }
        EXPECT_TRUE(isThere) << "car " << id - 899;
        Park(Car(id), {parkingPlace.x, 0, parkingPlace.z});
    }
}

TEST_F(BotDrivingTest, AWreckIsDrivenRoundUntilItHasSunk)
{
    // The wreck lies halfway on the straight line to the goal, so a car that ignores it would come
    // right up to it.
    const Vec3 wreck = openGround + Vec3::Right * 25, goal = openGround + Vec3::Right * 50;
    // With one life the killed bot does not return to the battle.
    SetBotLives(1);
    EnterWithBots({Dustfinch, Dustfinch, Millstone});
    TakeTheWheel(firstBot);
    Park(Car(902), wreck);
    Run(0.5);
    Kill(Car(902), Me());
    Run(1);

    Place(Car(firstBot), openGround, 90);
    AI(firstBot).MoveTo(goal, false);
    float closest = INFINITY;
    EXPECT_TRUE(RunUntil(
        [&] {
            // The smallest distance is gathered at each check of the condition, since the end
            // position alone would not show a touch on the way.
            closest = std::min(closest, FlatDistance(Car(firstBot).Position(), wreck));
            return AI(firstBot).EndedMove();
        },
        7));
    EXPECT_GT(closest, 4);

    Park(Car(firstBot), openGround);
    // The wreck needs this time to sink. The same goal is then given from the same place, so a
    // different path is due to the wreck.
    Run(10);
    AI(firstBot).MoveTo(goal, false);
    // Two corners are the start and the goal, with no detour between them.
    EXPECT_EQ(AI(firstBot).Path().size(), 2u) << "a straight line";
}

TEST_F(BotDrivingTest, EachTacticLeadsACarToItsEnemy)
{
    EnterWithBots({Dustfinch});
    TakeTheWheel(firstBot);
    Park(Me(), openGround + Vec3::Right * 55);
    Services& services = Services::Active();

    Ref<ForeheadAttack> forehead;
    // The checker may hand out another tactic, so it is asked again until the wanted kind comes,
    // at most 100 times.
    for (int draws = 0; draws < 100 && !forehead; ++draws)
        forehead = services.Make<IAttackTacticsChecker>()->GetTactic().As<ForeheadAttack>();
    Ref<VehicleAttack> spot = services.Make<AttackFromTheSpot>();
    Ref<VehicleAttack> nearby = services.Make<NearbyAttack>();
    forehead->SetBot(AI(firstBot));
    // The last value is how far the tactic's goal may lie from the enemy, who stands 55 metres
    // away. The spot must be within 2 metres of him, while the nearby attack just has to be closer
    // than 50.
    const std::tuple<Ref<IAttackTactic>, std::function<void()>, float> tactics[] = {
        {forehead, [&] { forehead->NewTarget(Unit(Me()).As<ITarget>()); }, 10.5f},
        {spot, [&] { spot->NewTarget(AI(firstBot), Me()); }, 2},
        {nearby, [&] { nearby->NewTarget(AI(firstBot), Me()); }, 50},
    };
    for (const auto& [tactic, begin, reach] : tactics)
    {
        // Each tactic starts from the same place, whatever the one before has done.
        Place(Car(firstBot), openGround, 90);
        begin();
        Vec3 goal = AI(firstBot).TargetMove();
        EXPECT_LT(FlatDistance(goal, Me().Position()), reach) << int(tactic->Chance());
        EXPECT_TRUE(RunUntil(
            [&] {
                // The test holds the tactic itself, so it has to update it in each step while the
                // car drives.
                tactic->Update();
                return FlatDistance(Car(firstBot).Position(), goal) < 6;
            },
            15))
            << int(tactic->Chance());
    }
    // This tactic is begun with the bot and the enemy together; the form with a target alone
    // throws.
    EXPECT_THROW(spot->NewTarget(Ref<ITarget>()), std::logic_error);
}

/// Always gives the same destination.
struct OneStopRoute final : Object, virtual IBotRoutes
{
    explicit OneStopRoute(Vec3 stop) : stop(stop) {}

    void SetBotTransform(int, Ref<SceneObject>) override {}
    Vec3 GetNextPosition(int) override { return stop; }
    Action<int, Vec3>& DynamicDestinationChangedEvent() override { return changed; }

    Vec3 stop;
    Action<int, Vec3> changed;
};

/// The plain AI with the mover for tank controls. The car takes a heading, so the turn axis is translated into one.
struct TankControls final : BotAI
{
    explicit TankControls(IUnitBehaviour& vehicle) : BotAI(vehicle, "Simple") {}

    void Update() override
    {
        BotAI::Update();
        // The plain AI must update first, since its turn value is the input here and is then
        // overwritten. A turn of 1 swings the forward direction by 30 degrees: from (0, 0, 1) the
        // heading becomes (0.5, 0, 0.87).
        Vec3 heading = Rotation::About(Vec3::Up, 30 * m_botXAxisControl) * m_unit->Transform()->Forward();
        m_botXAxisControl = heading.x;
        m_botYAxisControl = heading.z;
    }
};

template<class AnotherAI> struct OtherAIsTest : BotDrivingTest
{
};
using OtherAIs = testing::Types<TankBotAI, CarBotAiTest, TankControls>;
TYPED_TEST_SUITE(OtherAIsTest, OtherAIs);

// Does the steps of EnterWithBots by hand, because the AI factory, too, must be replaced between
// the loading and the choice of the car. The base depends on the type parameter, hence the many
// uses of this.
TYPED_TEST(OtherAIsTest, DrivesARealCarRoundAShed)
{
    const Vec3 goal{14, 0, -12};
    this->SetBots(1);
    this->LoadBattle();
    Services::Active().Unbind<IBotAiFactory>();
    Binder bind = Services::Active().Bind();
    bind.Contract<IBotAiFactory>().To<BotAiFactory<TypeParam>>();
    // TankControls names its mover "Simple", so one must be bound under this name.
    bind.Contract<IBotMover>("Simple").To<BotMoverSimple>().PerConsumer();
    bind.Contract<IBotRoutes>().FromInstance(New<OneStopRoute>(goal));
    this->ChooseCar(this->Dustfinch);
    this->Await("the battle's start", [] { return TestFixture::Battle().BattleStarted(); });

    this->Truce();
    this->TakeTheWheel(900);
    this->Place(this->Car(900), {18, 0, -48});
    this->AI(900).MoveTo(goal, false);
    EXPECT_TRUE(this->RunUntil([&] { return this->FlatDistance(this->Car(900).Position(), goal) < 5; }, 12));
}

TEST_F(BotDrivingTest, DummiesNeitherDriveNorFire)
{
    EnterWithBots({Dustfinch});
    Services& services = Services::Active();
    // The bound factory and one made for the tank dummy have to pass the same checks.
    const Ref<IBotDummyAiFactory> factories[] = {
        services.Get<IBotDummyAiFactory>(), services.Make<BotAiFactory<DummyTankBotAI, IBotDummyAiFactory>>()};
    for (const Ref<IBotDummyAiFactory>& factory : factories)
    {
        Ref<BotAI> dummy = factory->Create(Car(firstBot)).As<BotAI>();
        dummy->Init(BotBehaviours::Agressor);
        dummy->MoveTo(Me().Position(), true);
        dummy->Update();
        dummy->Fire();
        EXPECT_FALSE(dummy->BeganMove());
        EXPECT_EQ(Vec2(dummy->XAxisControl(), dummy->YAxisControl()), Vec2());
        // A weapon that had fired would still be reloading and show less than 1.
        EXPECT_GE(Car(firstBot).WeaponReloadingProgress(), 1);
        // The car outlives the dummy, so the dummy ends its subscriptions before the next one is
        // created for the same car.
        dummy->Unsubscribes();
    }
}

TEST_F(BotDrivingTest, OutlinesSurroundARealCarAndCloseCarsAreAvoidedAsOne)
{
    // The settings are edited before the battle is entered, so that it loads them. The distance
    // for joining obstacles is squared: 25 stands for 5 metres.
    EditContent("resources/BattleContext/BotSettings.object.json", [](Json& settings) {
        settings.At("BotSettings").Set("DisableLocalNavigation", false);
        settings.At("BotSettings").Set("SqrDistanceUnionObstacles", 25);
        settings.At("BotSettings").Set("DistanceSeeAhead", 10);
    });
    EnterWithBots({Dustfinch, Dustfinch, Dustfinch});
    Services& services = Services::Active();
    TakeTheWheel(firstBot);
    Park(Car(900), openGround - Vec3::Right * 2, 90);
    Park(Car(901), openGround + Vec3{12, 0, -2}, 90);
    Park(Car(902), openGround + Vec3{12, 0, 6}, 90);
    AI(firstBot).MoveTo(openGround + Vec3::Right * 40, false);
    Run(0.2);

    // The name completes the id of the calculator, and the number is how many points it must give.
    for (auto [name, count] : {std::pair("Four", 4u), {"Six", 6u}, {"Eight", 8u}})
    {
        std::vector<Vec3> points =
            services.Get<IGabaritPointsCalculator>(std::string("GabaritPointsCalculator") + name)->Calculate(Car(900));
        ASSERT_EQ(points.size(), count);
        for (Vec3 point : points)
        {
            Vec3 offset = point - Car(900).Position();
            Ref<IObstacle> outline = AI(900).UnitAsBot()->Obstacle();
            // Moved a tenth towards the car's centre a point must be inside the outline, and moved
            // a tenth outwards it must be outside. So the points lie close to the edge.
            EXPECT_TRUE(outline->Check(point - offset * 0.1f + Vec3::Forward * 0.03f)) << name << offset;
            EXPECT_FALSE(outline->Check(point + offset * 0.1f)) << name << offset;
        }
    }

    // Waits until the bot has noticed the last change, then gives the first obstacle's centre as a
    // rounded offset to the north, or nothing if the way is clear.
    auto obstacleAhead = [&] {
        Run(0.2);
        auto found =
            services.Get<BotCheckerObstaclesAvoidance>()->PotentialCollisionsDirection(*AI(900).UnitAsBot(), {});
        return found.empty() ? std::nullopt : std::optional(Rounded(found[0].Obstacle->Center().z - openGround.z));
    };
    // The cars stand at -2 and 6, so their common centre is at (-2 + 6) / 2 = 2.
    EXPECT_EQ(obstacleAhead(), 2);   // between the two
    // At 40 metres the second car is no longer joined, and the first one counts alone with its -2.
    Park(Car(902), openGround + Vec3{40, 0, 6}, 90);
    EXPECT_EQ(obstacleAhead(), -2);
    // A destroyed car is not reported as an obstacle here.
    Kill(Car(901), Car(900));
    EXPECT_EQ(obstacleAhead(), std::nullopt);
}

TEST_F(BotDrivingTest, EveryCarFindsAFreeWayRoundWhatBlocksIt)
{
    constexpr int blocker = 906;
    // The tested car looks east, so its right is the south, which is negative z.
    const Vec3 ahead{5, 0, 0}, right{0, 0, -5};
    EnterWithBots({1, 2, 3, 4, 5, 6, Dustfinch});
    Ref<ISeekerPointAvoidance> seeker = Services::Active().Get<ISeekerPointAvoidance>();
    for (int id = firstBot; id < blocker; ++id)
    {
        const Vec3 parkingPlace = Car(id).Position();
        // The blocker goes back to the far end in each round, or it would still stand where the
        // next car should find its first free way.
        Park(Car(blocker), openGround + Vec3::Right * 40);
        Park(Car(id), openGround, 90);
        TakeTheWheel(id);
        AI(id).MoveTo(openGround + Vec3::Right * 40, false);
        Run(0.1);
        auto way = [&] {
            // Without a point the result is the zero vector. That is 7.07 metres from the expected
            // (5, 0, -5), so the check fails instead of passing by chance.
            return seeker->GetPointAvoidanceObstacle(*AI(id).UnitAsBot()).value_or(openGround) - openGround;
        };
        EXPECT_LT(Distance(way(), ahead + right), 0.5f) << "bot " << id;
        // Now the blocker stands on the very point that was just chosen, so the seeker has to take
        // the mirrored one on the left.
        Park(Car(blocker), openGround + ahead + right, 90);
        Run(0.1);
        EXPECT_LT(Distance(way(), ahead - right), 0.5f) << "bot " << id;
        Park(Car(id), {parkingPlace.x, 0, parkingPlace.z});
    }
}
}
