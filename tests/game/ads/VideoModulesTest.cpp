/*
 * Runs the four video modules against scripted networks and checks what they make of the networks'
 * events. StartModules initialises the modules and announces the server data; after that a test
 * raises events on the network bound under a module's name. The outcomes come back as messages in
 * the fake UI's heard list, which TakeOutcomes empties, and the steps in between are read from the
 * log. Time-outs and reconnection depend on frames, so a test has to run time before it looks at a
 * result.
 */
#include "engine/base/Log.h"
#include "game/ads/networks/AdsMS.h"
#include "game/ads/networks/ChartboostImplimentation.h"
#include "game/ads/networks/HostAds.h"
#include "game/ads/networks/TapJoy.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ads/AdsPlacementName.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/ui/KELParams.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeUI.h"

using namespace engine;
using namespace KV;

namespace
{
// Reports itself ready for whatever placement it is asked for and starts no ad by itself. Show,
// Track and Connect only note what the module asked, so the events that the test raises are the
// sole source of an ad's fate.
class ScriptedNetwork final : public Object, public AdNetwork
{
public:
    void Connect(const Settings&) override { isConnected = true; }
    void Track(const std::string& name, const Settings& values) override { tracked = name + " " + values.Get("price"); }
    bool IsConnected() const override { return isConnected; }
    bool IsReady(const std::string&) const override { return true; }
    void Show(const std::string& placement) override { shown = placement; }

    bool isConnected = false;
    std::string shown, tracked;
};

class VideoModulesTest : public GameTest
{
protected:
    using Outcomes = std::vector<AdvertisingSwowStatus>;

    void Install(Binder& bind) override
    {
        // Each name gets a network of its own, so an event raised for one module doesn't reach the
        // others, and a test can fetch the module's network by the same name.
        if (hasNetworks)
            for (const char* name : {"AdsMS", "ChartBoost", "HostAds", "TapJoy"})
                bind.Contract<AdNetwork>(name).To<ScriptedNetwork>().PerBinding();
    }

    std::map<std::string, Ref<VideoModule>> StartModules()
    {
        const std::map<std::string, Ref<VideoModule>> modules = {{"AdsMS", Make<AdsMS>()},
            {"ChartBoost", Make<ChartboostImplimentation>()}, {"HostAds", Make<HostAds>()}, {"TapJoy", Make<TapJoy>()}};
        // All modules are initialised before the event goes out, so that one event reaches them
        // all. The frame after it lets them act on it before a test begins.
        for (const auto& [name, module] : modules)
            module->Init("app", "unit", false);
        Dispatcher::SendLocalEvent(EventId::ServerDataReceived, EventInfo_SimpleEvent());
        Frame();
        return modules;
    }

    Outcomes TakeOutcomes()
    {
        // Taking the list out leaves heard empty, so the next call sees only what came since.
        // Messages of other kinds are dropped with it.
        Outcomes outcomes;
        for (const auto& [message, parameters] : std::exchange(ui->heard, {}))
            if (message == Message::AdvertisingShowStat)
                outcomes.push_back(PickByValue<KELParams>(parameters)->Get<AdvertisingSwowStatus>());
        return outcomes;
    }

    bool hasNetworks = true;
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeGameData> gameData = Fake<FakeGameData>();
};

class UnboundVideoModulesTest : public VideoModulesTest
{
protected:
    // The flag can be cleared here because Install reads it later, once the fixture has been
    // constructed.
    UnboundVideoModulesTest() { hasNetworks = false; }
};
}

TEST_F(VideoModulesTest, EachModuleTurnsItsNetworksEventsIntoOutcomes)
{
    using enum AdEvent;
    using enum AdvertisingSwowStatus;
    // One request for Rewarded2 reaches the networks under different names: ChartBoost gets
    // "Default" and AdsMS the "unit" given to Init. TapJoy reports one outcome for a show, so
    // Dismissed after Completed adds nothing, while ChartBoost reports three for its three events.
    // A row without events shows what the time-out alone yields: ShowFailed, or None for AdsMS.
    const struct
    {
        std::string module, placement;
        std::vector<AdEvent> events;
        Outcomes outcomes;
    } cases[] = {
        {"TapJoy", "Rewarded2", {Started, Completed, Dismissed}, {ShowFinised}},
        {"TapJoy", "Rewarded2", {Started, Dismissed}, {ShowSkipped}},
        {"TapJoy", "Rewarded2", {Started, Completed, Failed}, {ShowFinised}},
        {"TapJoy", "Rewarded2", {Failed, Started, Completed}, {ShowFinised}},
        {"TapJoy", "Rewarded2", {Failed, Started}, {}},
        {"TapJoy", "Rewarded2", {}, {ShowFailed}},
        {"ChartBoost", "Default", {Started, Closed, Dismissed}, {ShowFinised, ShowFinised, ShowSkipped}},
        {"ChartBoost", "Default", {LoadFailed}, {ShowFailed}},
        {"HostAds", "Rewarded2", {Started}, {}},
        {"HostAds", "Rewarded2", {}, {ShowFailed}},
        {"AdsMS", "unit", {Completed}, {ShowFinised}},
        {"AdsMS", "unit", {Dismissed}, {ShowSkipped}},
        {"AdsMS", "unit", {}, {None}},
    };
    const auto modules = StartModules();
    for (const auto& row : cases)
    {
        SCOPED_TRACE(&row - cases);
        Ref<ScriptedNetwork> network = Services::Project().Get<AdNetwork>(row.module).As<ScriptedNetwork>();
        modules.at(row.module)->ShowAdByPlacement(AdsPlacementName::Rewarded2);
        // The name is cleared as it is compared, so a later row can't pass on a placement left by
        // an earlier one.
        EXPECT_EQ(std::exchange(network->shown, ""), row.placement);
        // No frame runs between these events. That matters for TapJoy: a Failed followed at once
        // by Started gives no outcome, whereas the next test lets a frame pass after Failed and
        // gets ShowFailed.
        for (AdEvent event : row.events)
            network->Events(event, row.placement);
        Run(62, 0.1);   // past every time-out
        EXPECT_EQ(TakeOutcomes(), row.outcomes);
    }
}

TEST_F(VideoModulesTest, EachModuleLogsAFailureWithItsCauseAndReportsNothingAfterDestroy)
{
    // The cause contains "{0}" on purpose. It must appear in the line as it is, so a module may
    // not treat text from the network as a format string.
    const std::tuple<std::string, AdEvent, std::string> cases[] = {
        {"TapJoy", AdEvent::Failed, "HS: Tapjoy HandleOnVideoError(): error: {0} no codec"},
        {"ChartBoost", AdEvent::LoadFailed, "HS: didFailToLoadInterstitial: {0} no codec at location Default"},
        {"HostAds", AdEvent::Failed, "HS: OnHostAdsDidError: {0} no codec"},
        {"AdsMS", AdEvent::Failed, "HS: AdsMS: OnAdError: AdErrorEventArgs: {0} no codec"},
    };
    const auto modules = StartModules();
    std::vector<std::string> lines;
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto& next) {
        lines.push_back(line.text);
        next(line);
    });
    // The inner loop raises the same event twice. The first time the module is alive and owes one
    // log line and one ShowFailed; then Destroy is called, and the second time it owes neither.
    // The second pass ends in Destroy again, so a module must bear being destroyed twice.
    for (const auto& [name, event, line] : cases)
        for (const Outcomes& outcomes : {Outcomes{AdvertisingSwowStatus::ShowFailed}, Outcomes{}})
        {
            Services::Project().Get<AdNetwork>(name)->Events(event, "{0} no codec");
            Frame();
            // The number of expected outcomes, 1 or 0, serves as the expected number of log lines
            // too.
            EXPECT_EQ(size_t(std::ranges::count(std::exchange(lines, {}), line)), outcomes.size()) << line;
            EXPECT_EQ(TakeOutcomes(), outcomes) << name;
            modules.at(name)->Destroy();
        }
    Log::RemoveHandler(handler);
}

TEST_F(VideoModulesTest, EachStepOfAShowLeavesItsLogLine)
{
    using enum AdEvent;
    // The order of the lines can differ from the order of the events. In the second TapJoy row
    // Completed is raised before ConnectionFailed, yet the connection's line comes first, because
    // the outcome is sent only when time runs on.
    const struct
    {
        std::string module;
        std::vector<AdEvent> events;
        std::vector<std::string> lines;   // in this order, with others between them
    } cases[] = {
        {"TapJoy", {Connected, Loaded, LoadFailed, Started},
            {"HS: Tapjoy RequestAdByPlacement(): Forced", "HS: Tapjoy ShowAdByPlacement(): Forced",
                "HS: Waiting 10 second...", "HS: TapJoy connect success", "HS: Tapjoy HandleOnPlacementContentReady(X)",
                "HS: Tapjoy: HandleOnRequestFailure: placement: Forced; error: X", "HS: Done!"}},
        {"TapJoy", {Completed, ConnectionFailed},
            {"HS: Tapjoy connect failed!!!", "HS: Tapjoy: flagOnCallback == true; SendEvet: ShowFinised",
                "HS: Retrying to connect TapJoy"}},
        {"ChartBoost",
            {Connected, Loaded, AboutToShow, VideoAhead, Started, Clicked, ClickNotRecorded, Closed, Dismissed},
            {"HS: didInitialize: True", "HS: didCacheInterstitial: Default", "HS: shouldDisplayInterstitial @Default",
                "willDisplayVideo: Default", "didDisplayInterstitial: Default", "HS: didClickInterstitial: Default",
                "didFailToRecordClick: X at location: Default", "HS: didCloseInterstitial: Default",
                "HS: didDismissInterstitial: Default"}},
        {"HostAds", {Loaded, Started, Completed},
            {"HS: HostAds: RequestAd: Advertisement.IsReady: Forced", "HS: HostAds: ShowAdByPlacement: Forced",
                "HS: OnHostAdsReady: X", "HS: OnHostAdsDidStart: X", "HS: OnHostAdsDidFinish: Finished"}},
        {"HostAds", {}, {"HS: Done!", "HS: OnHostAdsDidFinish: Failed", "The ad did not finish due to an error."}},
        {"AdsMS", {Dismissed},
            {"HS: AdsMS: ad.Request -> ", "HS: AdsMS: ad.Request <- ", "HS: AdsMS: ad.Show() -> ",
                "HS: AdsMS: ad.Show() <- ", "HS: flagOnCallback: Skipped"}},
        {"AdsMS", {},
            {"HS: AdsMS: TimeoutSend, counter: 1", "HS: AdsMS: TimeoutSend, counter: 60",
                "HS: flagOnCallback: SwowOrRequestTimeout"}},
    };
    const auto modules = StartModules();
    std::vector<std::string> lines;
    // The lines are kept and not handed to the next handler, so the failures provoked here go no
    // further.
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto&) { lines.push_back(line.text); });
    for (const auto& row : cases)
    {
        lines.clear();
        modules.at(row.module)->RequestAdByPlacement(AdsPlacementName::Forced);
        modules.at(row.module)->ShowAdByPlacement(AdsPlacementName::Forced);
        for (AdEvent event : row.events)
            Services::Project().Get<AdNetwork>(row.module)->Events(event, "X");
        // AdsMS counts up to 60 before it gives up, so 62 seconds cover its last count and the
        // line that follows.
        Run(62, 0.25);
        auto next = lines.begin();
        for (const std::string& line : row.lines)
        {
            // The search goes on from the line found last, which is what checks the order while
            // letting other lines stand between. Once a line isn't found, next stays at the end
            // and the remaining lines of that row fail as well.
            next = std::find(next, lines.end(), line);
            EXPECT_NE(next, lines.end()) << line << " in " << Join(lines, " | ");
        }
    }
    Log::RemoveHandler(handler);
}

TEST_F(VideoModulesTest, TheOfferNetworkIsReconnectedAfterTwoSecondsAndTracksPremium)
{
    Ref<TapJoy> module = StartModules().at("TapJoy").As<TapJoy>();
    Ref<ScriptedNetwork> network = Services::Project().Get<AdNetwork>("TapJoy").As<ScriptedNetwork>();
    // With the flag cleared by hand, only a new call of Connect can set it again. The checks at
    // 1.9 and 2.1 seconds enclose the delay of two seconds.
    network->isConnected = false;
    network->Events(AdEvent::ConnectionFailed, "");
    Run(1.9);
    EXPECT_FALSE(network->isConnected);
    Run(0.2);
    EXPECT_TRUE(network->isConnected);
    module->TrackVipPurchase("vip_1", "50");
    // The scripted network joins the event's name and its "price" value, so this proves that the
    // price went out under that key.
    EXPECT_EQ(network->tracked, "VipPurchase 50");
}

TEST_F(UnboundVideoModulesTest, AModuleWithoutANetworkHasNoContent)
{
    Expect("HS: AdsMS: ad.Request -> ");
    Expect("HS: HostAds.isInitialized FALSE ");
    for (const auto& [name, module] : StartModules())
    {
        module->RequestAdByPlacement(AdsPlacementName::Forced);
        // With no network bound, a module must still take a request and answer false, not fail on
        // the absent network.
        EXPECT_FALSE(module->AdsVideoContentInByPlacementReady(AdsPlacementName::Forced)) << name;
    }
}
