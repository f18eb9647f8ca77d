/*
 * Checks that the server's choice of mobile controls is applied once: the first DataInited sends
 * two settings changes, and a second one sends none.
 */
#include "game/core/bus/Message.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/wiring/RoomsInstaller.h"
#include "tests/fakes/FakeAssetBundlesLoader.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
class MobileControlTest : public UITest
{
protected:
    void Install(Binder& bind) override
    {
        InstallRooms(bind);
        bind.Contract<IGameData>().To<GameData>().AtOnce();
    }

    Ref<FakeAssetBundlesLoader> bundles = Fake<FakeAssetBundlesLoader>();
    Ref<FakeDevelopmentData> build = Fake<FakeDevelopmentData>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
};
}

TEST_F(MobileControlTest, TheServersChoiceCountsOnceForEachInstallation)
{
    // A reference, so messages heard after this line show up in it.
    std::vector<Heard>& heard = Listen();
    GameData::options->stateAlterMobileControl = true;
    ui->Event(Message::DataInited, {true});
    // One server flag gives two changes, AlterMobileControl first and then CompactConsumables with
    // the value true.
    ASSERT_EQ(Count(KELEvent::SettingsChanged), 2);
    EXPECT_EQ(PickByValue<GameSettingsParameter>(heard[0].values), GameSettingsParameter::AlterMobileControl);
    EXPECT_EQ(PickByValue<GameSettingsParameter>(heard[1].values), GameSettingsParameter::CompactConsumables);
    EXPECT_TRUE(PickByValue<bool>(heard[1].values));

    // The count is a running total, so staying at 2 means that the repeated message changed
    // nothing.
    ui->Event(Message::DataInited, {true});
    EXPECT_EQ(Count(KELEvent::SettingsChanged), 2);
}
