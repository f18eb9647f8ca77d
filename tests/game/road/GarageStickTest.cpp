/*
 * Plays the garage by gamepad: the tree, the shop, the bank, the map and windows that are opened
 * directly. Choose moves the frame to an object, checks that it is on the screen and presses A;
 * ChooseText first finds the object by its visible text. Each test presses Y before its first
 * choice, and PadButton::Start goes back a page. The outcome is read from cars, balance and
 * windows, so a choice that looks right but buys nothing still fails.
 */
#include "engine/base/Log.h"
#include "engine/input/Gamepads.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/GarageRoadTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// The garage with a gamepad alone: the left stick moves the frame, A clicks and Start leads back.
class GarageStickTest : public WithGamepad<GarageRoadTest>
{
protected:
    // Passed along with presses that may change the page, so that the next choice finds the new
    // page in place.
    static constexpr double pageChange = 1.2;   // s

    GarageStickTest() { movesWithStick = true; }

    void Choose(const SceneObject& object)
    {
        // The place is read only after the frame has arrived and the list has had 0.4 s to scroll.
        // Read earlier, it could still lie outside the screen.
        MoveFocusTo(object);
        Run(0.4);
        const Vec2 place = PixelOf(object);
        // Only reports the fault; A is pressed all the same.
        EXPECT_TRUE(place.x > 0 && place.x < screenSize.width && place.y > 0 && place.y < screenSize.height)
            << object.Name << " was not scrolled into view";
        PressPad(PadButton::A, pageChange);
    }

    void Choose(KELWindow window, const std::string& path) { Choose(View(window, path).Here()); }

    void ChooseText(KELWindow window, const std::string& text) { ChooseText(View(window).Here(), text); }

    void ChooseText(SceneObject& root, const std::string& text)
    {
        // The first live label with exactly this text wins, so a text that occurs twice leads to
        // the earlier one.
        for (const Ref<Text>& shown : root.AllBelow<Text>(Inactive::Skip))
            if (shown->IsLive() && shown->Content() == text)
                return Choose(shown->Here());
        // An exception ends the whole test, while a failed ASSERT would leave only this helper and
        // let the test press on in the wrong place.
        throw std::runtime_error(root.Name + " doesn't show " + text);
    }
};

TEST_F(GarageStickTest, BuysInTreeAndShop)
{
    BeginWithSale();
    PressPad(PadButton::Y);
    Choose(KELWindow::FullScreenSale, "Close");
    Choose(KELWindow::Hangar, "CarsPlace/Cars");
    Run(1);
    Choose(KELWindow::TavroTree, "Tree/Scroll/Cards/Twinfork");
    Choose(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
    // Two steps back lead out of the tree to the garage, where the strip's button can be reached
    // again.
    PressPad(PadButton::Start, pageChange);
    PressPad(PadButton::Start, pageChange);

    Choose(KELWindow::PanelBot, "Upgrades/Button");
    ChooseText(KELWindow::Shop, "Wheels");
    // Finds the goods by the price on their card.
    ChooseText(KELWindow::PanelBot, "1 500");
    Choose(KELWindow::Shop, "Info/Buy");
    EXPECT_EQ(CountOf(1, 41), 1);
    ChooseText(KELWindow::Shop, "Consumables");
    // The switch's state is noted first, so the test works from either position. If it was off,
    // the car's automatic purchase must be on afterwards, and the other way round.
    const bool refilled = View(KELWindow::Shop, "Refill").IsSelected();
    Choose(KELWindow::Shop, "Refill");
    Picture("stick-shop");
    EXPECT_NE(Car(1).GetAutoBuy(ConsumableSlotType::Consumables)->At(2), refilled);
}

TEST_F(GarageStickTest, BuysInBankAndOnTheMap)
{
    constexpr int workshop = 1, patchKit = 11;
    Begin();
    PressPad(PadButton::Y);
    Choose(KELWindow::PanelTop, "Balances/Gold");
    ChooseText(KELWindow::Donation, "0.99 chits");   // beyond the screen's edge
    ChooseText(KELWindow::MessageBox, "Confirm");
    ChooseText(KELWindow::Donation, "Offers");
    ChooseText(KELWindow::Donation, "5.99 chits");
    Choose(KELWindow::Kit, "Buy");
    ChooseText(KELWindow::MessageBox, "Confirm");
    // 1000 at the start, then 100 and 700 from the two purchases, make 1800. Both are priced in
    // chits and so take no gold.
    EXPECT_EQ(Balance().Gold(), 1000 + 100 + 700);
    PressPad(PadButton::Start, pageChange);

    Choose(KELWindow::Hangar, "MapPlace/Map");
    Choose(ProductionButton(7).Here());
    Picture("stick-map");
    // Cancelled, so this production leaves the balance and the later steps alone.
    ChooseText(KELWindow::MessageBox, "Cancel");
    Choose(ProductionButton(workshop).Here());
    ChooseText(KELWindow::GlobalMessageBox, "Exchange");
    // The exchange needs time. Half an hour later the same button leads to a box that hands the
    // goods to a car.
    Later(30 * Minute);
    Choose(ProductionButton(workshop).Here());
    // The entry shows the first car and opens the list. One flick down then picks car 2, which is
    // why the kits are counted there.
    ChooseText(KELWindow::GlobalMessageBox, "Dustfinch");
    Picture("stick-list");
    FlickStick({0, -1});   // down, to the second car
    PressPad(PadButton::A);
    ChooseText(KELWindow::GlobalMessageBox, "Install");
    EXPECT_EQ(CountOf(2, patchKit), 10);
}

TEST_F(GarageStickTest, WatchesAVideoAndUsesTheWindowsWithoutAWayIn)
{
    Begin();
    PressPad(PadButton::Y);
    OfferVideos();
    ChooseText(KELWindow::AdvertisingModule, "Watch");

    // Long enough for the video to end, which the "Take" button then confirms.
    Run(8);
    EXPECT_TRUE(ShowsText(KELWindow::AdvertisingModule, "Take"));
    // The handler doesn't call the next one, so it swallows every line, not only errors, until it
    // is removed.
    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the refusal is logged as an error
    PressPad(PadButton::Start, pageChange);
    ASSERT_FALSE(IsOpen(KELWindow::AdvertisingModule));
    ChooseText(KELWindow::MessageBox, "OK");
    Log::RemoveHandler(filter);

    // Opens a window directly, as the garage offers no way to it.
    auto show = [&](KELWindow window) {
        KELGUI::Show({window});
        Settle();
    };
    show(KELWindow::Ammunition);
    const int shells = CountOf(1, 1);
    Choose(KELWindow::Ammunition, "Main/Shells1/Count/Minus");
    Choose(KELWindow::Ammunition, "Main/Shells1/Apply");
    EXPECT_LT(CountOf(1, 1), shells);   // by how many depends on whether the frame crossed the slider
    KELGUI::Hide({KELWindow::Ammunition});

    // Both windows are needed: the module is picked in Upgrades and bought in Module.
    show(KELWindow::Module);
    show(KELWindow::Upgrades);
    ChooseText(KELWindow::Upgrades, KELGUI::Localize("UI_ModuleName_Armor"));
    Choose(KELWindow::Module, "Buy");
    // The armor is waiting rather than installed, because the purchase takes time to complete.
    EXPECT_EQ(Car(1).WaitingModuleType(), ModuleType::Armor);

    show(KELWindow::PickParty);
    Choose(KELWindow::PickParty, "Party2");
    Choose(KELWindow::PickParty, "Confirm");
    EXPECT_FALSE(IsOpen(KELWindow::PickParty));
}

TEST_F(GarageStickTest, ReadsTheBanksDetailsComparesACarAndOpensAnotherGame)
{
    // Done before Begin, so that the game already loads the window with these two entries.
    EditContent("resources/UI/Windows/OurGames.object.json", [](Json& window) {
        window.At("WndOurGames").Set("games", *Json::Parse(R"([
            {"name": "First", "sprite": "icon_car", "urlPM": "http://localhost/first"},
            {"name": "Second", "sprite": "icon_car", "urlPM": "http://localhost/second"}])"));
    });
    Begin();
    PressPad(PadButton::Y);
    Choose(KELWindow::PanelTop, "Balances/Gold");
    ChooseText(KELWindow::Donation, "Premium");
    // The first card of the row, reached through the scene because the cards share their names.
    Choose(*View(KELWindow::Donation).Here().Find("Row/Cards")->Children().front()->Find("Info"));
    Picture("stick-details");
    EXPECT_TRUE(ShowsText(KELWindow::Donation, "Premium for 1 day"));
    Choose(KELWindow::Donation, "Details/Close");
    EXPECT_FALSE(View(KELWindow::Donation, "Details").IsOpened());
    ChooseText(KELWindow::Donation, "50");
    // The day of premium costs 50 of the 1000 gold.
    EXPECT_EQ(Balance().Gold(), 950);
    PressPad(PadButton::Start, pageChange);

    NIMBOManager::Layout(VNPage::OurGames);
    Settle();
    ChooseText(KELWindow::OurGames, "Second");
    EXPECT_EQ(OpenedAddress(), "http://localhost/second");

    KELGUI::Hide({KELWindow::PanelBot, KELWindow::Equipment});   // they would cover its button
    // The comparison is an element and not a window, so it is hung below the hangar and searched
    // through its own scene object.
    Ref<KELController> compare =
        KELGUI::GetWindowController(KELWindow::Hangar)->AddChild(Resources::Load<Template>("UI/Elements/Compare"));
    compare->View().Open();
    Settle();
    // Handed over once the element is open and settled. The car given here is the one that "Buy"
    // buys.
    compare->Set(*KELParams::New({Ref(Car(6))}));
    Settle();
    ChooseText(compare->Here(), "Buy");
    EXPECT_EQ(Car(6).Status(), Status::Bought);
}
