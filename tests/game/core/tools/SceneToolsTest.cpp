/*
 * Exercises the helpers that work on a tree of scene objects: searches by name or path,
 * destruction, single coordinates, layers and tags, and objects that survive a scene change. A
 * second group covers the cache of byte blocks, which keeps its data and expiry times in the
 * preferences. The tests build small trees by hand, call a helper and read the tree back, letting
 * frames or hours pass where the result depends on time.
 */
#include "game/core/tools/SceneTools.h"

#include "engine/base/Log.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/inject/Services.h"
#include "game/core/tools/CacheManager.h"
#include "game/core/tools/DestroyByTimer.h"
#include "game/core/tools/HelpTools.h"
#include "game/core/tools/Layer.h"
#include "game/core/tools/Tag.h"
#include "game/core/tools/TransformTools.h"
#include "game/core/values/Clamper.h"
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
    // Both Guns lie three levels below the car, so the one in the branch added first wins. Only a
    // path such as "Body/Side/Gun" reaches the other.
    EXPECT_EQ(FindRecursively(car, "Gun"), Ref(deep));
    EXPECT_EQ(FindRecursively(car, "Body/Side/Gun"), Ref(side));
    EXPECT_FALSE(FindRecursively(car, "Wheel"));
    EXPECT_EQ(FindRecursivelyArray(car, "Gun").size(), 2u);
    // A Gun directly under the car hides the two deeper ones, so the array search shrinks from 2
    // results to 1.
    SceneObject& near = MakeObject("Gun", car);
    EXPECT_EQ(FindRecursively(car, "Gun"), Ref(near));
    EXPECT_EQ(FindRecursivelyArray(car, "Gun").size(), 1u);

    EXPECT_EQ(GetObjectByNameInChildren(car, "Gun"), Ref(deep)) << "this search is strictly depth first";
    // The object the search starts from is not a candidate itself.
    EXPECT_FALSE(GetObjectByNameInChildren(car, "Car"));
    EXPECT_EQ(HelpTools::GetGameObjectPath(deep), "/Car/Body/Turret/Gun");
}

TEST_F(SceneToolsTest, DestroyedChildrenAreGoneAtOnceAndSafeToMention)
{
    SceneObject& car = MakeObject("Car");
    const Ref<SceneObject> gun = MakeObject("Gun", car);
    MakeObject("Body", car);
    EXPECT_EQ(GetName(gun), "Gun");
    DestroyChildren(car);
    EXPECT_EQ(car.ChildCount(), 0);

    Frame();
    // After the frame the reference reads as null, and the name helpers give placeholder text for
    // it instead of failing.
    EXPECT_EQ(GetName(gun) + GetFullTransformName(gun), "Null(null)");
    // The null entry comes first to show that it doesn't keep the car behind it from being
    // switched off.
    SetObjectsActivity({gun, car}, false);
    EXPECT_FALSE(car.IsActive());
}

TEST_F(SceneToolsTest, SingleCoordinatesChangeInTheWorldOrInTheParent)
{
    SceneObject& car = MakeObject();
    car.SetPosition({10, 20, 30});
    SceneObject& gun = MakeObject("", car);
    SetX(gun, 11);
    SetY(gun, 22);
    SetZ(gun, 33);
    // The parent stands at (10, 20, 30), so the world position (11, 22, 33) is (1, 2, 3) locally.
    EXPECT_EQ(gun.LocalPosition(), Vec3(1, 2, 3));
    SetLocalX(gun, 4);
    SetLocalY(gun, 5);
    EXPECT_EQ(gun.Position(), Vec3(14, 25, 33));

    // With a frame of 0.1 s, speed 10 moves z from 3 to 4. Speed 100 would reach 14 and stops at
    // the upper bound 5, and -100 would reach -5 and stops at the lower bound 1.
    Frame(0.1);
    for (auto [speed, z] : {std::pair(10.f, 4.f), {100.f, 5.f}, {-100.f, 1.f}})
    {
        MoveTransform(gun, Clamper(1, 0, 5), speed);
        EXPECT_TRUE(SameAs(gun.LocalPosition(), {4, 5, z})) << speed;
    }
}

TEST_F(SceneToolsTest, DestroyByTimerOnlyStoresItsLifetime)
{
    Write("resources/Spark.object.json", R"({ "DestroyByTimer": { "timer": 0.1 } })");
    Ref<DestroyByTimer> spark = Services::Active().Create("Spark")->Get<DestroyByTimer>();
    // Twice the lifetime passes and the object is still there, so nothing counts the timer down.
    Run(0.2);
    ASSERT_TRUE(spark);
    EXPECT_EQ(spark->timer, 0.1f);
}

TEST_F(EngineTest, TheProjectHasEveryLayerThatCodeNames)
{
    using namespace Korvane::LiteralKeys;
    content = "content";
    Start();
    for (Layer::Key key : Members<Layer::Key>())
        EXPECT_GE(Layer::Number(key), 0) << NameOf(key);
    const LayerMask mask = GetLayerMask({"Terrain", "Nowhere"});
    // An unknown layer name isn't skipped: it sets bit 31 of the mask.
    EXPECT_EQ(mask, Layer::Mask({Layer::Key::Terrain}) | LayerMask(1u << 31));

    std::string log;
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto&) { log += line.text + "|"; });
    ShowMaskLayers("ground", GetLayerMask({"Default", "Terrain"}));
    Log::RemoveHandler(handler);
    EXPECT_EQ(log, "Layers for mask 'ground (3)':|Default (0)|Terrain (1)|");

    SceneObject& border = MakeObject();
    border.Tag = "outOfMapCol";
    EXPECT_TRUE(Tag::CompareTag(border, Tag::Key::OutOfMapCollider));
}

TEST_F(SceneToolsTest, AnIgnoredLayerKeepsItsObjectsButNotTheirChildren)
{
    SceneObject& car = MakeObject();
    SceneObject& body = MakeObject("", car);
    SceneObject& gun = MakeObject("", body);
    body.Layer = 5;
    // The last argument is a mask of layers to leave alone. The body keeps 5 because its own layer
    // is in it, but the walk goes on below it and the gun gets 3.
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
        // The count stays at two although each load brings another Music, so the later copies
        // don't stay.
        EXPECT_EQ(World::Current().StayingRoot().Children().size(), 2u)
            << scene;   // the project's services and the music
    }
}

struct CacheManagerTest : GameTest
{
};

TEST_F(CacheManagerTest, BlocksGoStale)
{
    // The explicit length keeps the leading zero byte, at which a plain C string would end.
    const std::string bytes("\0\xff picture", 10);
    CacheManager::Add("faces/1", bytes);
    CacheManager::Add("faces/2", "old", 1);
    EXPECT_TRUE(CacheManager::Check("faces/1"));

    Expect("faces/1");
    // Adding under a key that is still valid leaves the first bytes in place.
    CacheManager::Add("faces/1", "other");
    EXPECT_EQ(CacheManager::Get("faces/1"), bytes);

    Time().Step(2 * 3600);
    // A stale block can still be read until the outdated ones are cleared.
    EXPECT_EQ(CacheManager::Get("faces/2"), "old");
    CacheManager::ClearOutdatedCache();
    EXPECT_FALSE(Prefs::Has("faces/2"));
    EXPECT_TRUE(CacheManager::Check("faces/1"));

    Prefs::Delete("expirationData");
    // Without the expiry record a block counts as absent, and after the check nothing is stored
    // under its key.
    EXPECT_FALSE(CacheManager::Check("faces/1"));
    EXPECT_FALSE(Prefs::Has("faces/1"));
}
}
