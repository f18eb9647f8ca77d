/*
 * Tests the garage under trouble and load: double clicks, refusals, a server that stops or dies in
 * mid-purchase, a gamepad, and hundreds of cards. PurchaseFaultTest runs each scenario once per
 * value of Goods. Approach goes up to the last click, the test causes the fault and clicks, and
 * the silver is compared with startSilver, plus Change where the purchase should count. Most
 * scenarios compare again after Restart, so that a sum which only the running client believes in
 * is found out. LargeGarageTest enlarges tables and content before the start and measures frames.
 */
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "game/ui/hangar/production/ProductionTexts.h"
#include "tests/game/road/GarageRoadTest.h"
#include "tests/game/road/LossyLine.h"
#include "tests/game/road/WithGamepad.h"
#include "tests/server/ServerProcess.h"

#include <ctime>

using namespace engine;
using namespace KV;

namespace
{
// The order matters: Change and the list of expected texts use the value as an index. A new kind
// needs an entry at the same position in both, a way in Approach and a place in the suite's list.
enum class Goods
{
    Car,
    Upgrade,
    Paint,
    SilverPack,
    Exchange,
};

/// Each kind of purchase, up to its last click.
class PurchaseFaultTest : public GarageRoadTest, public testing::WithParamInterface<Goods>
{
protected:
    /// Returns the button that buys.
    KELView& Approach()
    {
        // The button belongs to a window that must stay open until the click. The faults are
        // therefore set up after this call, without leaving the page.
        switch (GetParam())
        {
        case Goods::Car:
            OpenTree();
            Preview("Twinfork");
            return View(KELWindow::TavroTree, "Bottom/Action");
        case Goods::SilverPack:
            OpenBank("Silver");
            // The first pack on the tab; its button is found through the card, not by a path of
            // its own.
            return *View(KELWindow::Donation).Here().Find("Row/Cards")->Children().front()->Find("Buy")->Get<KELView>();
        case Goods::Exchange:
            Use(KELWindow::Hangar, "MapPlace/Map");
            Run(1);
            UseText(KELWindow::GlobalMap, "Exchange");
            return View(KELWindow::GlobalMessageBox, "Center/Buttons/Accept");
        // Upgrade and Paint differ only in the tab. Both buy what the shop has chosen by itself
        // when the tab opens.
        default:
            OpenShop(GetParam() == Goods::Paint ? "Camouflage" : "Upgrades");
            return View(KELWindow::Shop, "Info/Buy");
        }
    }

    /// Enters the hangar with a server that can be killed. StartServer brings it back. Returns a client of it.
    TestClient BeginWithServerProcess()
    {
        StartServer();   // chooses the port
        // Made while the first server runs. That one then stops, and the process takes over with
        // the same options.
        TestClient client = NewClient();
        StopServer();
        process.emplace(serverOptions);
        // Restart and not Begin, because Begin would start a server of its own beside the process.
        Restart();
        return client;
    }

    /// What one purchase does to the silver.
    static int64_t Change() { return std::array{-10'000, -500, -500, 120'000, -100}[size_t(GetParam())]; }

    /// The client logs a failed request in several lines.
    void AllowErrors()
    {
        // Drops errors and passes all other lines on, so the rest of the log stays complete.
        m_filter = Log::AddHandler([](const Log::Line& line, const auto& next) {
            if (line.kind != LogKind::Error)
                next(line);
        });
    }
    ~PurchaseFaultTest() override
    {
        // Done in the destructor, so the filter also goes when an ASSERT ends the test early.
        // Tests that never called AllowErrors have nothing to remove.
        if (m_filter)
            Log::RemoveHandler(*m_filter);
    }

    void CloseBoxes()
    {
        // One failure may bring several boxes. The limit of three keeps a box that returns again
        // and again from hanging the test.
        for (int box = 0; box < 3 && IsOpen(KELWindow::MessageBox); ++box)
        {
            Press(Key::Esc);
            Settle();
        }
        // The Locker is open while a request waits for its answer, so none may remain once the
        // boxes are gone.
        EXPECT_FALSE(IsOpen(KELWindow::Locker));
    }

    // The ready player's silver. All expected sums count from it.
    static constexpr int64_t startSilver = 100'000;
    std::optional<ServerProcess> process;

private:
    std::optional<int> m_filter;
};

// The empty first argument leaves the suite's name without a prefix.
INSTANTIATE_TEST_SUITE_P(
    , PurchaseFaultTest, testing::Values(Goods::Car, Goods::Upgrade, Goods::Paint, Goods::SilverPack, Goods::Exchange));

TEST_P(PurchaseFaultTest, ADoubleClickPaysOnce)
{
    Begin();
    // A Ref and not a plain reference: the first click may take the button away, and the second is
    // made only if it still exists.
    Ref<KELView> button = Approach();
    // Holds the answer back, so that the second click falls while the first purchase is still
    // open.
    HoldServer(true);
    Click(*button);
    Run(0.1);
    if (button)
        Click(*button);
    HoldServer(false);
    // Ends with the first change of the silver. The Settle after it leaves time for a second
    // payment to show, if there were one.
    ASSERT_TRUE(RunUntil([] { return Balance().Silver() != startSilver; }));
    Settle();
    CloseBoxes();
    EXPECT_EQ(Balance().Silver(), startSilver + Change());
    Restart();
    EXPECT_EQ(Balance().Silver(), startSilver + Change());
}

TEST_P(PurchaseFaultTest, ARefusalShowsABoxAndCostsNothing)
{
    Begin();
    KELView& button = Approach();
    StopServer();
    // The prices rise only after the page has shown the old ones, so the client still offers the
    // purchase and the server has to refuse it. A paint for 500 now costs 1,000,000, far more than
    // the 100,000 at hand.
    EditTable("options", [](Json& options) { RaisePrices(options, 2000); });
    StartServer();
    // Set before the click, since the refusal that follows is logged as errors.
    AllowErrors();
    Click(button);
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 5));
    Settle();
    Picture("refusal");
    CloseBoxes();
    Restart();
    EXPECT_EQ(Balance().Silver(), startSilver);
    EXPECT_EQ(Balance().Gold(), 1000);
    EXPECT_EQ(Car(6).Status(), Status::Examined);
}

TEST_P(PurchaseFaultTest, WithoutTheServerABoxComesAndNothingIsPaid)
{
    Begin();
    KELView& button = Approach();
    StopServer();
    AllowErrors();
    Click(button);
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Settle();
    Picture("server-down");
    // Brought back before the boxes are closed, and needed by the Restart below.
    StartServer();
    CloseBoxes();
    // Checked in the running game and again after a new start, as the client could have booked a
    // price that the server never took.
    EXPECT_EQ(Balance().Silver(), startSilver);
    Restart();
    EXPECT_EQ(Balance().Silver(), startSilver);
}

TEST_P(PurchaseFaultTest, APurchaseWhoseServerIsKilledBeforeItAnswersShowsOnceTheServerIsBack)
{
    LossyLine line(BeginWithServerProcess());
    KELView& button = Approach();
    // Sets the trap for the requests of all kinds, which saves a choice by parameter. The request
    // reaches the server, its answer is lost and the process is killed, so the purchase has been
    // made without the client knowing.
    for (const char* request : {"BuyUnit", "UpgradeModule", "BuyCamouflage", "BuyVip", "BuyingConsumGet"})
        line.LoseAnswers(std::string("/data/") + request, 1, [this] { process->Kill(); });
    AllowErrors();
    Click(button);
    // A change of the silver also ends the wait, so a client that books too early fails at the
    // checks below and not by a timeout.
    ASSERT_TRUE(RunUntil([] { return IsOpen(KELWindow::MessageBox) || Balance().Silver() != startSilver; }));
    Settle();
    Picture("no-answer");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "hasn't answered"));
    CloseBoxes();
    EXPECT_EQ(Balance().Silver(), startSilver);

    StartServer();
    // Time for the game to find the server again and fetch what it has missed.
    Run(6);
    // In the order of Goods: the window and the text that give the purchase away once the state is
    // up to date.
    const std::pair<KELWindow, const char*> shown[] = {{KELWindow::TavroTree, "Sell"}, {KELWindow::Shop, "Speed up"},
        {KELWindow::Shop, "Painted"}, {KELWindow::PanelTop, "220 000"}, {KELWindow::GlobalMap, "Ready in"}};
    const auto& [window, text] = shown[size_t(GetParam())];
    EXPECT_TRUE(ShowsText(window, text)) << Join(VisibleTexts(window), " | ");
    // The first round checks the running game, which must have caught up by itself; the second
    // checks a freshly started one.
    for (int start = 0; start < 2; ++start, Restart())
    {
        EXPECT_EQ(Balance().Silver(), startSilver + Change());
        // Compares two truths: car 6 is bought if a car was the purchase, and is not bought in the
        // other cases.
        EXPECT_EQ(Car(6).Status() == Status::Bought, GetParam() == Goods::Car);
    }
}

using KilledServerTest = PurchaseFaultTest;

// Runs once and without a parameter, so it can't use Approach or Change, which both call GetParam.
// It goes to the car by itself and writes the price out.
TEST_F(KilledServerTest, ARequestThatWasNotWorkedOnCostsNothingAndCanBeRepeated)
{
    BeginWithServerProcess();
    OpenTree();
    Preview("Twinfork");
    AllowErrors();
    // A halted server takes the request but doesn't work on it. Killed in that state, it has
    // booked nothing, unlike the server in the test before.
    process->Halt();
    HoldServer(true);   // frames don't wait for the answer
    Use(KELWindow::TavroTree, "Bottom/Action");
    ASSERT_TRUE(IsOpen(KELWindow::Locker));
    process->Kill();
    HoldServer(false);
    AnswerBox("hasn't answered", "OK");
    EXPECT_FALSE(IsOpen(KELWindow::Locker));

    StartServer();
    Run(6);
    EXPECT_EQ(Balance().Silver(), startSilver);
    // The preview has stayed open through it all, so the same button repeats the purchase.
    Use(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
    EXPECT_EQ(Balance().Silver(), startSilver - 10'000);
}

using GarageDevicesTest = GarageRoadTest;

TEST_F(GarageDevicesTest, AGamepadBuysInTreeShopAndBank)
{
    // A full press: down, 0.1 s, up, 0.1 s, and then time for the answer.
    auto pad = [&](PadButton button) {
        for (bool isDown : {true, false})
        {
            Gamepads::Set(button, isDown);
            Run(0.1);
        }
        Settle();
    };
    auto use = [&](KELWindow window, const std::string& path) {
        // Puts the selection straight onto the object, so this test covers what A does and not the
        // way there.
        Selection::Select(View(window, path).Here().Get<VNController>()->Selectable());
        pad(PadButton::A);
    };
    Begin();
    pad(PadButton::Y);
    use(KELWindow::Hangar, "CarsPlace/Cars");
    Run(2);
    use(KELWindow::TavroTree, "Tree/Scroll/Cards/Twinfork");
    Picture("pad-tree");
    use(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
    use(KELWindow::PanelTop, "Back");
    use(KELWindow::PanelTop, "Back");
    use(KELWindow::PanelBot, "Upgrades/Button");
    use(KELWindow::Shop, "Info/Buy");
    Picture("pad-shop");
    // The car leaves exactly 90,000, so anything less shows that the upgrade was paid too.
    EXPECT_LT(Balance().Silver(), 90'000);
    use(KELWindow::PanelTop, "Balances/Silver");
    const Ref<SceneObject> offer = View(KELWindow::Donation).Here().Find("Row/Cards")->Children().front();
    Selection::Select(offer->Find("Buy")->Get<VNController>()->Selectable());
    pad(PadButton::A);
    // The first silver pack costs 200 of the 1000 gold.
    EXPECT_EQ(Balance().Gold(), 800);
}

/// 200 vehicles, and 300 goods on one tab. Prints the longest frames; only a release build's figures mean anything.
class LargeGarageTest : public GarageRoadTest
{
protected:
    // The copies' ids start at 1000. Vehicles take 1000 to 1189 and wheels 1000 to 1296; the
    // ranges may overlap because the two kinds live in separate tables.
    static constexpr int firstCopy = 1000, vehicleCopies = 190, wheelCopies = 297;

    // Works in the constructor and so before Begin. Each copy needs two entries under the same id:
    // one in the server's options and one in the game's assets.
    LargeGarageTest()
    {
        Json vehicleAssets = Json::Object(), wheelAssets = Json::Object();
        EditTable("options", [&](Json& options) {
            Json& vehicles = options.At("TavroData").At("tavro");
            // A copy and not a reference, because the list grows while the template is changed.
            Json vehicle = vehicles.Items().at(4);
            for (int copy = 0; copy < vehicleCopies; ++copy)
            {
                // Ten levels fill a row, and then the next row begins. Copy 13 gets id 1013, level
                // 4 and row 5; the last, copy 189, gets id 1189, level 10 and row 22.
                const int id = firstCopy + copy, level = 1 + copy % 10, row = 4 + copy / 10;
                vehicle.Set("id", id);
                vehicle.Set("level", level);
                vehicle.Set("treePos", row);
                // Each vehicle unlocks its right-hand neighbour, 1013 for instance 1014. The tenth
                // unlocks nothing, so a chain never runs into the next row.
                vehicle.Set("unlockUnits", level < 10 ? Json::List({id + 1}) : Json::List());
                vehicles.Add(vehicle);
                const Json asset = Json::Object({{"id", id}, {"name", "Kettle"}, {"icon", "car_kettle"},
                    {"level", level}, {"treePos", row}, {"globalMaxSettings", "Entities/HangarVehicles/GlobalMax"}});
                vehicleAssets.Set(std::to_string(id), Json::Object({{"VehicleHangar", asset}}));
            }
            Json& goods = options.At("TavroData").At("consumables");
            // Consumable 40 must exist in the table, as the result of the search is dereferenced
            // unchecked.
            Json wheels = *std::ranges::find(goods.Items(), 40, [](const Json& item) { return item["id"].Int(); });
            for (int id = firstCopy; id < firstCopy + wheelCopies; ++id)
            {
                wheels.Set("id", id);
                goods.Add(wheels);
                const Json asset =
                    Json::Object({{"id", id}, {"name", "UI_Item_SpikedWheels"}, {"icon", "item_wheels"}});
                wheelAssets.Set(std::to_string(id), Json::Object({{"WheelEntity", asset}}));
            }
            // Counted after the copies are added and by slot type, as the shop's tab shows the
            // shipped wheels as well.
            wheelCount = size_t(std::ranges::count(
                goods.Items(), wheels["slotType"].Int(), [](const Json& item) { return item["slotType"].Int(); }));
        });
        auto append = [&](const char* file, const Json& assets) {
            EditContent(file, [&](Json& table) {
                for (const auto& [name, asset] : assets.Members())
                    table.Set(name, asset);
            });
        };
        append("resources/Entities/HangarVehicles/Tavro.assets.json", vehicleAssets);
        append("resources/Entities/Consumables.assets.json", wheelAssets);
    }

    size_t wheelCount = 0;   // with the shipped ones

    // Processor time of this thread alone: waiting and the work of other threads don't count. 2 s
    // and 500,000 ns give 2000.5 ms.
    static double ThreadMilliseconds()
    {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    }

    /// The first figure holds the click and its frames.
    void Measure(const char* what, const std::function<void()>& click, int frames)
    {
        double start = ThreadMilliseconds();
        click();
        const double opening = ThreadMilliseconds() - start;
        double longest = 0;
        // Keeps the worst frame and not the average, since a single long one is what a player
        // notices.
        for (int frame = 0; frame < frames; ++frame)
        {
            start = ThreadMilliseconds();
            Frame();
            longest = std::max(longest, ThreadMilliseconds() - start);
        }
        std::printf("%s: click %.1f ms, longest frame afterwards %.1f ms\n", what, opening, longest);
    }
};

TEST_F(LargeGarageTest, TreeAndShopShowEverything)
{
    Begin();
    Measure(
        "tree",
        [&] {
            View(KELWindow::Hangar, "CarsPlace/Cars").Click();
            Frame();
        },
        400);
    // The copies and the one shipped vehicle of that name: 191.
    EXPECT_EQ(std::ranges::count(VisibleTexts(KELWindow::TavroTree), "Kettle"), vehicleCopies + 1);
    Back();
    // Opened a second time, and looked at after only 0.6 s, before the tree has had time to
    // finish.
    View(KELWindow::Hangar, "CarsPlace/Cars").Click();
    Run(0.6);
    EXPECT_TRUE(ShowsText(KELWindow::TavroTree, "Hayfork"))
        << "the fourth column is in view, so it doesn't wait its turn";
    Run(2);
    Picture("large-tree");
    Back();
    // Opens the shop on another tab first, so that the figures below hold only the change to the
    // full one.
    OpenShop("Upgrades");
    Measure(
        "shop", [&] { ClickText(KELWindow::Shop, "Wheels"); }, 400);
    Picture("large-shop");
    EXPECT_EQ(CardCount(), wheelCount);

    const auto& cards = KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items();
    // The last card and then the first, so the strip is crossed from end to end.
    for (size_t chosen : {cards.size() - 1, size_t(0)})
    {
        KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->ScrollTo(int(chosen));
        Settle();
        Picture("large-shop-at-" + std::to_string(chosen));
        const Vec2 place = PixelOf(cards[chosen]->Here());
        // The card must be active and its place within the screen's width of 1920.
        EXPECT_TRUE(cards[chosen]->Here().IsActive() && place.x > 0 && place.x < 1920) << chosen << " at " << place.x;
        // Fully opaque, so a card that scrolls into view doesn't stay half faded.
        EXPECT_EQ(cards[chosen]->CanvasGroup()->Alpha(), 1);
        // The middle card is far from both ends and must be inactive: the strip keeps cards out of
        // view switched off, which makes this many affordable.
        EXPECT_FALSE(cards[cards.size() / 2]->Here().IsActive()) << chosen;
    }
}
}
