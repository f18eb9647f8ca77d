/*
 * Walks through the garage's pages with pointer and keys and checks where the player ends up:
 * which windows are open or covered, which car is chosen and what a view shows. The helpers of
 * GarageRoadTest settle after each click, so their calls can follow one another directly. Raw
 * input such as Press, Click and Pointer::Turn doesn't include that wait, so the tests add Settle
 * or RunUntilOpen and RunUntilClosed themselves where the next step needs it.
 */
#include "engine/base/text/Json.h"
#include "engine/input/Key.h"
#include "engine/input/Pointer.h"
#include "engine/scene/inject/Services.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "game/ui/hangar/production/ProductionTexts.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

/// What a player may expect of the garage's pages.
class GaragePagesTest : public GarageRoadTest
{
protected:
    // Looks the card up anew on each call. Cars and shop goods share this strip, so the same index
    // means another card once the shop is open.
    static KELView& Card(size_t index)
    {
        return KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items().at(index)->View();
    }
    static int ChosenCar() { return Services::Project().Get<IUI>()->CurrentUnit()->ID(); }
};

TEST_F(GaragePagesTest, AfterALongStripOfCarsTheShopBeginsWithItsFirstCard)
{
    SetStartValue("TavroSlots", 8);
    Begin();
    // Taken before the strip moves. The shop's first card is later compared with this place, to
    // within one pixel.
    const float start = Card(0).Here().Position().x;
    PointAt(Card(2).Here());
    Pointer::Turn(-20);
    Settle();
    // Without this check the test would also pass if the wheel had moved nothing.
    ASSERT_LT(Card(0).Here().Position().x, start - 100);
    OpenShop("Consumables");
    EXPECT_NEAR(Card(0).Here().Position().x, start, 1);
}

TEST_F(GaragePagesTest, AClickAmongTheCarsForTheBattleChoosesTheCar)
{
    Begin();
    ASSERT_EQ(ChosenCar(), Dustfinch);
    Use(KELWindow::PanelBot, "Upgrades/Button/SlotsPlace/Slots");
    UseText(KELWindow::BattleSlots, "Tinhorn");
    Picture("battle-slots");
    Back();
    EXPECT_EQ(ChosenCar(), Tinhorn);
    EXPECT_TRUE(Card(1).IsSelected());
    // A new start of the game shows that the choice outlives the running client.
    Restart();
    EXPECT_EQ(ChosenCar(), Tinhorn);
}

TEST_F(GaragePagesTest, ThePreviewOfACarOfTheFirstTierOnSaleCanBeLeft)
{
    EditTable("options", [](Json& options) {
        options.At("DiscountOfferItems")
            .At("TankOffers")
            .Items()
            .push_back(*Json::Parse(R"({ "id": 1, "discount": 25, "renews": "week" })"));
    });
    Begin();
    OpenTree();
    Preview("Dustfinch");
    Use(KELWindow::TavroTree, "Bottom/Action");
    AnswerBox("Sell", "Sell");
    Back();
    Run(3);
    // The first Back leaves only the preview, which disables the bottom bar. The tree is still
    // open and needs the second Back.
    EXPECT_FALSE(View(KELWindow::TavroTree, "Bottom").IsEnabled());
    Back();
    EXPECT_TRUE(RunUntilClosed(KELWindow::TavroTree, 2));
}

TEST_F(GaragePagesTest, TheWrenchLeadsToTheUpgradesWhateverTabWasOpenLast)
{
    Begin();
    // Makes another tab the last one used, so that a shop which merely remembered its tab would
    // fail the check below.
    OpenShop("Consumables");
    Back();
    Use(KELWindow::PanelBot, "Upgrades/Button");
    EXPECT_EQ(Services::Project().Get<IUI>()->CurrentSlotType(), ConsumableSlotType::Upgrade);
}

TEST_F(GaragePagesTest, EachSlotOfTheShopCountsItsSupplies)
{
    Begin();
    OpenShop("Consumables");
    const SceneObject& slot = *View(KELWindow::Shop, "Slots").Here().Children().front();
    Click(slot);
    Settle();
    Picture("shop-counts");
    // Held across the sale, so both checks read the same widget and the second sees whether it was
    // updated.
    const KELWidget& count = *slot.Get<KELView>()->GetWidget("Text");
    EXPECT_EQ(count.Content(), "5");
    Use(KELWindow::Shop, "Info/Buy");
    // The kit is already owned, so the button at "Info/Buy" leads to a box that offers to sell.
    // One sale takes the count from 5 to 4.
    AnswerBox("Patch kit", "Sell");
    EXPECT_EQ(count.Content(), "4");
}

TEST_F(GaragePagesTest, TheSocialPageCoversTheStripOfCars)
{
    Begin();
    Use(KELWindow::Hangar, "SocialPlace/Social");
    Picture("social");
    EXPECT_FALSE(View(KELWindow::PanelBot).IsEnabled());
    Back();
    EXPECT_TRUE(View(KELWindow::PanelBot).IsEnabled());
    Use(KELWindow::PanelBot, "Upgrades/Button");
    EXPECT_TRUE(IsOpen(KELWindow::Shop));
}

TEST_F(GaragePagesTest, EscClosesTheMinesBoxAndNotTheMap)
{
    constexpr int mine = 2;
    Begin();
    Use(KELWindow::Hangar, "MapPlace/Map");
    Click(ProductionButton(mine));
    AnswerBox("Test store", "Confirm");
    // Read after the first deal is confirmed, so that only the second box can change it.
    const int64_t gold = Balance().Gold();
    Click(ProductionButton(mine));
    ASSERT_TRUE(RunUntilOpen(KELWindow::GlobalMessageBox, 2));
    Settle();
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::GlobalMessageBox, 2));
    EXPECT_TRUE(IsOpen(KELWindow::GlobalMap));
    EXPECT_EQ(Balance().Gold(), gold) << "Esc takes nothing";
    // The second Esc closes the map, which shows that the first one went to the box alone.
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::GlobalMap, 2));
}

TEST_F(GaragePagesTest, EnterAndSpacePressTheOnlyButtonOfAWorkshopsCard)
{
    Begin();
    Use(KELWindow::Hangar, "MapPlace/Map");
    Run(1);
    const Ref<KELController> workshop = KELGUI::GetController(KELItem::ItemProduction, 1);
    // Each key gets a box of its own, since the key before has closed the last one.
    for (Key key : {Key::Enter, Key::Space})
    {
        Click(workshop->GetChild(KELItem::Button, int(ProductionPurpose::Information))->View());
        ASSERT_TRUE(RunUntilOpen(KELWindow::GlobalMessageBox, 2));
        Settle();
        Press(key);
        Settle();
        EXPECT_FALSE(IsOpen(KELWindow::GlobalMessageBox));
    }
}

TEST_F(GaragePagesTest, EscAnEntryAndAClickBesideTheMenuCloseIt)
{
    Begin();
    KELView& menu = View(KELWindow::PanelTop, "Balances/OtherPlace/Menu");
    // Esc, a button of another window, the button that opened the menu, and one of the menu's own
    // entries. Each round opens the menu afresh, so the ways don't depend on each other.
    const std::function<void()> waysToClose[] = {[this] { Press(Key::Esc); },
        [this] { Click(View(KELWindow::Hangar, "TasksPlace/Tasks")); },
        [this] { Click(View(KELWindow::PanelTop, "Balances/OtherPlace/Other")); },
        [this] { Click(View(KELWindow::PanelTop, "Balances/OtherPlace/Menu/Support")); }};
    for (const auto& close : waysToClose)
    {
        Use(KELWindow::PanelTop, "Balances/OtherPlace/Other");
        EXPECT_TRUE(menu.IsEnabled());
        Picture("menu");
        close();
        Settle();
        EXPECT_FALSE(menu.IsEnabled());
        // Closing the menu must not also act on the page behind it: the hangar stays and no box
        // comes up.
        EXPECT_TRUE(IsOpen(KELWindow::Hangar));
        EXPECT_FALSE(IsOpen(KELWindow::MessageBox));
    }
}

TEST_F(GaragePagesTest, TheMenuCanBePressedWhileTheGarageOpens)
{
    StartServer();
    // Each pause lets the click fall at another moment of the garage's opening. The game starts
    // anew each time against the same server.
    for (const double pause : {0.05, 0.1, 0.2})
    {
        StartGame();
        PassStartScreen();
        ASSERT_TRUE(RunUntilOpen(KELWindow::PanelTop));
        Run(pause, 0.025);
        Click(View(KELWindow::PanelTop, "Balances/OtherPlace/Other"));
        Run(1);
        const KELView& menu = View(KELWindow::PanelTop, "Balances/OtherPlace/Menu");
        // The click may come too early to open the menu, so both outcomes are allowed. What the
        // view says and what the scene shows must agree, though.
        EXPECT_EQ(menu.IsEnabled(), menu.Here().IsActive());
        // Pressed only for an open menu, as Esc would otherwise go to the page behind it.
        if (menu.IsEnabled())
            Press(Key::Esc);
        Settle();
        // Whatever the early click did, the garage must still open a page and close it with one
        // Esc.
        UseText(KELWindow::Hangar, "Tasks");
        ASSERT_TRUE(IsOpen(KELWindow::Tasks));
        Press(Key::Esc);
        Settle();
        EXPECT_FALSE(IsOpen(KELWindow::Tasks)) << "pressed after " << pause << " s";
    }
}
