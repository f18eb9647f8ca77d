/*
 * Plays the friends list end to end: the client is driven through its windows, and the rows on
 * screen are compared with what the friends manager answers. The fixture creates two other players
 * who have fought, then starts the client and leaves it in the hangar, from where a test opens the
 * list, clicks a row and picks an action in the popup. Tests append to the shared list of players,
 * so its first two places keep their meaning. An error that a test provokes is announced before
 * the step that causes it.
 */
#include "engine/base/Format.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/chat/IUISmileKit.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/data/SignedAnswer.h"
#include "tests/game/road/LossyLine.h"
#include "tests/game/social/SocialRoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
class FriendsRoadTest : public SocialRoadTest
{
protected:
    // The server comes first because the other players are created on it, and they fight before
    // the client starts. Sandpiper has to be the first player made, since the constant sandpiper
    // counts on the number 1.
    void SetUp() override
    {
        StartServer();
        others.push_back(OtherPlayer("Sandpiper"));
        others.push_back(OtherPlayer(CyrillicName));
        Fight(others, 5);

        StartGame();
        EnterHangar();
    }
    // Starts from the hangar, so a test that has the ratings open must call LeaveList first.
    void OpenList(const std::string& tab)
    {
        UseKey(KELWindow::Hangar, "UI_Ratings");
        UseKey(KELWindow::Rating, tab);
        UseKey(KELWindow::Rating, "UI_Rating_WholeList");
        Run(1);
    }
    void LeaveList()
    {
        for (int presses = 0; presses < 2; ++presses)
        {
            Press(Key::Esc);
            Settle();
        }
    }
    // The row must be on screen, because the result of Row is used without a check.
    void UseRow(const std::string& name, const std::string& action)
    {
        Click(*Row(name));
        Settle();
        UseKey(KELWindow::PopupPlayer, action);
    }
    // The address is registered for the first player by a direct request, so the form in the
    // client meets one that already belongs to another account. Hence the question about leaving
    // the garage, which is answered with yes.
    void SignInAsSandpiper()
    {
        Request(others[0], DataKey::Register, {{"email", "sandpiper@example.org"}, {"password", "tumbleweed"}});
        OpenSocialWindow();
        UseLine("UI_Social_Mail");
        Use(KELWindow::Mail, "Strip/Tab");
        FillMailForm(KELWindow::Mail, "sandpiper@example.org");
        Use(KELWindow::Mail, "Form/Confirm");
        UseKey(KELWindow::MessageBox, "UI_MB_LeaveGarage_Yes");
    }
    /// The name in the list, not the one on the podium behind it.
    Ref<SceneObject> Row(const std::string& name)
    {
        // Stays empty when no visible text equals the name, which the tests read as "not in the
        // list".
        Ref<SceneObject> row;
        for (const Ref<Text>& text : View(KELWindow::Rating).Here().AllBelow<Text>(Inactive::Skip))
            if (text->Content() == name)
                row = text->Here();
        return row;
    }
    /// Befriends new players until the server refuses.
    void FillFriendList()
    {
        // The limit isn't written here: the first answer whose status isn't 1 ends the loop, so
        // the player made last is not a friend.
        TestClient me = Me();
        for (bool hasRoom = true; hasRoom;)
        {
            TestClient other = NewClient();
            other.Enter();
            hasRoom = me.Ask("/data/AddFriend", {{"playerId", IdOf(other)}})["status"].Int() == 1;
        }
    }
    static IFriendsManager& Friends() { return *Services::Active().Get<IFriendsManager>(); }
    // Looks at kit 0 only, the one that the BuyStickerKit event below names.
    static Status StatusOfStickers()
    {
        return Services::Active().Get<IChatControllerCommon>()->SmileKits().at(0)->Status();
    }

    static constexpr int sandpiper = 1;   // the first player of the server
};
}

TEST_F(FriendsRoadTest, AFriendFromTheRatingsStaysUntilHeIsRemoved)
{
    OpenList("UI_RatingArea_World");
    UseRow("Sandpiper", "UI_AddFriend");
    EXPECT_TRUE(Friends().CheckOnOnline(sandpiper));
    UseKey(KELWindow::Rating, "UI_RatingArea_Friends");
    EXPECT_TRUE(Row("Sandpiper"));

    // Five minutes are enough for Sandpiper to stop counting as online while the friendship stays.
    // The new start makes the client learn both afresh.
    Later(5 * Minute);
    StartGame();
    EnterHangar();
    EXPECT_TRUE(Friends().CheckOnFriendShip(sandpiper));
    EXPECT_FALSE(Friends().CheckOnOnline(sandpiper));
    OpenList("UI_RatingArea_Friends");
    Picture("friends");
    EXPECT_FALSE(Row(CyrillicName));
    UseRow("Sandpiper", "UI_RemoveFriend");
    EXPECT_FALSE(Friends().CheckOnFriendShip(sandpiper));
    Picture("friends-removed");
    EXPECT_FALSE(Row("Sandpiper"));

    // Opening the ratings again shows that the removal holds beyond the list in which it was made.
    LeaveList();
    UseKey(KELWindow::Hangar, "UI_Ratings");
    UseKey(KELWindow::Rating, "UI_RatingArea_Friends");
    Picture("friends-none");
    EXPECT_FALSE(Row("Sandpiper"));
    EXPECT_TRUE(ShowsText(KELWindow::Rating, KELGUI::Localize("UI_Rating_NoFriends")));

    // The player's card has the same button.
    UseKey(KELWindow::Rating, "UI_RatingArea_World");
    UseKey(KELWindow::Rating, "UI_Rating_WholeList");
    Run(1);
    UseRow("Sandpiper", "UI_PlayerProfile");
    Settle();
    UseKey(KELWindow::StatPlayer, "UI_AddFriend");
    EXPECT_TRUE(Friends().CheckOnFriendShip(sandpiper));
    UseKey(KELWindow::StatPlayer, "UI_RemoveFriend");
    EXPECT_FALSE(Friends().CheckOnFriendShip(sandpiper));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Locker));
}

TEST_F(FriendsRoadTest, SigningInToAnotherAccountBringsItsRankFriendsAndStickers)
{
    // Only Sandpiper fights on, so the 6 expected in the top panel tells his account from the one
    // that was open before.
    Fight(std::span(others).first(1), 60);
    Request(others[0], DataKey::AddFriend, {{"playerId", IdOf(others[1])}});
    const int id = std::stoi(IdOf(others[1]));
    EXPECT_FALSE(Friends().CheckOnFriendShip(id));
    // Bought by the first account only. After the change of account the kit must be back at
    // Unlocked, so the old state is replaced and not merged.
    KELGUI::Event(KELEvent::BuyStickerKit, {0});
    Settle();
    EXPECT_EQ(StatusOfStickers(), Status::Bought);
    SignInAsSandpiper();
    EXPECT_TRUE(RunUntil([&] { return Friends().CheckOnFriendShip(id); }, 2));
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Sandpiper"));
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "6"));
    EXPECT_EQ(StatusOfStickers(), Status::Unlocked);
}

TEST_F(FriendsRoadTest, AnotherAccountIsShownAlsoWhenTheAnswerToTheLoginIsLost)
{
    LossyLine line(NewClient());
    // One answer is lost on its way back: the server has handled the login, but the client can't
    // know that.
    line.LoseAnswers("/data/Login", 1);
    Expect("Error on response");
    SignInAsSandpiper();
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_LoginNoAnswer")));
    for (int presses = 0; presses < 3; ++presses)   // closes the box, the form and the window with the networks
    {
        Press(Key::Esc);
        Settle();
    }
    Picture("login-lost");
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Sandpiper"));
}

TEST_F(FriendsRoadTest, WhatTheServerDidNotDoIsNotAnnounced)
{
    OpenList("UI_RatingArea_World");
    // The list is filled behind the client's back after the ratings have opened, so the refusal
    // that follows comes from the server.
    FillFriendList();
    Expect("Error on response");
    UseRow("Sandpiper", "UI_AddFriend");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 2));
    Run(0.6);
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "list of friends is full"));
    EXPECT_FALSE(Friends().CheckOnFriendShip(sandpiper));
    EXPECT_TRUE(RunUntilClosed(KELWindow::Locker, 2));

    StartGame();
    EnterHangar();
    StopServer();
    Expect("Error on response");
    // The event goes out without any window, and now there is no server to answer, where above
    // there was one that refused.
    KELGUI::Event(KELEvent::PlayerRequest, {sandpiper, PlayerActionRequest::Ban});
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 2));
    Run(0.6);
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_ApplicationErrorTitle")));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Locker));
}

TEST_F(FriendsRoadTest, OddNamesAreShownAsTypedAndAMissingServerGivesABox)
{
    const std::vector<std::string> names = {CyrillicName, MarkupName, LongName};
    others.push_back(OtherPlayer(MarkupName));
    others.push_back(OtherPlayer(LongName));
    TestClient me = Me();
    // Leaves out Sandpiper at place 0, so the friends are exactly the three players in names.
    for (TestClient& other : std::span(others).subspan(1))
        Request(me, DataKey::AddFriend, {{"playerId", IdOf(other)}});
    // The requests above didn't pass through the client, so it has to fetch the list anew.
    Friends().GetFriendsRequest();
    Run(0.2);
    OpenList("UI_RatingArea_Friends");
    Picture("friends-odd-names");
    for (const std::string& name : names)
        ASSERT_TRUE(Row(name)) << name;

    const int id = std::stoi(IdOf(others[1]));
    StopServer();
    Expect("Error on response");
    UseRow(CyrillicName, "UI_RemoveFriend");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 2));
    EXPECT_TRUE(RunUntilClosed(KELWindow::Locker, 2));
    // Without an answer from the server the friend must stay in the client's list.
    EXPECT_TRUE(Friends().CheckOnFriendShip(id));
}

TEST_F(FriendsRoadTest, AMalformedRowIsSkippedAndTheRestIsShown)
{
    // Format turns doubled braces into single ones and puts the present time at {0}. Player 7 was
    // active just now and is online, the bare string is skipped, and player 8 has no time and so
    // is a friend who is offline.
    const std::string answer = Format(R"({{"status":1,"stats":[
        {{"id":7,"nickName":"Awake","lastActiveTime":{0}}}, "stray", {{"id":8,"nickName":"Asleep"}}]}})",
        int(Now()));
    WebServer web;
    // The address is swapped just for sending this one request. It is back before the answer
    // comes, so later requests reach the real server.
    const std::string realServer = std::exchange(Http::Manager::Instance().server, web.url);
    Friends().GetFriendsRequest();
    Http::Manager::Instance().server = realServer;
    AnswerSigned(web, GameData::AuthenticationKey(), answer);
    OpenList("UI_RatingArea_Friends");
    EXPECT_TRUE(Row("Awake") && Row("Asleep"));
    EXPECT_TRUE(Friends().CheckOnOnline(7));
    EXPECT_TRUE(Friends().CheckOnFriendShip(8) && !Friends().CheckOnOnline(8));
    // The skipped row must not leave an entry under the number 0.
    EXPECT_FALSE(Friends().CheckOnFriendShip(0));
}
