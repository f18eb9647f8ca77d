/*
 * Checks for six cars, with and without Deathmatch, that the car stays where it spawned until the
 * battle starts and can then drive off from each spawn point. No input is fed, so the car sets off
 * by itself; bots are held back by a truce.
 */
#include "game/battle/teams/SpawnPoints.h"
#include "tests/game/vehicles/ArenaTest.h"

using namespace engine;

using namespace KV;

namespace
{
/// The parameters: the car, and whether the battle is a Deathmatch on Dry Basin.
struct SpawnPointDriveTest : BattleTest, testing::WithParamInterface<std::tuple<int, bool>>
{
    SpawnPointDriveTest()
    {
        SetBots(1);
        EditTable("rules", ArenaTest::OwnAllCars);
        if (std::get<bool>(GetParam()))
            SetDeathmatch();
    }

    static float Speed() { return Length(Me().Velocity()); }
};

TEST_P(SpawnPointDriveTest, TheCarStandsUntilTheStartAndDrivesOffFromEveryPoint)
{
    LoadBattle();
    ChooseCar(std::get<int>(GetParam()));
    Await("the car", [] { return bool(Battle().CurrentUnit()); });
    const Vec3 spawn = Me().Position();
    Await("the start", [] { return Battle().BattleStarted(); });
    EXPECT_LT(Distance(Me().Position(), spawn), 0.2);
    EXPECT_LT(Speed(), 0.1);

    Truce();
    Park(*Enemies().at(0), {0, 0, 40});
    for (const Ref<SceneObject>& side : FindFirst<SpawnPoints>(Inactive::Skip)->Here().Children())
        for (const Ref<SceneObject>& point : side->Children())
        {
            Place(Me(), {point->Position().x, 0, point->Position().z}, point->Angles().y);
            // Long steps of 0.1 s, 14 frames for each point, keep the walk over all the points
            // short.
            Run(1.4, 0.1);
            EXPECT_GT(Speed(), 4) << point->Position();
        }
}

// Range() leaves out its end, so the cars are 1 to 6, which makes 12 cases.
INSTANTIATE_TEST_SUITE_P(Vehicles, SpawnPointDriveTest, testing::Combine(testing::Range(1, 7), testing::Bool()));
}
