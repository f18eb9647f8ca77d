/*
 * Uses the chat window as a player would, with clicks and keys, against a server that the tests
 * can stop, hold back or rob of an answer. Other players act through clients of their own, and the
 * window learns of it by polling, so a test lets a poll pass before it looks. Rows are read from
 * the top, where the newest line stands. What the server knows outlasts a restart of the game, so
 * many tests prepare players and clans first and then start anew. The last test makes one long
 * tour in each of two languages.
 */
#include "engine/base/App.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/controls/TextField.h"
#include "game/chat/windows/ChatPanel.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/road/LossyLine.h"
#include "tests/game/road/SampleWorldTest.h"

#include <gmock/gmock-more-matchers.h>

using namespace engine;
using namespace KV;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class ChatRoadTest : public SampleWorldTest
{
protected:
    using Texts = std::vector<std::string>;
    static constexpr KELWindow chat = KELWindow::Chat;
    // Long enough for an open window to poll and to show the answer.
    static constexpr double pollSeconds = 5.2;

    // These short forms hide the base's methods of the same name, so the base must be named to
    // reach them.
    void Use(const std::string& path) { GarageRoadTest::Use(chat, path); }
    void UseText(const std::string& key) { GarageRoadTest::UseText(chat, KELGUI::Localize(key)); }
    void OpenChat() { GarageRoadTest::Use(KELWindow::PanelTop, "Balances/ChatPlace/Chat"); }
    // Typing adds to what the field already holds. After a line that was refused and kept, a test
    // has to clear the field first.
    void Send(const std::string& text)
    {
        Click(Field().Here());
        Type(text);
        Use("Page/Input/Send");
    }
    /// The server takes the line, but its answer is lost.
    void SendWithoutAnswer(const std::string& text)
    {
        // The lossy line stands between game and server only until this method returns, so the
        // server's own address is remembered and put back.
        const std::string server = Http::Manager::Instance().server;
        LossyLine line(NewClient());
        line.LoseAnswers("/data/SetChatMessage", 1);
        Expect("Route /data/SetChatMessage");
        Send(text);
        AnswerBox("SetChatMessage", "OK");
        Http::Manager::Instance().server = server;
    }
    /// The player founds a clan on the server's page, and the game starts anew.
    void FoundOwnClan()
    {
        TestClient me = Me();
        me.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
        Restart();
    }
    void AskToJoin(TestClient& player)
    {
        // The clan's id comes from the tested player's own profile, so he must have founded his
        // clan before.
        const int clan = Me().Profile()["ClanInfo"]["id"].Int();
        Request(player, DataKey::ClanActionAddRequest, {{"clanId", std::to_string(clan)}});
    }
    /// Returns another player, who has written "Rude" to everybody.
    TestClient BeginAsModerator()
    {
        StartServer();
        TestClient other = OtherPlayer("Adaline");
        Say(other, "Rude");
        Restart();
        TestClient me = Me();
        // The right is granted while the game is already running. Both tests that begin here start
        // the game anew afterwards, one of them through FoundOwnClan.
        MakeModerator(me);
        return other;
    }

    // Looked up anew at each call, so a test may close and reopen the window in between. The
    // window must be open.
    TextField& Field() { return *View(chat).Here().Find("Page/Input/Field")->Get<TextField>(); }
    ChatPanel& Panel() { return *View(chat).Here().AllBelow<ChatPanel>(Inactive::Skip).at(0); }
    /// From the top.
    std::vector<Ref<ItemChat>> Rows() { return Panel().Here().AllBelow<ItemChat>(Inactive::Skip); }
    // Date rows count as lines too, with the date as their message. A date stands below the lines
    // of its day.
    Texts Lines()
    {
        Texts lines;
        for (const Ref<ItemChat>& row : Rows())
            lines.push_back(row->Content().Message());
        return lines;
    }
    ItemChat& Row(const std::string& message)
    {
        for (const Ref<ItemChat>& row : Rows())
            if (row->Content().Message() == message)
                return *row;
        // Throwing gives a failed test that names the missing line.
        throw std::runtime_error("no row says " + message);
    }
    // A click on the name opens the row's pop-up, and a second one on the same row closes it. The
    // wait lets the pop-up finish either way.
    void ClickRow(const std::string& message)
    {
        Click(Row(message).View().GetWidget("Name")->Widget().Here());
        Run(0.5);
    }
    /// The titles of the pop-up's buttons that can be pressed.
    Texts PopupOffers()
    {
        Texts titles;
        for (const Ref<KELView>& button : View(chat, "Page/Popup").Children())
            if (button->IsEnabled() && button->Here().IsActiveInTree())
                titles.push_back(button->GetWidget("Text")->Content());
        return titles;
    }
    /// The letters that the player sees, after the markup has been obeyed.
    static std::string Seen(KELView& view, const std::string& widget)
    {
        const Text& text = *view.GetWidget(widget)->Text();
        if (!text.HasMarkup())
            return text.Content();
        std::u32string letters;
        // Reading the markup removes the tags and leaves the letters. Zero-width spaces are
        // dropped as well, since nobody sees them and they would spoil a comparison with the plain
        // name.
        for (const StyledLetter& letter : ReadMarkup(text.Content(), {}))
            if (letter.letter != U'\u200B')
                letters += letter.letter;
        return ToUtf8(letters);
    }
    bool HasBadge() { return View(KELWindow::PanelTop, "Balances/ChatPlace/Chat/News").IsOpened(); }
};

TEST_F(ChatRoadTest, BelowTheLevelALineIsRefusedAndKept)
{
    SetStartValue("Experience", 0);
    Begin();
    OpenChat();
    Send("Hello");
    AnswerBox("from rank 3", "OK");
    EXPECT_EQ(Field().Content(), "Hello");
    // A poll later the list is still empty, so the line didn't reach the server either.
    Run(pollSeconds);
    EXPECT_THAT(Lines(), IsEmpty());

    Use("Page/Tabs/Clan");
    UseText("UI_Chat_JoinClan");
    AnswerBox("from rank 3", "OK");
}

TEST_F(ChatRoadTest, EachLineShowsOnceAndTheScreenStaysFree)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    Restart();
    OpenChat();
    EXPECT_TRUE(ShowsText(chat, "Nobody has written yet"));
    Type("First");   // the input has the keyboard at once
    Press(Key::Enter);
    Run(0.2);
    EXPECT_THAT(Lines(), ElementsAre("First"));
    EXPECT_FALSE(ShowsText(chat, "Nobody has written yet"));

    // A poll and a line are on their way together, and both answers bring Adaline's line.
    Say(ada, "Hi");
    // While the server is held, the poll and the sent line both wait, and their answers then
    // arrive close together. A line that comes in both must still make only one row.
    HoldServer(true);
    Run(pollSeconds);
    Send("Second");
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    HoldServer(false);
    Run(pollSeconds);
    EXPECT_THAT(Lines(), ElementsAre("Second", "Hi", "First"));

    // "Second" repeats the player's last line, and the next is blank. The field is emptied after
    // each, so that a line left there doesn't become part of the next.
    for (const char* dropped : {"Second", "   ", "sticker_wow", "😀 hello"})   // no pictures but stickers are refused
    {
        Send(dropped);
        Field().SetContent("");
    }
    // Of 230 letters 200 are kept, as the expected list shows.
    Send(std::string(230, 'a'));
    Say(ada, "Bye");
    Run(pollSeconds);
    const Texts all{"Bye", std::string(200, 'a'), "Second", "Hi", "First"};
    EXPECT_EQ(Lines(), all);

    // The answer to a poll from before the window was reopened must not stand in for the history.
    Say(ada, "Late");
    HoldServer(true);
    Run(pollSeconds);
    Use("Back");
    EXPECT_FALSE(Keyboard::WantsText());
    OpenChat();
    HoldServer(false);
    Run(1);
    // One more than before: the late line is there, and nothing is missing or doubled.
    EXPECT_EQ(Lines().size(), all.size() + 1);
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(chat, 1));
}

TEST_F(ChatRoadTest, NobodyHasWrittenIsSaidOnceItIsKnown)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    Begin();
    const auto saysSo = [this] { return ShowsText(chat, KELGUI::Localize("UI_Chat_Empty")); };
    // The other player writes after the first round. The second round shows that the line appears,
    // the third that reopening the window shows it just as soon.
    for (const bool hasLines : {false, true, true})
    {
        // With the answer held back the window can't know yet whether the room is empty, so it
        // must not say so.
        HoldServer(true);
        OpenChat();
        EXPECT_FALSE(saysSo()) << "the lines are on their way";
        HoldServer(false);
        Run(0.5);
        EXPECT_EQ(saysSo(), !hasLines);
        EXPECT_EQ(Lines().size(), size_t(hasLines)) << "at once, also at the second opening";
        if (!hasLines)
            Say(ada, "Hello");
        Back();
    }
}

TEST_F(ChatRoadTest, AWordThatNamesAPictureOrATextIsALineAndEachRoomGetsTheSameGreeting)
{
    Begin();
    FoundOwnClan();
    OpenChat();
    for (const char* line : {"shine", "Empty", "Hi"})
        Send(line);
    EXPECT_THAT(Lines(), ElementsAre("Hi", "Empty", "shine"));
    EXPECT_FALSE(Row("shine").ShowsSticker());
    // "Hi" was also the last line in the other room, but repeats are judged room by room, so here
    // it goes through once.
    Use("Page/Tabs/Clan");
    Send("Hi");
    Send("Hi");
    EXPECT_THAT(Lines(), ElementsAre("Hi"));
    // The repeated "Hi" must have left the field, or this line would arrive as "HiBye".
    Send("Bye");
    EXPECT_THAT(Lines(), ElementsAre("Bye", "Hi")) << "the repeated line sticks to the next";
    Use("Page/Tabs/Country");
    // Coming back from the clan's room doesn't wipe out what was said here last, so this is still
    // a repeat.
    Send("Hi");
    EXPECT_THAT(Lines(), ElementsAre("Hi", "Empty", "shine")) << "repeated";
    Field().SetContent("");
    Send("Warning");
    EXPECT_TRUE(ShowsText(chat, "Warning"));
}

TEST_F(ChatRoadTest, ANewDaysFirstLineDoesNotStandUnderYesterdaysDate)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    Say(ada, "Good night");
    Later(Day);
    ada.Enter();
    Restart();
    OpenChat();
    EXPECT_THAT(Lines(), ElementsAre("Good night", "September 21"));
    // The first line of the new day brings a date row of its own. The second finds it there and
    // adds none.
    Say(ada, "Good morning");
    Run(pollSeconds);
    Say(ada, "Who drives?");
    Run(pollSeconds);
    EXPECT_THAT(Lines(), ElementsAre("Who drives?", "Good morning", "September 22", "Good night", "September 21"));
}

TEST_F(ChatRoadTest, NoAcceptedLineIsLostOrDoubledWhenTheServerFails)
{
    Begin();
    OpenChat();
    SendWithoutAnswer("Accepted");
    ASSERT_THAT(Lines(), IsEmpty());
    Use("Page/Input/Send");   // the line is in the field again: the player can't know that it has arrived
    // The server already has this line from the first attempt, and sending it again must not make
    // a second row.
    EXPECT_THAT(Lines(), ElementsAre("Accepted"));
    StopServer();
    Expect("/player/log failed");   // of an attempt to fetch news of the clan
    Expect("Route /data/GetChatMessages");
    Use("Page/Tabs/Country");   // polls at once
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox)) << "a failed poll is silent";
    Expect("Route /data/SetChatMessage");
    // Unlike a poll, a line that can't be sent is reported in a box.
    Send("Second try");
    AnswerBox("SetChatMessage", "OK");
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    StartServer();
    // The failed line is still in the field, so pressing the button is enough once the server is
    // back.
    Use("Page/Input/Send");
    Run(pollSeconds);
    EXPECT_THAT(Lines(), ElementsAre("Second try", "Accepted"));
}

TEST_F(ChatRoadTest, ALineThatHasArrivedAfterAllLeavesTheFieldAgain)
{
    Begin();
    OpenChat();
    SendWithoutAnswer("Accepted");
    EXPECT_EQ(Field().Content(), "Accepted");
    // The poll brings back the very line that is still waiting in the field, which shows that it
    // was accepted, so the field is emptied.
    Run(pollSeconds);
    EXPECT_THAT(Lines(), ElementsAre("Accepted"));
    EXPECT_EQ(Field().Content(), "");
}

TEST_F(ChatRoadTest, ALineThatCouldNotBeSentComesBackOnceTheFieldIsFree)
{
    const std::string refused = "\u0301\u0301\u0301";   // accents that would reach into other lines
    Begin();
    FoundOwnClan();
    OpenChat();
    HoldServer(true);
    // Both lines are sent while the server is held, so neither refusal is known until it is let
    // go. Each refusal logs an error, hence one expectation per line.
    for (const char* line : {"A long story", "and its end"})
    {
        Expect("Route /data/SetChatMessage");
        Send(line + refused);
    }
    Type("By the w");
    HoldServer(false);
    AnswerBox("SetChatMessage", "OK");
    // The field holds a line half typed, so the refused ones have to wait and must not overwrite
    // it.
    EXPECT_EQ(Field().Content(), "By the w");

    Click(Field().Here());
    Type("ay");
    Use("Page/Input/Send");
    EXPECT_THAT(Lines(), ElementsAre("By the way"));
    // Sending has freed the field, and the refused lines return one at a time, the oldest first.
    EXPECT_EQ(Field().Content(), "A long story" + refused);
    Field().SetContent("");
    // A refused line belongs to the room it was written for, so the second one waits until that
    // room is shown again.
    Use("Page/Tabs/Clan");
    EXPECT_EQ(Field().Content(), "") << "it was not for the clan";
    Use("Page/Tabs/Country");
    EXPECT_EQ(Field().Content(), "and its end" + refused);
}

TEST_F(ChatRoadTest, MalformedEntriesAreSkippedAndDaysAreToldApartOverNewYear)
{
    Begin();
    OpenChat();
    // Handed straight to the controller, past the server. Only two entries are fit to show: the
    // others are in another room, are no record, or lack an id or a message. Odd values in less
    // important fields, such as an experience of "much", don't cost an entry its place. The room's
    // name is matched in capitals too.
    Params answer{DataType::Server, DataKey::GetChatMessages, true, *Json::Parse(R"({ "messages": {
        "tavern": { "messages": [{ "messageId": 1, "message": "unknown room" }] },
        "region": { "messages": [{ "messageId": 2, "message": "no tab" }] },
        "COUNTRY": { "messages": [
            { "messageId": 3, "message": "old year", "createTime": 1767182400, "clanName": "A", "clanImage": "../x" },
            "text", { "message": "no id" }, { "messageId": 4 },
            { "messageId": 5, "message": "new year", "createTime": 1767268800, "experience": "much" }] } } })")};
    // The two times are 86400 seconds apart, one day, with the turn of the year between them, so
    // each line needs its own date row.
    Tell(Service<IChatControllerCommon>(), Message::DataResponse, answer);
    Run(0.2);
    EXPECT_THAT(Lines(), ElementsAre("new year", "January 1", "old year", "December 31"));
}

TEST_F(ChatRoadTest, TheClanRoomIsForMembersAndItsBadgeEndsWithReading)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    Restart();
    OpenChat();
    Use("Page/Tabs/Clan");
    EXPECT_TRUE(ShowsText(chat, "for the members of a clan"));
    // Without a clan nothing is left in the field, and no box complains.
    Send("Let me in");
    EXPECT_EQ(Field().Content(), "");
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox));

    FoundOwnClan();
    // The order counts: the clan must exist before anyone can ask, and the other player must be
    // accepted before she writes to its room.
    AskToJoin(ada);
    TestClient me = Me();
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(ada)}});
    Say(ada, "Thanks", "clan");
    EXPECT_FALSE(HasBadge());
    // With the window closed the news takes longer to arrive, so up to 30 seconds are allowed.
    ASSERT_TRUE(RunUntil([&] { return HasBadge(); }, 30));
    Run(0.3);
    Picture("chat-badge");
    OpenChat();   // this poll already brings the clan's line
    // The country's room stays empty; the clan's line only shows as a mark until its own tab is
    // opened.
    EXPECT_THAT(Lines(), IsEmpty());
    EXPECT_TRUE(View(chat, "Page/News").IsOpened());
    Use("Page/Tabs/Clan");
    EXPECT_THAT(Lines(), ElementsAre("Thanks"));
    EXPECT_FALSE(View(chat, "Page/News").IsOpened());
    Use("Back");
    EXPECT_FALSE(HasBadge());

    Restart();
    // Waits longer than the badge was given above, so its absence means that reading was
    // remembered over the restart.
    EXPECT_FALSE(RunUntil([&] { return HasBadge(); }, 31));
    OpenChat();
    Use("Page/Tabs/Clan");
    Send("Welcome");
    EXPECT_THAT(Lines(), ElementsAre("Welcome", "Thanks"));
    // Asks the server itself, to be sure that no clan line went to the country's room.
    EXPECT_EQ(ada.Ask("/data/GetChatMessages")["messages"]["country"]["messages"].Count(), 0u);
}

TEST_F(ChatRoadTest, ALeaderAnswersRequestsAndInvitesFromARow)
{
    StartServer();
    std::vector<TestClient> players;
    for (const char* name : {"Adaline", "Bobcat", "Cinder", "Dusty"})
        players.push_back(OtherPlayer(name));
    Restart();
    FoundOwnClan();
    // Three players apply, and the fourth only writes, so he is the one to invite from his row.
    for (size_t i = 0; i < 3; ++i)
        AskToJoin(players[i]);
    Say(players[3], "Looking for a clan");
    ASSERT_TRUE(RunUntil([&] { return HasBadge(); }, 30));

    OpenChat();
    ClickRow("Looking for a clan");
    UseText("UI_ChatPopup_Clan_Add");
    AnswerBox("", "OK");
    EXPECT_EQ(players[3].Profile()["ClanNotification"].Count(), 1u);

    Use("Page/Tabs/Clan");
    KELView& strip = View(chat, "Page/Rooms/Offer");
    // Measured while the strip of requests takes up room. Once the last request is answered the
    // strip goes, and the panel grows by its 200.
    const float heightBelowStrip = Panel().Rect().Height();
    // The strip starts with the first applicant and this moves on to the second. After each answer
    // the following one is shown, and after the last it goes round to the first.
    Use("Page/Rooms/Offer/Next");
    EXPECT_TRUE(ShowsText(chat, "Bobcat"));
    UseText("UI_Chat_Accept");
    EXPECT_TRUE(ShowsText(chat, "Cinder"));
    UseText("UI_Chat_Refuse");
    EXPECT_TRUE(ShowsText(chat, "Adaline"));
    // With one request left there is nothing to turn to, so the button is gone.
    EXPECT_FALSE(View(chat, "Page/Rooms/Offer/Next").IsOpened());
    UseText("UI_Chat_Refuse");
    Run(pollSeconds);
    EXPECT_FALSE(strip.Here().IsActive());
    EXPECT_EQ(Panel().Rect().Height(), heightBelowStrip + 200);
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    // Only the second applicant was accepted, so only that profile holds a clan.
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(players[i].Profile()["ClanInfo"].Count() > 0, i == 1) << i;
}

TEST_F(ChatRoadTest, ARequestThatAnotherLeaderAnswersLeavesTheStrip)
{
    StartServer();
    std::vector<TestClient> players;
    for (const char* name : {"Adaline", "Bobcat", "Cinder"})
        players.push_back(OtherPlayer(name));
    Restart();
    FoundOwnClan();
    for (TestClient& player : players)
        AskToJoin(player);
    OpenChat();
    Use("Page/Tabs/Clan");
    Use("Page/Rooms/Offer/Next");
    ASSERT_TRUE(ShowsText(chat, "Bobcat"));

    // The other leader is played by a second client with the tested player's own account. The game
    // isn't told of the refusals and has to learn of them by polling.
    TestClient leader = Me();
    auto refuse = [&](size_t player) {
        Request(leader, DataKey::ClanActionRefuseMember, {{"playerId", IdOf(players[player])}});
        Run(pollSeconds + 1);
    };
    refuse(0);
    EXPECT_TRUE(ShowsText(chat, "Bobcat")) << "the shown one stays";
    EXPECT_TRUE(View(chat, "Page/Rooms/Offer/Next").IsOpened());
    // This time the request on display is the one answered, so the strip must move on to the
    // remaining one.
    refuse(1);
    EXPECT_TRUE(ShowsText(chat, "Cinder"));
    EXPECT_FALSE(View(chat, "Page/Rooms/Offer/Next").IsOpened());
    refuse(2);
    EXPECT_FALSE(View(chat, "Page/Rooms/Offer").Here().IsActive());
}

TEST_F(ChatRoadTest, APlayerWithoutAClanAsksToJoinAndASoldierHasNoClanButton)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline"), bob = OtherPlayer("Bobcat");
    ada.SendForm("/public/clan", "name=Rust&slogan=Never&image=clan_2");
    Say(ada, "Join us");
    Restart();
    // Set on the running game's data, after the restart, and before the chat is opened to show it.
    Service<IMainData>().SetRewardJoinToClan(New<CurrencyValue>(CurrencyType::Gold, 50));   // our server offers none
    OpenChat();
    Use("Page/Tabs/Clan");
    EXPECT_TRUE(ShowsText(chat, "Reward: 50"));
    Picture("chat-join-reward");
    UseText("UI_Chat_JoinClan");
    EXPECT_THAT(OpenedAddress(), testing::HasSubstr("/public/clan/search"));
    Use("Page/Tabs/Country");
    ClickRow("Join us");
    UseText("UI_ChatPopup_Clan_Del");
    AnswerBox("", "OK");

    // The game learns of the clan while the chat is open.
    Use("Page/Tabs/Clan");
    EXPECT_TRUE(ShowsText(chat, "Join a clan"));
    TestClient me = Me();
    // Accepting presupposes the request that the pop-up sent a few lines above.
    Request(ada, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(me)}});
    Say(ada, "Welcome", "clan");
    // The game first has to learn that it belongs to a clan, and the chat then has to poll the
    // clan's room, so this waits longer than for a poll alone.
    Run(10 + pollSeconds);
    EXPECT_THAT(Lines(), ElementsAre("Welcome"));
    EXPECT_FALSE(ShowsText(chat, "Join a clan"));

    Request(bob, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    Restart();
    // The game greets its new member with a notification, which must be closed before the chat can
    // be reached.
    GarageRoadTest::UseText(KELWindow::Notification, "OK");
    OpenChat();
    ClickRow("Join us");
    EXPECT_FALSE(ShowsText(chat, "clan"));
    Use("Page/Tabs/Clan");
    // Another player's request is pending, but a plain member may not answer it and so doesn't see
    // it.
    EXPECT_FALSE(ShowsText(chat, "Bobcat"));
}

TEST_F(ChatRoadTest, AnothersRowLeadsToHisCardFriendshipAndTheBlackList)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline"), bob = OtherPlayer("Bobcat");
    Say(ada, "One");
    Say(bob, "Two");
    Later(Day);
    ada.Enter();
    bob.Enter();
    Say(ada, "Three");
    Restart();
    OpenChat();
    Send("Mine");
    ClickRow("Mine");
    // The player's own line offers nothing.
    EXPECT_THAT(PopupOffers(), IsEmpty());

    ClickRow("Three");
    const Ref<KELWidget> popup = View(chat, "Page/Popup").GetWidget("Background");
    const LayoutRect& shade = View(KELWindow::PanelTop).GetWidget("Shade")->Rect();
    // Positions are centres, so half the height is added for the pop-up's upper edge and taken off
    // for the shade's lower edge. The first may not rise above the second.
    EXPECT_LE(popup->Widget().Here().Position().y + popup->Size().y / 2, shade.Here().Position().y - shade.Height() / 2)
        << "the head's shade dims the first button";
    Picture("chat-popup-of-the-top-row");
    ClickRow("Three");

    ClickRow("One");
    EXPECT_THAT(PopupOffers(), ElementsAre("Reply", "Copy", "Profile", "Add as friend", "Block"));
    UseText("UI_ChatPopup_Write");
    // No click on the field comes first: replying has already put the name there and given the
    // field the keyboard.
    Type("hello");
    EXPECT_EQ(Field().Content(), "Adaline, hello");
    ClickRow("Two");
    UseText("UI_ChatPopup_Copy");
    EXPECT_EQ(Clipboard::Read(), "Two");

    ClickRow("Two");
    Press(Key::Esc);
    Run(0.5);
    EXPECT_THAT(PopupOffers(), IsEmpty());
    ASSERT_TRUE(IsOpen(chat)) << "Esc closes what is on top";
    ClickRow("Two");
    UseText("UI_ChatPopup_Info");
    EXPECT_TRUE(ShowsText(KELWindow::StatPlayer, "Bobcat"));
    Picture("chat-card");
    Press(Key::Esc);
    Run(0.5);
    ASSERT_FALSE(IsOpen(KELWindow::StatPlayer));

    auto markOf = [&](const char* line) { return Row(line).View().GetWidget("Online")->Image()->Sprite()->AssetName; };
    ClickRow("One");
    UseText("UI_ChatPopup_Friend_Add");
    // The friend was added from another of her rows, and the mark must appear on this one as well.
    EXPECT_TRUE(markOf("Three").starts_with("Player_Friend_"));
    EXPECT_EQ(markOf("Two"), "icon_offline");
    ClickRow("One");
    EXPECT_THAT(PopupOffers(), Contains("Remove friend"));

    const Texts before = Lines();
    UseText("UI_ChatPopup_BlackList");
    Picture("chat-block");
    AnswerBox("what Adaline writes", "Cancel");
    EXPECT_EQ(Lines(), before);
    ClickRow("One");
    UseText("UI_ChatPopup_BlackList");
    AnswerBox("can't be undone", "Block");
    // Blocking removes all her lines, old and new, while the date rows stay because other lines
    // still stand above them.
    EXPECT_THAT(Lines(), ElementsAre("Mine", "September 22", "Two", "September 21"));
    Say(ada, "Four");
    Say(bob, "Five");
    Run(pollSeconds);
    // Lines written after the blocking are kept out too, and other players' lines still arrive.
    EXPECT_THAT(Lines(), ElementsAre("Five", "Mine", "September 22", "Two", "September 21"));
}

TEST_F(ChatRoadTest, AModeratorBansAndABannedPlayerWaits)
{
    TestClient ada = BeginAsModerator();
    Restart();
    OpenChat();
    ClickRow("Rude");
    Picture("chat-moderator");
    UseText("UI_ChatPopup_Ban");
    AnswerBox(KELGUI::Localize("UI_MB_Chat_Ban"), "OK");
    // Written by the player just banned. The final checks show that it never appears.
    Say(ada, "Ruder");

    TestClient me = Me();
    // Now the roles are swapped: the other player gets the right and bans the tested one.
    MakeModerator(ada);
    Request(ada, DataKey::ChatBan, {{"playerId", IdOf(me)}});
    Send("Sorry");
    Picture("chat-ban");
    // Two ways to bring the notice back: pressing Send again and reopening the chat. Each round
    // begins with the box already open, from the attempt before, so the second one's box is
    // answered after the loop.
    for (const auto& tryAgain : std::vector<std::function<void()>>{[&] { Use("Page/Input/Send"); },
             [&] {
                 Use("Back");
                 OpenChat();
             }})
    {
        AnswerBox("You can write in the chat again in", "OK");
        // Two polls go by without a box, so reading alone doesn't raise the notice.
        Run(2 * pollSeconds);
        EXPECT_FALSE(IsOpen(KELWindow::MessageBox)) << "he may read on";
        tryAgain();
    }
    AnswerBox("You can write in the chat again in", "OK");
    // After an hour the ban is over and the same line is accepted.
    Later(Hour);
    EXPECT_THAT(Lines(), ElementsAre("Rude"));
    Send("Sorry");
    EXPECT_THAT(Lines(), ElementsAre("Sorry", "Rude"));
}

TEST_F(ChatRoadTest, AModeratorCantBanFromTheClansRoom)
{
    TestClient ada = BeginAsModerator();
    FoundOwnClan();
    AskToJoin(ada);
    TestClient me = Me();
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(ada)}});
    Say(ada, "Ruder", "clan");

    OpenChat();
    // The first room is visited again at the end, to show that the button returns after the clan's
    // room has hidden it.
    for (auto [tab, line, mayBan] :
        {std::tuple("Country", "Rude", true), {"Clan", "Ruder", false}, {"Country", "Rude", true}})
    {
        Use(std::string("Page/Tabs/") + tab);
        ClickRow(line);
        const Texts offers = PopupOffers();
        EXPECT_THAT(offers, Contains("Reply"));
        // The expected flag is compared as a number: the button is offered exactly once or not at
        // all.
        EXPECT_EQ(std::ranges::count(offers, KELGUI::Localize("UI_ChatPopup_Ban")), mayBan) << tab;
        ClickRow(line);
        EXPECT_THAT(PopupOffers(), IsEmpty());
    }
}

TEST_F(ChatRoadTest, AKitIsBoughtOnceAndAStickerNeedsARest)
{
    Begin();
    auto sendSticker = [&] {
        Click(KELGUI::GetController(KELItem::Smile, 2)->View());
        Run(0.5);
    };
    OpenChat();
    Use("Page/Input/Smile");
    sendSticker();
    EXPECT_THAT(Lines(), IsEmpty()) << "not bought yet";
    const Ref<KELView> sticker = KELGUI::GetController(KELItem::Smile, 2)->View();
    EXPECT_FALSE(sticker->IsEnabled());
    Picture("chat-kit");
    Use("Page/Stickers/Buy");
    EXPECT_TRUE(sticker->IsEnabled());
    Picture("chat-kit-bought");
    // The kit costs 25.
    EXPECT_EQ(Balance().Gold(), 975);
    EXPECT_FALSE(ShowsText(chat, "Buy"));

    // The purchase must come back from the server: the kit is still owned and isn't paid for
    // twice.
    Restart();
    EXPECT_EQ(Balance().Gold(), 975);
    OpenChat();
    Use("Page/Input/Smile");
    EXPECT_FALSE(ShowsText(chat, "Buy"));
    sendSticker();
    EXPECT_TRUE(Row("sticker_wow").ShowsSticker());
    EXPECT_FALSE(ShowsText(chat, "sticker_wow"));
    Picture("chat-sticker");

    Use("Back");
    Later(26);
    OpenChat();
    // About a quarter of the rest has passed and more than a minute remains. Until it is over, the
    // button doesn't open the stickers; 90 seconds later it does.
    EXPECT_NEAR(View(chat, "Page/Input/Smile").GetWidget("Dark")->Fill(), 0.75, 0.02);
    EXPECT_TRUE(ShowsText(chat, "01:")) << "how long it still rests";
    Use("Page/Input/Smile");
    EXPECT_FALSE(ShowsText(chat, "Road faces"));
    Later(90);
    Use("Page/Input/Smile");
    EXPECT_TRUE(ShowsText(chat, "Road faces"));
    Use("Back");
    EXPECT_FALSE(ShowsText(chat, "Road faces")) << "back closes the stickers first";
}

TEST_F(ChatRoadTest, ABoxThatOpensWhileALineIsTypedIsNotAnsweredByIt)
{
    Begin();
    OpenChat();
    Click(Field().Here());
    Type("is anybo");
    KELGUI::Event(KELEvent::MessageBox, {MessageBoxType::Notification, "Title", "Text", "OK"});
    // Letters, Space and Enter all arrive while the box is open. They may neither press its button
    // nor reach the field behind it; Esc still closes it.
    for (Key key : {Key::D, Key::Y, Key::H, Key::E, Key::R, Key::E, Key::Space, Key::N, Key::O, Key::W, Key::Enter})
    {
        Press(key);
        Run(0.15);
    }
    EXPECT_TRUE(IsOpen(KELWindow::MessageBox));
    EXPECT_EQ(Field().Content(), "is anybo");
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::MessageBox));
}

TEST_F(ChatRoadTest, OnceEscHasClosedABoxClicksCountAgainAlthoughThePlayerTypes)
{
    Begin();
    OpenChat();
    Click(Field().Here());
    KELGUI::Event(KELEvent::MessageBox, {MessageBoxType::Notification, "Title", "Text", "OK"});
    Run(0.5);
    Press(Key::Esc);
    // The player goes on typing right after the box has closed. The click that follows must not be
    // swallowed along with those keys.
    for (Key key : {Key::A, Key::N, Key::D})
    {
        Run(0.1);
        Press(key);
    }
    PointAt(View(chat, "Page/Input/Smile").Here());
    // The button is down for a single frame, as in a quick click.
    Pointer::Set(0, true);
    Frame();
    Pointer::Set(0, false);
    Run(0.5);
    EXPECT_TRUE(ShowsText(chat, "Road faces"));
}

TEST_F(ChatRoadTest, AStickerOfAKitJustBoughtIsShownAtOnce)
{
    Begin();
    OpenChat();
    Use("Page/Input/Smile");
    Use("Page/Stickers/Buy");
    // Sent right after buying, without reopening the window, so the new kit must be usable at
    // once.
    Click(KELGUI::GetController(KELItem::Smile, 2)->View());
    Run(0.5);
    EXPECT_THAT(Lines(), ElementsAre("sticker_wow"));
    Picture("chat-first-sticker");
}

TEST_F(ChatRoadTest, AKitThatIsTooDearNamesTheShortfallAndLeadsToTheBank)
{
    SetStartValue("Gold", 7);
    Begin();
    OpenChat();
    Use("Page/Input/Smile");
    Use("Page/Stickers/Buy");
    // The kit costs 25 and the player has 7, so 18 are missing.
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "18"));
    EXPECT_EQ(Me().Profile()["ChatSmileKits"].Count(), 0u);

    Run(1);
    Click(View(KELWindow::MessageBox, "Main/Accept"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::Donation));
    Run(1);
    Picture("chat-bank");
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "7")) << "the bank shows the balances, which the chat hides";
}

TEST_F(ChatRoadTest, EachKitHasItsOwnPriceAndALockedOneIsHidden)
{
    // The kits' looks come from the game's own content, their prices from the options table, and
    // the two are matched by name. Both are edited before the game begins.
    EditContent("resources/HangarContext/ChatControllerCommon.object.json", [](Json& object) {
        Json& kits = object.At("ChatControllerCommon").At("smileKits");
        kits.Add(*Json::Parse(R"({ "name": "Locked", "id": 1, "icon": "clan_1", "status": "Locked" })"));
        kits.Add(*Json::Parse(R"({ "name": "Emblems", "id": 2, "icon": "clan_2", "status": "Unlocked",
            "items": [{ "id": 9, "icon": "clan_3" }] })"));
    });
    EditTable("options", [](Json& options) {
        options.At("ChatSmileKits")
            .Add(*Json::Parse(R"({ "name": "Emblems", "price": { "currency": "SILVER", "value": 1500 } })"));
    });
    Begin();
    const auto silver = Balance().Silver();
    OpenChat();
    Use("Page/Input/Smile");
    // The original kit and "Emblems"; the locked one gets no icon.
    EXPECT_EQ(View(chat).Here().Find("Page/Stickers/Kits")->Children().size(), 2u);
    Use("Page/Stickers/Kits/KitIcon_2");
    EXPECT_FALSE(ShowsText(chat, "Road faces"));
    Picture("chat-second-kit");
    Use("Page/Stickers/Buy");
    EXPECT_EQ(Balance().Silver(), silver - 1500);
    EXPECT_FALSE(ShowsText(chat, "Buy"));

    // Buying one kit leaves the other for sale, at its own price.
    Use("Page/Stickers/Kits/KitIcon_0");
    EXPECT_EQ(Seen(View(chat, "Page/Stickers/Buy"), "Value"), "25");
    EXPECT_TRUE(ShowsText(chat, "Buy"));
    Use("Page/Stickers/Kits/KitIcon_2");
    Click(KELGUI::GetController(KELItem::Smile, 9)->View());
    Settle();
    // A sticker travels as a line that holds the name of its icon.
    EXPECT_TRUE(Row("clan_3").ShowsSticker());
}

class ChatLanguageTest : public ChatRoadTest, public testing::WithParamInterface<std::string>
{
protected:
    // The fixture's constructor runs before SetUp, so the language is set before anything starts.
    ChatLanguageTest() { locale = GetParam() + ".UTF-8"; }
    // The language becomes part of the picture's name, or the second run would overwrite the first
    // one's pictures.
    void Picture(const std::string& name) { ChatRoadTest::Picture(name + "-" + GetParam()); }
};

TEST_P(ChatLanguageTest, TheSampleWorldsLinesShowAsTypedAndScrollingHoldsItsPlace)
{
    Begin();
    OpenChat();
    Use("Page/Input/Smile");
    Picture("chat-alone");
    Use("Page/Tabs/Clan");
    Picture("chat-no-clan");
    // The first pictures need an empty world, so the game is stopped and the world filled only
    // now.
    StopGame();

    FillWorld();
    Restart();
    FoundOwnClan();
    OpenChat();
    Send("Just put the big gun on my Tinhorn");
    Use("Page/Input/Smile");
    Picture("chat-world");
    ClickRow("sticker_wow");
    // A sticker has no text to copy.
    EXPECT_THAT(PopupOffers(), Not(Contains(KELGUI::Localize("UI_ChatPopup_Copy"))));
    Picture("chat-popup");
    ClickRow("sticker_wow");
    Use("Back");

    // The hard cases: the longest name with the longest line, Cyrillic letters, and markup typed
    // by a player, which must show as typed and not be obeyed.
    const std::pair<std::string, std::string> written[] = {
        {LongName, LongestLine()}, {CyrillicName, "Привет всем!"}, {MarkupName, "<i>not slanted</i>"}};
    for (const auto& [name, line] : written)
    {
        KELView& row = Row(line).View();
        EXPECT_EQ(Seen(row, "Name"), name);
        const Text& nameText = *row.GetWidget("Name")->Text();
        // Text that is shortened is laid out narrower than it would like to be, so equal widths
        // mean that nothing is cut.
        EXPECT_EQ(nameText.Laid().Width(), nameText.PreferredWidth()) << name << " is cut";
        EXPECT_EQ(Seen(row, "Text"), line);
        const Text& text = *row.GetWidget("Text")->Text();
        EXPECT_LE(text.Laid().Height(), text.Rect().Height());
        EXPECT_LE(text.Laid().Width(), text.Rect().Width());
    }
    const Text& widestClan = *Row(LongestLine()).View().GetWidget("ClanName")->Text();
    EXPECT_EQ(widestClan.Laid().Width(), widestClan.PreferredWidth()) << "the clan's name is cut";
    const std::vector<Ref<ItemChat>> rows = Rows();
    // For rows that touch, the distance between two centres is half of both heights together. More
    // would be a gap, less an overlap.
    for (size_t i = 1; i < rows.size(); ++i)
        EXPECT_EQ(rows[i - 1]->Here().Position().y - rows[i]->Here().Position().y,
            (rows[i - 1]->Rect().Height() + rows[i]->Rect().Height()) / 2)
            << "row " << i << " has a gap or an overlap";
    EXPECT_EQ(Lines().back(), KELGUI::Localize("UI_ChatDate_8", 27));
    EXPECT_EQ(Row("Привет всем!").View().GetWidget("Portrait")->Image()->Sprite()->AssetName, "clan_2");

    PointAt(Panel().Here());
    Pointer::Turn(-6);
    Run(0.2);
    Picture("chat-scrolled");
    // A new row at the top pushes all the others down. While the player has scrolled away, the
    // list must make up for that and keep the line he is reading in place.
    const float place = Row("Привет всем!").Here().Position().y;
    Say(others[12], "A new line");
    Run(pollSeconds);
    EXPECT_EQ(Lines().front(), "A new line");
    EXPECT_NEAR(Row("Привет всем!").Here().Position().y, place, 0.01);
    Pointer::Turn(-20);
    Run(0.2);
    Picture("chat-end");

    TestClient me = Me();
    AskToJoin(others[12]);
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(others[12])}});
    Say(others[12], "I have driven with them. Good shots, take them both.", "clan");
    TestClient marked = OtherPlayer("<size=90>Big");
    AskToJoin(marked);
    // Replaces each W with a wide Cyrillic letter, to strain the strip's title.
    const std::string widest = Replaced(LongName, "W", "Щ");
    TestClient wide = OtherPlayer(widest);
    AskToJoin(wide);
    Use("Page/Tabs/Clan");
    Picture("chat-clan");
    EXPECT_EQ(Seen(Rows().at(0)->View(), "ClanName"), "Night Shift");
    Texts titles;
    // Two requests are open, as the first applicant has been accepted. Turning back once per round
    // visits both, and since the strip's starting point isn't checked, the titles are compared in
    // any order.
    for (int offer = 0; offer < 2; ++offer)
    {
        KELView& strip = View(chat, "Page/Rooms/Offer");
        titles.push_back(Seen(strip, "Title"));
        const Text& title = *strip.GetWidget("Title")->Text();
        // The first line must hold every letter of the title, so it is neither shortened nor
        // wrapped.
        EXPECT_EQ(title.Lines().at(0).letters.size(), ReadMarkup(title.Content(), {}).size()) << "the title is cut";
        Use("Page/Rooms/Offer/Previous");
    }
    EXPECT_THAT(
        titles, testing::UnorderedElementsAre(testing::StartsWith("<size=90>Big,"), testing::StartsWith(widest + ",")));
}

// The suite's prefix is left empty, and each test is named after its language.
INSTANTIATE_TEST_SUITE_P(
    , ChatLanguageTest, testing::Values("en_GB", "ru_RU"), [](const auto& test) { return test.param; });
