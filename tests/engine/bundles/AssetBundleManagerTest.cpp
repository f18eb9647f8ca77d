/*
 * Runs the bundle manager through whole loads, from a small store on disk or from a web server
 * whose answers the test gives. The fixture writes the store; a test then starts the engine, names
 * the source, loads the manifest and only after that asks for assets or scenes. Requests come back
 * as operations that move on with the frames, so frames have to run until one is done before its
 * result is read. Where a load is meant to fail, the expected line is announced before the step
 * that brings it.
 */
#include "engine/bundles/AssetBundleManager.h"
#include "engine/base/Files.h"
#include "engine/bundles/AssetBundleSimulation.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "tests/EngineTest.h"
#include "tests/WaitFor.h"
#include "tests/engine/net/WebServer.h"

using namespace engine;

namespace
{
/// Its bundles are plain folders, so that a test can write and repair them.
class AssetBundleManagerTest : public EngineTest
{
protected:
    AssetBundleManagerTest()
    {
        // fox_red needs paint and paint needs oil, so one request brings in three bundles. The
        // last three entries have a name, a hash and a dependency that climb out of the store with
        // "..". foxes is listed here but gets no folder, which makes it a bundle that can't be
        // loaded.
        Write("../store/Linux/Linux/AssetBundleManifest.json", R"({
            "cars/fox_red": { "hash": "1", "dependencies": ["paint"] }, "cars/foxes": { "hash": "2" },
            "paint": { "hash": "3", "dependencies": ["oil"] }, "oil": { "hash": "4" }, "maps/yard": { "hash": "5" },
            "signs.sd": { "hash": "7" }, "signs.hd": { "hash": "8" }, "road": { "hash": "9", "dependencies": ["signs.sd"] },
            "../escape": { "hash": "6" }, "sly": { "hash": "../../escape" },
            "thief": { "hash": "10", "dependencies": ["../../escape"] } })");
        Write("../store/Linux/cars/fox_red/Battle.object.json", R"({ "name": "Fox" })");
        Write("../store/Linux/signs.sd/Small.object.json", "{}");
        Write("../store/Linux/signs.hd/Large.object.json", "{}");
        Write("../store/Linux/road/Road.scene.json", R"({ "objects": [{ "name": "Bridge" }] })");
        Write("../store/Linux/paint/Red.object.json", "{}");
        Write("../store/Linux/oil/Oil.object.json", "{}");
        Write("../store/Linux/maps/yard/Yard.scene.json", R"({ "objects": [{ "name": "Ground" }] })");
    }
    // Tests that change files of the store do so before this call if the manifest or the first
    // load has to see the change. A failed ASSERT leaves only this method, not the test that
    // called it.
    void Initialize()
    {
        Start();
        AssetBundleManager::SetSourceAssetBundleURL(folder / "store");
        Finish(AssetBundleManager::Initialize());
        ASSERT_TRUE(AssetBundleManager::AssetBundleManifestObject());
    }
    // Runs frames until the operation is done and hands it back, so that the result can be read in
    // the same expression. A wait that ends too early fails the test but lets it go on.
    template<class Operation> Ref<Operation> Finish(const Ref<Operation>& operation)
    {
        EXPECT_TRUE(WaitFor([&] { return operation->IsDone(); }, [&] { Frame(); }));
        return operation;
    }
};
}

TEST_F(AssetBundleManagerTest, AManifestThatIsTooLongIsRefusedWithALine)
{
    // The first entry stands alone so that each later one can bring its own comma. The names run
    // from "0" to "999", twice the 500 that are allowed.
    std::string bundles = R"("0": {})";
    for (int i = 1; i < 1000; ++i)
        bundles += ", \"" + std::to_string(i) + "\": {}";
    // This replaces the manifest of the constructor. The fixture's Initialize can't be used here,
    // as it asserts that there is a manifest.
    Write("../store/Linux/Linux/AssetBundleManifest.json", "{" + bundles + "}");
    Expect("the manifest has more than 500 bundles");
    Start();
    AssetBundleManager::SetSourceAssetBundleURL(folder / "store");
    Finish(AssetBundleManager::Initialize());
    EXPECT_FALSE(AssetBundleManager::AssetBundleManifestObject());
}

TEST_F(AssetBundleManagerTest, LoadsAssetsWithWhatTheirBundleNeeds)
{
    Initialize();
    // "cars/fox" has to find cars/fox_red and not cars/foxes, which merely begins with the same
    // letters. The asset is found although its file is spelt "Battle".
    Ref<AssetBundleLoadAssetOperation> battle =
        AssetBundleManager::LoadAssetAsync("cars/fox", "battle");   // up to the "_"
    Ref<AssetBundleLoadAssetOperation> missing = AssetBundleManager::LoadAssetAsync("cars/fox_red", "wings");
    EXPECT_FALSE(battle->IsDone());
    EXPECT_EQ(Finish(battle)->GetAsset<Template>()->AssetName, "Battle");
    // Asking for a type that the asset doesn't have gives null, as does an asset that the bundle
    // lacks.
    EXPECT_FALSE(battle->GetAsset<AssetBundleManager>());
    EXPECT_FALSE(Finish(missing)->GetAsset<Template>());
    // Nobody asked for oil: it came as the dependency of a dependency.
    EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle("oil").bundle);

    // Bad entries are left out one by one: sly for its hash, thief for its dependency, while the
    // rest of the manifest stays usable.
    for (const char* name : {"sly", "thief"})
        EXPECT_FALSE(AssetBundleManager::AssetBundleManifestObject()->Find(name)) << name;
    Expect("No assets bundle found with name '../escape'");
    Expect("there is no such bundle");
    EXPECT_FALSE(Finish(AssetBundleManager::LoadAssetAsync("../escape", "battle"))->GetAsset<Template>());
}

TEST_F(AssetBundleManagerTest, ARepairedBundleCanBeLoaded)
{
    // With oil away, the bundle that is asked for is intact and only the last link of its chain is
    // broken.
    std::filesystem::rename(folder / "store/Linux/oil", folder / "oil");
    Initialize();
    Ref<Object> owner = New<Object>();
    std::string told;
    // Either callback fills told, with the asset's name or the error, and the wait ends as soon as
    // it holds something.
    auto load = [&] {
        AssetBundleManager::LoadAssetAsync<Template>("cars/fox_red", "battle")
            .Then(
                &*owner, [&](Ref<Template> loaded) { told = loaded->AssetName; },
                [&](const std::string& error) { told = error; });
        EXPECT_TRUE(WaitFor([&] { return !told.empty(); }, [&] { Frame(); }));
    };
    Expect("Failed downloading bundle oil from " + (folder / "store/Linux/oil").string() +
        ": failed to load assetBundle oil.");
    load();
    EXPECT_EQ(told, "Can't load battle from cars/fox_red");

    // The engine isn't restarted, so this also shows that the failure of oil isn't remembered.
    std::filesystem::rename(folder / "oil", folder / "store/Linux/oil");
    // Without this the old error would end the next wait at once.
    told.clear();
    load();
    EXPECT_EQ(told, "Battle");
}

TEST_F(AssetBundleManagerTest, ASceneTakesThePlaceOfThePresentOne)
{
    Initialize();
    EXPECT_FALSE(Finish(AssetBundleManager::LoadLevelAsync("maps/yard", "Yard"))->HasFailed());
    EXPECT_EQ(Scenes::ActiveName(), "Yard");
    EXPECT_TRUE(FindObject("Ground"));

    // The first load fails at the bundle, the second at a scene that its bundle doesn't hold.
    // Neither may take the present scene away, so Ground is still there afterwards.
    Expect("cars/foxes");
    EXPECT_TRUE(Finish(AssetBundleManager::LoadLevelAsync("cars/foxes", "Yard"))->HasFailed());
    Expect("the scene Barn can't be loaded");
    EXPECT_TRUE(Finish(AssetBundleManager::LoadLevelAsync("maps/yard", "Barn"))->HasFailed());
    EXPECT_TRUE(FindObject("Ground"));
}

TEST_F(AssetBundleManagerTest, AnAdditiveSceneJoinsTheActiveOneAndEndsWithIt)
{
    Initialize();
    Finish(AssetBundleManager::LoadLevelAsync("maps/yard", "Yard"));
    EXPECT_FALSE(Finish(AssetBundleManager::LoadLevelAsync("road", "Road", true))->HasFailed());
    EXPECT_EQ(Scenes::ActiveName(), "Yard");
    EXPECT_TRUE(FindObject("Ground"));
    EXPECT_TRUE(FindObject("Bridge"));

    Expect("the scene Barn can't be loaded");
    EXPECT_TRUE(Finish(AssetBundleManager::LoadLevelAsync("road", "Barn", true))->HasFailed());
    // An ordinary load clears the added scene along with the active one, hence Bridge goes.
    Finish(AssetBundleManager::LoadLevelAsync("maps/yard", "Yard"));
    EXPECT_FALSE(FindObject("Bridge"));
}

TEST_F(AssetBundleManagerTest, TheActiveVariantIsLoadedAlsoAsADependency)
{
    Initialize();
    // There is no "uhd" variant of signs, so the next in the list is taken. The manifest makes
    // road depend on signs.sd, yet signs.hd is loaded in its place.
    AssetBundleManager::SetActiveVariants({"uhd", "hd"});
    Finish(AssetBundleManager::LoadLevelAsync("road", "Road"));
    EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle("signs.hd").bundle);
    EXPECT_FALSE(AssetBundleManager::GetLoadedAssetBundle("signs.sd").bundle);
    // Large lies only in signs.hd, and Small below only in signs.sd, so each asset found tells
    // which variant really answered.
    EXPECT_TRUE(Finish(AssetBundleManager::LoadAssetAsync("signs.sd", "Large"))->GetAsset<Template>());

    AssetBundleManager::SetActiveVariants({});   // then the manifest's first one
    EXPECT_TRUE(Finish(AssetBundleManager::LoadAssetAsync("signs.hd", "Small"))->GetAsset<Template>());
}

TEST_F(AssetBundleManagerTest, ALoadedBundleCountsRequestsAndAnnouncesItsUnloading)
{
    Initialize();
    Finish(AssetBundleManager::LoadAssetAsync("paint", "Red"));
    const Ref<Template> red = Finish(AssetBundleManager::LoadAssetAsync("paint", "Red"))->GetAsset<Template>();
    const Ref<LoadedAssetBundle> paint = AssetBundleManager::GetLoadedAssetBundle("paint").bundle;
    // Both requests for paint count, but oil was needed by only one loading of paint and stays at
    // 1.
    EXPECT_EQ(paint->referencedCount, 2);
    EXPECT_EQ(AssetBundleManager::GetLoadedAssetBundle("oil").bundle->referencedCount, 1);

    // The simulated operation is done at the third question. Braces evaluate their elements from
    // left to right, so the three calls run in the order of the expected values.
    AssetBundleLoadAssetOperationSimulation simulated(red);
    EXPECT_EQ(
        (std::vector{simulated.IsDone(), simulated.IsDone(), simulated.IsDone()}), (std::vector{false, false, true}));
    EXPECT_EQ(simulated.GetAsset<Template>(), red);
    EXPECT_EQ(
        Finish(New<AssetBundleLoadAllAssetsOperationSimulation>(std::vector<Ref<Asset>>{red}))->GetAssets().at(0), red);

    int unloads = 0;
    paint->Unloaded.Add(&*paint, [&] { ++unloads; });
    // One call ends the bundle although two requests were counted, and red turns empty even though
    // the test still holds it.
    AssetBundleManager::UnloadAssets("paint");
    EXPECT_EQ(unloads, 1);
    EXPECT_FALSE(red);
}

TEST_F(AssetBundleManagerTest, OnlyFilePathsGetTheFileScheme)
{
    // The platform's folder is appended in each case, and the slash that "/game/" already ends
    // with isn't doubled.
    const std::pair<const char*, const char*> cases[] = {{"C:/game", "file://C:/game/Linux/"},
        {"/game/", "file:///game/Linux/"}, {"https://host/game", "https://host/game/Linux/"}};
    for (auto [path, address] : cases)
    {
        AssetBundleManager::SetSourceAssetBundleURL(path);
        EXPECT_EQ(AssetBundleManager::BaseDownloadingURL(), address);
    }
}

TEST_F(AssetBundleManagerTest, MoreThanTheGameLoadsIsRefused)
{
    // The first sound leaves 10,000 bytes for what packing adds. The second uses up just these, so
    // the two sounds alone reach mostBundleBytes and the pack is refused.
    constexpr int64_t manifests = 10'000;
    Write("../cars/fox/Sound.wav", std::string(mostBundleBytes - manifests, ' '));
    EXPECT_NO_THROW(PackBundles(folder / "cars", folder / "packed"));
    Write("../cars/owl/Sound.wav", std::string(manifests, ' '));
    EXPECT_THROW(PackBundles(folder / "cars", folder / "packed"), std::runtime_error);
}

TEST_F(AssetBundleManagerTest, BundlesMayComeFromTheWeb)
{
    Write("../cars/fox/Battle.object.json", R"({ "name": "Fox" })");
    PackBundles(folder / "cars", folder / "packed");
    auto read = [&](const std::string& name) { return ReadFile(folder / "packed" / name).value(); };
    WebServer web;
    size_t answers = 0;
    // Takes the next request, checks its path and answers with the packed file. The count of
    // answers runs on through the restart below, since the same server serves both runs.
    auto answer = [&](const std::string& path) {
        EXPECT_TRUE(web.Take().starts_with("GET /Linux/" + path + " ")) << path;
        std::string body = read(path);
        web.Answer(answers++, "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    };

    Start();
    AssetBundleManager::SetSourceAssetBundleURL(web.url);
    Ref<AssetBundleLoadOperation> manifest = AssetBundleManager::Initialize();
    // The answer has to come between the request and Finish, which would otherwise wait for a
    // reply that nobody sends.
    answer("Linux");
    Finish(manifest);
    Ref<AssetBundleLoadAssetOperation> battle = AssetBundleManager::LoadAssetAsync("fox", "battle");
    answer("fox");
    EXPECT_TRUE(Finish(battle)->GetAsset<Template>());

    Stop();   // the next run finds the bundle in the cache
    Start();
    AssetBundleManager::SetSourceAssetBundleURL(web.url);
    manifest = AssetBundleManager::Initialize();
    answer("Linux");
    Finish(manifest);
    // There is no answer("fox") in this run: a second download would leave the operation waiting
    // and fail the test.
    EXPECT_TRUE(Finish(AssetBundleManager::LoadAssetAsync("fox", "battle"))->GetAsset<Template>());
}
