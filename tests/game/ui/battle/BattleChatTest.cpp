/*
 * Writes lines into the battle chat and checks which of them reach the message window, and in what
 * order. Tests call Enter first, then Say or Begin, and read the outcome with Lines. Lines sent in
 * quick succession wait for their turn, so the lengths of the Run calls are part of what is
 * tested.
 */
#include "engine/input/Keyboard.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/battle/chat/WndBattleChatMessage.h"
#include "game/ui/framework/views/KELWidget.h"
#include "server/store/Database.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

#include <gmock/gmock-matchers.h>

using namespace engine;
using namespace KV;
using testing::ElementsAre;

class BattleChatTest : public BattleScreensTest
{
protected:
    static constexpr KELWindow chat = KELWindow::BattleChat;

    void Enter()
    {
        EnterQuietBattle(1);
        Run(1);
    }
    // The chat has to be closed beforehand: in an open one, Enter sends the line instead.
    void Begin(const std::string& text)
    {
        Press(Key::Enter);
        Run(0.4);
        Type(text);
    }
    void Say(const std::string& line)
    {
        Begin(line);
        Press(Key::Enter);
        Run(0.3);
    }
    /// What the team reads, from the oldest line on.
    std::vector<std::string> Lines()
    {
        std::vector<std::string> lines;
        for (const auto& line : WindowOf<WndBattleChatMessage>(KELWindow::BattleChatMessage).Items())
            lines.push_back(TextOf(line->View(), "TextRight"));
        return lines;
    }
};

TEST_F(BattleChatTest, LinesInARowGoOutByThemselvesAndLeaveTheNextOneAlone)
{
    Enter();
    for (const char* line : {"one", "two", "three"})
        Say(line);
    Begin("enemy at the b");
    Run(3);
    // The third line is still waiting, although it was sent before the fourth was begun.
    EXPECT_THAT(Lines(), ElementsAre("one", "two"));
    // Completes "enemy at the b". Had the sending of an earlier line touched the field, the last
    // check would not find the whole sentence.
    Type("ase");
    Picture("chat-waiting");
    Press(Key::Enter);
    Run(0.3);
    Press(Key::Esc);
    AwaitWindow(KELWindow::Settings);
    // The two remaining lines have to go out although the settings have been opened over the
    // battle.
    Run(6);
    Press(Key::Esc);
    Run(1);
    EXPECT_THAT(Lines(), ElementsAre("one", "two", "three", "enemy at the base"));
}

TEST_F(BattleChatTest, ALongLineIsReadToItsEnd)
{
    Enter();
    const std::string longest =
        "Two of them wait behind the shed, one has hot shells and hardly any plates left, so let the "
        "heavy cars go round the left side while the rest of us hold the ramp until they turn their "
        "backs on us, OK?!";
    ASSERT_EQ(longest.size(), 200u);
    Say(longest);
    Run(3);
    Say("go");
    Run(3);
    Picture("chat-long");
    EXPECT_THAT(Lines(), ElementsAre(longest, "go"));
    const KELWidget& words =
        *WindowOf<WndBattleChatMessage>(KELWindow::BattleChatMessage).Items().front()->View().GetWidget("TextRight");
    // The content alone would not show a cut. The last letter laid out has to be byte 199 of the
    // 200.
    EXPECT_EQ(words.Text()->Lines().back().letters.back().byte, int(longest.size()) - 1);
}

TEST_F(BattleChatTest, AGamepadChoosesAPhraseWhileACarMustBeChosen)
{
    Enter();
    PressPad(PadButton::RightStick);
    PressPad(PadButton::B);
    // The chat has been opened and closed once in the car before it is needed over the choice of
    // the next one.
    Kill(Me(), *Enemies()[0]);
    AwaitWindow(KELWindow::UnitSelection);
    PressPad(PadButton::RightStick, 0.5);
    Picture("pad-chat-over-choice");
    PressPad(PadButton::Down);
    PressPad(PadButton::A, 1);
    EXPECT_EQ(Lines().back(), "Follow me");
    EXPECT_FALSE(ShowsText(chat, "Team chat"));
    Picture("pad-after-chat-over-choice");
}

TEST_F(BattleChatTest, WhatIsGivenUpWithEscIsNotSentLater)
{
    Enter();
    Begin("half a th");
    Keyboard::Type("ought");   // in the frame of Esc
    Press(Key::Esc);
    Run(1);
    // Nothing is typed this time, so any text in the field would be a remainder of the line given
    // up.
    Begin("");
    EXPECT_FALSE(ShowsText(chat, "half a thought"));
    // Enter on an empty line closes the chat and sends nothing.
    Press(Key::Enter);
    Run(1);
    EXPECT_FALSE(ShowsText(chat, "Team chat"));
    EXPECT_THAT(Lines(), ElementsAre());
}

TEST_F(BattleChatTest, ALineWithoutAnAnswerIsTriedAgain)
{
    Enter();
    StopServer();
    Expect("Route /data/SendBattleChatMessage");
    Say("are you there?");
    Run(1);
    EXPECT_THAT(Lines(), ElementsAre());
    StartServer();
    // Nothing is typed again; the line has to be kept and sent anew by the chat itself.
    Run(4);
    EXPECT_THAT(Lines(), ElementsAre("are you there?"));
}

TEST_F(BattleChatTest, ABanIsToldOnceForAllLinesThatWait)
{
    Enter();
    // Without a WHERE clause the ban applies to every player in the database.
    server::Database(serverOptions.Database).Run("UPDATE players SET chat_ban_until = ?", Now() + Hour);
    // The server is held so that both lines are under way before the ban is answered.
    HoldServer(true);
    Say("one");
    Say("two");
    HoldServer(false);
    AwaitWindow(KELWindow::MessageBox);
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "You can write in the chat again in"));
    ClickText(KELWindow::MessageBox, "OK");
    // Long enough for the second line to bring up another box, if it were going to.
    Run(8);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_THAT(Lines(), ElementsAre());
}
