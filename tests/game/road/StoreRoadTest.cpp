/*
 * Plays through the garage's purchases, sales, research and upgrades by way of the windows, and
 * compares balances, statuses and counts with what the screens promised. A test first edits tables
 * or start values, then calls Begin, opens a window and presses its button through Act or Buy.
 * Where time matters, Later moves the clock and Run then gives the game frames in which to notice.
 * Some tests repeat their checks after Restart, to see that the server kept the same state.
 */
#include "engine/base/Format.h"
#include "engine/base/text/Json.h"
#include "engine/input/Pointer.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleModule.h"
#include "game/interfaces/data/modules/VehicleModules.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/tree/ItemTankInTree.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

class StoreRoadTest : public GarageRoadTest
{
protected:
    static constexpr KELWindow tree = KELWindow::TavroTree, shop = KELWindow::Shop;
    static constexpr int brushfox = 4, kettle = 5, twinfork = 6;
    static constexpr int leadShells = 1, patchKit = 11, hotMix = 12, scrapShield = 13;

    // The tree has one button for everything: depending on the previewed car and the purse it
    // researches, buys, offers to sell or explains what is lacking. Hence the tests call Act
    // several times in a row and expect something different each time.
    void Act() { Use(tree, "Bottom/Action"); }
    void Buy() { Use(shop, "Info/Buy"); }
    // Looks the cannon up at each call, so it can be used again after a Restart without keeping an
    // old reference.
    static VehicleModule& Gun() { return Car(1).Modules().Item(ModuleType::Cannon); }
};

TEST_F(StoreRoadTest, ACarIsResearchedBoughtAndKept)
{
    Begin();
    OpenTree();
    Picture("tree");
    Preview("Brushfox");
    Picture("tree-preview");
    // Read before the research, because the price that follows is the one in silver: 5 000, which
    // leaves 95 000 of 100 000.
    const int64_t research = Car(brushfox).CurrentPrice()->AmountWhole();
    Act();
    EXPECT_EQ(Balance().Expa(), 5000 - research);
    EXPECT_EQ(Car(kettle).Status(), Status::Unlocked);
    ASSERT_TRUE(ShowsText(tree, "5 000"));
    Click(View(tree, "Bottom/Action"));
    Act();   // the second click of a double click meets the screen lock or asks about selling
    // The box may or may not have come up by now. If it has, Cancel keeps the car, so both
    // outcomes end in the same state.
    if (IsOpen(KELWindow::MessageBox))
        AnswerBox("Sell the car?", "Cancel");
    Back();
    Run(2);
    Picture("tree-bought");
    Back();
    EXPECT_TRUE(ShowsText(KELWindow::PanelBot, "Brushfox"));

    // The first pass looks at the running game, the second at what is loaded after Restart.
    for (int start = 0; start < 2; ++start, Restart())
    {
        EXPECT_EQ(Car(brushfox).Status(), Status::Bought);
        EXPECT_EQ(Car(kettle).Status(), Status::Unlocked);
        EXPECT_EQ(Balance().Silver(), 95'000);
        EXPECT_GT(CountOf(brushfox, leadShells), 0);
    }
}

TEST_F(StoreRoadTest, ResearchOnSaleIsOfferedOnceItCanBegin)
{
    // The sale is valid for another day, so only the missing research of Brushfox can keep Kettle
    // out of the offers.
    EditTable("options", [this](Json& options) {
        options.At("DiscountOfferItems")
            .Set("TankOffers",
                Json::List({Json::Object({{"id", kettle}, {"discountExp", 25}, {"endTime", Now() + Day}})}));
    });
    Begin();
    OpenBank("Offers");
    EXPECT_FALSE(ShowsText(KELWindow::Donation, "Kettle"));
    Back();
    OpenTree();
    EXPECT_TRUE(ShowsText(tree, "Needs Brushfox"));
    Preview("Kettle");
    Run(1);
    Picture("tree-locked");
    EXPECT_TRUE(ShowsText(tree, "Research Brushfox first"));
    Back();
    Run(2);
    Preview("Brushfox");
    // Researching Brushfox is enough to unlock Kettle; it needn't be bought.
    Use(tree, "Bottom/Action");
    Back();
    Back();
    OpenBank("Offers");
    EXPECT_TRUE(ShowsText(KELWindow::Donation, "Kettle"));
}

TEST_F(StoreRoadTest, AFullGarageAndAnEmptyPurseEachHaveTheirBox)
{
    // Three slots are just filled by the three cars of a new player, so any further car needs
    // another slot.
    SetStartValue("TavroSlots", 3);
    SetStartValue("Silver", 4000);
    SetStartValue("ExperiencePoints", 0);
    Begin();
    OpenTree();
    Preview("Brushfox");
    Act();
    AnswerBox("Not enough experience", "OK");
    Back();
    Run(2);
    Preview("Twinfork");
    Act();
    AnswerBox("The garage is full", "Buy");
    // The slot cost 50 of the 1000 gold. The car itself is not bought yet, which is why Act
    // follows once more.
    EXPECT_EQ(Balance().Gold(), 950);

    Act();
    Picture("box-money");
    // Twinfork costs 10 000 and the player has 4 000, so the box names the 6 000 that are lacking.
    AnswerBox("6 000", KELGUI::Localize("UI_Go_To_Bank"));
    EXPECT_EQ(Car(twinfork).Status(), Status::Examined);
    ASSERT_TRUE(IsOpen(KELWindow::Donation));
    UseText(KELWindow::Donation, "60");
    EXPECT_EQ(Balance().Silver(), 4000 + 33'000) << "the pack and its bonus";
    // Makes the bank build its cards anew. A tenth of a second later they must be fully opaque,
    // with no fading in.
    KELGUI::Event(KELEvent::BankItemsChanged);
    Run(0.1);
    for (const Ref<SceneObject>& card : View(KELWindow::Donation).Here().Find("Row/Cards")->Children())
        EXPECT_EQ(card->Get<OpacityGroup>()->Alpha(), 1) << "new cards take the place of the old ones at once";

    Back();
    // Back from the bank may or may not lead to the tree, so it is opened only if needed.
    if (!IsOpen(tree))
        OpenTree();
    Run(2);
    Preview("Twinfork");
    Act();
    EXPECT_EQ(Car(twinfork).Status(), Status::Bought);
}

TEST_F(StoreRoadTest, ASoldCarPaysWhatItsBoxSaysAndKeepsItsLook)
{
    Begin();
    UseCard(1);
    // Remembers the ids of the paint, body part and wheels put on car 2, to look for them after it
    // has been sold and bought again.
    std::vector<int> look;
    for (auto [tab, slot] :
        {std::pair("Camouflage", SlotId::Camouflage), {"Body parts", SlotId::VisualModule}, {"Wheels", SlotId::Wheels}})
    {
        OpenShop(tab);
        UseCard(1);
        Buy();
        look.push_back(Car(2).InstalledConsumables().GetBySlot(slot)->ID());
    }
    Back();
    OpenTree();
    Preview("Tinhorn");
    Act();
    AnswerBox("Sell the car?", "Cancel");

    // Taken after the cancelled sale, so that the sum below covers the real one alone.
    const int64_t before = Balance().Silver();
    // The box must name one sum for the car and the supplies on it. The hot shells are left out of
    // it, as the box says.
    const int64_t promised = Car(2).SellPrice()->AmountWhole() + Car(2).ConsumeblesCost()->Silver();
    Picture("tree-sell");
    Act();
    Picture("box-sell");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "Tinhorn"));
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "The 20 hot shells bring nothing."));
    AnswerBox(KELTools::CurrencyFormat(promised), "Sell");
    EXPECT_EQ(Balance().Silver(), before + promised);
    EXPECT_EQ(CountOf(2, patchKit), 0);
    // Buys the same car back. The patch kits went with the sale, but the look must still be on it.
    Act();
    EXPECT_EQ(Car(2).Status(), Status::Bought);
    Picture("tree-bought-again");
    for (int item : look)
        EXPECT_TRUE(Car(2).InstalledConsumables().GetByID(item)) << item;

    // The first two are sold. Dustfinch is then the only car left, so its box offers nothing but
    // OK and it stays.
    for (const char* car : {"Tinhorn", "Millstone", "Dustfinch"})
    {
        Back();
        Run(2);
        Preview(car);
        Act();
        const bool isLast = car == std::string("Dustfinch");
        AnswerBox(isLast ? "Your last car" : "Sell the car?", isLast ? "OK" : "Sell");
    }
    Back();
    Back();
    EXPECT_EQ(Services::Project().Get<IUI>()->CurrentUnit()->ID(), 1) << "the selected car was sold";
}

TEST_F(StoreRoadTest, AWithdrawnCarIsGoneOnceItIsSold)
{
    // The car is hidden while the player still owns it. It must stay in the tree for as long as it
    // is his, or he couldn't sell it there.
    EditTable("options", [](Json& options) {
        for (Json& car : options.At("TavroData").At("tavro").Items())
            if (car["tankName"].Text() == "Tinhorn")
                car.Set("hidden", true);
    });
    Begin();
    UseCard(1);
    OpenTree();
    Preview("Tinhorn");
    Act();
    AnswerBox("Sell the car?", "Sell");
    Run(2);
    Picture("tree-withdrawn");
    EXPECT_FALSE(ShowsText(tree, "Tinhorn"));
    EXPECT_TRUE(ShowsText(tree, "Millstone"));
    Back();
    EXPECT_FALSE(ShowsText(KELWindow::PanelBot, "Tinhorn"));
}

TEST_F(StoreRoadTest, APaintForAnHourComesOffAndAPremiumPaintLeadsToTheBank)
{
    constexpr int dune = 20;
    // A lifetime of 1 means an hour: the paint is still on after half of it and gone after the
    // second half. The else keeps this paint from being made premium as well.
    EditTable("options", [](Json& options) {
        for (Json& item : options.At("TavroData").At("consumables").Items())
            if (item["id"].Int() == dune)
                item.Set("lifetime", 1);
            else if (item["slotType"].Int() == 7)
                item.Set("isVip", true);
    });
    Begin();
    OpenShop("Camouflage");
    // No card is chosen first, since the shop opens with the dune paint selected.
    Buy();
    Later(Hour / 2);
    Run(2);
    Picture("shop-hour-paint");
    EXPECT_EQ(Car(1).GetConsumableStatus(dune), Status::Installed);
    Later(Hour / 2);
    Run(2);
    EXPECT_EQ(Car(1).GetConsumableStatus(dune), Status::Unlocked);
    UseCard(1);
    Buy();
    EXPECT_TRUE(ShowsText(KELWindow::Donation, "7 days"));
}

TEST_F(StoreRoadTest, AConsumableIsSoldFromItsOwnSlotWhicheverIsSelected)
{
    // The first car carries hot mix in slot 2, a scrap shield in slot 3 and two patch kits in slot
    // 4.
    EditTable("rules", [](Json& rules) {
        Json& cars = rules.At("readyPlayer").At("vehicles").Items().front();
        cars.Set("items", *Json::Parse(R"([{"slot": 2, "id": 12, "count": 1}, {"slot": 3, "id": 13, "count": 1},
            {"slot": 4, "id": 11, "count": 2}])"));
    });
    EditTable("options", [](Json& options) {   // with a supply that he lacks, the shop would begin there
        std::erase_if(options.At("TavroData").At("consumables").Items(), [](const Json& item) {
            return item["slotType"].Int() == int(ConsumableSlotType::Consumables) && item["id"].Int() > 13;
        });
    });
    Begin();
    OpenShop("Consumables");
    Back();
    OpenShop("Consumables");
    // The selected slot holds hot mix, yet the shop shows the patch kit from slot 4. A sale that
    // went by the selected slot would take the wrong item.
    ASSERT_EQ(Services::Project().Get<IUI>()->CurrentSlotID(), 2);
    ASSERT_TRUE(ShowsText(shop, "Patch kit"));

    Buy();
    Picture("box-sell-supply");
    AnswerBox("+25", "Sell");
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox));
    // One of the two kits was sold for 25, and the other remains.
    EXPECT_EQ(CountOf(1, patchKit), 1);
}

TEST_F(StoreRoadTest, WhoPressesOnFillsTheFreeSlotsAndSellsNothing)
{
    // One patch kit lies in slot 2, while slots 3 and 4 are free.
    EditTable("rules", [](Json& rules) {
        Json& car = rules.At("readyPlayer").At("vehicles").Items().front();
        car.Set("items", *Json::Parse(R"([{"slot": 2, "id": 11, "count": 1}])"));
    });
    Begin();
    OpenShop("Wheels");
    OpenShop("Consumables");
    PointAt(View(shop, "Info/Buy").Here());
    // Five presses are more than the two free slots need. Those left over must not sell the patch
    // kit, which would lower its count from 1 to 0.
    for (int press = 0; press < 5; ++press)
    {
        Pointer::Set(0, true);
        Frame();
        Pointer::Set(0, false);
        Run(0.7);
    }
    EXPECT_EQ(CountOf(1, patchKit), 1);
    for (int slot : {3, 4})
        EXPECT_TRUE(Car(1).InstalledConsumables().GetBySlot(slot)) << slot;
}

TEST_F(StoreRoadTest, AModuleIsUpgradedInTimeOrForGold)
{
    Begin();
    // Kept for the end, when the finished armor upgrade must have raised it.
    const float health = Car(1).Settings()[Setting::HP]->Max();
    OpenShop("Upgrades");
    Picture("shop-modules");
    Buy();
    EXPECT_EQ(Balance().Silver(), 99'500);
    EXPECT_TRUE(ShowsText(shop, "Ready in"));
    Later(Minute);
    Run(2);
    // The first finished upgrade counts as level 0 and the second as level 1.
    EXPECT_EQ(Gun().CurrentLevel()->Whole(), 0);

    // Starts the cannon's second upgrade, which is still running two minutes later.
    Buy();
    Later(2 * Minute);
    Run(2);
    Picture("shop-upgrading");
    UseText(KELWindow::PanelBot, KELGUI::Localize("UI_ModuleName_Armor"));
    // With the cannon still in work, this press doesn't start the armor but offers to finish the
    // cannon for gold. Hence the boost's price is read from the cannon.
    Buy();
    const int64_t boost = Gun().CurrentPrice()->AmountWhole();
    AnswerBox(std::to_string(boost), "Speed up");
    EXPECT_EQ(Balance().Gold(), 1000 - boost);
    // Now that the cannon is done, the same button starts the armor, which takes a minute.
    Buy();
    Later(Minute);
    Run(2);
    for (int start = 0; start < 2; ++start, Restart())
    {
        EXPECT_EQ(Gun().CurrentLevel()->Whole(), 1);
        EXPECT_GT(Car(1).Settings()[Setting::HP]->Max(), health);
    }
}

TEST_F(StoreRoadTest, ConsumablesAreCountedOnce)
{
    // An empty load, so that the counts below hold only what this test buys.
    EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("vehicles").Items().front().Remove("items"); });
    Begin();
    OpenShop("Consumables");
    Buy();
    Picture("shop-consumables");
    const int first = Car(1).InstalledConsumables().GetBySlot(2)->ID();
    EXPECT_EQ(CountOf(1, first), 1);
    // Sends an order for slot 2 of car 1 straight to the car, without the window, so that any
    // count can be bought at once.
    auto order = [&](int id, int count) {
        const std::vector lines{New<UniversalParams>(Params{id, 2, count})};
        Car(1).Event(Message::StoreAction, {StoreActionType::Buy, StoreItemType::Consumable, 1, lines});
        Settle();
    };
    order(first, 2);
    order(first, 2);
    // One from the shop and twice two from the orders. A purchase counted both when sent and when
    // answered would give more.
    EXPECT_EQ(CountOf(1, first), 5);

    // Whichever of the two the shop sold first, the other one now takes its slot, and the first
    // falls to 0.
    const int other = first == hotMix ? patchKit : hotMix;
    order(other, 3);
    Use(shop, "Refill");
    // Read from the button instead of assuming on or off. The check is that the car holds the same
    // choice, also after Restart.
    const bool refills = View(shop, "Refill").IsSelected();
    // Read after the last order, so the loop shows that neither the switch nor a restart costs
    // anything.
    const int64_t silver = Balance().Silver();
    for (int start = 0; start < 2; ++start, Restart())
    {
        EXPECT_EQ(CountOf(1, first), 0);
        EXPECT_EQ(CountOf(1, other), 3);
        EXPECT_EQ(Balance().Silver(), silver);
        EXPECT_EQ(Car(1).GetAutoBuy(ConsumableSlotType::Consumables)->At(2), refills);
    }
}

TEST_F(StoreRoadTest, ReplacingALoadPaysWhatTheButtonSays)
{
    EditTable("rules", [](Json& rules) {
        rules.At("readyPlayer")
            .At("vehicles")
            .Items()
            .front()
            .Set("items", *Json::Parse(R"([{"slot": 2, "id": 11, "count": 5}])"));
    });
    Begin();
    OpenShop("Consumables");
    // Chooses the slot with the five patch kits, so that hot mix is offered as their replacement.
    Click(*View(shop, "Slots").Here().Children().front());
    Settle();
    UseItem(hotMix);
    EXPECT_TRUE(ShowsText(shop, "+50")) << "five at 25 back, one at 75: " << Join(VisibleTexts(shop), " | ");
    Buy();
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "Sell it and take Hot mix instead?"));
    AnswerBox("+50", "Replace");
    // Five kits bring 125 and the hot mix costs 75, so 50 come on top of 100 000.
    EXPECT_EQ(Balance().Silver(), 100'050);
    EXPECT_EQ(CountOf(1, hotMix), 1);
    EXPECT_EQ(CountOf(1, patchKit), 0);

    UseItem(scrapShield);   // costs more than the hot mix brings
    Buy();
    AnswerBox("40", "Replace");
    // This time the player pays the difference: 100 050 less 40.
    EXPECT_EQ(Balance().Silver(), 100'010);
    EXPECT_EQ(CountOf(1, scrapShield), 1);
}

/// The answer to the first purchase was late.
TEST_F(StoreRoadTest, AQuestionToReplaceSellsNothingThatHasComeMeanwhile)
{
    Begin();
    OpenShop("Consumables");
    Click(*View(shop, "Slots").Here().Children().front());
    Settle();
    // With this one gone, the hot mix counted at the end can only be the one that arrives in slot
    // 2.
    Car(1).InstalledConsumables().RemoveBySlot(3);   // the hot mix
    UseItem(hotMix);
    Buy();
    // Plays the late answer while the box is still open: slot 2 now holds the very hot mix that
    // the player wants. Agreeing to replace must neither sell it nor buy another.
    Car(1).OnInstallConsumable(2, hotMix, 1, 1, 0, true);
    const int64_t silver = Balance().Silver();
    AnswerBox("instead?", "Replace");
    EXPECT_EQ(CountOf(1, hotMix), 1);
    EXPECT_EQ(Balance().Silver(), silver);
}

TEST_F(StoreRoadTest, AnUpgradeThatEndsWhileItsBoostIsOnOfferCostsNoGold)
{
    Begin();
    OpenShop("Upgrades");
    Buy();
    UseText(KELWindow::PanelBot, KELGUI::Localize("UI_ModuleName_Armor"));
    // The cannon is in work, so this press on the armor opens the box that offers to speed the
    // cannon up.
    Buy();
    // The cannon's minute runs out behind the open box. The offer is now void, and accepting it
    // must cost nothing.
    Later(Minute);
    UseText(KELWindow::MessageBox, "Speed up");
    AnswerBox("No gold was taken", "OK");
    EXPECT_EQ(Balance().Gold(), 1000);
}

TEST_F(StoreRoadTest, AnUpgradeInItsLastSecondIsNotSpedUpAndSaysSo)
{
    Begin();
    OpenShop("Upgrades");
    Buy();
    Later(Minute - 5);
    // About five seconds are left, so six are enough to reach the moment when the clock shows zero
    // but the upgrade isn't finished yet.
    ASSERT_TRUE(RunUntil([&] { return ShowsText(shop, "00 m. 00 s."); }, 6));
    Buy();
    AnswerBox("No gold was taken", "OK");
    Run(2);
    EXPECT_EQ(Gun().CurrentLevel()->Whole(), 0);
    EXPECT_EQ(Balance().Gold(), 1000);
}

TEST_F(StoreRoadTest, OwnedPaintsAreChangedForFreeAndKitsShowOnTheCar)
{
    Begin();
    OpenShop("Camouflage");
    // Tries a paint on and leaves without buying it.
    UseCard(3);
    Picture("paint-tried");
    Back();
    Picture("paint-left");
    OpenShop("Camouflage");
    // Reads the paint's slot anew at each call, so it also holds for the car loaded after Restart.
    auto worn = [] { return Car(1).InstalledConsumables().GetBySlot(0); };
    UseCard(1);
    Buy();
    const int first = worn()->ID();
    EXPECT_EQ(worn()->Amount()->Whole(), 1);
    UseCard(2);
    Buy();
    EXPECT_NE(worn()->ID(), first);
    UseCard(1);
    Picture("shop-camouflage");
    EXPECT_TRUE(ShowsText(KELWindow::Shop, "Damage"));
    Buy();
    EXPECT_EQ(worn()->ID(), first);
    // The two paints cost 375 and 500. Going back to the first one added nothing.
    EXPECT_EQ(Balance().Silver(), 100'000 - 375 - 500);

    for (const char* tab : {"Body parts", "Wheels"})
    {
        OpenShop(tab);
        // Each card is only tried on; Buy after the loop takes the last one.
        for (size_t card = 0; card < CardCount(); ++card)
        {
            UseCard(card);
            Picture(tab + std::to_string(card));
        }
        Buy();
    }
    Picture("shop-wheels");
    Back();
    Picture("hangar-dressed");
    Restart();
    EXPECT_EQ(worn()->ID(), first);
    // Slot 13 holds the wheels and slot 14 the body part.
    EXPECT_TRUE(Car(1).InstalledConsumables().GetBySlot(13) && Car(1).InstalledConsumables().GetBySlot(14));
}

TEST_F(StoreRoadTest, WhoLacksMoneyForASecondPaintIsLedToTheBank)
{
    // The first paint costs 375 and leaves 300. The second costs 500, so the box names the missing
    // 200.
    SetStartValue("Silver", 375 + 300);
    Begin();
    OpenShop("Camouflage");
    UseCard(1);
    Buy();
    EXPECT_EQ(Balance().Silver(), 300);
    UseCard(2);
    Picture("shop-second-paint");
    Buy();
    AnswerBox("200", KELGUI::Localize("UI_Go_To_Bank"));
    EXPECT_TRUE(IsOpen(KELWindow::Donation));
}

TEST_F(StoreRoadTest, ALateAnswerLandsOnTheCarThatWasPaidFor)
{
    Begin();
    OpenShop("Wheels");
    HoldServer(true);
    Buy();
    // Another car is selected while the answer is held back. The wheels must go to the car of the
    // request, not to the one selected when the answer arrives.
    KELGUI::Event(KELEvent::UnitHangarSelected, {2});
    HoldServer(false);
    ASSERT_TRUE(RunUntilClosed(KELWindow::Locker));
    EXPECT_TRUE(Car(1).InstalledConsumables().GetBySlot(13));
    EXPECT_FALSE(Car(2).InstalledConsumables().GetBySlot(13));
}

TEST_F(StoreRoadTest, APurchaseFailsCleanlyWhileTheServerIsDown)
{
    Begin();
    OpenTree();
    Preview("Twinfork");
    StopServer();
    Expect("connect to server");
    Expect("/player/log failed");   // of the attempt to fetch the profile
    Act();
    AnswerBox("BuyUnit", "OK");
    // A lock left behind would keep the player from trying again, as he does below with the same
    // button.
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    EXPECT_EQ(Car(twinfork).Status(), Status::Examined);

    StartServer();
    Act();
    EXPECT_EQ(Car(twinfork).Status(), Status::Bought);
    // Only the second attempt was paid: 100 000 less 10 000.
    EXPECT_EQ(Balance().Silver(), 90'000);
}

TEST_F(StoreRoadTest, AnotherEditionsTabsSellDecalsAndShells)
{
    // Replaces the shop's list of tabs before the game loads it.
    EditContent("resources/_ProjectContext/MainData.object.json", [](Json& data) {
        data.At("MainData").Set("consumableTypes", Json::List({"Upgrade", "BodyKits", "Ammunition"}));
    });
    Begin();
    OpenShop(KELGUI::Localize("UI_BodyKits"));
    UseCard(0);
    Buy();
    const int decal = Car(1).InstalledConsumables().GetBySlot(1)->ID();
    UseCard(2);
    Buy();
    // The second decal took the slot, but the first still belongs to the player.
    EXPECT_EQ(Car(1).GetConsumableStatus(decal), Status::Bought);
    Picture("shop-decals");
    const int64_t silver = Balance().Silver();
    EXPECT_EQ(silver, 99'000);

    OpenShop(KELGUI::Localize("UI_Ammunition"));
    const int full = CountOf(1, leadShells);
    // The clicks change only the number in the window; Apply sends it.
    for (int click = 0; click < 3; ++click)
        Click(View(KELWindow::Ammunition, "Main/Shells1/Count/Minus"));
    Settle();
    Picture("ammunition");
    Use(KELWindow::Ammunition, "Main/Shells1/Apply");
    EXPECT_EQ(CountOf(1, leadShells), full - 3);
    Use(KELWindow::Ammunition, "Main/Shells1/Count/Plus");
    Use(KELWindow::Ammunition, "Main/Shells1/Apply");
    EXPECT_EQ(CountOf(1, leadShells), full - 2);
    // Three shells handed back bring 1 silver each, and one bought again costs 1.
    EXPECT_EQ(Balance().Silver(), silver + 3 - 1);

    Use(KELWindow::Ammunition, "Main/Shells2/Info");
    Picture("ammunition-info");
    EXPECT_TRUE(ShowsText(KELWindow::Ammunition, "+15"));
}

TEST_F(StoreRoadTest, WindowsWithoutAWayInWork)
{
    Begin();
    // No button leads to these windows, so the test shows them directly.
    KELGUI::Show({KELWindow::Upgrades, KELWindow::Module});
    Settle();
    Use(KELWindow::Module, "Buy");
    Picture("modules");
    EXPECT_TRUE(Gun().InProgress());
    EXPECT_TRUE(ShowsText(KELWindow::Module, "Speed up"));
    UseText(KELWindow::Upgrades, KELGUI::Localize("UI_ModuleName_Armor"));
    EXPECT_TRUE(ShowsText(KELWindow::Module, KELGUI::Localize("UI_ModuleName_Armor")));
    KELGUI::Hide({KELWindow::Upgrades, KELWindow::Module});

    Ref<KELController> compare =
        KELGUI::GetWindowController(KELWindow::Hangar)->AddChild(Resources::Load<Template>("UI/Elements/Compare"));
    compare->View().Open();
    KELGUI::Hide({KELWindow::PanelBot});
    Settle();
    compare->Set(*KELParams::New({Ref(Car(twinfork))}));
    Settle();
    Picture("compare");
    // Counted, not merely looked for, since one of the two places alone would also show the name.
    EXPECT_EQ(std::ranges::count(VisibleTexts(KELWindow::Hangar), "Twinfork"), 2)
        << "on the card and over the parameters";
    UseText(KELWindow::Hangar, "Buy");
    EXPECT_EQ(Car(twinfork).Status(), Status::Bought);
    EXPECT_TRUE(ShowsText(KELWindow::Hangar, "Sell"));

    // A card of another template under the same parent. Init gives it the locked Kettle, so it
    // must be dimmed.
    Ref<SceneObject> plain = Services::Active().Create("UI/Elements/PlainTreeCard", {.parent = compare->Here()});
    plain->Get<ItemTankInTree>()->Init(*Ref(Car(kettle)).As<IUIUnit>());
    EXPECT_TRUE(ShowsText(KELWindow::Hangar, "4 000"));
    EXPECT_LT(plain->Get<OpacityGroup>()->Alpha(), 1) << "it is locked";
    Picture("plain-card");

    KELGUI::Show({KELWindow::PickParty});
    Settle();
    Use(KELWindow::PickParty, "Party2");
    Picture("party");
    EXPECT_TRUE(ShowsText(KELWindow::PickParty, "Drifters"));
    Use(KELWindow::PickParty, "Confirm");
    EXPECT_FALSE(IsOpen(KELWindow::PickParty));
}
