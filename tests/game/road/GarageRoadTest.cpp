/*
 * Carries out the steps through the garage that the tests share: preparing the server's tables,
 * finding cards and buttons, clicking them, answering boxes and coming back from a battle. The
 * clicking helpers find their target in the open windows, click it and settle, so that the next
 * call meets a garage at rest. The fixture keeps no state of its own: money, cars and cards are
 * looked up again on each call. Changes to the start record have to come before Begin.
 */
#include "tests/game/road/GarageRoadTest.h"

#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Text.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/ads/AdsData.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/progression/RewardData.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "game/ui/hangar/production/ProductionTexts.h"
#include "game/ui/hangar/vehicle/ItemBottom.h"

using namespace engine;
using namespace KV;

void GarageRoadTest::SetStartValue(const std::string& key, Json value)
{
    EditTable("rules", [&](Json& rules) { rules.At("readyPlayer").At("record").Set(key, value); });
}

void GarageRoadTest::BeginWithSale()
{
    SetStartValue("Experience", 3000);
    SetStartValue("LastLevelUpAward", 9);
    Begin();
    // A failed ASSERT leaves only this helper, and the calling test goes on. The same holds for
    // UseItem, UseOption and AnswerBox.
    ASSERT_TRUE(RunUntilOpen(KELWindow::FullScreenSale, 5));
    Settle();
}

void GarageRoadTest::OfferVideos()
{
    Json offer = Json::Object({{"adsWatches", 1}});
    // EditTable serves to read here: the rewards are copied out of the rules into the offer.
    EditTable("rules", [&](Json& rules) { offer.Set("rewardsData", rules["advertising"]["rewards"]); });
    // The offer goes straight to the game's own controller, without a request to the server, and
    // the event then starts the advertising.
    Services::Project().Get<IAdvertisingController>()->SetAdvertisingData(New<AdsData>(offer));
    KELGUI::Event(KELEvent::AdvertisingStart, {true});
    Settle();
}

void GarageRoadTest::RaisePrices(Json& table, int factor)
{
    // Objects multiply their own prices and then pass the call on to their members, lists pass it
    // to their entries, and any other value ends the descent.
    if (table.IsObject())
    {
        // The key "value" counts as a price only beside "currency" or as the sole member. With a
        // factor of 2000, {"value": 500} becomes 1,000,000, while a "value" beside some other key
        // stays as it is.
        const bool isAmount = table.Find("currency") || table.Count() == 1;   // a garage slot's price has only a value
        for (const char* key : {"price", "exp", "gold", "silver", "value"})
            if (table[key].IsNumber() && (key != std::string("value") || isAmount))
                table.Set(key, table[key].Whole() * factor);
        // The calls change values inside the members but add no key to this table, so the loop
        // over it stays valid.
        for (const auto& [key, member] : table.Members())
            RaisePrices(table.At(key), factor);
    }
    else if (table.IsList())
        for (Json& entry : table.Items())
            RaisePrices(entry, factor);
}

void GarageRoadTest::Restart()
{
    // The server isn't started again, so the new game has to take its state from the one that is
    // already running.
    StartGame();
    EnterHangar();
}

Currency& GarageRoadTest::Balance() { return Services::Project().Get<IProfile>()->Balance(); }

// The result is dereferenced unchecked, so the id must belong to a car in the game's data.
IUnitHangar& GarageRoadTest::Car(int id) { return *Services::Project().Get<IMainData>()->GetUnitHangar(id); }

int GarageRoadTest::CountOf(int car, int consumable)
{
    // A consumable that the car doesn't carry counts as 0.
    Ref<IConsumable> item = Car(car).InstalledConsumables().GetByID(consumable);
    return item ? item->Amount()->Whole() : 0;
}

bool GarageRoadTest::IsOpen(KELWindow window) { return KELGUI::WindowExists(window); }

void GarageRoadTest::Use(KELWindow window, const std::string& path)
{
    Click(View(window, path));
    Settle();
}

void GarageRoadTest::UseText(KELWindow window, const std::string& text)
{
    ClickText(window, text);
    Settle();
}

void GarageRoadTest::UseCard(size_t index)
{
    Click(KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items().at(index)->View());
    Settle();
}

std::optional<size_t> GarageRoadTest::CardOf(int item)
{
    const auto& cards = KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items();
    // Treats the cards as ItemBottom with content, so it suits the strip while the shop fills it.
    auto card = std::ranges::find(
        cards, item, [](const Ref<VNController>& any) { return any.As<ItemBottom>()->Content()->ID(); });
    return card == cards.end() ? std::nullopt : std::optional(size_t(card - cards.begin()));
}

void GarageRoadTest::UseItem(int id)
{
    const std::optional<size_t> card = CardOf(id);
    ASSERT_TRUE(card) << "the shop doesn't show item " << id;
    UseCard(*card);
}

void GarageRoadTest::UseOption(const std::string& text)
{
    // The search starts at the scene's root, since the open list belongs to no window that could
    // be asked for it.
    SceneObject& root = KELGUI::GetWindowController(KELWindow::PanelTop)->Here().Root();
    Ref<SceneObject> found;
    // The loop runs to its end, so of several equal labels the last one is clicked.
    for (const Ref<Text>& label : root.AllBelow<Text>(Inactive::Skip))
        if (label->Content() == text)
            found = label->Here();
    ASSERT_TRUE(found) << text;
    Click(*found);
    Settle();
}

size_t GarageRoadTest::CardCount()
{
    return KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items().size();
}

KELView& GarageRoadTest::ProductionButton(int id)
{
    return KELGUI::GetController(KELItem::ItemProduction, id)
        ->GetChild(KELItem::Button, int(ProductionPurpose::Act))
        ->View();
}

void GarageRoadTest::OpenTree()
{
    Use(KELWindow::Hangar, "CarsPlace/Cars");
    Run(2);
}

void GarageRoadTest::Preview(const std::string& car) { Use(KELWindow::TavroTree, "Tree/Scroll/Cards/" + car + "/Eye"); }

void GarageRoadTest::OpenShop(const std::string& tab)
{
    // An open shop only changes its tab, so tests can call this from any of its tabs. OpenBank
    // does the same for the bank.
    if (!IsOpen(KELWindow::Shop))
        Use(KELWindow::PanelBot, "Upgrades/Button");
    UseText(KELWindow::Shop, tab);
}

void GarageRoadTest::OpenBank(const std::string& tab)
{
    if (!IsOpen(KELWindow::Donation))
        Use(KELWindow::PanelTop, "Balances/Gold");
    UseText(KELWindow::Donation, tab);
}

void GarageRoadTest::AnswerBox(const std::string& expected, const std::string& button)
{
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox)) << expected;
    Settle();
    // A wrong text is reported, but the button is still pressed, so the box doesn't block the
    // steps that follow.
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, expected))
        << expected << " in " << Join(VisibleTexts(KELWindow::MessageBox), " | ");
    UseText(KELWindow::MessageBox, button);
}

int64_t GarageRoadTest::WinAndReturn()
{
    const int64_t before = Balance().Silver();
    Truce();
    Run(20);   // the server pays only for what the time allows
    // One kill ends the battle, as there is a single bot.
    Kill(*Enemies().at(0), Me());
    Run(2.1);
    ReturnToHangar();
    Use(KELWindow::BattleResult, "Page/Rewards/General/Button");
    Run(2);
    // This window comes only when the battle has raised the rank.
    if (IsOpen(KELWindow::RankUp))
        Press(Key::Esc);
    Run(2);
    // The difference holds everything that moved the silver between the two readings, not just the
    // reward.
    return Balance().Silver() - before;
}
