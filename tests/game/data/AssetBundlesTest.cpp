/*
 * Follows asset bundles from a content server into the client's store on disk and from there into
 * the game. The first fixture packs bundles, runs a real game server and restarts the client over
 * the same folder, so each start meets what the last one left. The second takes the server's place
 * and answers request by request, which lets it break off, corrupt or delay a chosen file. Both
 * rely on the order of a download: manifest first, then the bundles it lists, and the manifest
 * stored only after them.
 */
#include "engine/bundles/AssetBundleManager.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/scene/templates/Template.h"
#include "game/core/bus/Message.h"
#include "game/data/bundles/AssetBundleCacher.h"
#include "game/interfaces/data/IAssetBundlesLoader.h"
#include "tests/engine/net/WebServer.h"
#include "tests/game/data/OnlineTest.h"

#include <sys/stat.h>

using namespace engine;
using namespace KV;
namespace fs = std::filesystem;

namespace
{
std::string ReadAll(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(in), {});
}

/// Starts the client several times with a stored server choice, while the content server's bundles change.
class AssetBundlesTest : public OnlineTest
{
protected:
    AssetBundlesTest() { Write("project.json", R"({ "preferences": { "ServerId": 0 } })"); }

    void StartServer()
    {
        // Packing comes first so that the server has files to offer, and its address is kept for
        // the clients started later.
        PackAll();
        gameServer = std::make_unique<server::GameServer>(serverOptions);
        gameServer->Start();
        serverUrl = gameServer->Url();
    }
    void RunClient()
    {
        // Ends a client that is still running, so each call is a fresh start on the files already
        // stored.
        Stop();
        StartClient();
        RunUntilLoaded();
    }
    /// Returns the name in the bundle's template, or an empty text when it can't be loaded.
    std::string Load(const std::string& bundle)
    {
        Ref<AssetBundleLoadAssetOperation> car = AssetBundleManager::LoadAssetAsync(bundle, "Battle");
        RunUntil([&] { return car->IsDone(); });
        return car->GetAsset<Template>() ? car->GetAsset<Template>()->Description()["name"].Text() : "";
    }
    // The manifest is stored beside the bundles under the platform's own name, so Stored("Linux")
    // is the manifest.
    fs::path Stored(const std::string& bundle) const { return folder / "data/assets/Linux" / bundle; }

    std::unique_ptr<server::GameServer> gameServer;
};

/// Returns the file's inode, which changes when the file is replaced.
ino_t FileNumber(const fs::path& file)
{
    // The word struct is needed because stat is also the name of the function called below.
    struct stat about
    {
    };
    // A missing file gives 0, so two missing files would compare as equal.
    return stat(file.c_str(), &about) == 0 ? about.st_ino : 0;
}
}

TEST_F(AssetBundlesTest, OnlyWhatHasChangedIsDownloaded)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    WriteBundle("units/02", R"({ "name": "Owl" })");
    WriteBundle("units/03", R"({ "name": "Elk" })");
    StartServer();
    RunClient();
    EXPECT_EQ(Load("units/02"), "Owl");
    ino_t kept = FileNumber(Stored("units/01"));
    ino_t changed = FileNumber(Stored("units/02"));
    ino_t manifest = FileNumber(Stored("Linux"));

    // Nothing has changed on the server, so not even the manifest may be written again.
    RunClient();
    EXPECT_EQ(FileNumber(Stored("Linux")), manifest);

    WriteBundle("units/02", R"({ "name": "Jay" })");   // of the same length
    // A bundle that the server no longer lists has to vanish from the store too.
    fs::remove_all(folder / "bundles/units/03");
    PackAll();
    // The second pass shows that the updated store also holds for a start without changes.
    for (int run = 0; run < 2; ++run)
    {
        RunClient();
        EXPECT_EQ(Load("units/02"), "Jay");
        EXPECT_FALSE(fs::exists(Stored("units/03")));
    }
    EXPECT_EQ(FileNumber(Stored("units/01")), kept);
    EXPECT_NE(FileNumber(Stored("units/02")), changed);

    // Leaves a partial file in a folder that no manifest mentions, which the next start has to
    // clear away.
    Write("../data/assets/Linux/units/09/old.part", "of an interrupted run");
    fs::rename(folder / "bundles/units/01", folder / "bundles/units/07");   // the same file under a new name
    PackAll();
    RunClient();
    EXPECT_EQ(Load("units/07"), "Fox");
    EXPECT_FALSE(fs::exists(Stored("units/09")));

    ui->heard.clear();
    ui->Event(Message::ServerPicked, {0, false});   // once more in the same run
    EXPECT_TRUE(PickByValue<bool>(ui->Last(Message::PreLoading)));
    RunUntilLoaded();
}

TEST_F(AssetBundlesTest, WhatADishonestHostHasStoredIsNeverLoadedAtTheNextOne)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    StartServer();
    const fs::path server = folder / "packed", honest = folder / "honest", dishonest = folder / "dishonest";
    // Keeps a copy of the honest files, since the server's folder is about to be altered in place.
    fs::copy(server, honest, fs::copy_options::recursive);

    // He lists what the other server has, and sends a file of the same length.
    const Json fox =
        Json::Object({{"hash", BundleHash(honest / "units/01")}, {"dependencies", Json::List({"units/01"})}});
    WriteBundle("units/01", R"({ "name": "Spy" })");
    // This manifest gives the Spy file the hash of the Fox file. A client that compared only
    // listed hashes would later find nothing to download at the honest server.
    Write("../bundles/manifest/AssetBundleManifest.json", Json::Object({{"units/01", fox}}).Write());
    PackBundles(folder / "bundles", dishonest);
    fs::rename(dishonest / "units/01", server / "units/01");
    fs::rename(dishonest / "manifest", server / "Linux");
    RunClient();
    EXPECT_EQ(Load("units/01"), "Spy");

    // The server keeps running and only its folder is exchanged, so the client meets different
    // content at the same address.
    fs::remove_all(server);
    fs::rename(honest, server);
    RunClient();
    EXPECT_EQ(Load("units/01"), "Fox");
    // The stored manifest must be the honest one byte for byte, not the one left from the previous
    // start.
    EXPECT_EQ(ReadAll(Stored("Linux")), ReadAll(server / "Linux"));
}

TEST_F(AssetBundlesTest, NothingElseIsStoredWhileTheBundlesAreCheckedAgain)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    StartServer();
    RunClient();
    ui->Event(Message::ServerPicked, {0, false});   // as a server's content can do without end
    // A single frame leaves the new check under way while the bundle is loaded.
    Frame();
    EXPECT_EQ(Load("units/01"), "Fox");
    for (const fs::directory_entry& entry : fs::directory_iterator(folder / "data/cache"))
        EXPECT_EQ(entry.path().filename(), "server manifest");
}

TEST_F(AssetBundlesTest, ADamagedStoreIsRepairedAndAGoodOneNeedsNoServer)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    WriteBundle("units/02", R"({ "name": "Owl" })");
    StartServer();
    RunClient();
    Stop();
    // One file is cut short and the other removed, so the start has to notice a wrong size as well
    // as a gap.
    fs::resize_file(Stored("units/01"), 20);
    fs::remove(Stored("units/02"));
    RunClient();
    EXPECT_EQ(Load("units/01") + Load("units/02"), "FoxOwl");

    gameServer->Stop();
    // With the server gone the download fails and is logged, but the complete store is enough to
    // go on.
    Expect("[AssetBundleDownloader] Can't load");
    RunClient();
    EXPECT_EQ(Load("units/01") + Load("units/02"), "FoxOwl");

    Stop();
    fs::remove(Stored("units/02"));
    Expect("[AssetBundleDownloader] Can't load");
    // Counted before the start, so that a signal sent by this failed run would show.
    int before = bundleSignals;
    StartClient();
    RunUntil([&] { return ui->Count(Message::MessageBox) > 0; });
    EXPECT_EQ(PickByValue<std::string>(ui->Last(Message::MessageBox), 1), "Can't download game assets.");
    // Another second passes to make sure that the start doesn't go on after the message.
    Run(1);
    EXPECT_EQ(bundleSignals, before);
    EXPECT_FALSE(Services::Project().Get<IAssetBundlesLoader>()->Loaded());
}

namespace
{
/// The test acts as the content server and answers each request itself.
class BundleDownloadTest : public AssetBundlesTest
{
protected:
    /// Answers the next request and gives its path; without a body it breaks the connection.
    std::string Answer(std::optional<std::string> body = std::nullopt, const std::string& status = "200 OK")
    {
        RunUntil([&] { return web.HasCaller(); });
        // The wait can end without a caller. The text returned then matches no path, so the
        // comparison in the test fails and says why.
        if (!web.HasCaller())
            return "nobody asks";
        std::string path = web.Take();
        // Skips the four characters of "GET " and cuts at the query or at the space before the
        // protocol.
        path = path.substr(4, path.find_first_of("? ", 4) - 4);
        std::string head =
            body ? "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body->size()) + "\r\n\r\n" : "";
        // Each request has its own connection, and the counter names the one being answered.
        // Without a body the text is empty and the connection just ends.
        web.Answer(answers++, head + body.value_or(""));
        return path.substr(path.find("/Linux/") + 7);
    }
    std::string Packed(const std::string& file) const { return ReadAll(folder / "packed" / file); }

    WebServer web;
    // Number of the connection to answer next. A test that takes or drops a connection itself has
    // to keep it in step.
    size_t answers = 0;
};
}

TEST_F(BundleDownloadTest, TheManifestIsStoredLast)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    PackAll();
    serverUrl = web.url;
    StartClient();
    EXPECT_EQ(Answer(), "Linux");   // broken off, and asked for again
    EXPECT_EQ(Answer("<html>", "502 Bad Gateway"), "Linux");   // of a proxy whose server restarts
    ASSERT_EQ(Answer(Packed("Linux")), "Linux");
    EXPECT_EQ(Answer(Packed("Linux.json")), "Linux.json");
    // Content that is no bundle is refused and asked for again, just like a broken connection.
    EXPECT_EQ(Answer("no bundle"), "units/01");
    EXPECT_EQ(Answer(), "units/01");
    EXPECT_FALSE(fs::exists(Stored("units/01")));
    EXPECT_EQ(Answer(Packed("units/01")), "units/01");
    // The bundle is there but the manifest isn't, so a stop at this point can't leave a manifest
    // that lists files not yet stored.
    EXPECT_FALSE(fs::exists(Stored("Linux")));
    RunUntil([&] { return web.HasCaller(); });
    EXPECT_EQ(PickByValue<float>(ui->Last(Message::PreLoading)), 0.99f) << "1 would let start-up go on";

    // A bundle that is no manifest: the game can't go on, and says so.
    std::set<std::string> last{Answer(Packed("units/01")), Answer("{}")};
    // The two files may be asked for in either order, so their paths are compared as a set.
    EXPECT_EQ(last, (std::set<std::string>{"Linux", "Linux.json"}));
    RunUntil([&] { return ui->Count(Message::MessageBox) > 0; });
    EXPECT_EQ(bundleSignals, 0);
}

TEST_F(BundleDownloadTest, AServerThatSendsNoBundlesEndsTheStartWithASentence)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    PackAll();
    serverUrl = web.url;
    for (bool isEndless : {false, true})
    {
        // Clears the messages of the previous pass, or its message box would end the waiting at
        // once.
        ui->heard.clear();
        StartClient();
        Answer(Packed("Linux"));
        Answer(Packed("Linux.json"));
        Expect(isEndless ? "The server's bundles are too long" : "units/01 is not a valid asset bundle");
        auto hasSentence = [&] { return ui->Count(Message::MessageBox) > 0; };
        // Four refused answers for the same bundle use up the client's attempts.
        for (int i = 0; i < 4 && !isEndless; ++i)
            EXPECT_EQ(Answer("no bundle"), "units/01");
        if (isEndless)
        {
            RunUntil([&] { return web.HasCaller(); });
            web.Take();
            // Without a Content-Length and with the connection left open, the body has no
            // announced end. The counter isn't advanced here, which works because this is the last
            // pass.
            web.Answer(answers, "HTTP/1.1 200 OK\r\n\r\n", false);
            const std::string block(64 << 10, 'a');
            // The condition also does the sending: each time it is checked, another 64 KiB go out
            // until the client gives up.
            RunUntil([&] {
                if (!hasSentence())
                    web.Answer(answers, block, false);
                return hasSentence();
            });
        }
        RunUntil(hasSentence);
        EXPECT_EQ(PickByValue<std::string>(ui->Last(Message::MessageBox), 1), "Can't download game assets.");
        // The folder exists but holds no partial file after either failure.
        EXPECT_TRUE(fs::is_empty(Stored("units")));
        Stop();
        fs::remove_all(folder / "data");   // it holds that the server is to be chosen anew
    }
}

TEST_F(BundleDownloadTest, TheLoaderSaysSoWhileNextToNothingArrives)
{
    // The long name makes the bundle larger than the 20,000 bytes sent at the end, yet small
    // enough to be shown as 0.0 MiB.
    WriteBundle("units/01", R"({ "name": ")" + std::string(30'000, 'a') + "\" }");
    PackAll();
    serverUrl = web.url;
    StartClient();
    auto progress = [&] { return PickByValue<std::string>(ui->Last(Message::PreLoading)); };
    const std::string sentence = "UI_MB_ServerUnavailable", amount = "0.0 MiB / 0.0 MiB";
    // No request is answered for 25 seconds.
    Run(25);
    EXPECT_EQ(progress(), sentence) << "not even the manifest arrives";
    Answer(Packed("Linux"));
    Answer(Packed("Linux.json"));
    for (int seconds = 0; seconds < 30; seconds += 2)
    {
        // The refusals carry 5000 bytes each, but an error's body doesn't count as progress. The
        // amount stays for the first seconds, and after 30 the sentence has replaced it.
        EXPECT_EQ(Answer(std::string(5000, ' '), "503 Busy"), "units/01");
        Run(2);
        if (seconds < 10)
            EXPECT_EQ(progress(), amount);
    }
    EXPECT_EQ(progress(), sentence);

    RunUntil([&] { return web.HasCaller(); });
    web.Take();
    // Part of the real bundle on an open connection is enough to bring the amount back, even
    // though the file isn't complete.
    web.Answer(answers, "HTTP/1.1 200 OK\r\n\r\n" + Packed("units/01").substr(0, 20'000), false);
    RunUntil([&] { return progress() == amount; });
    EXPECT_EQ(progress(), amount);
}

TEST_F(BundleDownloadTest, AnInterruptedDownloadKeepsItsFinishedBundles)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    PackAll();
    serverUrl = web.url;
    auto startAndTakeManifest = [&] {
        StartClient();
        EXPECT_EQ(Answer(Packed("Linux")), "Linux");
        EXPECT_EQ(Answer(Packed("Linux.json")), "Linux.json");
    };
    startAndTakeManifest();
    EXPECT_EQ(Answer(Packed("units/01")), "units/01");
    // The next request shows that the client is done with the bundle, so the stop falls between it
    // and the storing of the manifest.
    RunUntil([&] { return web.HasCaller(); });
    Stop();
    // Connections left by the stopped client are dropped and counted, or the next answers would go
    // to the wrong ones.
    for (; web.HasCaller(); ++answers)
        web.Drop();

    startAndTakeManifest();
    EXPECT_TRUE(Answer().starts_with("Linux")) << "only the manifest is still to be stored";
}

TEST_F(BundleDownloadTest, TheCacherFetchesWhatTheEnginesCacheLacks)
{
    WriteBundle("units/01", R"({ "name": "Fox" })");
    StartServer();
    RunClient();
    // From here on requests go to the test's own server, while the engine's cache keeps what the
    // real one delivered.
    AssetBundleManager::SetSourceAssetBundleURL(web.url);
    for (bool isCached : {false, true})
    {
        AssetBundleCacher& cacher = MakeObject().Add<AssetBundleCacher>();
        EXPECT_EQ(Answer(Packed("Linux")), "Linux");
        EXPECT_EQ(Answer(Packed("Linux.json")), "Linux.json");
        // Only the first pass has to fetch the bundle. The second still reads both manifest files
        // but finds the bundle cached, so it has 0 bytes to load.
        if (!isCached)
            EXPECT_EQ(Answer(Packed("units/01")), "units/01");
        RunUntil([&] { return cacher.IsDone(); });
        EXPECT_EQ(cacher.LoadingBytes(), isCached ? 0 : int64_t(Packed("units/01").size()));
    }
    EXPECT_EQ(Load("units/01"), "Fox") << "nobody answers a request for it any more";
}
