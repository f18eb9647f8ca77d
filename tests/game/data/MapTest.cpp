/*
 * Loads a small map from JSON and checks when its border grid is drawn for the current unit, where
 * random points on it fall, and that the global instance goes away with its object.
 */
#include "game/interfaces/data/maps/Map.h"
#include "engine/render/DrawnMesh.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/fakes/FakeUnitBehaviour.h"

using namespace engine;
using namespace KV;

TEST_F(EngineTest, AMapShowsItsBorderToWhoComesNear)
{
    Write("project.json", "{}");
    Write("resources/Materials/Grid.asset.json", R"({ "Material": { "shader": "Dustline/Unlit" } })");
    // Extent spans x from -100 to 100 and z from -50 to 50. Ground is 20 high around y = 0, so its
    // top and the random points lie at y = 10.
    Write("resources/Yard.object.json", R"({
        "Map": { "outlineGrid": "Grid", "mapCenter": ".", "mapCollider": "Extent" },
        "children": [
            { "name": "Grid", "DrawnMesh": { "material": "Materials/Grid" } },
            { "name": "Extent", "position": [0, 50, 0], "BoxShape": { "size": [200, 100, 100], "isTrigger": true } },
            { "name": "Ground", "BoxShape": { "size": [300, 20, 300] } }] })");
    Ref<FakeBattleController> battle = New<FakeBattleController>();
    Start({.Install = [&](Binder& bind) { bind.Contract<IBattleController>().FromInstance(battle); }});
    Ref<SceneObject> yard = Services::Project().Create("Yard");
    Ref<DrawnMesh> grid = yard->GetBelow<DrawnMesh>(Inactive::Include);
    Frame();
    EXPECT_FALSE(grid->SwitchedOn());

    // The grid is a point here, so it starts to show at 80 m times the root of 0.7.
    Ref<FakeUnitBehaviour> car = New<FakeUnitBehaviour>();
    // The second life shows that the map follows a unit again after currentUnit was null.
    for (int life = 0; life < 2; ++life)
    {
        battle->currentUnit = car;
        Dispatcher::Send(EventId::MainTankAppeared, EventInfo_SimpleEvent(), EventTargetType::Local);
        // The limit is about 66.9, so x = 70 shows the grid and x = 60 hides it. Height can't
        // count: with y = 30 the second distance would be 67.1.
        car->position = {70, 30, 0};
        Run(0.3);
        EXPECT_TRUE(grid->SwitchedOn());
        car->position = {60, 30, 0};
        Run(0.3);
        EXPECT_FALSE(grid->SwitchedOn());
        battle->currentUnit = nullptr;
        Run(0.3);
    }

    for (int i = 0; i < 20; ++i)
    {
        Vec3 point = Map::Instance()->FindRandomPointOnMap();
        EXPECT_NEAR(point.y, 10, 0.1f);
        EXPECT_LE(std::abs(point.x), 100);
        EXPECT_LE(std::abs(point.z), 50);
    }
    Destroy(yard);
    Frame();
    EXPECT_FALSE(Map::Instance());
}
