/*
 * Plays whole runs of the client against a real game server, to show that a player's money,
 * vehicles and progress are kept by the server from one run to the next. StartServer comes first,
 * as StartClient sends the client to its address, and Stop has to lie between two starts. Each
 * start fetches the profile and the main data anew. Purchases go out through Ask as DataRequest
 * messages, and changes made to the profile on the client go out through Save.
 */
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/link/DataHandler.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"
#include "game/wiring/RoomsInstaller.h"
#include "server/GameServer.h"
#include "tests/fakes/FakeAssetBundlesLoader.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeMatchMaker.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/PlayerServices.h"
#include "tests/server/TestClient.h"

using namespace engine;
using namespace KV;

namespace
{
using Numbers = OrderedMap<std::string, int>;
using Texts = OrderedMap<std::string, std::string>;

/// The game's own content and game server; only what lies beyond the player's data is a stand-in.
class ClientLifeTest : public LinkTest
{
protected:
    // Set in the constructor so that the values are in place when the first StartClient runs the
    // base's SetUp.
    ClientLifeTest()
    {
        content = "content";
        scene = "scn_clear";
        bundles->loaded = true;
    }
    void Install(Binder& bind) override
    {
        using namespace NET::Master;
        InstallRooms(bind);
        bind.Contract<IServerList>().FromInstance(New<FakeServerList>());
        bind.Contract<IOptions>().FromInstance(New<FakeOptions>());
        bind.Contract<IInput>().FromInstance(New<FakeInput>());
        bind.Contract<IMatchMaker>().FromInstance(New<FakeMatchMaker>());
        bind.Contract<IAwards>().FromInstance(New<FakeAwards>());
        bind.Contract<IAssetBundlesLoader>().FromInstance(bundles);
        bind.Contract<MasterChooseFactorsTest>().To<MasterChooseFactorsTest>();
        bind.Contract<MasterChooseFactorsFromJson>().To<MasterChooseFactorsFromJson>();
        bind.Contract<IDataHandler>().To<DataHandler>().AtOnce();
        bind.Contract<IGameData>().FromTemplate("_ProjectContext/GameData").AtOnce();
        services.Bind(bind);
        services.BindProfile(bind);
    }
    // Empty so that the client does not start with the test: StartClient calls the base's SetUp
    // itself, once for each run and after the server's address is known.
    void SetUp() override {}

    // The database lies in the test's folder under the given name, so starting again with the same
    // name finds the players of the former run.
    std::unique_ptr<server::GameServer> StartServer(const char* database)
    {
        std::filesystem::create_directories(folder / "data");
        // The stream is a temporary, so the file is written and closed at the end of this
        // statement, before the server is made.
        std::ofstream(folder / "data/settings.json") << Json::Object({{"signingKey", signingKey}}).Write();
        // Port 0 lets the system choose a free port, which is why the address is asked for only
        // after Start.
        auto server = std::make_unique<server::GameServer>(server::ServerOptions{
            .Port = 0, .Settings = folder / "data/settings.json", .Database = folder / database, .ReadyPlayers = true});
        server->Start();
        serverUrl = server->Url();
        return server;
    }
    /// One run of the client, up to the moment when the hangar would open.
    void StartClient()
    {
        services = PlayerServices();
        LinkTest::SetUp();
        Frame();
        Http::Manager::Instance().server = serverUrl;
        player = Services::Project().Get<IProfile>();
        mainData = Services::Project().Get<IMainData>();
        player->AddSubscriber(listener);
        // This event sets the login going, so the address and the subscription have to be in place
        // before it.
        Dispatcher::Send(EventId::AfterWebPlatformDefined, EventInfo_SimpleEvent(), EventTargetType::Local);
        RunUntil([this] { return services.scenes->loadings == 1; });
    }
    // Sends a request to the data handler and returns the flag from its answer. A new listener for
    // each request makes sure that an earlier answer is not taken for this one, and it subscribes
    // before the request is sent so that it misses nothing.
    bool Ask(Params request)
    {
        Ref<FakeListener> answers = New<FakeListener>();
        Ref<IDataHandler> handler = Services::Project().Get<IDataHandler>();
        handler->AddSubscriber(answers);
        Tell(*handler, Message::DataRequest, request);
        RunUntil([&] { return answers->Count(Message::DataResponse) > 0; });
        return PickByValue<bool>(answers->Last(Message::DataResponse));
    }
    void Save()
    {
        bool isSaved = false;
        // Only a successful answer ends the wait; a failed one leaves the flag false.
        player->SaveToServer([&](Http::Response&, bool success) { isSaved = success; });
        RunUntil([&] { return isSaved; });
    }

    std::string serverUrl;
    PlayerServices services;
    Ref<FakeAssetBundlesLoader> bundles = New<FakeAssetBundlesLoader>();
    // Not renewed by StartClient, so its counts run on over several runs.
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<IProfile> player;
    Ref<IMainData> mainData;
};
}

TEST_F(ClientLifeTest, WhatThePlayerOwnsLivesOnTheServer)
{
    const auto server = StartServer("server.db");

    StartClient();
    EXPECT_TRUE(player->Inited());
    EXPECT_EQ(player->PlayerName(), "Player" + std::to_string(player->ID()));
    EXPECT_TRUE(player->HangarTutorialCompleted());
    EXPECT_EQ(mainData->HangarUnits().size(), 10u);
    EXPECT_EQ(mainData->MyUnits().size(), 3u);
    EXPECT_TRUE(mainData->GetUnitBattle(1)->HasAmmo());
    EXPECT_TRUE(mainData->GetConsumableByID(11));
    int64_t silver = player->Balance().Silver();
    int64_t gold = player->Balance().Gold();

    // The server's own books move money, vehicles and premium time
    Ref<IUnitHangar> twinfork = mainData->GetUnitHangar(6);
    // Read before the purchase, to be compared afterwards with what the balance has lost.
    int64_t price = twinfork->CurrentPrice()->AmountWhole();
    EXPECT_TRUE(Ask({DataType::Server, DataKey::BuyUnit, Numbers{{"unitId", 6}, {"fillClip", 1}}}));
    EXPECT_EQ(player->Balance().Silver(), silver - price);
    EXPECT_EQ(twinfork->Status(), Status::Bought);
    EXPECT_EQ(listener->Count(Message::UnitBought), 1);
    // The request had fillClip 1, so slot 8 now holds as many of consumable 1 as vehicle 6 may
    // carry.
    EXPECT_EQ(
        twinfork->InstalledConsumables().GetBySlot(8)->Amount()->Whole(), mainData->GetConsumableByID(1)->GetLimit(6));
    EXPECT_FALSE(player->IsVip());
    // The request names the price "0", yet the gold goes down below: the server charges its own
    // price, not the one it is sent.
    EXPECT_TRUE(Ask({DataType::Server, DataKey::BuyVip, Texts{{"productCode", "vip_day"}, {"price", "0"}}}));
    EXPECT_TRUE(player->IsVip());
    EXPECT_LT(player->Balance().Gold(), gold);
    // Taken again after the premium day is paid for, as the amount to find in the next run.
    gold = player->Balance().Gold();
    // Changed only on the client, so it takes the Save below to bring it to the server.
    player->AccomplishedTutorials().push_back(7);
    Save();
    std::string device = player->AppGUID();
    Stop();

    StartClient();   // the next day
    EXPECT_EQ(player->AppGUID(), device);
    EXPECT_EQ(player->Balance().Silver(), silver - price);
    EXPECT_EQ(player->Balance().Gold(), gold);
    EXPECT_TRUE(player->IsVip());
    // 0 was already there; 7 is the one added before the save.
    EXPECT_EQ(player->AccomplishedTutorials(), (std::vector{0, 7}));
    EXPECT_EQ(mainData->MyUnits().size(), 4u);

    // Meanwhile the same player trades on another device
    TestClient other(serverUrl, signingKey);
    // The same device id makes the server take this second client for the same player.
    other.Device = device;
    other.Enter();
    EXPECT_EQ(other.Ask("/data/ChangeNickName", {{"nick", "Vixen"}})["status"].Int(), 1);
    EXPECT_EQ(other.Ask("/data/SellUnit", {{"unitId", "6"}})["status"].Int(), 1);
    // The client has heard nothing of the other device's trades; it learns of them with the answer
    // to this save.
    Save();
    EXPECT_EQ(player->PlayerName(), "Vixen");
    // The sold vehicle is not locked again but can be bought once more.
    EXPECT_EQ(mainData->GetUnitHangar(6)->Status(), Status::Examined);
    EXPECT_EQ(player->Balance().Silver(), other.Profile()["Silver"].Whole());
}

/// As when the host has lost his players for an evening, and then restores them.
TEST_F(ClientLifeTest, AServerKnowsItsPlayerAgainAfterAnotherHasTakenItsPlace)
{
    // Each database is visited twice, with the other one in between. The first player of a new
    // database gets the id 1, so a 1 on the second visit shows that the server has not made a
    // second player for the same client.
    for (const char* database : {"first.db", "second.db", "first.db", "second.db"})
    {
        // Lives for one turn of the loop, so the server is gone before the next one starts.
        const auto server = StartServer(database);
        StartClient();
        EXPECT_EQ(player->ID(), 1) << database;
        Stop();
    }
}
