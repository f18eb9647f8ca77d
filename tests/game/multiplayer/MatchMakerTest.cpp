/*
 * Plays the player's way from the battle button into a room, against rooms that peers open, and
 * checks which room he ends up in and when he leaves it. Host lets a new peer open a room that
 * suits the game unless told otherwise, and keeps both in newestHost and newestRoom, through which
 * a test then closes the room, moves its countdown or speaks as its master. Edits of the option
 * tables come before the hangar is entered. Two plain tests need no game at all: they check the
 * order of maps by slot and the choice among candidate rooms.
 */
#include "game/multiplayer/rooms/MatchMaker.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/multiplayer/Stage.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/multiplayer/rooms/RoomSelectStrategy.h"
#include "tests/game/multiplayer/RoomBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
// Has to equal the id of the clan that FoundClan makes, since peers introduce themselves with it
// and rooms list it under Clans.
constexpr int myClan = 1;
// Kept as ints because the room property Map holds an int; NameOf needs them turned back into a
// MapId.
constexpr int saltYard = int(MapId::scnb_flotsa_1), dryBasin = int(MapId::scnb_flotsa_2);

/// Leaves the room in the frame after the one in which it was joined.
class Leaver final : public Component
{
public:
    void StepFrame() override
    {
        // The counter moves only while there is a room: it is 1 in the first frame that sees the
        // room and 2 in the next. Testing for exactly 2 sends the answer once, as later frames
        // count on past it.
        if (Services::Project().Get<RoomClient>()->CurrentRoom() && ++m_frames == 2)
            Services::Project().Get<IUI>()->Event(Message::MessageBoxResult, {MessageBoxType::QuitToHangar, true});
    }

private:
    int m_frames = 0;
};

class MatchMakerTest : public RoomBattleTest
{
protected:
    // SelectRoom, CanJoin, SetMatchmakerRules and the like are called on the class itself, so the
    // bound IMatchMaker must be a NET::MatchMaker.
    static NET::MatchMaker& Maker() { return *Services::Project().Get<IMatchMaker>().As<NET::MatchMaker>(); }

    /// For team battles, of which this test sees only the way into the room.
    void OfferBothMaps()
    {
        // Without the mode entry no map is tied to one mode. Every test that calls this does so
        // before it enters the hangar.
        EditTable("options", [](Json& options) {
            for (Json& map : options.At("Maps").Items())
                map.Remove("mode");
        });
    }

    /// Returns the name of a peer's room that suits the game, but for the changes.
    std::string Host(const ValueMap& changes, uint8_t maxPlayers = 10, bool isOpen = true)
    {
        // The listed lobby keys are the same five as the properties, so the lobby can announce all
        // that the search compares. A change under another key would stay unknown to players
        // outside the room.
        RoomOptions options{
            .properties = {{RoomKey::Level, 1}, {RoomKey::Map, saltYard}, {RoomKey::Mode, int(GameMode::Team)},
                {RoomKey::CloseTime, 11}, {RoomKey::Clans, std::vector{-1}}},
            .lobbyKeys = {RoomKey::Level, RoomKey::Map, RoomKey::Mode, RoomKey::CloseTime, RoomKey::Clans},
            .maxPlayers = maxPlayers,
            .open = isOpen};
        // Changes come after the defaults and replace them, so a test names just the property that
        // makes its room differ.
        for (const auto& [key, value] : changes)
            options.properties.Set(key, value);
        // Each call replaces newestHost and newestRoom. A test that still needs an earlier peer or
        // room has to copy it before the next Host.
        newestHost = ConnectPeer("host");
        RoomClient& host = newestHost->Client();
        host.Create(options);
        // The room must exist after these 0.2 seconds, because the next lines use CurrentRoom
        // without a check. Tests that count time have to add them.
        Run(0.2);
        newestRoom = host.CurrentRoom();
        return newestRoom->Name();
    }

    /// The others in the player's room turn out to be of his clan. The lobby's list hasn't told him.
    void TakePlacesOfHisClan(Peer& first, Peer& second)
    {
        // Each peer's team is announced by the other one, because Peer::Send goes to all but the
        // sender and a peer would never hear its own announcement.
        for (auto [mate, other] : {std::pair<Peer&, Peer&>(first, second), {second, first}})
        {
            // Introduce has to come first, as it makes the player view that StreamPlayer fills.
            mate.Introduce({.country = "us", .clanId = myClan});
            other.Send(EventId::PlayerTeamChanged, EventInfo_IIII(mate.Id(), 0, -1, mate.Id()));
            // StreamPlayer sends the team the peer knows at that moment, so the announcement of
            // team 0 must have arrived before.
            ASSERT_TRUE(RunUntil([&] { return mate.Team() >= 0; }, 1));
            mate.StreamPlayer();
        }
    }

    void LeaveRoom()
    {
        Press(Key::Esc);
        ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
        AnswerBox();
        AwaitWindow(KELWindow::PanelBot);
    }

    // The second entry comes after the form is sent, so the test goes on from a hangar entered
    // with the clan in existence.
    void FoundClan()   // with the id 1
    {
        ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
        RoadTest::Me().SendForm("/public/clan", "name=Rust&slogan=x&image=clan_2");
        ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    }

    Ref<Peer> newestHost;
    Ref<Room> newestRoom;
};
}

TEST_F(MatchMakerTest, TheSearchPassesOverUnsuitableRoomsAndTheBattleEntersTheOneFound)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Each room up to the one with 10 seconds left differs from a suitable one in a single point:
    // level, mode, map, an unreadable map, no free place, closed, or just left by the player.
    Host({{RoomKey::Level, 2}});
    Host({{RoomKey::Mode, int(GameMode::Deathmatch)}});
    Host({{RoomKey::Map, int(MapId::scnh_standard)}});
    Host({{RoomKey::Map, "nonsense"}});
    Host({}, 1);   // full
    Host({}, 10, false);
    Maker().SetPreviousRoom(Host({}));
    // Ten seconds are too few for the search, while the 11 of Host's defaults are enough, so the
    // two rooms together pin down the limit.
    Host({{RoomKey::CloseTime, 10}});
    // Level 3 keeps this room out of the player's own search; the direct call of SelectRoom for
    // level 3 below is what finds it.
    const std::string closesSoon = Host({{RoomKey::CloseTime, 0}, {RoomKey::Level, 3}});
    // Two places with one taken by the host leave exactly one, so the last free seat must still
    // count as free.
    const std::string suitable = Host({}, 2);

    ClickBattle();
    // SelectRoom can only choose from rooms the lobby has announced, so the list must have arrived
    // before it is asked.
    ASSERT_TRUE(RunUntil([] { return Rooms().State() == RoomState::Lobby && !Rooms().Rooms().empty(); }));
    EXPECT_EQ(Maker().SelectRoom(saltYard, false, 3), closesSoon) << "at the join the time left does not count";
    ASSERT_TRUE(RunUntil([] { return bool(Rooms().CurrentRoom()); }));
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), suitable);
    EXPECT_EQ(Maker().PreviousRoom(), suitable);
}

/// On a slow line the list of rooms comes later than the first look at it.
TEST_F(MatchMakerTest, TheSearchLooksOnceMoreBeforeItLoadsAMap)
{
    OfferBothMaps();
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    ClickBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MatchMaker));
    // The first look finds nothing in this time. Host then takes another 0.2 seconds, so the room
    // appears about 0.9 seconds after the window, and only a second look can select it.
    Run(0.7);
    Host({{RoomKey::Map, dryBasin}});
    EXPECT_TRUE(RunUntil([] { return !IMatchMaker::SelectedRooms->IsEmpty(); }, 1));
}

TEST_F(MatchMakerTest, WhoHasLoadedAnotherMapStillFindsTheRoomOfAFriend)
{
    OfferBothMaps();
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Closed and with no time left, the room can't be joined yet. It still has to draw the player
    // to its map, where he waits until it opens.
    const std::string friends = Host({{RoomKey::Map, dryBasin}, {RoomKey::CloseTime, 0}}, 10, false);
    // Asking the scene manager directly, not through ClickBattle, puts the player on salt yard
    // without a search that could have found the friend's room first.
    Tell(Service<ISceneManager>(), Message::LoadMapRequest, {NameOf(MapId(saltYard))});
    Await("the friend's map", [] { return Scenes::ActiveName() == NameOf(MapId(dryBasin)); });
    newestRoom->SetOpen(true);
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), friends);
}

TEST_F(MatchMakerTest, WhoOpensARoomAtTheSameMomentAsAFriendJoinsHis)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    Tell(Service<ISceneManager>(), Message::LoadMapRequest, {NameOf(MapId(saltYard))});
    Await("the connection", [] { return Rooms().State() == RoomState::Connecting; });
    // Set only once the connection is under way, so the delay falls on the request for a room.
    // Host runs for 0.2 seconds, less than these 0.3, so the friend's room is there before the
    // player has his answer.
    gameLink->delay = 0.3;
    Await("the request for a room", [] { return Rooms().State() == RoomState::Joining; });
    const std::string friends = Host({});
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), friends);
    // The one refusal is the player's own first request; without it the two would not have met at
    // the same moment.
    EXPECT_EQ(refusals, 1);
}

/// Else he could follow them from map to map, and always come too late.
TEST_F(MatchMakerTest, WhoComesTooLateForARoomOnAnotherMapOpensHisOwnThere)
{
    OfferBothMaps();
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    Host({{RoomKey::Map, dryBasin}, {RoomKey::CloseTime, 40}});
    Tell(Service<ISceneManager>(), Message::LoadMapRequest, {NameOf(MapId(saltYard))});
    Await("the other map", [] { return Scenes::ActiveName() == NameOf(MapId(dryBasin)); });
    // Closed and hidden, the room that drew the player here is gone when he wants to join.
    newestRoom->SetOpen(false);
    newestRoom->SetVisible(false);
    // This room is on salt yard, the map he came from, and would suit him. Going back for it would
    // be the chase that must not happen.
    Host({{RoomKey::CloseTime, 40}});
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_TRUE(Rooms().IsMaster());
    EXPECT_EQ(Scenes::ActiveName(), NameOf(MapId(dryBasin)));
}

TEST_F(MatchMakerTest, TheFirstBattleIsOnSaltYardAndLaterOnesByTheClock)
{
    OfferBothMaps();
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    std::set<std::string> maps;
    // With a count of 1 the map is fixed, so each of the four is checked. With 5 the clock decides
    // and one battle proves nothing, so the maps are collected and at least two different ones are
    // demanded.
    for (int battles : {1, 1, 1, 1, 5, 5, 5, 5})
    {
        Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", uint64_t(battles));
        ClickBattle();
        Await("the map", [] { return Scenes::ActiveName().starts_with("scnb_"); });
        Run(1);
        if (battles == 1)   // the lesson
            EXPECT_EQ(Scenes::ActiveName(), NameOf(MapId(saltYard)));
        else
            maps.insert(Scenes::ActiveName());
        Press(Key::Esc);
        ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 2));
        AnswerBox();
        AwaitWindow(KELWindow::PanelBot);
        Later(100);   // the next slot
    }
    EXPECT_GT(maps.size(), 1u);
}

TEST_F(MatchMakerTest, NobodyOpensARoomOnTheMapOfHisLastBattle)
{
    OfferBothMaps();
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Past the first battle, whose map is fixed to salt yard and could not change.
    Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", uint64_t(5));
    // Stands in for a battle: it waits for the room, reports the beginning to the match maker by
    // hand, leaves again and returns the map. The report is what makes that map the one of the
    // last battle.
    auto fight = [&] {
        Await("a room", [] { return bool(Rooms().CurrentRoom()); });
        const std::string map = Scenes::ActiveName();
        Maker().OnBattleBegun();
        AwaitWindow(KELWindow::UnitSelection);
        LeaveRoom();
        return map;
    };
    ClickBattle();
    const std::string first = fight();
    ClickBattle();
    const std::string second = fight();
    EXPECT_NE(second, first);
    // Even a direct request for the last map must not end in a room there, so the map is read only
    // after the room is entered.
    Tell(Service<ISceneManager>(), Message::LoadMapRequest, {second});   // for a room that has closed meanwhile
    EXPECT_NE(fight(), second);
}

TEST(MapOfSlotTest, EachRoundHasEveryMapOnceInAnOrderOfItsOwn)
{
    constexpr int rounds = 700;
    // Gives the number of maps and of different orders expected: 1, 2 and 6 are all the orders
    // that 1, 2 and 3 maps have. Seven maps have 5040, so 700 rounds should give nearly 700
    // different ones.
    const std::pair<size_t, int> cases[] = {{1, 1}, {2, 2}, {3, 6}, {7, rounds}};   // of 5040, few come twice
    for (const auto& [maps, differentOrders] : cases)
    {
        std::map<std::vector<size_t>, int> orders;
        for (int round = 0; round < rounds; ++round)
        {
            std::vector<size_t> order;
            // A round is a run of as many slots as there are maps, starting at a multiple of that
            // number. With 3 maps, round 1 covers the slots 53,700,003 to 53,700,005.
            for (size_t i = 0; i < maps; ++i)
                order.push_back(
                    NET::MatchMaker::MapOfSlot(int64_t(17'900'000 + round) * int64_t(maps) + int64_t(i), maps));
            ++orders[order];
            // Sorted, the round must read 0, 1, 2 and so on, which shows that no map is missing
            // and none comes twice. The order is counted before, as sorting destroys it.
            std::ranges::sort(order);
            for (size_t i = 0; i < maps; ++i)
                EXPECT_EQ(order.at(i), i);
        }
        // For up to 3 maps the tolerance is below one, so the number must be exact: 0.6 around 6.
        // For 7 maps 630 different orders are enough.
        EXPECT_NEAR(double(orders.size()), differentOrders, 0.1 * differentOrders);
        // For 3 maps 700 / 6 gives 116, so each order may come 56 to 176 times.
        for (const auto& [order, count] : orders)
            EXPECT_NEAR(count, rounds / differentOrders, 60) << "none is much more frequent than the others";
    }
}

TEST_F(MatchMakerTest, WhoLeavesInTheMomentInWhichHisRoomIsJoinedSeesTheGarage)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    ClickBattle();
    Await("the map", [] { return Scenes::ActiveName().starts_with("scnb_"); });
    MakeObject("Leaver").Add<Leaver>();
    // Leaver answers a box that was never opened. None may open afterwards either, and the player
    // has to be back in the hangar.
    EXPECT_FALSE(RunUntilOpen(KELWindow::MessageBox, 10));
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::PanelBot));
}

TEST_F(MatchMakerTest, ARoomThatIsAboutToOpenIsWaitedFor)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    const std::string opensLate = Host({}, 10, false);
    Tell(Service<ISceneManager>(), Message::LoadMapRequest, {NameOf(MapId(saltYard))});
    Await("the lobby", [] { return Rooms().State() == RoomState::Lobby; });
    // Had he given up waiting in these 4.5 seconds, he would be in a room of his own and the name
    // below would differ.
    Run(4.5);
    newestRoom->SetOpen(true);
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), opensLate);
}

/// Somebody opens rooms that look like any other, and never starts their battles.
TEST_F(MatchMakerTest, AfterTwoRoomsThatNobodyRunsThePlayerFightsInHisOwn)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    const std::set<std::string> traps{Host({}), Host({}), Host({})};
    // Also false between two rooms, so its negation means that the player has left the trap, not
    // that he has found another room.
    auto isTrapped = [&] { return Rooms().CurrentRoom() && traps.contains(Rooms().CurrentRoom()->Name()); };
    ClickBattle();
    for (int i = 0; i < 2; ++i)
    {
        Await("a trap", isTrapped);
        // The player bears an idle master for 14 seconds and is gone before 17 have passed.
        Run(14);
        EXPECT_TRUE(isTrapped());
        EXPECT_TRUE(RunUntil([&] { return !isTrapped(); }, 3));
    }
    Await("a room of his own", [] { return bool(Rooms().CurrentRoom()); });
    LeaveRoom();
    ClickBattle();   // which is no reason to try the third trap
    Await(
        "a battle", [] { return Rooms().CurrentRoom() && Battle().BattleStarted(); }, 60);
    EXPECT_FALSE(isTrapped());
}

// The countdown jumps about between 25 and 29 and never gets lower. Changes alone thus don't count
// as progress, and the player leaves after 18 to 22 seconds.
TEST_F(MatchMakerTest, ACountdownThatMovesWithoutAnEndHoldsNobody)
{
    SetRoomTime(40);
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    const std::string room = Host({{RoomKey::CloseTime, 30}});
    ClickBattle();
    Await("the room", [] { return bool(Rooms().CurrentRoom()); });
    auto hasLeft = [&] { return !Rooms().CurrentRoom() || Rooms().CurrentRoom()->Name() != room; };
    int seconds = 0;
    // RunUntil spends up to a second per round, so the counter is the time in the room. The limit
    // of 60 ends the loop if he never leaves.
    for (; seconds < 60 && !RunUntil(hasLeft, 1); ++seconds)
        newestRoom->SetProperties({{RoomKey::CloseTime, 25 + seconds % 5}});
    EXPECT_NEAR(seconds, 20, 2);
}

TEST_F(MatchMakerTest, AMasterWhoOnlySaysThatTheBattleHasStartedHoldsNobody)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    const std::string room = Host({});
    ClickBattle();
    Await("the room", [] { return bool(Rooms().CurrentRoom()); });
    // The master closes the room and reports the start, but gives the player no team and streams
    // no clock.
    newestRoom->SetOpen(false);
    newestHost->Send(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    newestHost->Send(EventId::BattleStart, EventInfo_I(0));
    Run(2);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MapLoader)) << "there is nothing else to see";
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
    // The box stays unanswered, so the change of room comes from the game and not from the player.
    EXPECT_TRUE(RunUntil([&] { return Rooms().CurrentRoom() && Rooms().CurrentRoom()->Name() != room; }, 30));
}

/// His game hung while he entered, so the others have begun without him.
TEST_F(MatchMakerTest, WhoGetsHisTeamOnlyAfterTheStartStillDrives)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    Host({});
    ClickBattle();
    Await("the room", [] { return bool(Rooms().CurrentRoom()); });
    newestRoom->SetOpen(false);
    newestHost->Send(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    newestHost->Send(EventId::BattleStart, EventInfo_I(0));
    // The team comes after StartUnitsSpawn and BattleStart, the reverse of the usual order, and
    // must still open the choice of a car.
    newestHost->Send(EventId::PlayerTeamChanged, EventInfo_IIII(Rooms().Me().actor, 0, -1, 0));
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection, 2));
    ChooseCar(Dustfinch);
    EXPECT_TRUE(RunUntilOpen(KELWindow::BattleMiniMap, 3));
    // A wait of 0 looks at once: the choice must not have come back over the running battle.
    EXPECT_FALSE(RunUntilOpen(KELWindow::UnitSelection, 0));
}

TEST_F(MatchMakerTest, RoomsThatRefuseThePlayerAreNotTriedAgain)
{
    limits.highestActor = 1;   // so rooms with free places accept nobody
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    Host({});
    Host({});
    ClickBattle();
    Await("a room of his own", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_TRUE(Rooms().IsMaster());
    // One refusal for each of the two rooms; a third would mean that one was tried twice.
    EXPECT_EQ(refusals, 2);
}

TEST_F(MatchMakerTest, WhoFindsARoomFullForAMomentWaitsForASeat)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Three places are the host's and the two visitors', so the room is full until they leave.
    const std::string friends = Host({}, 3);
    std::vector<Peer*> visitors{&ConnectPeer("one"), &ConnectPeer("two")};
    for (Peer* visitor : visitors)
        visitor->Client().Join(friends);
    // Entered by hand, since a search passes over full rooms.
    IMatchMaker::SelectedRooms->Set(MapId(saltYard), friends);   // found before it was full
    Tell(Service<ISceneManager>(), Message::LoadMapRequest, {NameOf(MapId(saltYard))});
    Await("the wait", [] { return Rooms().State() == RoomState::Joining; });
    // A second of refusals must not drive him away while the seats are still taken.
    Run(1);
    for (Peer* visitor : visitors)
        visitor->Leave();
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), friends);
}

TEST_F(MatchMakerTest, AListOfRoomsThatNeverRestsKeepsNobodyFromABattle)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // The room is closed, so it can't be joined, yet its changing countdown alters the lobby's
    // list every second.
    Host({}, 10, false);
    ClickBattle();
    auto isInRoom = [] { return bool(Rooms().CurrentRoom()); };
    int seconds = 0;
    for (; seconds < 90 && !RunUntil(isInRoom, 1); ++seconds)
        newestRoom->SetProperties({{RoomKey::CloseTime, seconds}});
    // Waiting for the list to settle therefore needs a limit of its own. The loop runs to 90 so
    // that a failure shows as a number and not as a hang.
    EXPECT_LT(seconds, 40);
}

TEST_F(MatchMakerTest, TheOwnRoomIsLeftWhenANewMasterOnlyPretendsToRunIt)
{
    SetRoomTime(60);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    const std::string first = Rooms().CurrentRoom()->Name();
    Run(20);
    const Peer& idle = AddPeer("idle");
    PassMasterTo(idle);
    // The new master changes a property each second, but not the countdown. For 13 seconds that is
    // no reason to leave.
    for (int seconds = 0; seconds < 13; ++seconds)
    {
        idle.Client().CurrentRoom()->SetProperties({{"busy", seconds}});
        Run(1);
    }
    ASSERT_TRUE(Rooms().CurrentRoom());
    // First out of the battle, then in again: seeing both in this order shows that the scene was
    // really left and loaded once more.
    for (bool inBattle : {false, true})   // the map is loaded anew
        ASSERT_TRUE(RunUntil([=] { return Service<ISceneManager>().InBattle() == inBattle; }, 20));
    Run(0.5);
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1)) << "Esc leads out of each room";
    EXPECT_TRUE(RunUntil([&] { return Rooms().CurrentRoom() && Rooms().CurrentRoom()->Name() != first; }, 20));
}

/// He has the best machine, so he gets the master role.
TEST_F(MatchMakerTest, WhoFollowsThePlayerIntoEachRoomCanStopHimOnce)
{
    // Eight cores reach the value 4 and score 10, so the follower outranks the player. The option
    // has to be set before the room is opened.
    SetOption("GameData", "selectionOfMaster", *Json::Parse(R"([
            { "factor": "cores", "isActive": true, "type": "Range", "valuesScores": [{ "value": 4, "score": 10 }] }])"));
    SetRoomTime(20);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& first = AddPeer("follower", {}, {{"cores", 8}});
    ASSERT_TRUE(RunUntil([&] { return first.Client().IsMaster(); }, 3));
    const std::string left = Rooms().CurrentRoom()->Name();
    // The room must be open too, or the follower could not come after him.
    auto isInNextRoom = [&] {
        return Rooms().CurrentRoom() && Rooms().CurrentRoom()->Name() != left && Rooms().CurrentRoom()->IsOpen();
    };
    Await("another room", isInNextRoom, 40);
    AddPeer("follower", {}, {{"cores", 8}});
    Await(
        "a battle", [] { return Battle().BattleStarted(); }, 60);
    // The second follower has the same machine, but this time the player stays master and his
    // battle starts.
    EXPECT_TRUE(Rooms().IsMaster());
}

TEST_F(MatchMakerTest, EscLeadsOutOfARoomThatLetsThePlayerWait)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    Host({});
    ClickBattle();
    Await("the room", [] { return bool(Rooms().CurrentRoom()); });
    LeaveRoom();
    EXPECT_FALSE(RunUntilOpen(KELWindow::BattleResult, 2)) << "what never began has no result";
    EXPECT_FALSE(Rooms().CurrentRoom());
    ClickBattle();
    // Leaving by his own wish must not keep him from finding a room again.
    Await("the next room", [] { return bool(Rooms().CurrentRoom()); });
}

TEST_F(MatchMakerTest, ARoomWhoseMasterWaitsForOthersIsNotLeft)
{
    // Together 109 seconds in which the master is slow but alive, far longer than an idle one is
    // given in the other tests.
    constexpr int countdown = 40, masterHangs = 9, preparation = 60;   // seconds
    SetRoomTime(countdown);
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    const std::string room = Host({{RoomKey::CloseTime, countdown}});
    ClickBattle();
    Await("the room", [] { return bool(Rooms().CurrentRoom()); });
    newestHost->Send(EventId::PlayerTeamChanged, EventInfo_IIII(Rooms().Me().actor, 0, -1, 0));
    Run(masterHangs);
    for (int left = countdown; left > 0; --left)
    {
        // The countdown falls by one each second, from 40 to 1, and that is what holds the player
        // here.
        newestRoom->SetProperties({{RoomKey::CloseTime, left}});
        Run(1);
    }
    newestRoom->SetProperties({{RoomKey::Stage, int(Stage::Battle)}});
    for (int seconds = 0; seconds < preparation; ++seconds)
    {
        // Once the stage is Battle there is no countdown left, and the moving clock takes over as
        // the sign of life. When the loop ends it stops, and he leaves within 15 seconds.
        newestHost->StreamClock(float(seconds));
        Run(1);
    }
    ASSERT_TRUE(Rooms().CurrentRoom());
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), room);
    EXPECT_TRUE(RunUntil([&] { return !Rooms().CurrentRoom(); }, 15)) << "that is as long as it can take";
}

TEST_F(MatchMakerTest, APlayerJoinsOneClanmateButNotTwo)
{
    ASSERT_NO_FATAL_FAILURE(FoundClan());
    Service<IGameManager>().ConnectToPhoton();

    auto hostClans = [&](int level, std::vector<int> clans) {
        return Host({{RoomKey::Level, level}, {RoomKey::Clans, clans}});
    };
    // Of the three rooms on level 1, one has no clan, one a single clanmate and one a stranger's
    // clan. The one with the clanmate comes first in the choice, though it is not the first
    // opened.
    hostClans(1, {-1});
    const std::string withClanmate = hostClans(1, {3, myClan, 3, 5});
    hostClans(1, {3});
    // The only room on level 2 has two clanmates, so the search for that level finds nothing to
    // join.
    const std::string withTwo = hostClans(2, {myClan, -1, myClan});
    Run(6);   // the lobby has announced them all
    EXPECT_EQ(Maker().SelectRoom(saltYard, true, 1), withClanmate);
    EXPECT_TRUE(Maker().CanJoin(withClanmate));
    EXPECT_FALSE(Maker().CanJoin(withTwo));

    for (int tries = 0; tries < 2; ++tries)   // the first time the service asks to look at the new rooms again
    {
        // More than a query: when no room suits, the second call leads to a new room of the level
        // asked for.
        EXPECT_EQ(Maker().SelectRoom(saltYard, true, 2), "");
        Run(0.2);
    }
    ASSERT_TRUE(Rooms().IsMaster()) << "it has made a room of its own";
    EXPECT_EQ(Rooms().CurrentRoom()->Properties().At(RoomKey::Level), Value(2));
}

TEST_F(MatchMakerTest, TheThirdOfAClanLeavesForAnotherRoomAndIsTold)
{
    ASSERT_NO_FATAL_FAILURE(FoundClan());
    const std::string full = Host({});
    // The player will be the third of the clan here, after the host and this peer.
    Peer &first = *newestHost, &second = ConnectPeer("second");
    second.Client().Join(full);
    ClickBattle();
    Await("the others' room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), full);
    TakePlacesOfHisClan(first, second);
    // The members have shown their clan already; now the property names three of it, the player
    // among them.
    newestRoom->SetProperties({{RoomKey::Clans, std::vector(3, myClan)}});
    EXPECT_TRUE(RunUntil([] { return !Rooms().CurrentRoom(); }, 3));

    Await("a room of his own", [] { return Rooms().IsMaster(); });
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(1);
    ChooseCar(Dustfinch);
    Run(0.5);
    Picture("third-of-clan");
    EXPECT_TRUE(ShowsText(KELWindow::UnitSelection, KELGUI::Localize("UI_Battle_WithoutClan")));
}

/// Anybody can open rooms whose members say that they are of his clan.
TEST_F(MatchMakerTest, AfterTwoRoomsThatAreFullForHisClanThePlayerFightsInHisOwn)
{
    ASSERT_NO_FATAL_FAILURE(FoundClan());
    // Keyed by the room's name, because which trap the player enters is not fixed and its own two
    // peers must act.
    std::map<std::string, std::pair<Ref<Peer>, Ref<Peer>>> traps;
    for (int i = 0; i < 3; ++i)
    {
        const std::string room = Host({});
        Peer& second = ConnectPeer("second");
        second.Client().Join(room);
        traps[room] = {newestHost, second};
    }
    ClickBattle();
    for (int i = 0; i < 2; ++i)
    {
        Await("a trap", [] { return bool(Rooms().CurrentRoom()); });
        const auto& [first, second] = traps.at(Rooms().CurrentRoom()->Name());
        TakePlacesOfHisClan(*first, *second);
        EXPECT_TRUE(RunUntil([] { return !Rooms().CurrentRoom(); }, 3));
    }
    // One trap is still open and untouched, but after two such rooms he no longer tries a
    // stranger's.
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_TRUE(Rooms().IsMaster());
}

TEST_F(MatchMakerTest, GroupsAndBotKindsAreDrawnByTheServersRules)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Chances of 3 to 1 put a quarter of the draws into group 2, about 100 of 400. A kind of bot
    // for which the rule names no chance gets priority 0.
    Maker().SetMatchmakerRules(*Json::Parse(R"([
        { "battlesLimit": 0, "afterNextRoomChance": 1, "targetBotBeforeLastRoomChance": 9 },
        { "battlesLimit": 1000, "normalRoomChance": 3, "nextRoomChance": 1,
          "fighterBotNormalRoomChance": 5, "rotateinplaceBotLastRoomChance": 7 }])"));
    std::map<int, int> draws;
    for (int draw = 0; draw < 400; ++draw)
    {
        int group = Maker().GetMatchmakingGroup(1);
        ++draws[group];
        // Each draw also sets the bot priorities, so they are compared before the next draw
        // overwrites them.
        EXPECT_EQ(IBotDispatcher::botTypePriorities->Get(BotBehaviours::Fighter), group == 1 ? 5 : 0);
        EXPECT_EQ(IBotDispatcher::botTypePriorities->Get(BotBehaviours::RotateInPlace), group == 2 ? 7 : 0);
    }
    EXPECT_EQ(draws.size(), 2u);
    EXPECT_NEAR(draws[2], 100, 50);

    GameData::options->playerSandboxLevel = 99;
    EXPECT_EQ(Maker().GetMatchmakingGroup(1), 100);
    // Only the first rule holds a 9, so with this sandbox level the limit of 0 battles applies.
    EXPECT_EQ(IBotDispatcher::botTypePriorities->Get(BotBehaviours::Target), 9);
}

TEST_F(MatchMakerTest, AllBattlesOfThePlayerCountForHisRule)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Each rule gives the target bot its own number as priority, so the priority tells which rule
    // was used. The limit itself still belongs to a rule: 6 battles take the second, 7 the third.
    Maker().SetMatchmakerRules(*Json::Parse(R"([
        { "battlesLimit": 1, "normalRoomChance": 1, "targetBotNormalRoomChance": 1 },
        { "battlesLimit": 6, "normalRoomChance": 1, "targetBotNormalRoomChance": 2 },
        { "battlesLimit": 1000, "normalRoomChance": 1, "targetBotNormalRoomChance": 3 }])"));
    for (auto [counted, rule] : {std::pair(0, 1), {1, 1}, {2, 2}, {6, 2}, {7, 3}})   // the first is the lesson
    {
        Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", uint64_t(counted));
        Maker().GetMatchmakingGroup(1);
        EXPECT_EQ(IBotDispatcher::botTypePriorities->Get(BotBehaviours::Target), rule) << counted;
    }
}

TEST_F(MatchMakerTest, ACancelledSearchLoadsNoMapAndItsConnectionEndsAfterFortySeconds)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    ClickBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MatchMaker));
    Run(0.5);
    Press(Key::Esc);
    // The cancelled search leaves the connection open: it is there about 38.5 seconds after the
    // window appeared and gone two seconds later.
    Run(38, 0.1);
    EXPECT_TRUE(Rooms().IsConnected());
    Run(2, 0.1);
    EXPECT_FALSE(Rooms().IsConnected());
    EXPECT_TRUE(RunUntilOpen(KELWindow::PanelBot, 0));
}

TEST(RoomSelectStrategyTest, OnlyTheClanStrategyLooksAtClanmates)
{
    // Hides the constant of the same name above, so this test does not depend on the id of a real
    // clan.
    constexpr int myClan = 7;
    const auto roomOf = [](std::vector<int> clans) {
        RoomInfo room;
        room.properties = {{RoomKey::Clans, clans}};
        return room;
    };
    // The last room has one clanmate and two members each of the clans 3 and 5.
    const RoomInfo twoMates = roomOf({myClan, myClan}), strangers = roomOf({3, 3, -1}),
                   oneMate = roomOf({3, 5, myClan}), twoPairs = roomOf({3, 5, myClan, 5, 3});
    // Holds the candidates, the room chosen by clan and the one chosen as first. Rooms are
    // compared by address, so the expected pointer must be that of a candidate; no choice is null.
    const struct
    {
        NET::RoomCandidates rooms;
        const RoomInfo *byClan, *first;
    } cases[] = {{{}, nullptr, nullptr}, {{&twoMates}, nullptr, &twoMates},
        {{&twoMates, &strangers}, &strangers, &twoMates}, {{&strangers, &oneMate}, &oneMate, &strangers},
        {{&twoPairs, &strangers}, &strangers, &twoPairs}};
    for (const auto& [rooms, byClan, first] : cases)
    {
        EXPECT_EQ(NET::ClanStrategy(rooms, myClan), byClan);
        EXPECT_EQ(NET::GetFirstOne(rooms, myClan), first);
    }
    // With clan 0 the same room is taken that a member of clan 7 passes over for strangers.
    EXPECT_EQ(NET::ClanStrategy({&twoPairs}, /*myClan*/ 0), &twoPairs);
}
