/*
 * Walks the garage's windows as a player would, by clicks or by focus and button presses, takes
 * pictures on the way and checks outcomes such as texts, balances and car statuses. The tests run
 * once for each Player, and the helpers hide which device is in use: controls go through Operate,
 * which also waits for the next page. A test prepares start values and edited content first, then
 * begins the game, calls TakeDevice, and goes from page to page. Each step relies on the page that
 * the step before it left open, so steps can't be reordered freely.
 */
#include "engine/base/text/Json.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Text.h"
#include "game/ads/networks/TipCard.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "game/ui/hangar/production/ProductionTexts.h"
#include "tests/game/road/GarageRoadTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

namespace
{
// One run of the suite: a language paired with an input device.
struct Player
{
    // Goes without an encoding, because it also ends the pictures' names and names the test
    // instance. The constructor adds the encoding for the locale.
    const char* language;
    bool hasGamepad;
};

/// Uses every window and box of the garage, in English with a mouse and in Russian with a gamepad's stick, and keeps a
/// picture of each.
class GarageWindowsTest : public WithGamepad<GarageRoadTest>, public testing::WithParamInterface<Player>
{
protected:
    // Production dialogs are looked up in productionBox, while questions, refusals and the store's
    // confirmation are in box. A step that names the wrong one doesn't find its button.
    static constexpr KELWindow tree = KELWindow::TavroTree, shop = KELWindow::Shop, bank = KELWindow::Donation,
                               box = KELWindow::MessageBox, productionBox = KELWindow::GlobalMessageBox,
                               rewards = KELWindow::AdvertisingModule;
    // Operate and Leave wait this long, so that the next look-up meets the page they led to.
    static constexpr double pageChange = 1.2;   // s

    GarageWindowsTest()
    {
        // For en_GB this gives en_GB.UTF-8. It is set in the constructor, hence before a test body
        // begins the game.
        locale = GetParam().language + std::string(".UTF-8");
        movesWithStick = true;
    }

    // Follows the start and comes before the first dialog or control is used. It does nothing for
    // a player with a mouse, so tests call it without a condition.
    void TakeDevice()
    {
        if (GetParam().hasGamepad)
            PressPad(PadButton::Y);
    }

    // The language at the end keeps the two runs' pictures apart: "sale" becomes garage-sale-en_GB
    // or garage-sale-ru_RU.
    void Look(const std::string& name) { Picture("garage-" + name + "-" + GetParam().language); }

    /// With a gamepad the focus must be inside this dialog, and stay there in all directions.
    void LookAtDialog(const std::string& name, KELWindow window, const std::string& path = "")
    {
        Look(name);
        if (!GetParam().hasGamepad)
            return;
        // The walk below moves the focus, so the control that had it at first gets it back at the
        // end.
        const Ref<Selectable> first = Selection::Current();
        // The zero vector comes first to check the focus as the dialog opened, before a real move.
        // Then come two steps along y, one aside, two back and two to the other side; repeating a
        // direction tries to push the focus over the dialog's edge.
        for (Vec2 way : {Vec2(), {0, 1}, {0, 1}, {-1, 0}, {0, -1}, {0, -1}, {1, 0}, {1, 0}})
        {
            FlickStick(way);
            // The next line needs a selected control. A failure here leaves this helper but not
            // the test that called it, and the first focus is then not restored.
            ASSERT_TRUE(Selection::Current()) << name;
            // A dialog can be part of a larger window, as PremiumInfo is part of the tree. The
            // path narrows the check to that part; the window alone would also accept a focus on
            // the cards behind it.
            EXPECT_TRUE(Selection::Current()->Here().IsBelow(View(window, path).Here()))
                << name << ": " << Selection::Current()->Here().Name;
        }
        Selection::Select(first);
    }

    void Operate(const SceneObject& control)
    {
        if (GetParam().hasGamepad)
        {
            // The focus gets 0.4 s to arrive before the press. The press itself has no wait of its
            // own, since the Run at the end serves both devices.
            MoveFocusTo(control);
            Run(0.4);
            PressPad(PadButton::A, 0);
        }
        else
            Click(control);
        Run(pageChange, 0.05);
    }

    void Operate(KELWindow window, const std::string& path) { Operate(*View(window).Here().Find(path)); }

    /// The control that shows this text.
    void OperateText(KELWindow window, const std::string& text)
    {
        // The whole content must match, so "50" doesn't find a longer number that contains it. If
        // several live texts match, the first one is used. The text's own object is operated, not
        // a button looked up around it.
        for (const Ref<Text>& shown : View(window).Here().AllBelow<Text>(Inactive::Skip))
            if (shown->IsLive() && shown->Content() == text)
                return Operate(shown->Here());
        // Throwing ends the test at once; the steps after it would otherwise act on the wrong
        // page.
        throw std::runtime_error(NameOf(window) + " doesn't show " + text);
    }

    // Naming the key instead of the words lets the same step work in both languages.
    void OperateKey(KELWindow window, const std::string& key) { OperateText(window, KELGUI::Localize(key)); }

    // The index counts the strip's cards from 0, so 1 means the second card.
    void OperateCard(size_t index)
    {
        Operate(KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items().at(index)->Here());
    }

    // Goes back by the gamepad's Start or the top panel's button. Both ways wait pageChange: the
    // press is given it, and Operate waits by itself.
    void Leave()
    {
        if (GetParam().hasGamepad)
            PressPad(PadButton::Start, pageChange);
        else
            Operate(KELWindow::PanelTop, "Back");
    }

    /// Fails unless a message box has this title or text; then presses the button.
    void Answer(const std::string& name, const char* key, const char* button)
    {
        // A wrong text is noted together with everything the box shows, and the test still takes
        // the picture. A missing button, in contrast, ends the test through OperateText.
        EXPECT_TRUE(ShowsText(box, KELGUI::Localize(key))) << Join(VisibleTexts(box), " | ");
        LookAtDialog("box-" + name, box);
        OperateKey(box, button);
    }

    void OpenPreview(const std::string& car)
    {
        // Gives the tree time to settle, whether it was just opened or just returned to from
        // another preview.
        Run(2, 0.05);
        // A mouse opens the preview by the eye on the card, a gamepad by the card itself. The
        // car's name is the name of its card's object.
        Operate(tree, "Tree/Scroll/Cards/" + car + (GetParam().hasGamepad ? "" : "/Eye"));
    }

    // Puts windows on the screen directly, in the given order, where a test has no control that
    // leads to them. It hides just the three windows of the hangar, so whatever an earlier Show
    // opened must be hidden by the test itself.
    void Show(const std::vector<KELWindow>& windows)
    {
        KELGUI::Hide({KELWindow::Hangar, KELWindow::PanelBot, KELWindow::Equipment});
        for (KELWindow window : windows)
            KELGUI::Show({window});
        Run(pageChange, 0.05);
    }
};
}

// The language names each instance. Such names must be unique and may hold only letters, digits
// and underscores, so en_GB fits but en-GB would not, and two players with the same language would
// clash.
INSTANTIATE_TEST_SUITE_P(, GarageWindowsTest, testing::Values(Player{"en_GB", false}, Player{"ru_RU", true}),
    [](const auto& info) { return std::string(info.param.language); });

TEST_P(GarageWindowsTest, SaleTreeAndShop)
{
    // These values decide which refusals come below: the slots are too few for another car, and
    // the silver is too little for Twinfork once it has a slot. They must be set before the game
    // begins.
    SetStartValue("TavroSlots", 3);
    SetStartValue("Silver", 6000);
    BeginWithSale();
    TakeDevice();
    // The sale's window is open from the start and has to be closed before the hangar behind it
    // can be used.
    LookAtDialog("sale", KELWindow::FullScreenSale);
    Operate(KELWindow::FullScreenSale, "Close");
    Look("equipment");

    Operate(KELWindow::Hangar, "CarsPlace/Cars");
    Run(2, 0.05);
    Look("tree");
    Operate(tree, "Tree/Scroll/Cards/Premium");
    LookAtDialog("tree-premium", tree, "PremiumInfo");
    Operate(tree, "PremiumInfo/Plate/Ok");
    EXPECT_FALSE(View(tree, "PremiumInfo").Here().IsActive());
    OpenPreview("Twinfork");
    Look("tree-preview");
    // The same button is pressed twice. The first refusal is answered by buying a slot, which
    // removes that obstacle and brings up the next one, the missing money.
    Operate(tree, "Bottom/Action");
    Answer("slot", "UI_MB_No_Hangar_Slots_Title", "UI_Buy");
    Operate(tree, "Bottom/Action");
    Answer("money", "UI_MB_No_Money_Title", "UI_MB_Cancel");
    Leave();
    OpenPreview("Tinhorn");
    Operate(tree, "Bottom/Action");
    // One key serves twice here, as the text the box must show and as the button to press.
    Answer("sell", "UI_MB_Sell", "UI_MB_Sell");
    // A sold car falls back to Examined, so it can still be seen and bought in the tree.
    EXPECT_EQ(Car(Tinhorn).Status(), Status::Examined);
    // Two steps back: from the preview to the tree, then from the tree to the hangar.
    Leave();
    Leave();

    Operate(KELWindow::PanelBot, "Upgrades/Button");
    Look("shop-modules");
    Operate(shop, "Info/Buy");
    Look("shop-upgrading");
    OperateKey(KELWindow::PanelBot, "UI_ModuleName_Armor");
    // Another module is still being improved, so this press brings up the offer to speed that one
    // up. Once it is accepted, the next press starts the armour.
    Operate(shop, "Info/Buy");
    Answer("boost", "UI_MB_ModuleBoost_Title", "UI_MB_ModuleBoost");
    Operate(shop, "Info/Buy");
    OperateKey(KELWindow::PanelBot, "UI_ModuleName_Cannon");
    Operate(shop, "Info/Buy");
    // The question about speeding up the armour stays open while a minute passes. The improvement
    // is over by the time the button is pressed, which leads to the other answer.
    Later(Minute);
    // Pressed without Answer, because this box already has its picture from the armour's turn.
    OperateKey(box, "UI_MB_ModuleBoost");
    Answer("boosted", "UI_MB_ModuleAllreadyBoosted_Title", "UI_Ok");
    for (const char* tab : {"Camouflages", "VisualModules", "Wheels", "Consumables"})
    {
        OperateKey(shop, std::string("UI_") + tab);
        OperateCard(1);
        Look(std::string("shop-") + tab);
    }
}

TEST_P(GarageWindowsTest, BankMapAndRewards)
{
    // Ids of productions on the map, as ProductionButton takes them.
    constexpr int workshop = 1, mine = 2, power = 3;
    Begin();
    TakeDevice();
    Operate(KELWindow::PanelTop, "Balances/Gold");
    for (const char* tab : {"Gold", "Silver", "Units", "Premium"})
    {
        OperateKey(bank, std::string("UI_Donation_") + tab);
        Look(std::string("bank-") + tab);
    }
    // Still on the Premium tab, the last of the loop. This purchase is the 50 gold subtracted in
    // the sums below.
    OperateText(bank, "50");
    // The first card is reached by its place in the row, so the test doesn't depend on its name.
    Operate(*View(bank).Here().Find("Row/Cards")->Children().front()->Find("Info"));
    if (GetParam().hasGamepad)
        MoveFocusTo(View(bank, "Details/Close").Here());
    Look("bank-details");
    Operate(bank, "Details/Close");
    OperateKey(bank, "UI_Donation_Actions");
    Look("bank-Actions");
    // The price and its unit form one text. The number is the same in both languages, and just the
    // unit is localized.
    OperateText(bank, "5.99 " + KELGUI::Localize("chits"));
    Look("kit");
    Operate(KELWindow::Kit, "Buy");
    Answer("store", "UI_TestStore_Title", "UI_TestStore_Confirm");
    // From 1000 gold, 50 went for the premium and the kit brought 700, which makes 1650.
    EXPECT_EQ(Balance().Gold(), 1000 - 50 + 700);
    Leave();

    Operate(KELWindow::Hangar, "MapPlace/Map");
    // Opens a production's dialog, looks at it and accepts. What accepting does depends on the
    // production's state, so the same production can be passed again later.
    auto act = [&](int production, const char* name) {
        Operate(ProductionButton(production).Here());
        LookAtDialog(std::string("production-") + name, productionBox);
        Operate(productionBox, "Center/Buttons/Accept");
    };
    act(workshop, "buy");
    act(power, "bonus");
    Answer("deal", "UI_MB_IndividProduct_Deal", "UI_Ok");
    Operate(ProductionButton(mine).Here());
    // The mine is paid for through the store, whose confirmation appears in the ordinary box. That
    // is why act can't be used for this first press.
    OperateKey(box, "UI_TestStore_Confirm");
    act(mine, "mine");
    // The production's controller is found by its id, and its button by the number of the purpose
    // it serves.
    Operate(KELGUI::GetController(KELItem::ItemProduction, mine)
                ->GetChild(KELItem::Button, int(ProductionPurpose::Information))
                ->Here());
    Look("production-info");
    Operate(productionBox, "Center/Buttons/Cancel");
    // Gives the workshop time to finish, so that its dialog offers to install the product.
    Later(30 * Minute);
    Look("map");
    act(workshop, "install");
    OperateKey(box, "UI_Ok");
    // The steps on the map add 10 gold in sum, so 1650 becomes 1660.
    EXPECT_EQ(Balance().Gold(), 1000 - 50 + 700 + 10);
    Leave();

    OfferVideos();
    OperateKey(rewards, "UI_Advertising_TextVideo_1");
    Look("tip-card");
    // The card is left early by B or by its Skip button. The second video is instead left to run
    // for 8 s and reaches the reward.
    if (GetParam().hasGamepad)
        PressPad(PadButton::B, pageChange);
    else
        Operate(*FindFirst<TipCard>(Inactive::Skip)->Here().Find("Skip"));
    // Skipping must not leave the locking window over the garage.
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    OperateKey(rewards, "UI_Advertising_TextVideo_1");
    Run(8, 0.1);
    LookAtDialog("rewards", rewards);
    // The failure is announced by hand through the event, as the videos offered here end well by
    // themselves.
    KELGUI::Event(KELEvent::AdvertisingShowStat, {AdvertisingSwowStatus::ShowFailed});
    Settle();
    Answer("video", "UI_MB_Advertising_ShowFailed", "UI_Quit");
    // After the failure the window must offer its action again and not stay in the state of a
    // running video.
    EXPECT_TRUE(ShowsText(rewards, KELGUI::Localize("UI_Advertising_TextAct")));
}

TEST_P(GarageWindowsTest, WindowsWithoutAWayIn)
{
    EditContent("resources/_ProjectContext/MainData.object.json", [](Json& data) {
        // Replaces the list of the shop's tabs, so that body kits and ammunition get tabs this
        // test can press.
        data.At("MainData").Set("consumableTypes", Json::List({"Upgrade", "BodyKits", "Ammunition"}));
    });
    EditContent("resources/UI/Windows/OurGames.object.json", [](Json& window) {
        // Two entries are needed to show that a press leads to the chosen one's address and not
        // simply to the first.
        window.At("WndOurGames").Set("games", *Json::Parse(R"([
            {"name": "First", "sprite": "icon_car", "urlPM": "http://localhost/first"},
            {"name": "Second", "sprite": "icon_car", "urlPM": "http://localhost/second"}])"));
    });
    Begin();
    TakeDevice();
    Operate(KELWindow::PanelBot, "Upgrades/Button");
    OperateKey(shop, "UI_BodyKits");
    Look("shop-BodyKits");
    OperateKey(shop, "UI_Ammunition");
    // Read before anything is changed. Minus alters the choice in the window, and the count is
    // compared after Apply.
    const int shells = CountOf(Dustfinch, 1);
    Operate(KELWindow::Ammunition, "Main/Shells1/Count/Minus");
    Look("ammunition");
    Operate(KELWindow::Ammunition, "Main/Shells1/Apply");
    EXPECT_LT(CountOf(Dustfinch, 1), shells);
    Operate(KELWindow::Ammunition, "Main/Shells2/Info");
    LookAtDialog("ammunition-info", KELWindow::Ammunition, "Info");
    Operate(KELWindow::Ammunition, "Info/Close");
    Leave();

    NIMBOManager::Layout(VNPage::OurGames);
    Settle();
    Look("our-games");
    OperateText(KELWindow::OurGames, "Second");
    EXPECT_EQ(OpenedAddress(), "http://localhost/second");

    Show({KELWindow::Background});
    // The comparison has no window of its own here, so it is hung into the background's
    // controller. It is placed and opened first, and gets its car afterwards.
    Ref<KELController> compare =
        KELGUI::GetWindowController(KELWindow::Background)->AddChild(Resources::Load<Template>("UI/Elements/Compare"));
    compare->SetPosition({0, -50, 0});
    compare->View().Open();
    Settle();
    compare->Set(*KELParams::New({Ref(Car(6))}));
    Run(2, 0.05);
    OperateKey(KELWindow::Background, "UI_Buy");
    Look("compare");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
    // Removes the comparison from the background, which stays open during the next steps.
    compare->View().Kill();

    Show({KELWindow::Module, KELWindow::Upgrades});
    OperateKey(KELWindow::Upgrades, "UI_ModuleName_Armor");
    Look("modules");
    Operate(KELWindow::Module, "Buy");
    // The module is bought but not ready, so the car is waiting for it.
    EXPECT_EQ(Car(Dustfinch).WaitingModuleType(), ModuleType::Armor);
    // Show wouldn't hide these two, and they would stay in the pictures that follow.
    KELGUI::Hide({KELWindow::Module, KELWindow::Upgrades});

    Show({KELWindow::PickParty});
    Operate(KELWindow::PickParty, "Party2");
    LookAtDialog("party", KELWindow::PickParty);
    Operate(KELWindow::PickParty, "Confirm");
    EXPECT_FALSE(IsOpen(KELWindow::PickParty));
}

TEST_P(GarageWindowsTest, EmptyListsSaySo)
{
    EditTable("options", [](Json& options) {
        // The entries are emptied and not removed, and each keeps its kind: a list stays a list
        // and an object stays an object. This tests "nothing to show", not missing data.
        options.At("IndividualProduction").Set("productions", Json::List());
        options.Set("DonateCatalog", Json::List());
        options.Set("DiscountOfferItems", Json::Object());
    });
    EditTable("rules", [](Json& rules) {
        rules.At("advertising").Set("rewards", Json::List());
        // The special offer would otherwise still fill the bank.
        rules.Remove("specialOffer");
    });
    Begin();
    TakeDevice();
    // Takes the picture before the check, so it exists even if the note is missing.
    auto expectNote = [&](KELWindow window, const char* key) {
        Look("empty-" + NameOf(window));
        EXPECT_TRUE(ShowsText(window, KELGUI::Localize(key))) << NameOf(window);
    };
    Operate(KELWindow::Hangar, "MapPlace/Map");
    expectNote(KELWindow::GlobalMap, "UI_ItemProduction_Nothing");
    Leave();
    // Set while the tree is closed, so that the tree opens on this tab.
    Prefs::Set("LastTankTreeTab", 1);   // a bloc without cars
    Operate(KELWindow::Hangar, "CarsPlace/Cars");
    expectNote(tree, "UI_Soon");
    Leave();
    NIMBOManager::Layout(VNPage::Donation);
    Settle();
    expectNote(bank, "UI_Bank_Empty");
    Leave();
    // Opens the rewards by their event, as no videos are offered that could lead there.
    KELGUI::Event(KELEvent::AdvertisingModule, {false});
    Settle();
    expectNote(rewards, "UI_Advertising_Nothing");
}

TEST_P(GarageWindowsTest, RefusalsHaveTheirBoxes)
{
    constexpr int foundry = 5;
    EditTable("rules", [](Json& rules) {
        // With Dustfinch as the only car given at the start, it is the last one when the test
        // tries to sell it, and the foundry lacks the car its product needs.
        rules.At("readyPlayer").At("vehicles").Items().front().Set("ids", Json::List({Dustfinch}));
    });
    Begin();
    TakeDevice();
    Operate(KELWindow::Hangar, "MapPlace/Map");
    Operate(ProductionButton(foundry).Here());
    Operate(productionBox, "Center/Buttons/Accept");
    // The first accept only starts the foundry. An hour later its product is ready, and the next
    // press asks for a car.
    Later(Hour);
    Operate(ProductionButton(foundry).Here());
    LookAtDialog("production-no-car", productionBox);
    EXPECT_TRUE(ShowsText(productionBox, KELGUI::Localize("UI_GMB_ToProduct_NotTavro")));
    Operate(productionBox, "Center/Buttons/Cancel");
    Leave();

    Operate(KELWindow::Hangar, "CarsPlace/Cars");
    OpenPreview("Dustfinch");
    Operate(tree, "Bottom/Action");
    Answer("last-car", "UI_MB_LastUnitSell_Text", "UI_Ok");
    Leave();
    OpenPreview("Twinfork");
    // Stopped only now, when the preview is already open, so the purchase is the request that
    // fails.
    StopServer();
    // Both errors are announced before the press that causes them.
    Expect("connect to server");
    Expect("/player/log failed");
    Operate(tree, "Bottom/Action");
    Look("box-no-answer");
    // The box names the request that got no answer.
    EXPECT_TRUE(ShowsText(box, "BuyUnit"));
    // The server must run again before the box is closed, so that whatever follows the button
    // finds it.
    StartServer();
    OperateKey(box, "UI_Ok");
}
