/*
 * Runs the client's data link against a game server inside the test, a server process that can be
 * killed, and addresses that can't be reached. The tests write their files and start their server
 * before StartClient, then act as the interface by sending messages and wait with RunUntil, since
 * answers come some frames later. The chosen server lives in two places that the tests compare:
 * Manager::Instance().server holds the address for the running client, and the "ServerId"
 * preference holds the list index for the next start.
 */
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/templates/Template.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/IUIServer.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "tests/game/data/OnlineTest.h"
#include "tests/server/ServerProcess.h"

using namespace engine;
using namespace KV;
using Http::Manager;

namespace
{
class ServerLinkTest : public OnlineTest
{
protected:
    /// Sends a DataRequest and returns its DataResponse.
    Params Ask(Params parameters)
    {
        // A new listener for each call starts with a count of zero, so the wait can't end on the
        // response to an earlier request. It subscribes before the event is sent, so a response
        // given at once is heard too.
        Ref<SenderBase> sender = New<SenderBase>();
        Ref<FakeListener> listener = New<FakeListener>();
        Ref<IDataHandler> handler = Services::Project().Get<IDataHandler>();
        sender->AddSubscriber(handler);
        handler->AddSubscriber(listener);
        sender->Event(Message::DataRequest, std::move(parameters));
        RunUntil([&] { return listener->Count(Message::DataResponse) > 0; });
        return listener->Last(Message::DataResponse);
    }
};
}

TEST_F(ServerLinkTest, FromNothingToASignedAnswer)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    PackAll();
    server::GameServer gameServer(serverOptions);
    gameServer.Start();
    serverUrl = gameServer.Url();

    StartClient();
    RunUntil([&] { return ui->Count(Message::LayoutRequest) > 0; });
    Params window = ui->Last(Message::LayoutRequest);
    EXPECT_EQ(PickByValue<KELWindow>(window), KELWindow::PickServer);
    auto servers = PickByValue<std::vector<Ref<IUIServer>>>(window);
    ASSERT_EQ(servers.size(), 2u);   // the third server is a debug entry
    EXPECT_FALSE(servers[0]->Active());
    RunUntil([&] { return servers[0]->Active(); });   // its probe and ping have succeeded
    EXPECT_EQ(servers[0]->Color(), (Colour{0, 1, 0, 1}));
    EXPECT_FALSE(servers[1]->Active());   // an unreachable server
    EXPECT_EQ(servers[1]->Ping(), 999);
    // An active server is not chosen by itself: the address stays empty until ServerPicked
    // arrives.
    EXPECT_EQ(Manager::Instance().server, "");

    // The 0 is the index in the list of servers. It selects the address now and is stored as
    // "ServerId", which is checked further down.
    ui->Event(Message::ServerPicked, {0, false});
    EXPECT_EQ(Manager::Instance().server, serverUrl);
    RunUntilLoaded();
    EXPECT_TRUE(Services::Project().Get<IAssetBundlesLoader>()->Loaded());
    Ref<AssetBundleLoadAssetOperation> car = AssetBundleManager::LoadAssetAsync("units/01", "Battle");
    RunUntil([&] { return car->IsDone(); });
    // Reading the name back covers the bundle's whole way, from the JSON written at the top to a
    // loaded template.
    EXPECT_EQ(car->GetAsset<Template>()->Description()["name"].Text(), "Fox");

    LoadOptions();
    EXPECT_NE(profile->appGUID, "");
    Params answer = Ask({DataType::Server, DataKey::ChangeNickName, "nick", "Vixen"});
    EXPECT_TRUE(PickByValue<bool>(answer));
    ASSERT_FALSE(profile->changes.empty());

    Expect("INTERNAL_PLAYER_NOT_REGISTERED");
    answer = Ask(
        {DataKey::Login, OrderedMap<std::string, std::string>{{"email", "fox@den.example"}, {"password", "sesame"}}});
    EXPECT_FALSE(PickByValue<bool>(answer));
    // Finding the email shows that the login did reach the log. Without this, the search for
    // secrets below would also pass on an empty log.
    EXPECT_NE(log.find("fox@den.example"), std::string::npos);
    for (const std::string& secret :
        {signingKey, std::string("sesame"), profile->appGUID, Manager::Instance().sessionToken})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;

    // The fallback -1 tells a missing preference from the stored index 0.
    EXPECT_EQ(Prefs::Int("ServerId", -1), 0);
    Stop();   // the next run uses the stored choice
    // Without this, Last could return the PickServer window of the first run.
    ui->heard.clear();
    StartClient();
    Frame();
    Frame();
    EXPECT_EQ(Manager::Instance().server, serverUrl);
    EXPECT_EQ(PickByValue<KELWindow>(ui->Last(Message::LayoutRequest)), KELWindow::Loader);
}

TEST_F(ServerLinkTest, GoesOnWhenTheServerWasKilled)
{
    PackAll();
    auto process = std::make_unique<ServerProcess>(serverOptions);
    serverUrl = process->Url();
    serverOptions.Port = std::stoi(serverUrl.substr(serverUrl.rfind(':') + 1));
    StartClient();
    Manager::Instance().server = serverUrl;
    LoadOptions();
    EXPECT_TRUE(PickByValue<bool>(Ask({DataKey::PickParty, "blocId", 0})));

    process->Kill();
    // A lost connection still ends in a DataResponse, with false, so Ask returns instead of
    // waiting on.
    Expect("Error on response");
    EXPECT_FALSE(PickByValue<bool>(Ask({DataKey::PickParty, "blocId", 0})));
    EXPECT_EQ(PickByValue<MessageBoxType>(ui->Last(Message::MessageBox)), MessageBoxType::Disconnect);

    // The new process is constructed before the old object is destroyed, so the port is free only
    // because Kill has already ended the first one. The client is not restarted and must reach the
    // server again by itself.
    process = std::make_unique<ServerProcess>(serverOptions);
    EXPECT_TRUE(PickByValue<bool>(Ask({DataKey::PickParty, "blocId", 0})));
}

TEST_F(ServerLinkTest, AnotherServerIsChosenAtTheNextStart)
{
    Write("project.json", R"({ "preferences": { "ServerId": 1 } })");
    StartClient();
    Expect("[AssetBundleDownloader] Can't load");   // an unreachable server
    RunUntil([&] { return ui->Count(Message::MessageBox) > 0; });
    // Stores the index again, because a failed start clears it, as OneServerTest checks.
    Prefs::Set("ServerId", 1);
    EXPECT_EQ(Services::Project().Get<IServerList>()->ServerName(), "Closed");
    options->Event(Message::SettingsChanged, {GameSettingsParameter::Language, 0});
    EXPECT_EQ(Prefs::Int("ServerId"), 1);
    // Only the Server setting clears the stored index. The running client keeps its server, as the
    // unchanged name shows, and the choice is open again at the next start.
    options->Event(Message::SettingsChanged, {GameSettingsParameter::Server});
    EXPECT_EQ(Prefs::Int("ServerId"), -1);
    EXPECT_EQ(Services::Project().Get<IServerList>()->ServerName(), "Closed");
}

// Has a list of one unreachable server, so the client takes its address without a ServerPicked
// message and then fails to load the bundles.
class OneServerTest : public OnlineTest
{
protected:
    void Install(Binder& bind) override
    {
        // The base class goes first, so that this list replaces one it may have written.
        OnlineTest::Install(bind);
        Write("resources/_ProjectContext/ServerList.object.json",
            R"({ "ServerList": { "servers": [{ "Name": "Closed", "URL": "http://127.0.0.1:1" }] } })");
    }
};

TEST_F(OneServerTest, ACriticalErrorDoesNotBarTheNextStart)
{
    for (int start = 0; start < 2; ++start)
    {
        StartClient();
        Expect("[AssetBundleDownloader] Can't load");   // an unreachable server
        // The interface still holds the boxes of the first start, so the second round must wait
        // for one more than before, not for any box.
        int boxes = ui->Count(Message::MessageBox);
        RunUntil([&] { return ui->Count(Message::MessageBox) > boxes; });
        EXPECT_EQ(Manager::Instance().server, "http://127.0.0.1:1");
        // The fallback 7 differs from -1, so this passes only if -1 was really stored.
        EXPECT_EQ(Prefs::Int("ServerId", 7), -1);   // the stored choice is cleared
        Stop();
    }
}
