/*
 * Prepares a temporary folder and the client's bindings, so that the real link, server list and
 * bundle loader can work with a local game server. The constructor writes what the server needs to
 * start. A test then sets serverUrl and calls StartClient, whose Install step writes that address
 * into the server list. Bundles pass through WriteBundle and PackAll, and RunUntilLoaded waits for
 * the loaded signal.
 */
#include "tests/game/data/OnlineTest.h"

#include "engine/bundles/BundlePacker.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/data/bundles/AssetBundlesLoader.h"
#include "game/data/link/DataHandler.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"

using namespace engine;
using namespace KV;

OnlineTest::OnlineTest()
{
    // Port 0 by convention lets the system pick a free port, so the address is known only once the
    // server runs.
    serverOptions = {
        .Port = 0,
        .Bundles = folder / "packed",
        .Settings = folder / "data" / "settings.json",   // the client's
        .Database = folder / "server.db",
    };
    std::filesystem::create_directories(folder / "data");
    // LinkTest::SetUp later writes the same key to the same file, so both sides sign alike.
    std::ofstream(serverOptions.Settings) << Json::Object({{"signingKey", signingKey}}).Write();
    // The parent folders must exist before the copy, which creates just the last one itself.
    std::filesystem::create_directories(folder / "content" / "resources" / "Entities");
    std::filesystem::copy("content/resources/Entities/DataTransfers",
        folder / "content/resources/Entities/DataTransfers", std::filesystem::copy_options::recursive);
}

void OnlineTest::Install(Binder& bind)
{
    Json local = Json::Object({{"Name", "Local"}, {"ShortName", "LOC"}, {"URL", serverUrl}});
    Json closed = Json::Object({{"Name", "Closed"}, {"URL", "http://127.0.0.1:1"}});
    Json workshop = Json::Object({{"Name", "Workshop"}, {"URL", "http://127.0.0.1:1"}, {"Debug", true}});
    Json colors = Json::List({"#00FF00", "#FFFF00", "#FF8000", "#FF0000"});
    Json list = Json::Object({{"servers", Json::List({workshop, local, closed})}, {"colors", colors}});
    Write("resources/_ProjectContext/ServerList.object.json", Json::Object({{"ServerList", list}}).Write());

    Ref<RoomClient> rooms = New<RoomClient>(Time(), MakeRoomLinks(Time(), ""));
    rooms->FollowFrames();
    Ref<Signals::BundlesLoadedSignal> loaded = New<Signals::BundlesLoadedSignal>();
    // Counting starts before the loader is bound, so that no signal is missed.
    loaded->Add(&*profile, [this] { ++bundleSignals; });

    bind.Contract<RoomClient>().FromInstance(rooms);
    bind.Contract<Signals::BundlesLoadedSignal>().FromInstance(loaded);
    bind.Contract<IOptions>().FromInstance(options);
    bind.Contract<IGameData>().FromInstance(gameData);
    bind.Contract<ISceneManager>().FromInstance(scenes);
    bind.Contract<IServerList>().FromTemplate("_ProjectContext/ServerList").AtOnce();
    bind.Contract<IAssetBundlesLoader>().To<AssetBundlesLoader>().AtOnce();
    bind.Contract<IDataHandler>().To<DataHandler>().AtOnce();
}

void OnlineTest::WriteBundle(const std::string& name, const std::string& text)
{
    // The path climbs out of the content folder to the bundles folder that PackAll reads.
    Write("../bundles/" + name + "/Battle.object.json", text);
}

void OnlineTest::PackAll() { PackBundles(folder / "bundles", folder / "packed"); }

void OnlineTest::RunUntilLoaded()
{
    // Compares with the count at the call, so an earlier load doesn't end the wait.
    int before = bundleSignals;
    RunUntil([&] { return bundleSignals > before; });
}

void OnlineTest::LoadOptions()
{
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/options/load");
    request->Form = {{"SystemInfo", "{}"}};
    bool isDone = false;
    Http::Manager::StartAsyncRequest(request, [&](Http::Response& answer) {
        // Stored before isDone is set, so requests made after LoadOptions already carry the
        // session.
        Http::Manager::Instance().sessionToken = answer.Prefs->ValueString("token", "");
        EXPECT_TRUE(answer.Data()["options"]["TavroData"].IsObject());
        isDone = true;
    });
    RunUntil([&] { return isDone; });
}
