#pragma once

#include "server/GameServer.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/game/data/LinkTest.h"

/// The client's link, its server list and its bundles, against a real game server on this machine.
class OnlineTest : public LinkTest
{
protected:
    OnlineTest();
    void SetUp() override {}
    /// Starts the client. Set serverUrl first.
    void StartClient() { LinkTest::SetUp(); }
    void Install(engine::Binder& bind) override;

    /// Writes a bundle with one template for the content server.
    void WriteBundle(const std::string& name, const std::string& text = "{}");
    void PackAll();
    void RunUntilLoaded();
    /// Opens a session, as the loading of the options does.
    void LoadOptions();

    std::string serverUrl;
    server::ServerOptions serverOptions;
    engine::Ref<KV::FakeOptions> options = engine::New<KV::FakeOptions>();
    engine::Ref<KV::FakeGameData> gameData = engine::New<KV::FakeGameData>();
    engine::Ref<KV::FakeSceneManager> scenes = engine::New<KV::FakeSceneManager>();
    int bundleSignals = 0;
};
