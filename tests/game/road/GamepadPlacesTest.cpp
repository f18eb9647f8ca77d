/*
 * Follows the focus through the hangar with the pad and checks where it lands when a page opens,
 * after a purchase, after a reward and on the way back. The tests set start values and finished
 * tasks before the server starts, then call Begin, which leaves the pad in control. From there Use
 * moves the focus and presses A, and ExpectFramed compares the control in focus with a path and
 * its texts. Several tests press A without moving the focus first, because the place the game has
 * chosen is what they try.
 */
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/scene/World.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/Text.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/progression/ratings/RankUp.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// Where a gamepad's frame is when a page opens, and after a press that has changed the page.
class GamepadPlacesTest : public WithGamepad<SampleWorldTest>
{
protected:
    // The press comes last, since it is the newly started game that has to follow the pad. A test
    // may call this again to load what has changed on the server.
    void Begin()
    {
        StartGame();
        EnterHangar();
        PressPad(PadButton::Up);
    }

    /// Moves the frame to the control that holds this object, and presses A.
    void Use(const SceneObject& object)
    {
        MoveFocusTo(object);
        PressPad(PadButton::A, 1.5);
    }

    void Use(KELWindow window, const std::string& path) { Use(View(window, path).Here()); }

    /// Returns the path of the control in the frame and its texts, as in "Tasks/Page/Grid/Task/Action Take the reward".
    static std::string Framed()
    {
        const Ref<Selectable> focus = Selection::Current();
        if (!focus)
            return "nothing";
        std::string path = focus->Here().Name;
        // Climbs until it meets "UIRoot", so the focus must lie below an object of that name.
        for (Ref<SceneObject> above = focus->Here().Parent(); above->Name != "UIRoot"; above = above->Parent())
            path = above->Name + "/" + path;
        // Each text adds a space and its content. An empty text leaves only its space, which is
        // how a path can come to hold two in a row, as in "Action  New task".
        for (const Ref<Text>& text : focus->Here().AllBelow<Text>(Inactive::Skip))
            path += " " + text->Content();
        return path;
    }

    static void ExpectFramed(const std::string& place, const std::string& when)
    {
        // Only the beginning has to match, so a test can leave out the texts it doesn't care
        // about, such as prices.
        EXPECT_TRUE(Framed().starts_with(place)) << when << ": " << Framed() << " instead of " << place;
    }

    /// One task of the day is finished, the middle one.
    void FinishTasks(const std::set<std::string>& difficulties)
    {
        // Sets the progress of the chosen tasks to the amount they ask for, and leaves the others
        // alone. The tests call it before StartServer, so that the server begins with these rules.
        EditTable("rules", [&](Json& rules) {
            for (Json& task : rules.At("dailyTasks").Items())
                if (difficulties.contains(task["difficulty"].Text()))
                    task.Set("progress", task["amount"]);
        });
    }

    const std::string reward = "Tasks/Page/Grid/Task/Action Take the reward";
};

TEST_F(GamepadPlacesTest, APageBeginsOnWhatThePlayerCameFor)
{
    FinishTasks({"Normal"});
    StartServer();
    Begin();
    // The first entry gives the list its type, and the entries in braces are converted to it. That
    // is why the reward is passed with c_str(), which stays valid because the string is a member
    // of the test.
    for (const auto& [window, opener, first] : {std::tuple(KELWindow::Hangar, "TasksPlace/Tasks", reward.c_str()),
             {KELWindow::Hangar, "MapPlace/Map", "GlobalMap/List/Cards/ItemProduction/Info"},
             {KELWindow::Hangar, "CarsPlace/Cars", "TavroTree/Tree/Scroll/Cards/Dustfinch"},
             {KELWindow::Hangar, "RatingPlace/Rating", "Rating/Page/Tabs/TabRating World"},
             {KELWindow::PanelTop, "Balances/Gold", "Donation/Tabs/BankTab Gold"},
             {KELWindow::PanelBot, "Upgrades/Button", "Shop/Tabs/Tab Upgrades"}})
    {
        Use(window, opener);
        ExpectFramed(first, opener);
        // Back to the hangar, where the next opener can be reached.
        PressPad(PadButton::B, 1);
    }
    // A new rank has no button that opens it, so its window is shown directly.
    KELGUI::Show(KELWindow::RankUp, {New<KV::RankUp>(2, 1000, 5)});
    Run(1);
    ExpectFramed("RankUp/Page/Take", "a new rank");
}

TEST_F(GamepadPlacesTest, WhoeverPressesAAfterABattleGetsAllRewards)
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);
    SetBots(1);
    // One bot with one life: the single kill below leaves no enemy.
    SetBotLives(1);
    StartInHangar();
    PressPad(PadButton::Up);
    // Leaves the focus on the battle button on purpose. After the rewards it must not come back
    // here, or one more A would start the next battle.
    MoveFocusTo(View(KELWindow::PanelBot, "Battle/Button").Here());
    EnterBattle();
    Truce();
    Run(20);   // the server pays only for what the time allows
    Kill(*Enemies().at(0), BattleTest::Me());
    Run(2.1);
    ReturnToHangar();
    Run(2);
    PressPad(PadButton::A, 2);
    for (int rewards = 0; rewards < 2; ++rewards)
    {
        ExpectFramed("AdvertisingModule/Row/Cards/ItemModule/Watch", "reward " + std::to_string(rewards));
        // The first press starts the video and the other four fall into it. These take 4.5
        // seconds, and with the run below 8.5 have passed before the reward must be ready.
        for (int seconds = 0; seconds < 5; ++seconds)
            PressPad(PadButton::A, 0.9);   // does nothing while he watches
        Run(4);
        ExpectFramed("AdvertisingModule/Row/Cards/ItemModule/Take", "watched");
        // Taking the reward has to move the focus to the card that can still be watched, where the
        // next round begins.
        PressPad(PadButton::A, 1);
    }
    Picture("pad-rewards");
    PressPad(PadButton::A, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::AdvertisingModule)) << "only the way back is left";
    ExpectFramed("PanelBot/Upgrades/Button", "whoever presses on starts no battle");
}

TEST_F(GamepadPlacesTest, WhoeverPressesAGetsTheRewardsOfAllTasks)
{
    FinishTasks({"Easy", "Hard"});
    StartServer();
    Begin();
    Use(KELWindow::Hangar, "TasksPlace/Tasks");
    // Two tasks are finished, so there are two rounds. Nothing moves the focus in between: after
    // each reward it has to find the next one by itself.
    for (int rewards = 0; rewards < 2; ++rewards)
    {
        ExpectFramed(reward, "reward " + std::to_string(rewards));
        PressPad(PadButton::A, 1);
    }
    ExpectFramed("Tasks/Page/Grid/Task/Action  New task", "all are taken");
}

TEST_F(GamepadPlacesTest, AfterAPaidPressTheFrameGoesToWhatIsNearAndFree)
{
    FinishTasks({"Normal"});
    StartServer();
    Begin();
    Use(KELWindow::Hangar, "TasksPlace/Tasks");
    PressPad(PadButton::A, 1);
    // Kept to show further down that the focus returns to this very control, although another task
    // fills it by then.
    const Ref<Selectable> task = Selection::Current();
    ExpectFramed(
        "Tasks/Page/Grid/Task/Action  New task", "the reward is taken, and a new task asks before it costs gold");
    // This A lands on "New task" and must only ask. The gold is spent after Accept.
    PressPad(PadButton::A, 1);
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    Use(KELWindow::MessageBox, "Main/Accept");
    EXPECT_EQ(Selection::Current(), task) << "which is another one now";
    PressPad(PadButton::B, 1);

    Use(KELWindow::PanelBot, "Upgrades/Button");
    // Buying takes away the reason to stay on the button, so the focus has to leave it for the
    // card of the upgrade in the strip.
    Use(KELWindow::Shop, "Info/Buy");
    ExpectFramed("PanelBot/Strip/Cards/Bottom", "an upgrade is bought, and its speed-up costs gold");
    EXPECT_TRUE(Selection::Current()->Here().Get<KELView>()->IsSelected()) << "its card";
}

TEST_F(GamepadPlacesTest, BackClosesWhatIsKnownOfAnOfferBeforeTheBank)
{
    constexpr KELWindow bank = KELWindow::Donation;
    StartServer();
    Begin();
    Use(KELWindow::PanelTop, "Balances/Premium");
    // A reference into the bank's window, so it may be read only while the bank is open. The last
    // check therefore asks for the window instead.
    const KELView& details = View(bank, "Details");
    Use(*View(bank).Here().Find("Row/Cards")->Children().front()->Find("Info"));
    EXPECT_TRUE(details.IsOpened());
    // The first B closes the details and leaves the bank open, and the second closes the bank.
    PressPad(PadButton::B, 1);
    ASSERT_TRUE(KELGUI::WindowExists(bank));
    EXPECT_FALSE(details.IsOpened());
    PressPad(PadButton::B, 1);
    EXPECT_FALSE(KELGUI::WindowExists(bank));
}

TEST_F(GamepadPlacesTest, WhoeverWantsNoNewSlotStillHasHisCarChosen)
{
    StartServer();
    Begin();
    const auto& cards = KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items();
    // The last card is the one that offers a new slot, and pressing it asks first. Declining must
    // leave the first card chosen.
    Use(cards.back()->Here());
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    PressPad(PadButton::B, 1);
    EXPECT_TRUE(cards.front()->View().IsChosen());
}

/// The strip follows the frame, so its scroll bar has none.
TEST_F(GamepadPlacesTest, NothingIsBelowTheCars)
{
    SetStartValue("TavroSlots", 10);
    StartServer();
    Begin();
    const auto& cards = KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items();
    // With fewer cards the strip would have nothing to scroll, and the test would prove nothing.
    ASSERT_GT(cards.size(), 6) << "which don't fit on the screen";
    MoveFocusTo(cards.front()->Here());
    PressPad(PadButton::Down);
    // Compares the objects themselves, as the cards may well share a name.
    EXPECT_EQ(&Selection::Current()->Here(), &cards.front()->Here());
}

TEST_F(GamepadPlacesTest, TheChosenTabOfAClanExplainsItself)
{
    SetStartValue("ClanTutorial1", 1);
    StartServer();
    Begin();
    Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    // Starts the game a second time, now that the player has a clan.
    Begin();
    Use(KELWindow::Hangar, "ClansPlace/Clans");
    ExpectFramed("Clans/Page/Tabs/TabClans", "the clan");
    // The first A only chooses this tab, so no explanation may appear yet. The second A meets a
    // tab that is already chosen and opens it.
    Use(View(KELWindow::Clans, "Page/Tabs").Controller().GetChild(KELItem::TabClans, 2)->Here());
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::TutorialClans));
    PressPad(PadButton::A, 1);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::TutorialClans));
}
