/*
 * Starts the garage for each test and checks behaviour that a plain visit rarely reaches: quick
 * changes of page, sales that end, a change of player, and components built from small templates
 * written by the test. Edited tables, files, start values and options have to be in place before
 * Begin or a restart, since the game is built from them. After that a test acts by pointer, keys
 * or shown texts, or sends an event straight to the game, lets time run, and compares what the
 * views and the profile hold. Waits matter here: some are long enough for a fade to end, others
 * short on purpose.
 */
#include "engine/base/text/Json.h"
#include "engine/input/Pointer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/ads/analytics/EventSink.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/progression/windows/WndTasks.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/main/MainMenuButtons.h"
#include "game/ui/hangar/main/MoneyIcon.h"
#include "game/ui/hangar/tree/ItemTankTree.h"
#include "game/ui/hangar/tree/WndTanksTree.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

/// The hangar's rarer ways, and its components that the shipped scene uses only in part or not at all.
class HangarPartsTest : public GarageRoadTest
{
protected:
    /// The bank's page "Offers" then has room for them beside the kit.
    void OfferOnlyPaints()
    {
        // Empties the other lists of offers, so that the paints' card is the last one in the row.
        // To be called before the game begins.
        EditTable("options", [](Json& options) {
            for (const char* list : {"BankOffers", "VIPOffers", "TankOffers"})
                options.At("DiscountOfferItems").Set(list, Json::List());
        });
    }
};

TEST_F(HangarPartsTest, TheControllerMakesItsPanelAndRepairsAModulesTime)
{
    // The two components share one object, and their fields refer to its children by name.
    Write("resources/Panel.object.json", R"({ "name": "Panel",
        "MoneyIcon": { "goGoldIcon": "Gold", "goSilverIcon": "Silver" }, "MainMenuButtons": { "backBtn": "Back" },
        "children": [{ "name": "Gold" }, { "name": "Silver" }, { "name": "Back" }] })");
    // The controller finds the panel's template by name, so both files must exist before it is
    // created.
    Write("resources/Controller.object.json", R"({ "children": [{ "name": "Badge" }],
        "HangarController": { "templateGUIConsumable": "Panel", "doubleExpWrapper": "Badge" } })");
    Begin();
    HangarController& controller = *Services::Active().Create("Controller")->Get<HangarController>();
    // The doubled car comes first, so the second one also proves that a lit badge is switched off
    // again.
    for (const auto& [car, isDoubled] : {std::pair(Dustfinch, true), {99, false}})
    {
        controller.SetActiveDoubleExpText(car);
        EXPECT_EQ(controller.Here().Find("Badge")->IsActive(), isDoubled);
    }

    // The operation is called by its name, as the scene's data would do it. The panel it makes is
    // looked up after a frame.
    FieldList::FindOperation(controller, "GUIConsumable")({});
    Frame();
    MoneyIcon& icon = *FindFirst<MoneyIcon>(Inactive::Skip);
    EXPECT_EQ(icon.Here().Get<MainMenuButtons>()->BackBtn(), icon.Here().Find("Back"));
    // Silver, gold and silver again, so the change is seen in both directions.
    for (bool isGold : {false, true, false})
    {
        icon.SetIsGold(isGold);
        EXPECT_EQ(icon.Here().Find("Gold")->IsActive(), isGold);
        EXPECT_EQ(icon.Here().Find("Silver")->IsActive(), !isGold);
    }

    VehicleUpgrades& upgrades = *Service<IProfile>().VehiclesUpgrades().At(Dustfinch);
    upgrades.awaitedModule = ModuleType::Cannon;
    // Three weeks is far longer than an improvement should take. On loading the profile the
    // controller cuts the remaining time to one minute, and the check allows a second for the
    // clock moving on.
    upgrades.moduleReadyTime = GameData::CurrentTimeStamp() + 3 * Week;
    controller.ProfileLoadedFromServer(EventId::ServerDataReceived, EventInfo_SimpleEvent());
    EXPECT_NEAR(upgrades.moduleReadyTime - GameData::CurrentTimeStamp(), Minute, 1);
}

TEST_F(HangarPartsTest, SeparatorsAppearWhenTheGrowingFrameReachesThem)
{
    // The size and the time give the expected seconds. The frame has 600 on each side of its
    // middle and takes 2.4 s, so it reaches x = 300 after 2.4 * 300 / 600 = 1.2 s and x = 0 at
    // once.
    Write("resources/Tabs.object.json", R"({ "extends": "styles/item", "rect": { "size": [1200, 76] },
        "PanelTitle": { "time": 2.4 }, "children": [{ "name": "Frame", "rect": {}, "Image": {} }] })");
    Begin();
    using Appearance = std::pair<float, double>;   // x, seconds
    // Listed in the order of the separators' numbers. The seconds must not fall within a case,
    // because the loop waits for one separator after the other against a single start time.
    const std::vector<Appearance> cases[] = {{{180, 0.8}, {-180, 0.8}}, {{0, 0}, {-300, 1.2}, {300, 1.2}}};
    for (const std::vector<Appearance>& separators : cases)
    {
        Ref<KELController> tabs =
            KELGUI::GetWindowController(KELWindow::PanelTop)->AddChild(Resources::Load<Template>("Tabs"));
        // Separators stand between tabs, so there is one tab more than separators: three tabs for
        // the first case, four for the second.
        tabs->Set(*KELParams::New({std::vector<std::string>(separators.size() + 1, "Back"), "Icon"}));
        const double start = Time().RealTime();
        Frame();
        for (size_t i = 0; i < separators.size(); ++i)
        {
            SceneObject& separator = *tabs->Here().Find("Separator_" + std::to_string(i));
            EXPECT_EQ(separator.Get<LayoutRect>()->AnchoredPosition().x, separators[i].first);
            // The limit of 3 s lies well beyond the latest expected 1.2 s, so a separator that
            // never appears fails here and not by its time.
            ASSERT_TRUE(RunUntil([&] { return separator.Get<OpacityGroup>()->Alpha() > 0; }, 3));
            EXPECT_NEAR(Time().RealTime() - start, separators[i].second, 0.15);
        }
    }
}

TEST_F(HangarPartsTest, TheStripsLastCardsLeadToTheTreeAndToANewSlot)
{
    Begin();
    UseText(KELWindow::PanelBot, "Buy a car");
    ASSERT_TRUE(IsOpen(KELWindow::TavroTree));
    Back();
    // Counted after the return from the tree, directly before the purchase that should add one.
    const size_t cards = CardCount();
    UseText(KELWindow::PanelBot, "New slot");
    AnswerBox("New garage slot", "Buy");
    EXPECT_EQ(CardCount(), cards + 1);
    // The player begins with 1000 gold. The check says that the slot cost something without fixing
    // its price.
    EXPECT_LT(Balance().Gold(), 1000);
}

TEST_F(HangarPartsTest, ATappedCarOfTheTreeStaysUnderTheFinger)
{
    // Options are read at the start, so this comes before Begin.
    gameOptions = {"--touch"};
    Begin();
    OpenTree();
    const ScrollView& tree = *View(KELWindow::TavroTree).Here().Find("Tree/Scroll")->Get<ScrollView>();
    Pointer::MoveTo({1200, 500});
    Frame();
    Pointer::Set(0, true);
    // Ten moves of 20, from 500 to 680, each with its own frame, so the game sees a finger that
    // drags and not a jump.
    for (float way = 0; way < 200; way += 20)
    {
        Pointer::MoveTo({1200, 500 + way});
        Frame();
    }
    Pointer::Set(0, false);
    // Lets the list come to rest; the position read next is the one that must not change.
    Run(0.5);
    const Vec2 dragged = tree.Position();
    // The list starts at 1, the top. Without this check the comparison at the end could pass on a
    // list that never moved.
    EXPECT_LT(dragged.y, 1);
    Picture("tree-dragged");
    // Accepts a card that is in view with its surroundings: 200 to the left, 500 to the right and
    // 150 above and below. A card at (700, 500) needs both (500, 350) and (1200, 650) inside.
    // Selecting such a card gives the list no reason to scroll.
    const auto isInside = [&](const Ref<ItemTankTree>& card) {
        const Vec3 place = card->Here().Position();
        return tree.View().Contains({place.x - 200, place.y - 150}) &&
            tree.View().Contains({place.x + 500, place.y + 150});
    };
    const auto& cards = Ref(View(KELWindow::TavroTree).Controller()).As<WndTanksTree>()->Items();
    const auto card = std::ranges::find_if(cards, isInside);
    // The card is used right below, so the test can't go on without one.
    ASSERT_NE(card, cards.end());
    Click((*card)->View());
    Run(1);
    EXPECT_TRUE((*card)->View().IsSelected());
    // Compared exactly: selecting must not move the list even slightly.
    EXPECT_EQ(tree.Position(), dragged);
}

TEST_F(HangarPartsTest, ACardStaysLitWhenThePointerCrossesItsEyeQuickly)
{
    Begin();
    Use(KELWindow::Hangar, "CarsPlace/Cars");
    Run(1);
    KELView& card = View(KELWindow::TavroTree, "Tree/Scroll/Cards/Twinfork");
    const KELWidget& light = *card.GetWidget("Over");
    PointAt(card.Here());
    Run(0.5);
    // Shows that the card was lit at first; only then does the last check mean that it stayed so.
    EXPECT_GT(light.Color().a, 0);
    PointAt(View(KELWindow::TavroTree, "Tree/Scroll/Cards/Twinfork/Eye").Here());
    // Much shorter than the other waits, so the pointer is back on the card while the light is
    // still changing. The 0.5 s afterwards let a wrongly started fade reach its end.
    Run(0.04);
    PointAt(card.Here());
    Run(0.5);
    EXPECT_GT(light.Color().a, 0);
}

TEST_F(HangarPartsTest, APagesTitleGoesWhenThePageIsLeftAtOnce)
{
    Begin();
    const KELWidget& title = *View(KELWindow::PanelTop).GetWidget("Text");
    Click(View(KELWindow::Hangar, "TasksPlace/Tasks").Here());
    // Pressed with no wait after the click, so the page is left while its title is still
    // appearing. An appearance that outlives the page would leave the title visible.
    Press(Key::Esc);
    Run(1);
    EXPECT_EQ(title.Color().a, 0);
}

TEST_F(HangarPartsTest, AButtonThatLedToAnotherPageIsNotLitAfterwards)
{
    Begin();
    const char* slots = "Upgrades/Button/SlotsPlace/Slots";
    PointAt(View(KELWindow::PanelBot, slots).Here());
    Run(0.5);
    const KELWidget& light = *View(KELWindow::PanelBot, slots).GetWidget("Over");
    // The light must be on before the page changes, otherwise the zero at the end would prove
    // nothing.
    EXPECT_GT(light.Color().a, 0);
    Use(KELWindow::PanelBot, slots);
    ASSERT_TRUE(RunUntil([] { return IsOpen(KELWindow::BattleSlots); }, 3));
    Run(0.5);
    // The pointer is taken off the button while the other page is open. A light found after the
    // return would be a leftover, not an answer to the pointer.
    PointAt(View(KELWindow::PanelTop).Here());
    Run(0.5);
    Back();
    EXPECT_EQ(light.Color().a, 0);
}

TEST_F(HangarPartsTest, CarsOnSaleAreReportedAndTheSalesTileGoesWithTheLastSale)
{
    constexpr int twinfork = 6, goldpan = 10;
    // Leaves room for the two cars bought below.
    SetStartValue("TavroSlots", 6);
    EditTable("options", [](Json& options) {
        // Two cars are cheaper to buy, while car 4 has a discount on experience. The test never
        // buys car 4, so its sale lasts until midnight.
        options.Set("DiscountOfferItems", *Json::Parse(R"({ "TankOffers": [
            { "id": 6, "discount": 10, "renews": "day" }, { "id": 10, "discount": 25, "renews": "day" },
            { "id": 4, "discountExp": 25, "renews": "day", "fullScreenFromLevel": 5 }] })"));
    });
    EditTable("rules", [](Json& rules) { rules.Remove("specialOffer"); });
    // Moves the clock to 30 s before midnight. If 1000 s of the day have passed, it goes forward
    // by 86400 - 1000 - 30 = 85370 s.
    Later(Day - Now() % Day - 30);   // the sales end at midnight
    BeginWithSale();
    Use(KELWindow::FullScreenSale, "Close");
    std::vector<std::string> events;
    Ref<EventSink> sink = Services::Project().Get<EventSink>("attribution");
    // Listens only after the sale's window is closed, so events from the start aren't in the list.
    sink->EventSent.Add(&*sink, [&](const std::string& name, const EventSink::Values& values) {
        events.push_back(name + " " + EventSink::Listed(values));
    });
    for (int car : {twinfork, goldpan})
    {
        // Buys through the message that a store's button would send, without opening the tree.
        Car(Dustfinch).Event(Message::StoreAction, {StoreActionType::Buy, StoreItemType::Vehicle, car});
        Settle();
        EXPECT_EQ(Car(car).Status(), Status::Bought);
    }
    // The whole list is compared, so an extra event, a missing one or a different order fails too.
    EXPECT_EQ(events,
        (std::vector<std::string>{"purchase_tank_silver af_price=10000, af_content_id=6",
            "purchase_tank_gold af_price=800, af_content_id=10"}));

    // With both cars bought, the sale of car 4 still keeps the tile open.
    ASSERT_TRUE(View(KELWindow::Hangar, "ActionsPlace/Actions").IsOpened());
    // The time left until midnight is at most 30 s by now, so the last sale ends within this run.
    Run(30, 0.1);
    EXPECT_FALSE(View(KELWindow::Hangar, "ActionsPlace/Actions").IsOpened());
}

TEST_F(HangarPartsTest, TheSalesTileGoesWhenAnOwnerOfTheCarSignsIn)
{
    constexpr int goldpan = 10;
    BeginWithSale();
    Use(KELWindow::FullScreenSale, "Close");
    EXPECT_TRUE(View(KELWindow::Hangar, "ActionsPlace/Actions").IsOpened());

    const std::string address = "kestrel@example.org", password = "tumbleweed";
    TestClient owner = OtherPlayer("Kestrel");
    // The other player buys the car on sale through a client of their own, then registers so that
    // this game can sign in as them.
    owner.Ask("/data/BuyUnit", {{"unitId", std::to_string(goldpan)}, {"fillClip", "1"}});
    owner.Ask("/data/Register", {{"email", address}, {"password", password}});
    Service<IUI>().Event(Message::PlatformLogin, {TypeExternalPlatform::Mail, address, password});
    // Signing in takes several exchanges with the server. The new name shows that the other
    // profile has arrived.
    ASSERT_TRUE(RunUntil([] { return Service<IProfile>().PlayerName() == "Kestrel"; }, 5));
    Run(2);
    EXPECT_EQ(Car(goldpan).Status(), Status::Bought);
    // The sale itself still goes on, but this player already owns the car, so there is nothing
    // left to offer.
    EXPECT_FALSE(View(KELWindow::Hangar, "ActionsPlace/Actions").IsOpened());
}

TEST_F(HangarPartsTest, ASalesWindowOpensByItselfOnceForEachPlayer)
{
    BeginWithSale();
    Use(KELWindow::FullScreenSale, "Close");
    // Restarts the server, so that edited tables count, and then the game. Daily bonuses are
    // closed for as long as one is open, because they would stand before a sale's window. The 3 s
    // at the end give such a window time to open by itself.
    const auto startAgain = [this] {
        StartServer();
        Restart();
        for (; IsOpen(KELWindow::DailyBonus); Run(1))
            Press(Key::Esc);
        Run(3);
    };
    Later(Week);
    startAgain();
    EXPECT_FALSE(IsOpen(KELWindow::FullScreenSale)) << "the same sale goes on";
    EXPECT_TRUE(View(KELWindow::Hangar, "ActionsPlace/Actions").IsOpened());

    // Another offer now asks for the full screen. The player hasn't seen this one, so it opens
    // although the earlier sale stays closed.
    EditTable("options", [](Json& options) {
        options.At("DiscountOfferItems").At("BankOffers").Items().front().Set("fullScreen", true);
    });
    startAgain();
    EXPECT_TRUE(ShowsText(KELWindow::FullScreenSale, "1 300"));
    Use(KELWindow::FullScreenSale, "Close");
    EXPECT_FALSE(IsOpen(KELWindow::FullScreenSale));

    const std::string address = "kestrel@example.org", password = "tumbleweed";
    // This player has seen no sale yet. The window has to open again after signing in, so what was
    // seen must be kept for each player and not for the computer.
    OtherPlayer("Kestrel").Ask("/data/Register", {{"email", address}, {"password", password}});
    Service<IUI>().Event(Message::PlatformLogin, {TypeExternalPlatform::Mail, address, password});
    EXPECT_TRUE(RunUntilOpen(KELWindow::FullScreenSale, 8)) << "another player on the same computer";
}

TEST_F(HangarPartsTest, AKitShowsItsPremiumAndAnOfferOfPaintsLeadsToTheShop)
{
    EditTable("rules", [](Json& rules) {
        // The kit comes without a paint, and the premium is given in seconds: 14 * Day must be
        // shown as "14 days".
        rules.At("specialOffer").Set("camouflageId", -1);
        rules.At("specialOffer").At("innap").Set("vipSeconds", 14 * Day);
    });
    OfferOnlyPaints();
    Begin();
    OpenBank("Offers");
    UseText(KELWindow::Donation, "5.99 chits");
    Run(1);
    Picture("kit-premium");
    EXPECT_TRUE(ShowsText(KELWindow::Kit, "14 days"));
    Back();
    UseText(KELWindow::Donation, "Go there");
    Run(1.5);
    Picture("offer-of-paints");
    // The price of the offered paint in the strip shows that the shop opened at the right goods
    // and not just anywhere.
    EXPECT_TRUE(ShowsText(KELWindow::PanelBot, "375")) << Join(VisibleTexts(KELWindow::PanelBot), " | ");
}

TEST_F(HangarPartsTest, WhoeverTurnsAwayFromAnOfferOfPaintsIsNotLedToIt)
{
    OfferOnlyPaints();
    Begin();
    OpenBank("Offers");
    // The paints' card is the last in the row, after the kit.
    Click(*View(KELWindow::Donation).Here().Find("Row/Cards")->Children().back()->Find("Buy"));
    Run(0.2);   // the bank is closing
    // Despite its name this button leads to the bank, as the checks below show. It is pressed
    // before the offer's way to the shop is complete, and the later choice must win.
    Click(View(KELWindow::Hangar, "ShopPlace/Shop"));
    // As long as the test before this one waits for the shop, so a late change of page would be
    // noticed.
    Run(1.5);
    Picture("offer-of-paints-left");
    EXPECT_TRUE(IsOpen(KELWindow::Donation));
    EXPECT_FALSE(IsOpen(KELWindow::Shop));
}

TEST_F(HangarPartsTest, AFinishedModulesButtonLeadsToTheNextModule)
{
    Begin();
    OpenShop("Upgrades");
    // Four levels complete the module. Each purchase needs the time of its improvement to pass
    // before the next level can be bought.
    for (int level = 0; level < 4; ++level)
    {
        Use(KELWindow::Shop, "Info/Buy");
        Later(30 * Minute);
        Run(2);
    }
    Picture("shop-module-finished");
    ASSERT_TRUE(ShowsText(KELWindow::Shop, KELGUI::Localize("UI_MaxImprovedModule")));
    // The same button as in the loop, but for a finished module it leads on to the tracks instead
    // of buying.
    Use(KELWindow::Shop, "Info/Buy");
    EXPECT_TRUE(ShowsText(KELWindow::Shop, KELGUI::Localize("UI_ModuleName_Tracks")));
}

TEST_F(HangarPartsTest, AHighlightedPartWearsTheHologramUntilAnotherIsChosen)
{
    // A small scene of its own: one material, one box as the gun, and a highlighter that ties the
    // gun to the cannon's module.
    Write("resources/Hologram.assets.json", R"({ "Blue": { "Material": { "shader": "Dustline/World" } } })");
    Write("resources/gun.mesh.json", R"({ "parts": [{ "box": [1, 1, 1] }] })");
    Write("resources/Marked.object.json", R"({ "ModulesHighlighter": { "hologramMaterial": "Hologram/Blue",
        "highlighters": [{ "type": "Cannon", "switchType": "SwitchShader", "models": ["Gun"] }] },
        "children": [{ "name": "Gun", "DrawnMesh": { "mesh": "./gun" } }] })");
    Begin();
    const DrawnMesh& gun = *Services::Active().Create("Marked")->Find("Gun")->Get<DrawnMesh>();
    Frame();
    // Addresses are compared, not looks: the gun must get back the very material it had, not an
    // equal copy. The frame before this lets the new object settle.
    const Material* own = &gun.SharedMaterial();
    // Opening the page chooses the cannon, which is the module the gun is marked for. The second
    // card is another module and ends the highlight.
    OpenShop("Upgrades");
    EXPECT_EQ(&gun.SharedMaterial(), &*Resources::Load<Material>("Hologram/Blue"));
    UseCard(1);
    EXPECT_EQ(&gun.SharedMaterial(), own);
}

TEST_F(HangarPartsTest, AHeldButtonOfTheShellsWindowKeepsCounting)
{
    Begin();
    KELGUI::Show({KELWindow::Ammunition});
    Settle();
    const int full = CountOf(Dustfinch, 1);
    PointAt(View(KELWindow::Ammunition, "Main/Shells1/Count/Minus").Here());
    Pointer::Set(0, true);
    // Holding for 2 s must count several times. The loss has to be more than 2, so from 20 shells
    // 17 would pass and 18 would not.
    Run(2);
    Pointer::Set(0, false);
    Settle();
    // The count in the window reaches the car only after this press, so it is compared afterwards.
    Use(KELWindow::Ammunition, "Main/Shells1/Apply");
    EXPECT_LT(CountOf(Dustfinch, 1), full - 2);
}

TEST_F(HangarPartsTest, APreviewFadesTheTopPanelAndTheTasksWindowFillsItsInfoPanel)
{
    Begin();
    OpenShop("Upgrades");
    const OpacityGroup& panel = *View(KELWindow::PanelTop).Here().Get<OpacityGroup>();
    // Sent as an event, so no real preview is needed to fade the panel.
    KELGUI::Event(KELEvent::Preview, {true});
    Settle();
    EXPECT_LT(panel.Alpha(), 0.5);
    Back();
    EXPECT_EQ(panel.Alpha(), 1) << "another page ends the preview";

    Use(KELWindow::Hangar, "TasksPlace/Tasks");
    // Needs at least one active task. Its info is then set directly on the window's controller,
    // and the title is compared with the task's localized name.
    const ITask& task = *Service<ITaskManager>().ActiveTasks().at(0);
    KELGUI::GetWindowController(KELWindow::Tasks).As<WndTasks>()->SetInfo(task);
    EXPECT_EQ(View(KELWindow::Tasks, "Page/Info").GetWidget("Title")->Content(), KELGUI::Localize(task.Name()));
}

TEST_F(HangarPartsTest, OnlyACamouflageListsItsAbsorption)
{
    constexpr int dune = 20, star = 30;
    constexpr Setting absorption = Setting::DefaultDamageAbsorption;
    // A setting is listed only if the content names it here, so the absorption is added before the
    // start.
    EditContent("resources/_ProjectContext/MainData.object.json",
        [&](Json& data) { data.At("MainData").Set("displayingParameters", Json::List({NameOf(absorption)})); });
    Begin();
    // Gives the car a value of 0 to compare the items with.
    Car(Dustfinch).Settings().Add(absorption, New<Clamper>(0, 0, 0));
    // Adds the same absorption to the item, whatever its kind, so a difference in the lists comes
    // from the kind alone.
    auto linesOf = [&](int id) {
        Ref<IConsumable> item = Service<IMainData>().GetConsumableByID(id).As<IConsumable>();
        item->Settings().Add(absorption, New<Clamper>(0, 0.05f, 0.05f));
        return item.As<IUIConsumable>()->UIParameters();
    };
    EXPECT_TRUE(linesOf(star).empty());
    const Ref<IUIParameter> line = linesOf(dune).at(0);
    // A share of 0.05 is shown as 5 per cent. The difference is negative because absorption lowers
    // the damage, and the original difference keeps the plain sign.
    EXPECT_FLOAT_EQ(line->DeltaValue(), -5);
    EXPECT_FLOAT_EQ(line->OrigDeltaValue(), 5);
}

TEST_F(HangarPartsTest, TheBackdropClearsForTabsWhoseGoodsShowOnTheCar)
{
    Begin();
    KELGUI::Show({KELWindow::Background});
    // Tells the background's controller about a tab directly, so the shop needn't be open, and
    // returns how opaque its first active graphic is.
    auto coverOn = [&](ConsumableSlotType tab) {
        KELGUI::GetWindowController(KELWindow::Background)->KELEventHandler(KELEvent::ShopTab, *KELParams::New({tab}));
        Settle();
        return View(KELWindow::Background).Here().GetBelow<Graphic>(Inactive::Skip)->Shown().a;
    };
    Settle();
    EXPECT_EQ(coverOn(ConsumableSlotType::Camouflages), 0);
    EXPECT_GT(coverOn(ConsumableSlotType::Wheels), 0);
}

TEST_F(HangarPartsTest, AnOpenPageFollowsTheWindowsShape)
{
    Begin();
    const auto open = [&](VNPage page) {
        NIMBOManager::Layout(page, KELParams::New({DonationType::Units}));
        Run(1.5);
    };
    // The right edge of the list's last child, measured on the canvas so that values from two
    // layouts can be compared.
    const auto rightEdge = [&](KELWindow window, const char* list) {
        return LayoutRect::Find(*View(window).Here().Find(list)->Children().back())->OnCanvas().Max.x;
    };
    for (const auto& [page, window, list] : {std::tuple(VNPage::Shop, KELWindow::Shop, "Tabs"),
             {VNPage::Map, KELWindow::GlobalMap, "List/Cards"}, {VNPage::Donation, KELWindow::Donation, "Row/Cards"}})
    {
        // Each page first opens at the narrower size and is widened while open. The same page
        // opened afresh at the wider size then gives the edge to compare with.
        Screen::SetSize({1920, 1080});
        open(page);
        Screen::SetSize({2400, 1080});
        Run(0.5);
        const float resized = rightEdge(window, list);
        // Going to the hangar in between makes the next opening a new one; without it the page
        // might keep its resized layout and be compared with itself.
        open(VNPage::Hangar);
        open(page);
        EXPECT_NEAR(resized, rightEdge(window, list), 1) << NameOf(window);
        open(VNPage::Hangar);
    }
}
