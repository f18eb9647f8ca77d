/*
 * Buys and claims things while the server's answer gets lost, and checks that the change happens
 * exactly once. ExpectPaidOnce holds the common course: it notes the balance, puts a LossyLine
 * between game and server, runs the click, dismisses the box and compares the game's balance and
 * the server's profile with the same expected pair. The tests prepare the moment before the click
 * and pass the path, the click and the change in silver and gold. The last one uses no LossyLine,
 * but lets an old profile arrive after a newer purchase.
 */
#include "engine/base/Log.h"
#include "engine/input/Keyboard.h"
#include "engine/net/WebCall.h"
#include "engine/scene/inject/Services.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/WaitFor.h"
#include "tests/game/road/LossyLine.h"
#include "tests/game/road/SampleWorldTest.h"

using namespace engine;
using namespace KV;

/// The server carries a request out, and its answer is lost on the way.
class LostAnswerTest : public SampleWorldTest
{
protected:
    // The handler captures this object, so it has to go before m_path is destroyed and before the
    // base class is torn down, which may still log.
    ~LostAnswerTest() override { Log::RemoveHandler(m_filter); }

    /// Expects that the click leads to a box and a free screen, and that the change shows once, without a restart.
    void ExpectPaidOnce(const std::string& path, const std::function<void()>& click, int64_t silver, int64_t gold)
    {
        const std::pair expected(Balance().Silver() + silver, Balance().Gold() + gold);
        // The client is created before the line's constructor redirects the game, and the line
        // forwards through it. A new line starts with empty counters, so requests made during the
        // preparation aren't counted.
        line.emplace(NewClient());
        // Only the first answer is replaced by a 502. A repeated request would get through and
        // show up as a second post.
        line->LoseAnswers(path, 1);
        m_path = path;
        click();
        ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
        Settle();
        Picture("lost-" + path.substr(path.rfind('/') + 1));
        EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "answer"));
        UseText(KELWindow::MessageBox, "OK");
        EXPECT_FALSE(IsOpen(KELWindow::MessageBox)) << "one box is enough";
        // Leaves time for a repeated request or a late change to show before the counts are taken.
        Run(6);
        Picture("lost-later-" + path.substr(path.rfind('/') + 1));
        EXPECT_FALSE(IsOpen(KELWindow::Locker));
        EXPECT_EQ(line->Posts(path), 1);
        EXPECT_EQ(std::pair(Balance().Silver(), Balance().Gold()), expected);
        const Json profile = Me().Profile();
        // With 200 gold and a price of 50, both sides must say 150. A purchase carried out twice
        // would leave 100, one that was dropped 200.
        EXPECT_EQ(std::pair(profile["Silver"].Whole(), profile["Gold"].Whole()), expected);
    }

    // Empty until ExpectPaidOnce, because constructing it already changes where the game sends its
    // requests.
    std::optional<LossyLine> line;

private:
    std::string m_path;
    // Keeps log lines that mention the lost path from the next handler and passes on the others.
    // It must stay declared below m_path, which it reads as soon as it is added.
    int m_filter = Log::AddHandler([this](const Log::Line& logged, const auto& next) {
        // The test for an empty path is needed: an empty string is found in every line, so without
        // it nothing would be logged before ExpectPaidOnce sets the path.
        if (m_path.empty() || logged.text.find(m_path) == std::string::npos)
            next(logged);
    });
};

TEST_F(LostAnswerTest, OfAGarageSlot)
{
    // Fills the garage, so that buying a car first offers a slot, which is the purchase under
    // test.
    SetStartValue("TavroSlots", 3);
    Begin();
    OpenTree();
    Preview("Twinfork");
    Use(KELWindow::TavroTree, "Bottom/Action");
    ExpectPaidOnce(
        "/data/BuyHangarSlot", [&] { AnswerBox("The garage is full", "Buy"); }, 0, -50);
    // Buying the car succeeds only if the game knows of the new slot, although the answer about it
    // was lost.
    Use(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
}

TEST_F(LostAnswerTest, OfATasksReward)
{
    EditTable("rules", [](Json& rules) {
        std::erase_if(rules.At("dailyTasks").Items(),
            [](const Json& task) { return task["action"].Text() != "Kill" && task["action"].Text() != "Win"; });
    });
    Begin();
    TestClient me = Me();
    // The game is stopped while the same player fights through a bare client; Restart then loads
    // the finished task.
    StopGame();
    Fight({&me, 1}, 5);
    Restart();
    UseText(KELWindow::Hangar, KELGUI::Localize("UI_Tasks"));
    const std::string claim = KELGUI::Localize("UI_Task_ReceiveReward");
    ExpectPaidOnce(
        "/data/TaskUpdate", [&] { UseText(KELWindow::Tasks, claim); }, 1500, 0);
    EXPECT_TRUE(ShowsText(KELWindow::Tasks, "Reward taken"));
}

TEST_F(LostAnswerTest, OfAVideosReward)
{
    SetBots(1);
    SetBotLives(1);
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);
    EnterBattle();
    WinAndReturn();
    UseText(KELWindow::AdvertisingModule, "Watch");
    ASSERT_TRUE(RunUntil([&] { return ShowsText(KELWindow::AdvertisingModule, "Take"); }));
    Settle();
    ExpectPaidOnce(
        "/data/AdsGetReward", [&] { UseText(KELWindow::AdvertisingModule, "Take"); }, 500, 0);

    // The line has no more answers to lose, so this time the server's refusal reaches the game.
    const int64_t silver = Balance().Silver();
    UseText(KELWindow::AdvertisingModule, "Take");   // the card doesn't know that it was paid
    Picture("lost-again");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The reward has been taken already"));
    EXPECT_EQ(Me().Profile()["Silver"].Whole(), silver);
}

TEST_F(LostAnswerTest, OfTheDailyBonus)
{
    SetStartValue("DailyBonusIsObtained", false);
    StartServer();
    StartGame();
    PassStartScreen();
    ASSERT_TRUE(RunUntilOpen(KELWindow::DailyBonus, 5));
    Settle();
    // Closing the window with Esc is what claims the bonus.
    ExpectPaidOnce(
        "/data/GetDaily", [&] { Press(Key::Esc); }, 500, 0);
}

TEST_F(LostAnswerTest, OfAStickerKit)
{
    Begin();
    Use(KELWindow::PanelTop, "Balances/ChatPlace/Chat");
    Use(KELWindow::Chat, "Page/Input/Smile");
    ExpectPaidOnce(
        "/data/BuySmileKit", [&] { Use(KELWindow::Chat, "Page/Stickers/Buy"); }, 0, -25);
    EXPECT_FALSE(ShowsText(KELWindow::Chat, "Buy"));
}

TEST_F(LostAnswerTest, OfANewName)
{
    Begin();
    ExpectPaidOnce(
        "/data/ChangeNickName",
        [&] {
            NIMBOTools::DataRequest({DataType::UI, DataKey::ChangeNickName, "Marlo Dune"});
        },
        0, -100);
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Marlo Dune"));
}

TEST_F(LostAnswerTest, OfAGiftToTheClan)
{
    Begin();
    TestClient me = Me();
    me.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
    UseText(KELWindow::Hangar, "Clans");
    Click(View(KELWindow::Clans).Controller().GetChild(KELItem::TabClans, 2)->View());
    Settle();
    Use(KELWindow::Clans, "Page/Coffers/Coffers/Contribute");
    // One press on Plus sets the gift to 1 gold, hence the change of -1 and the "1" in the
    // coffers.
    Use(KELWindow::Clans, "Page/Coffers/Contribution/Plate/GoldSlider/Plus");
    ExpectPaidOnce(
        "/data/ClanActionContribute", [&] { Use(KELWindow::Clans, "Page/Coffers/Contribution/Confirm"); }, 0, -1);
    EXPECT_EQ(View(KELWindow::Clans, "Page/Coffers/Coffers").GetWidget("Value_Gold")->Content(), "1");
}

/// The game fetches its profile and buys at the same time. The profile is the larger answer and arrives last.
TEST_F(LostAnswerTest, AProfileFromBeforeAPurchaseUndoesNothing)
{
    Begin();
    TestClient me = Me();
    Request(me, DataKey::BuyHangarSlot, {});   // so that the next save brings the whole profile
    IProfile& profile = *Services::Project().Get<IProfile>();
    profile.SaveToServer();
    // Moves the web calls on without running a frame, so the answer to the save has arrived but
    // the game hasn't dealt with it yet.
    ASSERT_TRUE(WaitFor([] { return MoveWebCalls() == 0; }, [] {}));
    const Json answer = me.Ask("/data/BuyHangarSlot");
    profile.ApplyProfileChanges(answer["profileChanges"]);
    const int64_t gold = Balance().Gold();
    // Now the older profile is handled, after the newer purchase. With 500 gold and two slots at
    // 50 each, it still says 450, and the balance must stay at 400.
    Run(1);
    EXPECT_EQ(Balance().Gold(), gold);
    EXPECT_EQ(Me().Profile()["Gold"].Whole(), gold);
}
