/*
 * Checks what the cards of the bottom strip show, for cars and for the shop's goods, and which
 * card counts as chosen. Shown reduces a card to one comma-separated line, and the tests compare
 * that line with an exact text or a pattern. Tests that need other data edit the server's tables
 * before Begin, because Begin starts the server.
 */
#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "tests/game/road/GarageRoadTest.h"

#include <gmock/gmock-more-matchers.h>

using namespace engine;
using namespace KV;
using testing::Contains;
using testing::Each;
using testing::MatchesRegex;

/// What the cards of the hangar's strip tell.
class GarageCardsTest : public GarageRoadTest
{
protected:
    static WndPanelBot& Strip() { return *KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>(); }

    /// The card's visible texts, and "in stock" or "installed" for its ticks.
    static std::string Shown(size_t card)
    {
        // The parts follow the order of the card's widgets, so the expected lines depend on that
        // order. Widgets that aren't live and empty texts leave no trace, not even a comma.
        std::vector<std::string> shown;
        for (const Ref<KELWidget>& widget : Strip().Items().at(card)->View().Widgets())
            if (!widget->Widget().IsLive())
                continue;
            else if (widget->IsText() && !widget->Content().empty())
                shown.push_back(widget->Content());
            else if (widget->Name() == "Cons_Bought")
                shown.push_back("in stock");
            else if (widget->Name() == "Cons_Installed")
                shown.push_back("installed");
        return Join(shown, ", ");
    }
};

TEST_F(GarageCardsTest, EachKindTellsWhatThePlayerChoosesBy)
{
    Begin();
    const struct
    {
        // Empty for the strip of cars, which is there before the shop opens. That row has to come
        // first, as the later ones leave the shop open.
        const char* tab;
        // Has to match the whole line of each card, not just a part of it.
        const char* every;
        // Has to match at least one card, which proves that an optional part of the other pattern
        // really occurs.
        const char* some;
    } cases[] = {
        {"", "[A-Z][a-z]+, I+(, x2)?|Buy a car|New slot", "Dustfinch, I, x2"},
        {"Upgrades", "[A-Z][a-z]+", "Gun"},
        {"Camouflage", "[0-9 ]+(, -[0-9]+%)?", "[0-9 ]+, -25%"},
        {"Consumables", "[0-9 ]+(, in stock)?", "[0-9 ]+, in stock"},
    };
    for (const auto& [tab, every, some] : cases)
    {
        SCOPED_TRACE(tab);
        if (*tab)
            OpenShop(tab);
        std::vector<std::string> shown;
        for (size_t card = 0; card < CardCount(); ++card)
            shown.push_back(Shown(card));
        EXPECT_THAT(shown, testing::AllOf(Each(MatchesRegex(every)), Contains(MatchesRegex(some))));
    }
}

TEST_F(GarageCardsTest, ABoughtPaintCountsItsTime)
{
    EditTable("options", [](Json& options) {
        // 30 hours read as "1 d. 6 h. 0 m." at first. Two hours later 28 would be left, and the
        // two seconds run after that push the display just below, to "1 d. 3 h. 59 m.".
        for (Json& item : options.At("TavroData").At("consumables").Items())
            item.Set("lifetime", 30);   // hours
    });
    Begin();
    OpenShop("Camouflage");
    UseCard(1);
    Use(KELWindow::Shop, "Info/Buy");
    EXPECT_EQ(Shown(1), "1 d. 6 h. 0 m., installed");
    Later(2 * Hour);
    Run(2);
    EXPECT_EQ(Shown(1), "1 d. 3 h. 59 m., installed");
    Back();
    // Back has left the shop, so the same index now means the second car.
    EXPECT_EQ(Shown(1), "Tinhorn, I, x2");
}

TEST_F(GarageCardsTest, ACarWithoutShellsSaysSoUntilItHasSomeAgain)
{
    Begin();
    std::vector<Ref<IUIConsumable>> shells =
        Car(Dustfinch).InstalledConsumables().GetListBySlotType<IUIConsumable>(ConsumableSlotType::Ammunition);
    // Gives all kinds of shells the same count directly in the game's data, then tells the
    // interface by an event.
    auto load = [&](float count) {
        for (const Ref<IUIConsumable>& kind : shells)
            kind->Amount()->SetCurrent(count);
        KELGUI::Event(KELEvent::ConsumableBought, {shells, true});
    };
    load(0);
    EXPECT_EQ(Shown(0), "No ammo, Dustfinch, I, x2");
    load(1);
    EXPECT_EQ(Shown(0), "Dustfinch, I, x2");
}

TEST_F(GarageCardsTest, OneCarIsChosenInAStripThatIsLongerThanTheScreen)
{
    constexpr int cars = 10;
    EditTable("rules", [](Json& rules) {
        Json& player = rules.At("readyPlayer");
        // One entry with ten ids replaces the shipped list of vehicles. The slots are raised to
        // the same number, so each car has one.
        player.At("vehicles").Items().resize(1);
        player.At("vehicles").Items().front().Set("ids", *Json::Parse("[1, 2, 3, 4, 5, 6, 7, 8, 9, 10]"));
        player.At("record").Set("TavroSlots", cars);
    });
    Begin();
    // To the last card, back to the first and to the last again, so the choice crosses the strip
    // both ways.
    for (size_t card : {cars - 1, 0, cars - 1})
    {
        Strip().ScrollTo(int(card));
        Settle();
        UseCard(card);
        // The count shows that the former card has lost its mark. The check after it shows that
        // the mark is on the right card.
        EXPECT_EQ(
            std::ranges::count_if(Strip().Items(), [](const auto& item) { return item->View().IsSelected(); }), 1);
        EXPECT_TRUE(Strip().Items().at(card)->View().IsSelected());
    }
}
