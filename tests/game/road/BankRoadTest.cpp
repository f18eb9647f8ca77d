/*
 * Plays the spending side of the garage: packs, premium and the kit in the bank, the exchanges on
 * the map, and the page with other games. Most tests start the game through Begin, act through its
 * windows and then compare the player's balance, cars and goods with worked amounts, where a
 * garage starts with 1 000 gold and 100 000 silver. Changes to tables, start values or files are
 * made before the start that is to read them. Many checks are repeated after a restart, because
 * what was paid for must be there again, and only once.
 */
#include "engine/base/App.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "game/ads/analytics/EventSink.h"
#include "game/ads/offers/GamesContainer.h"
#include "game/core/bus/Message.h"
#include "game/core/log/LogsManager.h"
#include "game/core/values/Currency.h"
#include "game/economy/bank/BankController.h"
#include "game/economy/bank/items/SaleOffers.h"
#include "game/economy/store/StoreConsumables.h"
#include "game/interfaces/ads/IUIOurGame.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IModelsDispatcher.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/IModel.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/production/ProductionTexts.h"
#include "tests/game/road/GarageRoadTest.h"
#include "tests/game/road/LossyLine.h"

using namespace engine;
using namespace KV;

class BankRoadTest : public GarageRoadTest
{
protected:
    static constexpr KELWindow bank = KELWindow::Donation, map = KELWindow::GlobalMap,
                               box = KELWindow::GlobalMessageBox;

    static IProfile& Player() { return *Services::Project().Get<IProfile>(); }
    void Confirm() { AnswerBox("No money is taken", "Confirm"); }
    // Turns the kit from a purchase for money into one for gold. It edits the table that the
    // server's rules come from, so it is called before Begin.
    void SellKitForGold(int price)
    {
        EditTable("rules", [price](Json& rules) {
            Json& kit = rules.At("specialOffer").At("innap");
            kit.Set("forCash", false);
            kit.Set("currency", "Gold");
            kit.Set("costForPlayer", price);
        });
    }
    void OpenMap()
    {
        Use(KELWindow::Hangar, "MapPlace/Map");
        Run(1);
    }
    /// Until the hangar's tutorial is over, the bank doesn't start the store by itself.
    BankController& BeginWithoutStore()
    {
        SetStartValue("TutorialIndex", 0);
        SetStartValue("CompletedTutorials", Json::List());
        StartServer();
        StartGame();
        Run(3);
        return *Services::Project().Get<IBank>().As<BankController>();
    }
    // The text on a production's button on the map is its state in words, such as "Exchange",
    // "Ready in" with a time, or "Take". The map has to be open.
    static std::string CaptionOf(int id) { return ProductionButton(id).GetWidget("Text")->Content(); }
    void ActOn(int id)
    {
        Click(ProductionButton(id));
        Settle();
    }
    // Moves the clock first and then lets the game run for 2.5 seconds, so that the windows can
    // notice the new time before they are looked at.
    void Wait(int64_t seconds)
    {
        Later(seconds);
        Run(2.5);
    }
};

TEST_F(BankRoadTest, APackIsCreditedOnceAsItsCardSays)
{
    Begin();
    std::vector<std::string> events;
    Ref<EventSink> sink = Services::Project().Get<EventSink>("attribution");
    // Keeps each analytics event together with its product, in the order sent, so that the
    // comparison below also fails on an event that is missing, doubled or out of place.
    sink->EventSent.Add(&*sink, [&](const std::string& name, const EventSink::Values& values) {
        events.push_back(name + " " + values.At("af_content_id"));
    });
    // Gold comes last because the purchases that follow need that tab open.
    for (const char* tab : {"Offers", "Silver", "Premium", "Gold"})
    {
        OpenBank(tab);
        Picture(std::string("bank-") + tab);
    }
    EXPECT_TRUE(ShowsText(bank, "1 300"));
    UseText(bank, "9.99 chits");
    Picture("test-store");
    AnswerBox("No money is taken", "Cancel");
    UseText(bank, "9.99 chits");
    // The second of three ways to refuse: the Cancel button, the box's own close button, and Esc.
    // Each must release the locker and be reported as one failed purchase, which makes three
    // before the one that succeeds.
    Use(KELWindow::MessageBox, "Main/Close");
    UseText(bank, "9.99 chits");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Settle();
    Press(Key::Esc);
    Settle();
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox));
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    EXPECT_EQ(Balance().Gold(), 1000);

    UseText(bank, "9.99 chits");
    Confirm();
    // The card promised 1 300, so 1 000 becomes 2 300. The restart below must not credit the
    // purchase a second time.
    EXPECT_EQ(Balance().Gold(), 2300);
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    EXPECT_EQ(events,
        (std::vector<std::string>{"purchase_failed gold_1000", "purchase_failed gold_1000", "purchase_failed gold_1000",
            "af_purchase gold_1000"}));
    Restart();
    Settle();
    EXPECT_EQ(Balance().Gold(), 2300);
}

TEST_F(BankRoadTest, AskedForATabWithNothingToSellTheOpenBankShowsItsFirstTab)
{
    Begin();
    OpenBank("Gold");
    // Asks the bank, already open at Gold, for a tab of kits. The price looked for below is that
    // of the road kit, which stands among the offers.
    NIMBOManager::Layout(VNPage::Donation, KELParams::New({DonationType::Kit}));
    Settle();
    EXPECT_TRUE(ShowsText(bank, "5.99 chits"));
}

TEST_F(BankRoadTest, FromAKitTheBalanceLeadsToItsTab)
{
    Begin();
    OpenBank("Offers");
    UseText(bank, "Road kit");
    ASSERT_TRUE(IsOpen(KELWindow::Kit));
    Use(KELWindow::PanelTop, "Balances/Gold");
    EXPECT_FALSE(IsOpen(KELWindow::Kit)) << "it hides the bank";
    EXPECT_TRUE(ShowsText(bank, "3 000"));
}

TEST_F(BankRoadTest, APaymentOutlivesTheServerAndAForgedOneIsClosed)
{
    Begin();
    OpenBank("Gold");
    StopServer();
    Expect("BuyProductForCashAndroid");
    Expect("/player/log failed");
    UseText(bank, "4.99 chits");
    Confirm();
    AnswerBox("Your purchase is kept", "OK");
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    EXPECT_EQ(Balance().Gold(), 1000);

    const std::filesystem::path file = App::DataFolder() / "TestStore.json";
    // Reads the file anew at each call, since the game changes it as purchases are closed.
    auto pending = [&] { return Json::Parse(ReadFile(file).value()).value(); };
    Json purchases = pending();
    // A second purchase that the store never made. It has to leave the list like the real one, or
    // it would be sent again at each start, but it must bring no gold.
    purchases.Add(Json::Object({{"product", "gold_3000"}, {"receipt", "forged"}}));
    StopGame();
    // The game is stopped first, so that it can't overwrite the list. The temporary stream is
    // closed at the end of this statement, and the file is complete when the game reads it.
    std::ofstream(file) << purchases.Write();
    StartServer();
    for (int start = 0; start < 2; ++start)
    {
        Restart();
        EXPECT_TRUE(RunUntil([&] { return pending().Count() == 0; }));
        Settle();
        // 1 000 and the 550 of the real purchase. The second start finds an empty list and must
        // leave the amount as it is.
        EXPECT_EQ(Balance().Gold(), 1550);
    }
}

TEST_F(BankRoadTest, APurchaseThatCannotBeKeptIsNotMadeAndSaysSo)
{
    Begin();
    OpenBank("Gold");
    const std::filesystem::path obstacle =
        App::DataFolder() / "TestStore.json.new";   // writing fails as on a full disk
    // A directory stands where the new file would be written, so it can't be opened for writing.
    // The entry inside keeps it from being removed as an empty directory.
    std::filesystem::create_directories(obstacle / "file");
    UseText(bank, "4.99 chits");
    Confirm();
    AnswerBox("nothing was paid", "OK");
    EXPECT_EQ(Balance().Gold(), 1000);

    std::filesystem::remove_all(obstacle);
    // Once the obstacle is gone the same purchase goes through, so the failure has left nothing
    // behind that blocks the shop.
    UseText(bank, "4.99 chits");
    Confirm();
    Settle();
    EXPECT_EQ(Balance().Gold(), 1550);
}

TEST_F(BankRoadTest, AReceiptIsInNoLogLineAndALostAnswerIsAskedForAgain)
{
    Begin();
    // At the most talkative level the log has the greatest chance to give the receipt away, which
    // makes its absence worth checking.
    for (const auto& channel : Services::Project().Get<Logger::LogsManager>()->Channels())
        channel->level = Logger::LogLevel::Verbose;
    OpenBank("Gold");
    LossyLine line(NewClient());
    // One answer to the purchase is lost. The game has to ask again within the seconds it runs
    // below, and the gold must still be credited once: 1 000 + 550.
    line.LoseAnswers("/data/BuyProductForCashAndroid", 1);
    std::string log;
    const int listener = Log::AddHandler([&](const Log::Line& entry, const auto&) { log += entry.text + "\n"; });
    UseText(bank, "4.99 chits");
    Confirm();
    // Read right after confirming, while the purchase is still waiting for its answer; later its
    // entry is gone from the file.
    const std::string pending = ReadFile(App::DataFolder() / "TestStore.json").value();
    Run(7);
    // The handler writes into a local string by reference, so it must be removed before the test
    // ends.
    Log::RemoveHandler(listener);

    const std::string receipt = Json::Parse(pending).value().Items().at(0)["receipt"].Text();
    // The receipt is JSON kept as text within JSON, hence the second parse. The number in it is
    // what the log is searched for.
    const std::string number = Json::Parse(receipt).value()["TransactionID"].Text();
    EXPECT_EQ(Balance().Gold(), 1550);
    EXPECT_NE(log.find("Purchase OK"), std::string::npos);
    EXPECT_EQ(log.find(number), std::string::npos) << log;
}

TEST_F(BankRoadTest, ConversionDataIsUploadedOnlyWithTheServersLeaveAndOneAtATime)
{
    for (bool isAllowed : {false, true})
    {
        SetStartValue("SendConversionAllowed", isAllowed);
        // Each pass gets a device of its own, so the second doesn't begin with what the first one
        // stored.
        device = isAllowed ? "allowed" : "forbidden";
        Begin();
        LossyLine line(NewClient());
        Services::Project().Get<EventSink>("attribution")->ConversionDataReceived("campaign=salt");
        // Three profile updates in a row, each a chance to upload. With leave given they must lead
        // to one request, without it to none.
        for (int update = 0; update < 3; ++update)
            Player().Event(Message::ProfileUpdated, {3});
        Settle();
        EXPECT_EQ(line.Posts("/appsflyer/conversion"), isAllowed ? 1 : 0);
        StopGame();
    }
}

TEST_F(BankRoadTest, ADamagedListOfPurchasesClosesNoShop)
{
    const std::filesystem::path file = folder / device / "TestStore.json";
    // The game hasn't run yet, so the folder for its data may not exist. The file written next
    // breaks off inside its first object.
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << "[{";
    Expect("TestStore.json was damaged");
    Begin();
    OpenBank("Gold");
    UseText(bank, "4.99 chits");
    Confirm();
    EXPECT_EQ(Balance().Gold(), 1550);
}

TEST_F(BankRoadTest, AStoreThatIsNotReadyIsStartedWhenThePlayerAgrees)
{
    BankController& controller = BeginWithoutStore();
    controller.BuyProductId("gold_500");
    AnswerBox(KELGUI::Localize("UI_REPEAT_HOST_IAP_INITIAIZE"), "OK");
    EXPECT_TRUE(controller.IsInitialized());
}

TEST_F(BankRoadTest, TheDelayedLaunchStartsTheStoreAfterFifteenSeconds)
{
    BankController& controller = BeginWithoutStore();
    controller.RunRoutine(controller.InitializePurchasingDelayedLaunch());
    // Small frames keep the clock close to the limit: at 14.8 seconds the store must still be off,
    // and 0.5 later, at 15.3, it must be on.
    Run(14.8, 0.1);
    EXPECT_FALSE(controller.IsInitialized());
    Run(0.5, 0.1);
    EXPECT_TRUE(controller.IsInitialized());
}

TEST_F(BankRoadTest, AGameThatRunsOnGetsTheNextSales)
{
    Begin();
    for (int64_t asleep : {Day, 5 * Day + 12 * Hour})   // a new day, then a new week
    {
        Later(asleep);
        Run(3);
        // A new day may greet the player with more than one window, and each would cover the
        // hangar's buttons, so they are closed until none is left.
        while (IsOpen(KELWindow::DailyBonus) || IsOpen(KELWindow::Notification))
        {
            Press(Key::Esc);
            Settle();
        }
        OpenBank("Offers");
        Picture("bank-next-sales");
        for (const char* sale : {"Goldpan", "600", "35 days", "1 300", "Road kit"})
            EXPECT_TRUE(ShowsText(bank, sale)) << sale;
        Back();
    }
    // Read here and not assumed to be 1 000, since days have gone by. The tree must then charge
    // the 600 that the bank's sale shows.
    const int64_t gold = Balance().Gold();
    OpenTree();
    Preview("Goldpan");
    Use(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Balance().Gold(), gold - 600);
}

TEST_F(BankRoadTest, AReadyBankKeepsItsCardsUnlessAnUpdateIsForced)
{
    constexpr int goldpan = 10;   // on sale
    Begin();
    BankController& controller = *Services::Project().Get<IBank>().As<BankController>();
    const auto card = controller.UnitItems().at(goldpan);
    // The unforced update has to come first: after a forced one the card differs from the one
    // remembered, and the check for an unchanged card would fail.
    for (bool isForced : {false, true})
    {
        controller.UpdateProducstData(isForced);
        EXPECT_EQ(controller.UnitItems().at(goldpan) != card, isForced);
    }
    TankOffer offer(Json::Object({{"id", goldpan}}));
    EXPECT_TRUE(offer.ToString().ends_with("ID '10'")) << offer.ToString();

    Ref<IStore> store = Services::Project().Get<IStore>();
    StoreConsumables& goods = *store.As<Component>()->Here().Get<StoreConsumables>();
    goods.SetCurrentConsumableID(2);
    // Choosing a consumable goes through to the store's own current unit, so both must give 2.
    EXPECT_EQ(std::pair(goods.CurrentConsumableID(), store->CurrentUnitID()), std::pair(2, 2));
}

TEST_F(BankRoadTest, PremiumLastsItsDay)
{
    Begin();
    OpenBank("Premium");
    UseText(bank, "50");
    EXPECT_EQ(Balance().Gold(), 950);
    UseText(bank, "1 day");
    Run(1);
    Picture("bank-details");
    EXPECT_TRUE(ShowsText(bank, "Premium for 1 day"));
    // A little of the day has already passed, and the remaining hours are rounded down from just
    // under 24.
    EXPECT_TRUE(ShowsText(bank, "Your premium ends in 23 h"));
    Wait(Day);
    EXPECT_FALSE(Player().IsVip());
}

TEST_F(BankRoadTest, TheDetailsOfACardLeaveItInView)
{
    Begin();
    OpenBank("Premium");
    UseText(bank, "35 days");
    Run(1);
    Picture("bank-details-of-last-card");
    EXPECT_TRUE(ShowsText(bank, "Premium for 35 days")) << "with the days that the sale adds";
    const LayoutRect& row = View(bank, "Row").Controller().Rect();
    const LayoutRect& card = LayoutRect::Of(*row.Here().Find("Cards")->Children().back());
    const Vec3 edge = card.OnCanvas().Max;
    // The card's right edge is brought into the row's coordinates and must not lie beyond the
    // row's own right edge. The last card is the one that runs out of view if opening its details
    // doesn't move the row.
    EXPECT_LE(row.ToLocal({edge.x, edge.y}).x, row.Rect().Max().x);
}

TEST_F(BankRoadTest, TheKitGivesCarSlotPaintAndGoldOnce)
{
    Begin();
    OpenBank("Offers");
    UseText(bank, "5.99 chits");
    Run(1);
    Picture("kit");
    Use(KELWindow::Kit, "Buy");
    Confirm();
    // The restart stands in the loop's step, so the first pass checks the state right after the
    // purchase and the second what the server kept.
    for (int start = 0; start < 2; ++start, Restart())
    {
        EXPECT_EQ(Car(4).Status(), Status::Bought);
        EXPECT_EQ(Car(4).GetConsumableStatus(22), Status::Installed);
        EXPECT_EQ(Car(5).Status(), Status::Unlocked);
        EXPECT_EQ(Player().HangarSlots(), 5);
        EXPECT_EQ(Player().HangarSlotPrice()->AmountWhole(), 100) << "its place is none of those on sale";
        // The kit brings 700 gold on top of the 1 000, and paying with money takes none away.
        EXPECT_EQ(Balance().Gold(), 1700);
        OpenBank("Offers");
        EXPECT_FALSE(ShowsText(bank, "Road kit"));
    }
}

TEST_F(BankRoadTest, AfterAPurchaseEachCardHasTheColoursAndTheCurrencyOfItsProduct)
{
    // Collects for each card the background's colour and the name of the currency icon on its
    // button. These are what a card would keep from its former product if it were reused after the
    // kit has left the row.
    const auto looks = [this] {
        std::vector<std::pair<Colour, std::string>> shown;
        for (const Ref<SceneObject>& card : View(bank).Here().Find("Row/Cards")->Children())
            shown.emplace_back(card->Get<KELView>()->GetWidget("BackgroundReward")->Color(),
                card->Find("Buy")->Get<KELView>()->GetWidget("Icon")->Image()->Sprite()->AssetName);
        return shown;
    };
    Begin();
    OpenBank("Offers");
    UseText(bank, "5.99 chits");
    Run(1);
    Use(KELWindow::Kit, "Buy");
    Confirm();
    Run(1);
    Picture("offers-after-kit");
    const auto left = looks();
    Back();
    OpenBank("Offers");
    // The cards left after the purchase are compared with those of a bank opened anew, so no
    // colours have to be written down here.
    EXPECT_EQ(left, looks());
}

TEST_F(BankRoadTest, TheKitPaintsTheCarOnTheStand)
{
    constexpr int paint = 22;
    Begin();
    OpenTree();
    Preview("Brushfox");
    // The same button first researches the car and then buys it, so it is used twice.
    for (int researchAndBuy = 0; researchAndBuy < 2; ++researchAndBuy)
    {
        Use(KELWindow::TavroTree, "Bottom/Action");
        Settle();
    }
    NIMBOManager::Layout(VNPage::Hangar);
    Run(1);
    // Puts the car on the stand before the kit is bought. The paint has to reach the model through
    // the purchase and not through choosing the car afterwards.
    UseText(KELWindow::PanelBot, "Brushfox");
    OpenBank("Offers");
    UseText(bank, "5.99 chits");
    Run(1);
    Use(KELWindow::Kit, "Buy");
    Confirm();
    NIMBOManager::Layout(VNPage::Hangar);
    Run(1);
    const Ref<ICamouflage> shown = Services::Active().Get<IModelsDispatcher>()->SelectedModel()->CurrentCamouflage();
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->ID(), paint);
}

TEST_F(BankRoadTest, AnOfferForGoldIsPaidWithGold)
{
    SellKitForGold(850);
    Begin();
    OpenBank("Offers");
    UseText(bank, "850");
    Run(1);
    Use(KELWindow::Kit, "Buy");
    // Only settling, no confirmation: a purchase for gold never goes to the test store.
    Settle();
    EXPECT_EQ(Car(4).Status(), Status::Bought);
    EXPECT_EQ(Balance().Gold(), 1000 - 850 + 700);
    OpenBank("Offers");
    EXPECT_FALSE(ShowsText(bank, "Road kit"));
}

TEST_F(BankRoadTest, AnOfferForGoldIsPricedInGold)
{
    SellKitForGold(1250);
    Begin();
    OpenBank("Offers");
    UseText(bank, "1 250");
    Run(1);
    Picture("kit-for-gold");
    Use(KELWindow::Kit, "Buy");
    // The kit costs 1 250 and the player has 1 000, so the box speaks of the 250 that are missing.
    AnswerBox("250", "Cancel");
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Bank")) << "the kit's page is closed";
}

TEST_F(BankRoadTest, AnExchangeIsCollectedOntoTheChosenCar)
{
    constexpr int workshop = 1, patchKit = 11;
    Begin();
    OpenMap();
    Picture("map");
    ActOn(workshop);
    Picture("production-buy");
    UseText(box, "Exchange");
    // The exchange costs 100 of the 100 000 silver, taken when it is ordered and not when it is
    // collected.
    EXPECT_EQ(Balance().Silver(), 99'900);
    EXPECT_TRUE(CaptionOf(workshop).starts_with("Ready in"));

    Restart();
    OpenMap();
    // The order has to survive the restart, and its button stays disabled until the 30 minutes are
    // over.
    EXPECT_FALSE(ProductionButton(workshop).IsEnabled());
    Wait(30 * Minute);
    ActOn(workshop);
    // The box opens with this car chosen. Picking another one and comparing the counts of both
    // cars shows that the goods went to the choice and not to the default.
    UseText(box, "Dustfinch");
    Picture("production-install");
    UseOption("Tinhorn");
    UseText(box, "Install");
    AnswerBox("It is yours", "OK");
    EXPECT_EQ(CountOf(1, patchKit), 5);
    EXPECT_EQ(CountOf(2, patchKit), 10);
    EXPECT_EQ(CaptionOf(workshop), "Exchange");
}

TEST_F(BankRoadTest, TheMintTurnsExperienceIntoSilver)
{
    constexpr int mint = 8;
    Begin();
    OpenMap();
    ActOn(mint);
    Picture("mint-buy");
    UseText(box, "Exchange");
    EXPECT_EQ(Balance().Expa(), 3000);
    Wait(4 * Hour);
    ActOn(mint);
    Picture("mint-take");
    UseText(box, "Take");
    AnswerBox("It is yours", "OK");
    // The mint adds 8 000 to the 100 000 silver, four hours after the experience was handed over.
    EXPECT_EQ(Balance().Silver(), 108'000);
    EXPECT_EQ(CaptionOf(mint), "Exchange");
}

TEST_F(BankRoadTest, GoldShellsAndDecalsComeFromProductions)
{
    constexpr int foundry = 5, stencil = 6, hotShells = 2, starDecal = 30;
    EditTable(
        "rules", [](Json& rules) { rules.At("readyPlayer").At("vehicles").Items().front().Remove("goldShells"); });
    Begin();
    OpenMap();
    auto act = [&](int production, const char* button) {
        ProductionButton(production).Click();   // its row may lie below the screen's edge
        Settle();
        UseText(box, button);
    };
    for (int production : {foundry, stencil})
        act(production, "Exchange");
    // The badge is on the hangar's map button, so this leaves the map, looks and opens the map
    // again. Callers can go on using the productions afterwards.
    auto showsBadge = [&] {
        Back();
        Run(1.5);
        const bool isShown = View(KELWindow::Hangar, "MapPlace/Note").IsOpened();
        Picture("hangar-map-badge");
        OpenMap();
        return isShown;
    };
    EXPECT_FALSE(showsBadge());
    Wait(2 * Hour);
    EXPECT_TRUE(showsBadge());
    for (int production : {foundry, stencil})
    {
        act(production, "Install");
        AnswerBox("It is yours", "OK");
    }
    Back();
    Picture("hangar-decal");
    // Checked once before and once after a restart, so both the running game and the stored
    // profile must have the goods in place.
    for (int start = 0; start < 2; ++start, Restart())
    {
        EXPECT_EQ(CountOf(1, hotShells), 50);
        EXPECT_EQ(Car(1).GetConsumableStatus(starDecal), Status::Installed);
    }
}

TEST_F(BankRoadTest, ADecalIsMadeWhileACarLacksItWhateverThatWears)
{
    constexpr int stencil = 6, starDecal = 30, boltDecal = 31;
    EditTable("rules", [](Json& rules) {
        Json& cars = rules.At("readyPlayer").At("vehicles");
        cars.Items().front().Set("ids", Json::List({1}));
        // The car already wears another decal in this slot. The stencil must still offer its own,
        // since what counts is whether a car lacks it and not whether the slot is free.
        cars.Items().front().Set("items", *Json::Parse(R"([{ "slot": 1, "id": 31, "count": 1 }])"));
    });
    Begin();
    OpenMap();
    auto open = [&] {
        ProductionButton(stencil).Click();   // its row may lie below the screen's edge
        Settle();
    };
    open();
    UseText(box, "Exchange");
    Wait(2 * Hour);
    open();
    UseText(box, "Install");
    AnswerBox("It is yours", "OK");
    EXPECT_EQ(Car(1).GetConsumableStatus(starDecal), Status::Installed);
    // The decal worn before is replaced but not lost: it goes from installed back to merely
    // bought.
    EXPECT_EQ(Car(1).GetConsumableStatus(boltDecal), Status::Bought);

    open();
    Picture("production-no-room");
    EXPECT_TRUE(ShowsText(box, "None of your cars has room for it."));
    EXPECT_FALSE(ShowsText(box, "Exchange"));
}

TEST_F(BankRoadTest, AnOrderOfADecalThatNoCarNeedsAnyMoreIsPaidBack)
{
    constexpr int stencil = 6;
    EditTable("rules",
        [](Json& rules) { rules.At("readyPlayer").At("vehicles").Items().front().Set("ids", Json::List({1})); });
    Begin();
    const int64_t silver = Balance().Silver();
    // Takes the key of a text, which serves both as the picture's name and, once translated, as
    // the button to press. It opens the map itself, so it can be called straight from the hangar.
    const auto act = [&](const char* button) {
        OpenMap();
        ProductionButton(stencil).Click();   // its row may lie below the screen's edge
        Settle();
        Picture(std::string("stencil-") + button);
        UseText(box, KELGUI::Localize(button));
    };
    act("UI_ItemProduction_Exchange");
    EXPECT_EQ(Balance().Silver(), silver - 200);
    // The decal is bought past the game while the stencil is still making one, so the finished
    // order has no car left to go to.
    RoadTest::Me().Ask(
        "/data/BuyDecal", {{"unitId", "1"}, {"json", R"([{"consumableId": 30, "slotId": 1, "count": 1}])"}});
    Later(2 * Hour);
    Restart();
    // Read anew after the restart, so that only the refund lies between the two amounts. It must
    // equal the 200 paid for the order.
    const int64_t before = Balance().Silver();
    act("UI_ItemProduction_Take");
    EXPECT_EQ(Balance().Silver(), before + 200);
    AnswerBox(KELGUI::Localize("UI_MB_IndividProduct_Deal"), KELGUI::Localize("UI_OK"));
    EXPECT_EQ(ProductionButton(stencil).GetWidget("Text")->Content(), KELGUI::Localize("UI_ItemProduction_Exchange"));
}

TEST_F(BankRoadTest, ABonusIsActiveThenPausesThenIsForSaleAgain)
{
    constexpr int power = 3;
    Begin();
    OpenMap();
    ActOn(power);
    Picture("production-bonus");
    UseText(box, "Exchange");
    AnswerBox("It is yours", "OK");
    Restart();
    EXPECT_EQ(Player().BuyingBuffs(), std::vector{701});
    OpenMap();
    EXPECT_TRUE(CaptionOf(power).starts_with("Active"));
    // After two hours the effect is over but the production still pauses. It takes five more until
    // the button offers the exchange again.
    Wait(2 * Hour);
    Picture("map-waiting");
    EXPECT_TRUE(CaptionOf(power).starts_with("Next in"));
    Wait(5 * Hour);
    EXPECT_EQ(CaptionOf(power), "Exchange");
    KELGUI::Event(KELEvent::LoadMapRequest, {MapType::Battle});
    ASSERT_TRUE(RunUntilOpen(KELWindow::MapLoader));
    // Looked at when the map loader is open, the moment from which a bonus still listed would
    // count for the battle.
    EXPECT_TRUE(Player().BuyingBuffs().empty()) << "it would act in this battle";
}

TEST_F(BankRoadTest, AMineOffersItsIncomeExactlyWhenTheServerPays)
{
    constexpr int mine = 2;
    Begin();
    OpenMap();
    ActOn(mine);
    Confirm();
    // Collects the income and compares the balance, then expects the button to be disabled, so the
    // same income can't be taken twice.
    auto take = [&](int64_t goldAfterwards) {
        ASSERT_EQ(CaptionOf(mine), "Take");
        ActOn(mine);
        Picture("production-mine");
        UseText(box, "Take");
        EXPECT_EQ(Balance().Gold(), goldAfterwards);
        EXPECT_FALSE(ProductionButton(mine).IsEnabled());
    };
    take(1010);
    // Nine hours after the first payment nothing is due, and one hour later it is. The income
    // follows the game's day and not 24 hours from the last visit.
    Wait(9 * Hour);
    EXPECT_FALSE(ProductionButton(mine).IsEnabled());
    Wait(Hour);   // past the end of the game's day
    take(1020);
    Wait(3 * Day);
    // Three days away bring one payment of 10 and not three, so missed days aren't made up for.
    take(1030);
    Wait(3 * Day);
    // The mine doesn't last for good: after these days its button shows the price for buying it
    // again.
    EXPECT_EQ(CaptionOf(mine), "0.49 chits");
}

TEST_F(BankRoadTest, AnotherGameOpensInTheBrowser)
{
    EditTable("options", [](Json& options) {
        options.Set(
            "KorvaneOffer", *Json::Parse(R"({"games": {"sample": {"displayName": "Sample", "bundleId": "a.b"}}})"));
    });
    EditContent("resources/UI/Windows/OurGames.object.json", [](Json& window) {
        // The first entry has no address to open and must therefore not be shown; the second has
        // one and is clicked below.
        window.At("WndOurGames").Set("games", *Json::Parse(R"([{"name": "Nowhere", "sprite": "icon_car"},
            {"name": "Sample", "sprite": "icon_car", "urlPM": "http://localhost/sample"}])"));
    });
    Begin();
    NIMBOManager::Layout(VNPage::OurGames);
    Settle();
    Picture("our-games");
    EXPECT_FALSE(ShowsText(KELWindow::OurGames, "Nowhere"));
    UseText(KELWindow::OurGames, "Sample");
    EXPECT_EQ(OpenedAddress(), "http://localhost/sample");
    EXPECT_TRUE(IsOpen(KELWindow::Hangar));

    GamesContainer& games = *Services::Project().Get<IGamesContainer>().As<GamesContainer>();
    EXPECT_EQ(games.Games().at(0)->BundleID(), "a.b");
    bool isReported = false;
    games.OfferClick("sample", [&](bool success) { isReported = success; });
    Settle();
    // Reads the flag and resets it in one step, so the next report can't pass on the success of
    // this one. That report is checked without letting the game run, so its answer must come
    // within the call.
    EXPECT_TRUE(std::exchange(isReported, false));
    games.OfferInstalled("a.b", [&](bool success) { isReported = success; });
    EXPECT_TRUE(isReported) << "without an answer the install check would stop";
}
