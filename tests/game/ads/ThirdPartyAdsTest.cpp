/*
 * Checks how ThirdPartyAdsManager passes a show from one service to the next until one of them has
 * shown something. SetUp writes an object that extends the shipped ads object and adds two
 * counting services, A and B. Their Show opens nothing and ends nothing, so a test has to call
 * Close itself to move the turn on. The callback given to the manager adds to closings, which
 * therefore tells how often a show has ended for the game.
 */
#include "engine/base/Files.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Json.h"
#include "game/ads/video/ThirdPartyAdsService.h"
#include "game/core/bus/RoutineManager.h"
#include "game/interfaces/ads/ThirdPartyAdsManager.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeProfile.h"

using namespace engine;
using namespace KV;

namespace
{
// Initialize accepts at once, so after SetupService only the order of turns and the argument of
// Close decide what happens. Close is made public here because the tests play the part of the ad
// that ends.
class TestAds final : public ThirdPartyAdsService
{
public:
    bool Initialize(IProfile&, IRoutineManager&, ILogger&) override { return true; }
    void Terminate() override {}
    void Show() override { ++shows; }
    using ThirdPartyAdsService::Close;

    int shows = 0;
};
ENGINE_CLASS(TestAds)

class ThirdPartyAdsTest : public GameTest
{
protected:
    void SetUp() override
    {
        // The shipped manager, with two services more: its own one declines.
        Write("resources/Ads.object.json", R"({ "extends": "System/InterstitialAds",
            "ThirdPartyAdsManager": { "services": ["HostAds", "A", "B"] }, "children": [
            { "name": "A", "TestAds": { "parsingKey": "A", "supportedPlatforms": ["ios", "android"] } },
            { "name": "B", "TestAds": { "parsingKey": "B", "supportedPlatforms": ["ios"] } }] })");
        const std::string shipped = "resources/System/InterstitialAds.object.json";
        // The shipped object is copied under the same path that "extends" names, so the test runs
        // with the real list of defaults. Both files are written before Create asks for "Ads".
        Write(shipped, ReadFile("content/" + shipped).value());
        GameTest::SetUp();
        ads = Services::Project().Create("Ads");
    }
    void Install(Binder& bind) override { bind.Contract<IRoutineManager>().To<RoutineManager>(); }
    TestAds& Service(const char* name) { return *ads->Find(name)->Get<TestAds>(); }
    void Show()
    {
        ThirdPartyAdsManager::Show(AdsShowingMode::BeforeBattle, [this] { ++closings; });
    }

    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeDevelopmentData> development = Fake<FakeDevelopmentData>();
    Ref<SceneObject> ads;
    int closings = 0;
};
}

TEST_F(ThirdPartyAdsTest, EachServiceHasItsTurnUntilOneHasShownSomething)
{
    Show();
    EXPECT_EQ(closings, 1);   // none is set up

    Json settings = *Json::Parse(R"({"beforeBattle": true, "afterBattle": false})");
    for (const char* name : {"A", "B", "HostAds"})
        ThirdPartyAdsManager::SetupService(name, settings);
    Show();
    EXPECT_EQ(closings, 1);
    EXPECT_TRUE(ThirdPartyAdsManager::IsShowing());
    // Close(false) means that nothing was shown, so the turn goes on to B and the callback waits.
    // B's Close(true) then ends the show and closings goes from 1 to 2; closing B a second time
    // must not count again.
    Service("A").Close(false);
    EXPECT_EQ(Service("B").shows, 1);
    Service("B").Close(true);
    Service("B").Close(true);
    EXPECT_EQ(closings, 2);
    EXPECT_FALSE(ThirdPartyAdsManager::IsShowing());

    Show();
    // A has shown something this time, so B keeps its count of 1 and the callback runs directly.
    Service("A").Close(true);
    EXPECT_EQ(Service("B").shows, 1);
    EXPECT_EQ(closings, 3);

    profile->battleTutorialCompleted = false;
    // Before the tutorial battle is completed no ad opens, and the callback still has to run, or
    // the game would wait for it. That is why closings reaches 4 without a Close.
    Show();
    EXPECT_EQ(closings, 4);
}

TEST_F(ThirdPartyAdsTest, AServiceKnowsItsPlatforms)
{
    development->platform = "android";
    EXPECT_TRUE(Service("A").IsSupportedOnCurrentPlatform());
    EXPECT_FALSE(Service("B").IsSupportedOnCurrentPlatform());
}
