/*
 * Checks when a press on a button with a price counts as meant: the player must have had time to
 * see the offer, and a change to the offer starts that time anew. The fixture builds a small shop,
 * and Tap() presses its button by the pointer and returns the events that reached the listener,
 * while the later tests ask DeliberatePress::Counts directly. All times are relative to the last
 * change or press, so the Run() before each check decides its outcome.
 */
#include "game/ui/framework/views/DeliberatePress.h"
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A shop with one button for a price, and a harmless one beside it.
class DeliberatePressTest : public UITest
{
protected:
    void SetUp() override
    {
        UITest::SetUp();
        // "Goods" stands outside the button, so that changes to the rest of the window can be
        // tested too. "Look" has no price, which makes it the harmless one.
        Window(KELWindow::Shop, R"("VNController": {}, "children": [
            { "name": "Goods", "Text": { "text": "Hubcaps" } },
            { "name": "Buy", "extends": "Button", "children": [
                { "name": "Text", "Text": { "text": "Buy" } }, { "name": "Price", "Text": {} }] },
            { "name": "Look", "extends": "Button", "rect": { "position": [0, 300] } }])");
        // Both keys of the shop extend this resource, so it is written before the window is
        // opened.
        Write("resources/Button.object.json", R"({ "rect": { "size": [200, 100] }, "Image": {}, "VNController": {},
            "KELView": { "type": "Item", "item": "Button", "isSelectable": false, "animationBlocksInputLocal": false } })");
        // These two windows are needed only to cover the shop in the cases below.
        for (KELWindow window : {KELWindow::Tasks, KELWindow::Locker})
            Window(window, R"("VNController": {})");
        shop = &Open(KELWindow::Shop)->View();
        buy = &*shop->Here().Find("Buy")->Get<KELView>();
        buy->OnState().Add(&*buy, [this](const KELViewEventArgs& e) { told += NameOf(e.viewEvent) + " "; });
        SetPrice(100);
    }

    void SetPrice(int amount, CurrencyType currency = CurrencyType::Silver)
    {
        buy->SetWidget("Price", New<PriceTag>(CurrencyValue(currency, amount)));
    }

    /// Returns what the button's controller has heard of it.
    std::string Tap()
    {
        // The events of earlier taps are dropped, so each result stands for one tap.
        told.clear();
        const Vec3 place = buy->Here().Position();
        Pointer::MoveTo({place.x, place.y});
        Pointer::Set(0, true);
        // Press and release get a frame each, so that the game sees both states.
        Frame();
        Pointer::Set(0, false);
        Frame();
        return told;
    }

    KELView* shop = nullptr;
    KELView* buy = nullptr;
    std::string told;
};
}

TEST_F(DeliberatePressTest, APressCountsOnceThePlayerHasSeenWhatItPaysFor)
{
    // The presses are 0.3 s apart. By the third about 0.9 s have passed since the shop opened, yet
    // it doesn't count either: each press that comes too early starts the wait again. After a
    // pause of 0.4 s the next one counts.
    for (int press = 0; press < 3; ++press)
    {
        Run(0.3);
        EXPECT_EQ(Tap(), "MouseUp ") << "too early, or one of many without a pause";
    }
    EXPECT_TRUE(DeliberatePress::Counts(*shop->Here().Find("Look"))) << "a harmless one always counts";
    Run(0.4);
    EXPECT_EQ(Tap(), "MouseDown MouseUp Click ");
}

TEST_F(DeliberatePressTest, ANewOfferHasToBeSeenAnew)
{
    struct Case
    {
        const char* what;
        std::function<void()> change;
        bool isNew;
    };
    // The cases run in this order on one shop, and each starts from what the last one left. So 91
    // is a higher price because 90 came before it, although the first price was 100. Likewise the
    // button moves by 200 and then by only 30. A number that runs in the caption is no new offer,
    // but another digit in a name is.
    const Case cases[] = {
        {"nothing", [] {}, false},
        {"another caption", [&] { buy->SetWidget("Text", "Sell 12 s"); }, true},
        {"a running time", [&] { buy->SetWidget("Text", "Sell 9 s"); }, false},
        {"a lower price", [&] { SetPrice(90); }, false},
        {"a higher price", [&] { SetPrice(91); }, true},
        {"another currency", [&] { SetPrice(5, CurrencyType::Gold); }, true},
        {"other goods", [&] { shop->SetWidget("Goods", "Mudguards"); }, true},
        {"another player's name", [&] { shop->SetWidget("Goods", "Rustbucket17"); }, true},
        {"a name with another digit", [&] { shop->SetWidget("Goods", "Rustbucket18"); }, true},
        {"a list that scrolls",
            [&] {
                buy->Here().SetLocalPosition({0, 200, 0});
            },
            true},
        {"a small movement",
            [&] {
                buy->Here().SetLocalPosition({0, 170, 0});
            },
            false},
        {"shown again",
            [&] {
                shop->Here().SetActive(false);
                shop->Here().SetActive(true);
            },
            true},
        {"uncovered",
            [] {
                KELGUI::Show({KELWindow::Tasks});
                KELGUI::Hide({KELWindow::Tasks});
            },
            true},
        {"seen behind the waiting wheel",
            [] {
                KELGUI::Show({KELWindow::Locker});
                KELGUI::Hide({KELWindow::Locker});
            },
            false},
    };
    for (const Case& test : cases)
    {
        // Half a second is longer than the wait, so the button counts before each change. The
        // check follows without a frame between, so a new offer has to be noticed at once.
        Run(0.5);
        test.change();
        EXPECT_EQ(DeliberatePress::Counts(buy->Here()), !test.isNew) << test.what;
    }
}

/// What is pressed during a long frame was aimed at the picture before it.
TEST_F(DeliberatePressTest, ALongFrameShowsLittle)
{
    // A single frame of 2 s is longer than any wait above, but the player saw nothing new during
    // it, so its length must not count as time to look.
    Frame(2);
    EXPECT_FALSE(DeliberatePress::Counts(buy->Here()));
}
