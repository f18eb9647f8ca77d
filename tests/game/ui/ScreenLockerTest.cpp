/*
 * Tests when ScreenLocker locks the interface while the player waits for data. Request sends a
 * DataRequest through the fake store, and Response sends a DataResponse through the fake profile,
 * so question and answer come from different services. The outcome is read from the LockUI
 * messages that the fake ui has heard, true for a lock and false for its release, and a count
 * covers both.
 */
#include "game/ui/framework/items/ScreenLocker.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/clans/IClanController.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeControllerForItemProduction.h"
#include "tests/fakes/FakeDataHandler.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStatistics.h"
#include "tests/fakes/FakeStore.h"
#include "tests/fakes/FakeUI.h"

using namespace engine;
using namespace KV;

namespace
{
class ScreenLockerTest : public GameTest
{
protected:
    ScreenLockerTest()
    {
        content = std::filesystem::absolute("content");
        scene = "empty";
    }
    void Install(Binder& bind) override
    {
        Files::Mount("tests/content", "/");   // contains the test's scene
        // AtOnce creates the locker without waiting for someone to ask for it, so it can hear the
        // first request.
        bind.Contract<ScreenLocker>().FromTemplate("_ProjectContext/ScreenLocker").AtOnce();
    }
    void SetUp() override
    {
        GameTest::SetUp();
        // One frame lets the created objects start before a test sends its first message.
        Frame();
    }
    void Request(DataKey key, DataType type = DataType::Server) { store->Event(Message::DataRequest, {type, key}); }
    void Response(DataKey key) { profile->Event(Message::DataResponse, {DataType::Server, key}); }

    // The fakes are member initialisers, so they exist before SetUp starts the game.
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<FakeMainData> mainData = Fake<FakeMainData>();
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeDataHandler> dataHandler = Fake<FakeDataHandler>();
    Ref<FakeStore> store = Fake<FakeStore>();
    Ref<FakeStatistics> statistics = Fake<FakeStatistics>();
    Ref<FakeService<IClanController>> clans = Fake<FakeService<IClanController>>();
    Ref<FakeControllerForItemProduction> productions = Fake<FakeControllerForItemProduction>();
    Ref<FakeUI> ui = Fake<FakeUI>();
};

TEST_F(ScreenLockerTest, TheFirstAnswerUnlocks)
{
    Request(DataKey::BuyUnit);
    Request(DataKey::SendBattleChatMessage);
    EXPECT_EQ(ui->Last(Message::LockUI), Params{true});
    // The chat request is still open here, yet the first answer already releases the lock.
    Response(DataKey::BuyUnit);
    EXPECT_EQ(ui->Last(Message::LockUI), Params{false});
    Response(DataKey::SendBattleChatMessage);
    // One lock and one release: neither the second request nor the second answer adds a message.
    EXPECT_EQ(ui->Count(Message::LockUI), 2);
}

TEST_F(ScreenLockerTest, AnAnswerThatComesInBattleUnlocksToo)
{
    Request(DataKey::BuyUnit);
    // The scene changes between request and answer. A request made in battle does not lock, but a
    // lock from before must still be released there.
    scenes->inBattle = true;
    Response(DataKey::BuyUnit);
    EXPECT_EQ(ui->Last(Message::LockUI), Params{false});
}

TEST_F(ScreenLockerTest, OnlyWhatThePlayerWaitsForLocks)
{
    // Three requests that must stay silent, each for its own reason: the key of the first, the
    // type UI of the second, and the battle during the third.
    Request(DataKey::GetChatMessages);
    Request(DataKey::BuyUnit, DataType::UI);
    scenes->inBattle = true;
    Request(DataKey::BuyUnit);
    EXPECT_EQ(ui->Count(Message::LockUI), 0);
    // Asks the locker itself as well, so a lock that was set without telling the ui would also be
    // noticed.
    EXPECT_FALSE(Services::Project().Get<ScreenLocker>()->IsLocked());
}
}
