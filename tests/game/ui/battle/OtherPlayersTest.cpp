/*
 * Tests that put peers into a battle room and check what the player's windows make of them:
 * minimap warnings, markers, chat lines, team places, names and the battle result. Where the
 * battle itself matters, a test opens the room, adds peers and runs until the start; the two tests
 * about team places stay before it. Peers act through Call, Send and Leave, or an event is raised
 * locally, and then Run lets game time pass before the windows are read. A check made without that
 * time could read the old state.
 */
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/battle/chat/WndBattleChatMessage.h"
#include "game/ui/battle/map/ItemBattleIndicatorCommand.h"
#include "game/ui/battle/map/MinimapMarkers.h"
#include "game/ui/battle/selection/ItemBattlePlayer.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/multiplayer/RoomBattleTest.h"

using namespace engine;
using namespace KV;

/// What other people in the room bring onto the battle's screens.
class OtherPlayersTest : public RoomBattleTest
{
protected:
    /// Expects that the window shows the text without markup and inside its rectangle.
    void ExpectShownAsTyped(KELWindow window, const std::string& typed)
    {
        SCOPED_TRACE(NameOf(window) + ": " + typed);
        // Without this count, a window that does not show the text at all would pass, because the
        // loop would have nothing to check.
        int found = 0;
        for (const Ref<Text>& text : View(window).Here().AllBelow<Text>(Inactive::Skip))
            if (text->Content().find(typed) != std::string::npos)
            {
                ++found;
                // A text obeying a size of 300 would be taller than 150, so the height tells a tag
                // that is shown from one that is obeyed.
                EXPECT_LT(text->PreferredHeight(), 150) << "the size tag is shown, not obeyed";
                // Wrapped lines are measured one by one, and the 1 leaves room for rounding.
                for (const auto& line : text->Lines())
                    EXPECT_LE(line.width, text->Rect().Width() + 1);
            }
        EXPECT_GT(found, 0);
    }
};

TEST_F(OtherPlayersTest, OnlyCallOutsOfTheOwnTeamShowOnTheMinimap)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& enemy = AddPeer("Enemy");
    Peer& ally = AddPeer("Ally");
    RunUntilBattleStarts();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleMiniMap));
    // The enemy goes first. After the ally's turn the chat could still hold his C4 and spoil the
    // check that the enemy's is missing.
    for (auto [peer, isShown] : {std::pair(&enemy, false), {&ally, true}})
    {
        // Both peers send the same text and the same place. Only id and team differ, so nothing
        // else can explain a different result.
        peer->Call(masterView, "MiniMapRPC",
            {peer->Id(), peer->Team(), "", "chat_text", "UI_Chat_MapAttention", "C4", Vec2{4, 2}});
        Run(0.4);
        const SceneObject& picture = View(KELWindow::BattleMiniMap, "Frame/PanelForClick").Here();
        EXPECT_EQ(bool(picture.Find("Background/BattleMapIndicatorWarning")), isShown);
        // For the enemy this waits out the whole limit of 5, so a text that comes late is caught
        // too. For the ally it ends as soon as the text is there.
        EXPECT_EQ(RunUntil([&] { return ShowsText(KELWindow::BattleChatMessage, "C4"); }, 5), isShown);
    }
}

TEST_F(OtherPlayersTest, ACarThatIsWreckedOrLeavesLosesItsMarkersAndItsRhomb)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& wrecked = AddPeer("Wrecked");
    Peer& leaver = AddPeer("Leaver");
    Peer& enemy = AddPeer("Enemy");
    RunUntilBattleStarts();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleCenter));
    // Lets a second pass, then counts markers, minimap units and rhombs, in this order. The first
    // two are unsigned sizes and the last is a signed count, hence 3u beside 4 in the
    // expectations.
    const auto marks = [&] {
        Run(1);
        const auto rhombs =
            View(KELWindow::BattleIndicatorCommands).Here().AllBelow<ItemBattleIndicatorCommand>(Inactive::Skip);
        return std::tuple(View(KELWindow::BattleIndicators, "Markers").Children().size(),
            View(KELWindow::BattleMiniMap).Here().AllBelow<ItemBattleMapIndicatorAnyUnit>(Inactive::Skip).size(),
            std::ranges::count_if(rhombs, [](const auto& rhomb) { return !rhomb->Destroyed(); }));
    };
    // Each of the three peers has a marker and a minimap unit. The rhombs include the player's
    // own, so there is one more. Every car lost below takes one from all three numbers.
    EXPECT_EQ(marks(), std::tuple(3u, 3u, 4));
    // The victim's id comes first and the killer's second. The victim's own peer reports the loss.
    wrecked.Send(EventId::UnitKilled, EventInfo_II(wrecked.Id(), me));
    EXPECT_EQ(marks(), std::tuple(2u, 2u, 3));
    leaver.Leave();
    EXPECT_EQ(marks(), std::tuple(1u, 1u, 2));

    // Joins the left and right texts of the newest chat line. back() needs at least one line, so
    // call this only after something has been reported.
    const auto lastLine = [] {
        const KELView& line = KELGUI::GetWindowController(KELWindow::BattleChatMessage)
                                  .As<WndBattleChatMessage>()
                                  ->Items()
                                  .back()
                                  ->View();
        return line.GetWidget("TextLeft")->Content() + " " + line.GetWidget("TextRight")->Content();
    };
    EXPECT_EQ(lastLine(), "Leaver " + KELGUI::Localize("UI_BattleChatMessage_chat_leave")) << "not his own victim";
    // The killer has already left the room, yet the line must still find his name: killer on the
    // left, victim on the right.
    enemy.Send(EventId::UnitKilled, EventInfo_II(enemy.Id(), leaver.Id()));   // his shell was still flying
    Run(1);
    EXPECT_EQ(lastLine(), "Leaver Enemy");
}

TEST_F(OtherPlayersTest, WhoChangesSidesOrLeavesBeforeTheBattleFreesHisPlaceAmongTheTeams)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("Other");
    const auto takenPlaces = [this] {
        // One counter per team. A cell that holds a player adds 1 at its view's index, an empty
        // one adds 0, and at() throws on an index other than 0 or 1 instead of writing past the
        // array.
        std::array<int, 2> places{};
        for (const auto& place : View(KELWindow::UnitSelection).Here().AllBelow<ItemBattlePlayer>(Inactive::Skip))
            places.at(size_t(place->View().Index())) += bool(place->Player());
        return places;
    };
    Run(1.2);
    EXPECT_EQ(takenPlaces(), (std::array{1, 1}));
    // Raised locally instead of being sent by the peer. It brings the other player to the own
    // side, so 1 and 1 become 2 and 0: his old place must be emptied, not kept beside the new one.
    Dispatcher::SendLocalEvent(EventId::PlayerTeamChanged, EventInfo_IIII(other.Id(), 0, 1, 2));
    Run(1.2);
    EXPECT_EQ(takenPlaces(), (std::array{2, 0}));
    // Leaving must free the place he moved to, not the one he started in, so 2 and 0 become 1 and
    // 0.
    other.Leave();
    Run(1.2);
    EXPECT_EQ(takenPlaces(), (std::array{1, 0}));
}

TEST_F(OtherPlayersTest, TheOwnTeamIsOnTopInItsColourAlsoWhenItIsTheSecondTeam)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("Other");
    Run(1.2);
    // The middle numbers of the two events mirror each other, so the players trade sides: both are
    // in one team after the first event and opponents again after the second.
    Dispatcher::SendLocalEvent(EventId::PlayerTeamChanged, EventInfo_IIII(other.Id(), 0, 1, 2));
    Dispatcher::SendLocalEvent(EventId::PlayerTeamChanged, EventInfo_IIII(me, 1, 0, 2));
    Run(1.2);
    // Keyed by player id, so the order in which cells are found does not matter. A player without
    // a place would get the default entry, 0 with an empty icon, and still fail on the icon.
    std::map<int, std::pair<int, std::string>> places;
    for (const auto& place : View(KELWindow::UnitSelection).Here().AllBelow<ItemBattlePlayer>(Inactive::Skip))
        if (place->Player())
            places[place->PlayerId()] = {
                place->View().Index(), place->View().GetWidget("IconTeam")->Value().Or(std::string())};
    EXPECT_EQ(places[me], std::pair(0, std::string("rhomb_green")));
    EXPECT_EQ(places[other.Id()], std::pair(1, std::string("rhomb_red")));
}

TEST_F(OtherPlayersTest, NamesAndLinesWithMarkupOrOfAnyLengthAreShownAsTyped)
{
    // One name carries a size tag and a row of wide letters, the other has the form of a
    // localization key. Neither may be interpreted.
    const std::string enemyName = "<size=300>WWWWWWWWWWWWWWWWWWWW", allyName = "UI_OK";
    // Begins like a key, has tags that are never closed, and ends in 100 wide letters without a
    // space to break at.
    const std::string line = "UI_<color=red><b>" + std::string(100, 'W');
    const std::string lineThatIsAKey = "Warning";
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& enemy = AddPeer(enemyName);
    Peer& ally = AddPeer(allyName);
    AddPeer("Second enemy");
    RunUntilBattleStarts();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleCenter));
    // The two cars stand on opposite sides of the player, at x 10 and -10, which keeps their names
    // apart.
    Park(Me(), {0, 0, -6});
    Park(Vehicle(enemy.Id()), {10, 0, 0});
    Park(Vehicle(ally.Id()), {-10, 0, 0});
    Run(3);
    const auto say = [&](const std::string& text) {
        ally.Call(masterView, "ChatMessageRPC",
            {95, allyName, "chat_text", text, ally.Team(), ally.Id(), ChatMessage::TextMessage});
        Run(1.2);
    };
    // Each pair is what is sent and what must be read: the plain word stays as it is, while
    // UI_Chat_Help appears translated.
    for (const auto& [sent, read] :
        {std::pair(lineThatIsAKey, lineThatIsAKey), {"UI_Chat_Help", KELGUI::Localize("UI_Chat_Help")}})
    {
        say(sent);
        EXPECT_TRUE(ShowsText(KELWindow::BattleIndicators, read));
        EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, read));
    }
    // Said last, right before the checks, because they look for this line among the indicators as
    // well as in the chat.
    say(line);
    Picture("names-markers");
    for (const std::string& typed : {enemyName, allyName, line})
        ExpectShownAsTyped(KELWindow::BattleIndicators, typed);
    // The enemy's name is not expected here yet, as he has said nothing. The kill below brings it
    // into the chat.
    for (const std::string& typed : {allyName, line})
        ExpectShownAsTyped(KELWindow::BattleChatMessage, typed);

    enemy.Send(EventId::UnitKilled, EventInfo_II(enemy.Id(), me));
    Run(1.2);
    Picture("names-kill");
    for (KELWindow window : {KELWindow::BattleCenter, KELWindow::BattleChatMessage})
        ExpectShownAsTyped(window, enemyName);

    QuitBattle();
    ReturnToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    Picture("names-result");
    for (const std::string& typed : {enemyName, allyName})
        ExpectShownAsTyped(KELWindow::BattleResult, typed);
}

TEST_F(OtherPlayersTest, EverybodyReadsTheChatOfADeathmatch)
{
    SetDeathmatch();
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& rival = AddPeer("Rival");
    RunUntilBattleStarts();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleChatMessage));
    // Guards the point of the test: between members of one team the line would prove nothing about
    // a chat that everybody reads.
    ASSERT_NE(rival.Team(), Me().Team());
    rival.Call(masterView, "ChatMessageRPC",
        {95, "", "chat_text", "hello", rival.Team(), rival.Id(), ChatMessage::TextMessage});
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::BattleChatMessage, "hello"); }, 5));
}

TEST_F(OtherPlayersTest, AClansLeaderWithPremiumSeesHisFeeAndInvitesAPlayerOfTheResult)
{
    // An expiry one day from now gives premium. It has to be in the rules before the player enters
    // the hangar.
    EditTable("rules", [&](Json& rules) { rules.At("readyPlayer").At("record").Set("VipExpiration", Now() + Day); });
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    TestClient leader = RoadTest::Me();
    leader.SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    ASSERT_EQ(leader.Ask("/data/ClanActionPersonalFee", {{"fee", "50"}})["status"].Int(), 1);
    Service<IProfile>().SaveToServer();
    TestClient guest = OtherPlayer("Guest");
    Run(0.5);
    // Read after the clan is founded, so that no cost of founding it enters the difference taken
    // at the end.
    const int64_t before = Service<IProfile>().Balance().Silver();

    LoadBattle();
    // The peer can join only an open room, and there may be no current room yet while the battle
    // loads, hence the check before IsOpen.
    ASSERT_TRUE(RunUntil([] { return Rooms().CurrentRoom() && Rooms().CurrentRoom()->IsOpen(); }));
    Run(0.1);
    // Name and number must match the guest's account, or the invitation would not reach his
    // profile. Own ID plus one holds only while no other account is made between the two.
    Peer& peer = AddPeer("Guest", {.innerId = Service<IProfile>().ID() + 1});   // the server counts its players
    RunUntilBattleStarts();
    Run(20);   // the server pays only for what the time allows
    Hit(Vehicle(peer.Id()), Me(), 300);
    Run(1);
    // The peer reports the damage to its own car, with the same 300 as the hit above.
    peer.Send(EventId::UnitHealthChanged, EventInfo_U({peer.Id(), me, 300, Vec3{0, 700, 1000}, true}));
    Run(0.1);
    QuitBattle();
    ReturnToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "Clan fee: ")) << "on the first page";
    // The reference is kept through the clicks below, which try three choices in turn: nobody, the
    // player himself, then Guest. Only the last may enable the button.
    const KELView& invite = View(KELWindow::BattleResult, "Page/Panels/Team/Invite");
    EXPECT_FALSE(invite.IsEnabled()) << "nobody is chosen";
    ClickText(KELWindow::BattleResult, Service<IProfile>().PlayerName());
    Run(0.3);
    EXPECT_FALSE(invite.IsEnabled()) << "the player himself is chosen";
    Picture("result-invite-nobody");
    ClickText(KELWindow::BattleResult, "Guest");
    Run(0.3);
    EXPECT_TRUE(invite.IsEnabled());
    Picture("result-invite");
    ClickText(KELWindow::BattleResult, KELGUI::Localize("UI_Result_Invite"));
    Run(1);
    Picture("result-invited");
    EXPECT_NE(guest.Profile().Write().find("Rust"), std::string::npos) << "the guest has the invitation";
    // Enter must close the message box alone. The result beneath it is still needed for the second
    // page.
    Press(Key::Enter);
    EXPECT_TRUE(RunUntilClosed(KELWindow::MessageBox));
    Run(1);
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::BattleResult)) << "its way out lay under the message box";

    Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Picture("result-premium-clan");
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "Clan fee"));
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "Double reward: Dustfinch")) << "its first battle of the day";
    // The balance now minus the one before the battle, so the fee is already taken off. Exactly
    // two texts must equal this number; a longer text that merely contains it does not count.
    const std::string paid = std::to_string(Service<IProfile>().Balance().Silver() - before);
    EXPECT_EQ(std::ranges::count(VisibleTexts(KELWindow::BattleResult), paid), 2) << paid << " is left after the fee";
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::BattleResult)) << "its way out is the other button with premium";
}
