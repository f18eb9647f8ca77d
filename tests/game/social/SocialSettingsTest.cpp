/*
 * Runs the social hub against fake networks to check when the game may start, when a login is
 * saved and announced, and how a group visit is reported. Begin creates the hub from the template
 * that SetUp wrote, adds the networks and subscribes the listener; a test then raises network
 * events, sends messages or lets time pass. Starts are counted through the dispatcher, while
 * reports travel over HTTP to a local server that has to sign its answers. Bindings, files and the
 * counter must be ready before Begin.
 */
#include "game/social/hub/SocialSettings.h"

#include "engine/base/App.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/social/SocialInitializationState.h"
#include "game/interfaces/social/SocialNetworkInfo.h"
#include "game/interfaces/social/SocialPrice.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeWebPageManager.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/SignedAnswer.h"

using namespace engine;
using namespace KV;

namespace
{
class SocialSettingsTest : public LinkTest
{
protected:
    void SetUp() override
    {
        Write("resources/Hub.object.json", R"({ "SocialSettings": {} })");
        Write("resources/SocialNetworksSettings/SocialSites.asset.json",
            R"({ "SocialSites": { "vk": "http://vk.example/" } })");
        LinkTest::SetUp();
        // Subscribed before any hub exists, so that even a start right after creation is counted.
        Dispatcher::Subscribe(EventId::AfterWebPlatformDefined, Bind<&SocialSettingsTest::Counter::Count>(&*defined));
        // Sends the link manager's requests to the local server, where the tests can answer them.
        Http::Manager::Instance().server = web.url;
    }
    // The hub gets scenes and pages by contract, so these bindings let a test read loadings and
    // opened addresses from the fakes.
    void Install(Binder& bind) override
    {
        bind.Contract<ISceneManager>().FromInstance(scenes);
        bind.Contract<IWebPageManager>().FromInstance(pages);
    }
    Ref<FakeSocialService> Network(SocialPlatform platform)
    {
        Ref<FakeSocialService> network = New<FakeSocialService>();
        network->socialNetworkInfo = New<SocialNetworkInfo>(platform, "", "");
        return network;
    }
    // Networks have to be added before the first run: a hub without any announces the start within
    // this 0.1 second.
    void Begin(const std::vector<Ref<FakeSocialService>>& networks = {})
    {
        hub = Services::Active().Create("Hub")->Get<SocialSettings>();
        for (const Ref<FakeSocialService>& network : networks)
            hub->AddService(network);
        hub->AddSubscriber(listener);
        Run(0.1);
    }
    void Login(FakeSocialService& network)
    {
        // Set before the event, so that a subscriber asking the network during the call already
        // finds it logged in.
        network.isLoggedIn = true;
        network.loginSucceed(network);
    }
    // The qualification is needed because this method hides the free function of the same name.
    void Tell(Message message, Params parameters = {}) { KV::Tell(*hub, message, parameters); }
    /// Accepts the next report as the game server does, and returns its action.
    std::string Reported()
    {
        const std::string request = AnswerSigned(web, signingKey, R"({"status":1})");
        // Waits for the save that follows the accepted report. Saves are not cleared here, so an
        // earlier one would end the wait at once.
        RunUntil([&] { return !profile->saves.empty(); });
        // 7 is the length of "action=", so "action=joined&" yields "joined". If no ampersand
        // follows, the count becomes huge and substr stops at the end of the request.
        size_t start = request.find("action=") + 7;
        return request.substr(start, request.find('&', start) - start);
    }

    struct Counter final : Object
    {
        void Count(EventId, const EventInfo&) { ++count; }
        int count = 0;
    };

    WebServer web;
    Ref<Counter> defined = New<Counter>();
    Ref<FakeSceneManager> scenes = New<FakeSceneManager>();
    Ref<FakeWebPageManager> pages = New<FakeWebPageManager>();
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<SocialSettings> hub;
};
}

TEST_F(SocialSettingsTest, WithoutNetworksTheGameStartsAtOnce)
{
    Begin();
    EXPECT_EQ(defined->count, 1);
    // Runs past the time limit for silent networks, which must not announce the start a second
    // time.
    Run(20);
    EXPECT_EQ(defined->count, 1);
    EXPECT_FALSE(hub->IsLoggedIn());
    // With no network, the hub still returns a usable service, with empty login parameters and a
    // price of one dollar.
    EXPECT_TRUE(hub->GetSocialService().GetAuthParams().IsEmpty());
    EXPECT_EQ(hub->GetSocialService().GetPriceById("gold_small")->PriceString, "UI_FBCurrency1");
}

TEST_F(SocialSettingsTest, TheGameWaitsForNetworksThatStart)
{
    Ref<FakeSocialService> good = Network(SocialPlatform::Vkontakte), bad = Network(SocialPlatform::Facebook);
    Begin({good, bad});
    good->isInitialized = true;
    good->initializationFinished(*good, SocialInitializationState::Success);
    // One of two networks has finished, so the game still waits. A failure counts as finished too,
    // and the failed network can no longer be looked up.
    EXPECT_EQ(defined->count, 0);
    bad->initializationFinished(*bad, SocialInitializationState::Error);
    EXPECT_EQ(defined->count, 1);
    EXPECT_FALSE(hub->GetSocialService(SocialPlatform::Facebook));
    Run(20);
    EXPECT_EQ(defined->count, 1);
}

TEST_F(SocialSettingsTest, ANetworkThatNeverAnswersIsNotWaitedForLong)
{
    Begin({Network(SocialPlatform::Vkontakte)});
    // With the 0.1 second from Begin, nothing has happened after 14.1 seconds and the start has
    // come by 15.6, so the limit lies between them.
    Run(14);
    EXPECT_EQ(defined->count, 0);
    Run(1.5);
    EXPECT_EQ(defined->count, 1);
}

TEST_F(SocialSettingsTest, TheOneWhoLogsInIsSavedOnceTheHangarHasItsData)
{
    Ref<FakeSocialService> network = Network(SocialPlatform::Odnoklassniki);
    Begin({network});
    // Outlasts the limit, so the start was already announced once. The late login announces it
    // again, which makes two.
    Run(16);
    Login(*network);
    EXPECT_EQ(defined->count, 2);
    EXPECT_TRUE(hub->PlatformOdnoklassniki());
    EXPECT_EQ(&hub->GetSocialService(), &*network);
    Run(1);
    // The login alone saves nothing; the save waits for DataInited.
    EXPECT_TRUE(profile->saves.empty());

    Tell(Message::DataInited, {true});
    Run(0.1);
    ASSERT_EQ(profile->saves.size(), 1u);
    EXPECT_EQ(listener->Count(Message::PlatformUserLoginned), 0);
    // The save's answer is delivered by hand. Only then do subscribers hear of the login, since
    // the count was still 0 after the save was asked for.
    profile->saves[0](*Services::Active().Make<Http::Request>(web.url)->GetResponse(), false);
    EXPECT_EQ(listener->Count(Message::PlatformUserPreLoginned), 1);
    EXPECT_EQ(listener->Count(Message::PlatformUserLoginned), 1);

    // Logging out also marks the hangar for a reload and loads a scene once.
    network->logoutSucceed();
    EXPECT_FALSE(hub->IsLoggedIn());
    EXPECT_TRUE(hub->IsHangarReloadRequired());
    EXPECT_EQ(scenes->loadings, 1);
}

TEST_F(SocialSettingsTest, WhoComesBackFromTheGroupsPageIsReported)
{
    Ref<FakeSocialService> network = Network(SocialPlatform::Vkontakte);
    Begin({network});
    Login(*network);
    Tell(Message::Button, {ButtonKey::SocialJoin, SocialPlatform::Vkontakte});   // the options name no group
    (*App::FocusGained)();
    Run(0.1);
    // Without a group no page opens, and regaining the focus then reports nothing.
    EXPECT_TRUE(pages->urls.empty());
    EXPECT_FALSE(web.HasCaller());

    GameData::options->socialGroups = Json::Object({{"vk", "dustline"}});
    Tell(Message::Button, {ButtonKey::SocialJoin, SocialPlatform::Vkontakte});
    // The address is the site from the asset file followed by the group's name from the options.
    EXPECT_EQ(pages->urls, std::vector<std::string>{"http://vk.example/dustline"});
    (*App::FocusGained)();
    // Coming back to the game after the page was opened is what counts as joining; the network
    // itself raises no event here.
    EXPECT_EQ(Reported(), "joined");
    EXPECT_EQ(listener->Count(Message::SocialEnableButton), 1);
    profile->saves[0](*Services::Active().Make<Http::Request>(web.url)->GetResponse(), true);
    EXPECT_TRUE(hub->SocialJoined());

    (*App::FocusGained)();
    // The first return used up the visit, so gaining the focus again sends no second report.
    Run(0.1);
    EXPECT_FALSE(web.HasCaller());
}
