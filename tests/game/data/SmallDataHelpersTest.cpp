/*
 * Checks small helpers of the data layer that need no server: field names for requests, typed
 * parameter lists, zero tests of statistics, map objects and the bundle address of development
 * builds. The tests are independent of each other, and each uses the lightest fixture that will
 * do.
 */
#include "engine/base/Log.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/statistics/StatItems.h"
#include "game/data/bundles/AssetBundlesLoader.h"
#include "game/data/link/KeyParameter.h"
#include "game/data/scenes/MapObject.h"
#include "game/interfaces/battle/statistics/StatisticItem.h"
#include "game/interfaces/data/UniversalParams.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeMainData.h"

using namespace engine;
using namespace KV;

namespace
{
TEST(KeyParameter, BuyingAndInstallingShareAFieldAndOtherKeysUseTheirName)
{
    EXPECT_EQ(GetKeyParameter(DataKey::BuyDecal), "decalId");
    EXPECT_EQ(GetKeyParameter(DataKey::InstallDecal), "decalId");
    EXPECT_EQ(GetKeyParameter(DataKey::SellConsumable), "SellConsumable");
    // A number outside the enumeration has no name, so its digits are used.
    EXPECT_EQ(GetKeyParameter(DataKey(999)), "999");
}

TEST(UniversalParams, SetCountsOnlyParametersOfItsType)
{
    UniversalParams values({1, "text", 2});
    // The index counts integers only: 1 has index 0, the text is skipped, and 2 has index 1
    // although it stands third. Index 2 finds nothing, so Set returns false and changes nothing.
    EXPECT_TRUE(values.Set(1, 9));
    EXPECT_FALSE(values.Set(2, 9));
    EXPECT_EQ(values.parameters, (Params{1, "text", 9}));
}

TEST_F(GameTest, StatItemsAreZeroOnlyWhenEveryValueIs)
{
    Ref<FakeMainData> mainData = New<FakeMainData>();
    auto item = [&](float value) { return New<StatisticItem>(StatisticParameter(), value, *mainData); };
    EXPECT_TRUE(IsZero({item(0), item(0)}));
    EXPECT_FALSE(IsZero({item(0), item(0.2f)}));
}

TEST_F(GameTest, MapObjectsCanStandInATemplate)
{
    Write("resources/Spot.object.json", R"({ "MapObjectInstantiator": {} })");
    EXPECT_TRUE(Services::Active().Create("Spot")->Get<MapObjectInstantiator>());
    EXPECT_TRUE(MapObject{701}.Check(701));
    // A default map object doesn't match the id 701.
    EXPECT_FALSE(MapObject().Check(701));
}

TEST_F(EngineTest, TheDevelopmentServerHasItsOwnBundleFolder)
{
    // Write starts one folder below the test's folder, so "../" puts the file where the --settings
    // argument looks for it.
    Write("../settings.json", R"({ "content": { "developmentAddress": "https://dev.example" } })");
    Start({}, {"--settings", folder / "settings.json"});
    AssetBundlesLoader::SetUrlForDevelopmentBuild("dustline", "1.2");
    // The address is joined from the configured server, a fixed path, the two arguments and the
    // platform's folder, so this text holds on Linux only.
    EXPECT_EQ(AssetBundleManager::BaseDownloadingURL(), "https://dev.example/files/assets/dustline/1.2/Linux/");

    std::string logged;
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto&) { logged = line.text; });
    AssetBundlesLoader::Log("{0} left", {3});
    // The handler refers to a local variable and must be gone before the test returns.
    Log::RemoveHandler(handler);
    EXPECT_EQ(logged, "[AssetBundleLoader] 3 left");
}
}
