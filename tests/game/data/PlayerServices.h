/*
 * Keeps the fakes that surround the real data services and binds them in two steps. Bind covers
 * MainData and DataContainer, and a fixture that also wants the real profile calls BindProfile.
 * The fakes are created with the struct, so a test can prepare them or read what they recorded
 * without asking the container.
 */
#pragma once

#include "game/interfaces/chat/INotificationDispatcher.h"
#include "tests/fakes/FakeBank.h"
#include "tests/fakes/FakeBattleStatistics.h"
#include "tests/fakes/FakeControllerForItemProduction.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStatistics.h"
#include "tests/fakes/FakeStore.h"
#include "tests/fakes/FakeWebPageManager.h"
#include "tests/fakes/social/FakeMailBox.h"

namespace engine
{
// Only references to it appear here, so a declaration is enough.
class Binder;
}

/// Binds the real MainData and DataContainer, with fakes for their collaborators.
struct PlayerServices
{
    /// Replaces the fake profile with the real one.
    void BindProfile(engine::Binder& bind);
    void Bind(engine::Binder& bind);

    engine::Ref<KV::FakeStore> store = engine::New<KV::FakeStore>();
    engine::Ref<KV::FakeBank> bank = engine::New<KV::FakeBank>();
    engine::Ref<KV::FakeMailBox> mailBox = engine::New<KV::FakeMailBox>();
    engine::Ref<KV::FakeStatistics> statistics = engine::New<KV::FakeStatistics>();
    engine::Ref<KV::FakeBattleStatistics> battleStatistics = engine::New<KV::FakeBattleStatistics>();
    engine::Ref<KV::FakeSceneManager> scenes = engine::New<KV::FakeSceneManager>();
    engine::Ref<KV::FakeWebPageManager> webPages = engine::New<KV::FakeWebPageManager>();
    engine::Ref<KV::FakeControllerForItemProduction> productions = engine::New<KV::FakeControllerForItemProduction>();
    engine::Ref<FakeService<KV::INotificationDispatcher>> notifications =
        engine::New<FakeService<KV::INotificationDispatcher>>();
    // Bind offers this as the ISender named SenderConsumablesCoolDown.
    engine::Ref<KV::SenderBase> coolDowns = engine::New<KV::SenderBase>();
};
