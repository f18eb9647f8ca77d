/*
 * Uses one account from two clients at once: the full game, and a bare test client that enters
 * under the same device id. BeginOnBoth signs in both. The account or the server's prices then
 * change behind the game's back, the next click in the game is refused, and ExpectRefusal checks
 * that the game's silver agrees with the server again. The last test instead runs two battles side
 * by side and compares their pay.
 */
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/scene/inject/Services.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

/// The player's account is in use on another device too.
class OtherDeviceTest : public GarageRoadTest
{
protected:
    void BeginOnBoth()
    {
        Begin();
        other = NewClient();
        other.Device = Service<IProfile>().AppGUID();
        other.Enter();
    }

    void ExpectRefusal(const std::function<void()>& click, const std::string& reason = "perhaps on another device")
    {
        // The refusal is expected, so its two log texts are swallowed here and other lines go on
        // to the next handler. The filter is removed right after the answer, so that later errors
        // are heard again.
        const int filter = Log::AddHandler([](const Log::Line& line, const auto& next) {
            if (line.text.find("INTERNAL_INVALID_PARAMETERS") == std::string::npos &&
                line.text.find("Error on response") == std::string::npos)
                next(line);
        });
        click();
        Picture("other-device");
        AnswerBox(reason, "OK");
        Log::RemoveHandler(filter);
        const Json profile = other.Profile();
        EXPECT_EQ(Balance().Silver(), profile["Silver"].Whole());
    }

    TestClient other{"", ""};
};

TEST_F(OtherDeviceTest, ACarThatWasSoldThereIsGoneAfterARefusal)
{
    BeginOnBoth();
    UseCard(1);
    ASSERT_EQ(Service<IStore>().CurrentUnit()->ID(), Tinhorn);
    OpenShop("Upgrades");
    ASSERT_EQ(other.Ask("/data/SellUnit", {{"unitId", std::to_string(Tinhorn)}})["status"].Int(), 1);
    ExpectRefusal([&] { Use(KELWindow::Shop, "Info/Buy"); });
    EXPECT_EQ(Car(Tinhorn).Status(), Status::Examined);
    Picture("other-device-after");
    EXPECT_FALSE(IsOpen(KELWindow::Shop));
    EXPECT_FALSE(ShowsText(KELWindow::PanelBot, "Tinhorn"));
    EXPECT_NE(Service<IStore>().CurrentUnit()->ID(), Tinhorn);
}

TEST_F(OtherDeviceTest, ACarThatWasBoughtThereIsOwnedAfterARefusal)
{
    BeginOnBoth();
    OpenTree();
    Preview("Twinfork");
    ASSERT_EQ(other.Ask("/data/BuyUnit", {{"unitId", "6"}, {"fillClip", "1"}})["status"].Int(), 1);
    ExpectRefusal([&] { Use(KELWindow::TavroTree, "Bottom/Action"); });
    EXPECT_EQ(Car(6).Status(), Status::Bought);
    EXPECT_TRUE(ShowsText(KELWindow::TavroTree, "Sell"));
}

TEST_F(OtherDeviceTest, ARunningGameIsToldOfTheServersNewPrices)
{
    BeginOnBoth();
    EditTable("options", [](Json& options) {
        // The table changes after the game has loaded and the server starts again with it, so the
        // running game still asks at its old price.
        for (Json& car : options.At("TavroData").At("tavro").Items())
            car.At("cannonUpgrades").Items().front().Set("price", 600);
    });
    StartServer();
    OpenShop("Upgrades");
    ExpectRefusal([&] { Use(KELWindow::Shop, "Info/Buy"); }, "Start the game again to see the new ones");
}

TEST_F(OtherDeviceTest, OfTwoBattlesAtOnceEachShowsWhatItIsPaid)
{
    SetBots(1);
    SetBotLives(1);
    BeginOnBoth();
    EnterBattle();
    Truce();
    Run(20);
    const int theirs = other.StartBattle();
    Run(20);
    const int64_t silver = Balance().Silver();
    // The spy has to listen before the kill, because the only bot has a single life and its death
    // ends the battle.
    Ref<EndSpy> end = New<EndSpy>();
    end->Listen();
    Kill(*Enemies().at(0), Me());
    Run(2.1);
    ReturnToHangar();
    EXPECT_GT(Balance().Silver(), silver);
    EXPECT_EQ(Balance().Silver() - silver, end->summary->ResultValues().at(0)->AmountWhole());
    EXPECT_EQ(Balance().Silver(), other.Profile()["Silver"].Whole());
    // The second battle is still open after the first was paid, and the server accepts its end
    // with no events.
    EXPECT_EQ(other.EndBattle(theirs, R"({"events":[]})")["status"].Int(), 1);
}
