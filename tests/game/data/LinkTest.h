#pragma once

#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeLocalization.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeServerList.h"
#include "tests/fakes/FakeUI.h"
#include "tests/fakes/social/FakeSocialSettings.h"

/// The client's link to the game server, with every log channel at Verbose.
class LinkTest : public EngineTest
{
protected:
    LinkTest();
    ~LinkTest() override;
    void SetUp() override;
    /// Adds the bindings of a subclass.
    virtual void Install(engine::Binder& bind) {}

    /// Runs frames until the condition holds. Real time passes too, since answers come over a socket.
    void RunUntil(const std::function<bool()>& test);

    std::string scene;   // the first scene, for a test that uses the shipped content
    std::string signingKey = "the key of this test";
    std::string log;   // all log lines
    engine::Ref<KV::FakeProfile> profile = engine::New<KV::FakeProfile>();
    engine::Ref<KV::FakeUI> ui = engine::New<KV::FakeUI>();
    engine::Ref<KV::FakeLocalization> localization = engine::New<KV::FakeLocalization>();
    engine::Ref<KV::FakeSocialSettings> social = engine::New<KV::FakeSocialSettings>();
    engine::Ref<KV::FakeDevelopmentData> build = engine::New<KV::FakeDevelopmentData>();

private:
    int m_logHandler;
};
