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
class ScriptedNetwork final : public Object, public AdNetwork
{
public:
    void Connect(const Settings&) override { isConnected = true; }
    bool IsConnected() const override { return isConnected; }
    bool IsReady(const std::string&) const override { return true; }
    void Show(const std::string& placement) override { shown = placement; }

    bool isConnected = false;
    std::string shown;
};

class VideoModulesTest : public GameTest
{
protected:
    using Outcomes = std::vector<AdvertisingSwowStatus>;

    void Install(Binder& bind) override
    {
        if (hasNetworks)
            for (const char* name : {"AdsMS", "ChartBoost", "HostAds", "TapJoy"})
                bind.Contract<AdNetwork>(name).To<ScriptedNetwork>().PerBinding();
    }

    std::map<std::string, Ref<VideoModule>> StartModules()
    {
        const std::map<std::string, Ref<VideoModule>> modules = {{"AdsMS", Make<AdsMS>()},
            {"ChartBoost", Make<ChartboostImplimentation>()}, {"HostAds", Make<HostAds>()}, {"TapJoy", Make<TapJoy>()}};
        for (const auto& [name, module] : modules)
            module->Init("app", "unit", false);
        Dispatcher::SendLocalEvent(EventId::ServerDataReceived, EventInfo_SimpleEvent());
        Frame();
        return modules;
    }

    Outcomes TakeOutcomes()
    {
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
    UnboundVideoModulesTest() { hasNetworks = false; }
};
}

TEST_F(VideoModulesTest, EachModuleTurnsItsNetworksEventsIntoOutcomes)
{
    using enum AdEvent;
    using enum AdvertisingSwowStatus;
    const struct
    {
        std::string module, placement;
        std::vector<AdEvent> events;
        Outcomes outcomes;
    } cases[] = {
        {"TapJoy", "Rewarded2", {Started, Completed, Dismissed}, {ShowFinised}},
        {"TapJoy", "Rewarded2", {Started, Dismissed}, {ShowSkipped}},
        {"TapJoy", "Rewarded2", {Started, Completed, Failed}, {ShowFinised}},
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
        EXPECT_EQ(std::exchange(network->shown, ""), row.placement);
        for (AdEvent event : row.events)
            network->Events(event, row.placement);
        Run(62, 0.1);   // past every time-out
        EXPECT_EQ(TakeOutcomes(), row.outcomes);
    }
}

TEST_F(UnboundVideoModulesTest, AModuleWithoutANetworkHasNoContent)
{
    for (const auto& [name, module] : StartModules())
    {
        module->RequestAdByPlacement(AdsPlacementName::Forced);
        EXPECT_FALSE(module->AdsVideoContentInByPlacementReady(AdsPlacementName::Forced)) << name;
    }
}
