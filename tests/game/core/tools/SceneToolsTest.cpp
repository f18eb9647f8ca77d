#include "game/core/tools/SceneTools.h"

#include "engine/resources/Prefs.h"
#include "engine/scene/Scenes.h"
#include "game/core/tools/CacheManager.h"
#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct SceneToolsTest : GameTest
{
};

TEST_F(SceneToolsTest, APathGoesBeforeDepth)
{
    SceneObject& car = MakeObject("Car");
    SceneObject& body = MakeObject("Body", car);
    SceneObject& deep = MakeObject("Gun", MakeObject("Turret", body));
    SceneObject& side = MakeObject("Gun", MakeObject("Side", body));
    EXPECT_EQ(FindRecursively(car, "Gun"), Ref(deep));
    EXPECT_EQ(FindRecursively(car, "Body/Side/Gun"), Ref(side));
    EXPECT_FALSE(FindRecursively(car, "Wheel"));
    EXPECT_EQ(FindRecursivelyArray(car, "Gun").size(), 2u);
    SceneObject& near = MakeObject("Gun", car);
    EXPECT_EQ(FindRecursively(car, "Gun"), Ref(near));
    EXPECT_EQ(FindRecursivelyArray(car, "Gun").size(), 1u);
}

TEST_F(SceneToolsTest, AnIgnoredLayerKeepsItsObjectsButNotTheirChildren)
{
    SceneObject& car = MakeObject();
    SceneObject& body = MakeObject("", car);
    SceneObject& gun = MakeObject("", body);
    body.Layer = 5;
    SetLayer(car, 3, 1u << 5);
    EXPECT_EQ(std::tuple(car.Layer, body.Layer, gun.Layer), std::tuple(3, 5, 3));
}

TEST_F(SceneToolsTest, TheFirstIndestructibleObjectOutlivesScenes)
{
    for (const char* scene : {"first", "second"})
        Write(std::string("scenes/") + scene + ".scene.json",
            R"({ "objects": [{ "name": "Music", "IndestructibleObject": {} }] })");
    for (const char* scene : {"first", "second", "first"})
    {
        Scenes::Load(scene);
        Run(0.1);
        EXPECT_EQ(World::Current().SceneRoot().Find("Music"), nullptr) << scene;
        EXPECT_EQ(World::Current().StayingRoot().Children().size(), 2u)
            << scene;   // the project's services and the music
    }
}

struct CacheManagerTest : GameTest
{
};

TEST_F(CacheManagerTest, BlocksGoStale)
{
    const std::string bytes("\0\xff picture", 10);
    CacheManager::Add("faces/1", bytes);
    CacheManager::Add("faces/2", "old", 1);
    EXPECT_TRUE(CacheManager::Check("faces/1"));

    Expect("faces/1");
    CacheManager::Add("faces/1", "other");
    EXPECT_EQ(CacheManager::Get("faces/1"), bytes);

    Time().Step(2 * 3600);
    EXPECT_EQ(CacheManager::Get("faces/2"), "old");
    CacheManager::ClearOutdatedCache();
    EXPECT_FALSE(Prefs::Has("faces/2"));
    EXPECT_TRUE(CacheManager::Check("faces/1"));

    Prefs::Delete("expirationData");
    EXPECT_FALSE(CacheManager::Check("faces/1"));
    EXPECT_FALSE(Prefs::Has("faces/1"));
}
}
