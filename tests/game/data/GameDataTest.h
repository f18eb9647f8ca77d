/*
 * Declares the fixture shared by the tests of GameData, which gives them the running service
 * together with the fakes around it. The fakes are made with the fixture, so they exist when
 * Install binds them.
 */
#pragma once

#include "game/interfaces/data/GameData.h"
#include "tests/fakes/FakeAssetBundlesLoader.h"
#include "tests/fakes/FakeAwards.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeMatchMaker.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/ServerOptions.h"

/// GameData with fakes for the services that it passes options to.
class GameDataTest : public LinkTest
{
protected:
    void Install(engine::Binder& bind) override;
    void SetUp() override;

    // Empty until SetUp has fetched it from the project's services.
    engine::Ref<KV::GameData> data;
    // Hears what data sends; SetUp subscribes it.
    engine::Ref<FakeListener> listener = engine::New<FakeListener>();
    engine::Ref<KV::FakeMainData> mainData = engine::New<KV::FakeMainData>();
    engine::Ref<KV::FakeMatchMaker> matchMaker = engine::New<KV::FakeMatchMaker>();
    engine::Ref<KV::FakeAwards> awards = engine::New<KV::FakeAwards>();
    engine::Ref<KV::FakeSceneManager> scenes = engine::New<KV::FakeSceneManager>();
    engine::Ref<KV::FakeAssetBundlesLoader> bundles = engine::New<KV::FakeAssetBundlesLoader>();
};
