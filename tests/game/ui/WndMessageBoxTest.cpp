/*
 * Checks the message box from the question to its answer. Ask raises a MessageBox event with the
 * texts and optional prices, and Answer clicks a button and returns the values of the
 * MessageBoxResult. Other tests press keys through the fake input, or look at the box's widgets
 * and its place among the windows. Only one question can be open at a time, so tests that ask
 * again first let the old box disappear.
 */
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/ui/UIPageTest.h"

using namespace engine;
using namespace KV;
using enum KV::MessageBoxType;

namespace
{
constexpr const char *cancel = "Main/Cancel", *accept = "Main/Accept", *close = "Main/Close";

class WndMessageBoxTest : public UIPageTest
{
protected:
    // The values are the type, the title, the message, the text of the accept button, that of the
    // cancel button and then `more`. Without a cancel text the rest moves up: a price stands at
    // index 4 instead of 5.
    void Ask(MessageBoxType type, ValueList more = {}, bool hasCancel = true)
    {
        ValueList values{type, "Sell it?", "It is gone then.", "Sell"};
        if (hasCancel)
            values.push_back("Keep");
        values.insert(values.end(), more.begin(), more.end());
        KELGUI::Event(KELEvent::MessageBox, values);
        Run(0.6);
    }
    // Dereferences the controller, so this may only be called while the box is open.
    KELController& Box() { return *KELGUI::GetWindowController(KELWindow::MessageBox); }
    KELView& Part(const char* path) { return *Box().Here().Find(path)->Get<KELView>(); }
    KELView& Main() { return Part("Main"); }
    /// Returns the values of the MessageBoxResult that a click raises, or nothing.
    ValueList Answer(const char* button)
    {
        // Clearing first keeps an earlier answer from being returned. If the click raises no
        // result, the list is empty.
        events->heard.clear();
        UIPageTest::Click(Part(button));
        return events->Last(KELEvent::MessageBoxResult)->GetParam();
    }
};

TEST_F(WndMessageBoxTest, TheAnswerNamesWhatIsMissing)
{
    auto price = [](CurrencyType type) { return ValueList{New<CurrencyValue>(type, 100)}; };
    Ask(BuySlot);
    EXPECT_EQ(Answer(cancel), ValueList({BuySlot, false}));
    // A question that comes while another is open is dropped, so the answered box needs time to
    // go.
    Run(0.5);
    Ask(NotEnoughMoney, price(CurrencyType::Gold));
    // Accepting names the currency to buy as a third value. For Exp there is no such value, and
    // even the accept button answers false.
    EXPECT_EQ(Answer(accept), ValueList({NotEnoughMoney, true, DonationType::Gold}));
    Run(0.5);
    Ask(NotEnoughMoney, price(CurrencyType::Exp));
    EXPECT_EQ(Answer(accept), ValueList({NotEnoughMoney, false}));
    Run(0.5);
    const auto listener = Fake<FakeListener>();
    options->AddSubscriber(listener);
    Ask(ServerSelect);
    Answer(accept);
    // Here the answer's effect shows in the options, which announce one change of settings.
    EXPECT_EQ(listener->Count(Message::SettingsChanged), 1);
    Run(0.5);
    Ask(BuySlot);
    // The close button ends the question without any result, unlike cancel, which answers false.
    EXPECT_EQ(Answer(close), ValueList());
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
}

TEST_F(WndMessageBoxTest, ASecondQuestionIsDropped)
{
    Ask(BuySlot);
    // Raised directly, without the wait in Ask, while the first box is still open.
    KELGUI::Event(KELEvent::MessageBox, {Quit, "Leave?", "", "Yes", "No"});
    Run(0.5);
    EXPECT_EQ(Main().GetWidget("Title")->Content(), "Sell it?");
    EXPECT_EQ(Answer(accept), ValueList({BuySlot, true}));
}

TEST_F(WndMessageBoxTest, WithoutACancelTextThereIsOneButton)
{
    Ask(Notification, {}, false);
    Save("message-notice");
    EXPECT_FALSE(Part(cancel).Here().IsActive());
    // With a single button the accept button moves to x = 0.
    EXPECT_EQ(Part(accept).Rect().AnchoredPosition(), Vec2({0, 109}));
    EXPECT_EQ(Answer(accept), ValueList({Notification, true}));
}

TEST_F(WndMessageBoxTest, EnterAndSpacePressTheMainButtonUnlessThePlayerMayRegretIt)
{
    // Key messages reach the box through NIMBOInput, so it is added here and gets a frame to
    // start.
    Manager().Here().Add<NIMBOInput>();
    Frame();
    struct Case
    {
        MessageBoxType type;
        bool hasCancel, isAnswered;
        ValueList price;
    };
    const ValueList price{New<CurrencyValue>(CurrencyType::Gold, 100)};
    // Cases without a price leave the last field empty. Leaving for the hangar, blocking a player
    // and buying for a price must not be confirmed by a key.
    const Case cases[] = {{Notification, false, true}, {NotEnoughMoneyNotification, false, true, price},
        {Quit, true, true}, {QuitToHangar, true, false}, {BlockPlayer, true, false}, {BuySlot, true, false, price}};
    for (const Case& c : cases)
        for (ButtonKey key : {ButtonKey::BattleChat, ButtonKey::Space})
        {
            Ask(c.type, c.price, c.hasCancel);
            events->heard.clear();
            input->Event(Message::Button, {ButtonMode::Down, key});
            // No frame runs after the key, so the answer must come at once. Without an answer the
            // bag is empty and Bool gives false.
            EXPECT_EQ(events->Last(KELEvent::MessageBoxResult)->Bool(), c.isAnswered) << NameOf(c.type);
            // An unanswered box would stay open and swallow the next question.
            KELGUI::Hide({KELWindow::MessageBox});
            Run(0.5);
        }
}

TEST_F(WndMessageBoxTest, OnASlowConnectionOnlyAClickLeavesTheBattle)
{
    Manager().Here().Add<NIMBOInput>();
    Frame();
    Ask(SlowConnection);
    // Cancel doesn't answer {SlowConnection, false} but raises the answer of another question, the
    // one that leaves the battle.
    EXPECT_EQ(Answer(cancel), ValueList({QuitToHangar, true}));
    Run(0.5);
    for (ButtonKey key : {ButtonKey::Esc, ButtonKey::BattleChat, ButtonKey::Space})
    {
        Ask(SlowConnection);
        events->heard.clear();
        input->Event(Message::Button, {ButtonMode::Down, key});
        // All three keys, even Esc, give the answer that stays in the battle.
        EXPECT_EQ(events->Last(KELEvent::MessageBoxResult)->GetParam(), ValueList({SlowConnection, true}));
        Run(0.5);
    }
}

TEST_F(WndMessageBoxTest, ALostServerIsNamedAboveTheQuestion)
{
    Ask(Reconnect);
    Save("message-reconnect");
    EXPECT_EQ(Main().GetWidget("Tip")->Content(), "The game server doesn't answer.");
    // Y grows upwards, so the message must lie more than 50 units below the tip.
    EXPECT_LT(Main().GetWidget("Message")->Position().y, Main().GetWidget("Tip")->Position().y - 50);
}

TEST_F(WndMessageBoxTest, ShowsBothPrices)
{
    auto both = New<Currency>();
    both->Add(CurrencyType::Silver, 1500);
    both->Add(CurrencyType::Gold, 20);
    Ask(UnitMax, {both});
    Save("message-prices");
    // The silver comes first. Amounts get a plus sign and a space between thousands: 1500 becomes
    // "+1 500".
    EXPECT_EQ(Main().GetWidget("PriceValue_1")->Content(), "+1 500");
    EXPECT_EQ(Main().GetWidget("PriceValue_2")->Content(), "+20");
    EXPECT_TRUE(Main().GetWidget("PriceValue_2")->Text()->Here().IsActiveInTree());
    Answer(cancel);
    Run(0.5);

    Ask(BuySlot, {New<CurrencyValue>(CurrencyType::Gold, 0)});
    // A price of 0 is shown as a word, without the currency's icon and without a second price.
    EXPECT_EQ(Main().GetWidget("PriceValue_1")->Content(), KELGUI::Localize("UI_Free"));
    EXPECT_FALSE(Main().GetWidget("PriceType_1")->Image()->Here().IsActive());
    // The text may be hidden through a parent, so the whole tree above it counts.
    EXPECT_FALSE(Main().GetWidget("PriceValue_2")->Text()->Here().IsActiveInTree());
}

TEST_F(WndMessageBoxTest, StaysAboveWhatOpensLater)
{
    Ask(BuySlot);
    OpenPage(0);
    // A higher sibling index is drawn later and so on top. The page opens after the box but must
    // stay below it.
    EXPECT_GT(Box().Here().SiblingIndex(), Page().Here().SiblingIndex());

    KELGUI::Event(KELEvent::LockUI, {true});
    Run(0.3);
    Save("locker");
    // The locker must cover even the message box, or its buttons could still be used during a
    // lock.
    EXPECT_GT(KELGUI::GetWindowSiblingIndex(KELWindow::Locker), Box().Here().SiblingIndex());
    KELGUI::Event(KELEvent::LockUI, {false});
    Run(0.5);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Locker));
}
}
