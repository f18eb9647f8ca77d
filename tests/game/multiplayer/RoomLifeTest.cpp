// Teams, the master role and the connection, in the whole game.
#include "game/battle/teams/SpawnPoints.h"
#include "game/bots/population/BotIdentity.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/PlayerDisconnectInfo.h"
#include "game/interfaces/multiplayer/RoomCountryInfo.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/multiplayer/Stage.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/vehicles/input/InputController.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/multiplayer/RoomBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
// Adds to the room fixture a printable picture of the teams, access to integer room properties and
// the common way from an error box back to the hangar. The game has id 1 and the peers get 2, 3
// and so on in the order in which they join, so the numbers in the expected texts depend on the
// order of the calls.
class RoomLifeTest : public RoomBattleTest
{
protected:
    /// "1 3 | 2 4"
    static std::string TeamLists()
    {
        std::vector<std::string> teams;
        for (const auto& [team, players] : Players().Teams())
        {
            std::vector<std::string> ids;
            // A player is filed under a team and also holds a team of his own. If 3 is filed under
            // one team but holds another, he prints as "3?" and no expected text matches.
            for (const Ref<IUIPlayer>& player : players)
                ids.push_back(std::to_string(player->ID()) + (player->Team() == team ? "" : "?"));
            teams.push_back(Join(ids, " "));
        }
        return Join(teams, " | ");
    }

    // Call it only while the game is in a room, as it reads through CurrentRoom(). The key must
    // exist and hold an int.
    static int Property(const char* key) { return Rooms().CurrentRoom()->Properties().At(key).As<int>(); }

    // An ASSERT in here leaves only this helper. A test that goes on afterwards has to wrap the
    // call in ASSERT_NO_FATAL_FAILURE, or it continues from a state that was never reached.
    void ExpectWayBackToHangar(const std::string& boxText, const std::string& button = "Accept")
    {
        ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 20));
        Run(0.5);
        EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize(boxText)));
        AnswerBox(button);
        // The result window is optional. Where none opens within 4 seconds, the game is expected
        // to reach the hangar by itself.
        if (RunUntilOpen(KELWindow::EndBattle, 4))
        {
            Run(6);
            Click(View(KELWindow::EndBattle, "Content/Hangar"));
        }
        Await("the hangar", [] { return Service<ISceneManager>().CurrentMap()->IsHangar(); });
        CloseResult();
        ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
        // The way back must also have given up the connection to the room service, not just
        // changed the scene.
        EXPECT_FALSE(Rooms().IsConnected());
    }
};

// OfClan(7) gives the clan id 7 with the name "Clan 7". Peers with the same number count as
// clanmates. The Clans property of the room shows -1 for a player without a clan.
PlayerIdentity OfClan(int clan)
{
    return {.clanId = clan, .clanName = "Clan " + std::to_string(clan), .clanImage = "Empty"};
}
}

// Follows the team lists through joining, leaving and the start. New members go to the smaller
// side, on a tie to the first, unless a clanmate draws them elsewhere. Clan groups are kept whole
// even if the sides become uneven, as in the 4 against 2 after "six".
TEST_F(RoomLifeTest, ClanmatesPlayTogetherAndTheTeamsAreEvenedOutBeforeTheStart)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    AddPeer("two", OfClan(7));
    AddPeer("three");
    AddPeer("four", OfClan(8));
    AddPeer("five", OfClan(7));   // to its clanmate, on a tie
    EXPECT_EQ(TeamLists(), "1 3 | 2 4 5");
    AddPeer("six", OfClan(8));   // clan 7 has its group there already, so both of clan 8 go across
    EXPECT_EQ(TeamLists(), "1 3 6 4 | 2 5");

    // From 4 against 2, seven and eight fill the second side, nine goes to the first on the tie
    // and ten to the second, which makes 5 against 5. Once seven and eight have left it is 5
    // against 3.
    Peer& seven = AddPeer("seven");
    Peer& eight = AddPeer("eight");
    AddPeer("nine");
    AddPeer("ten", {});
    Run(0.1);
    EXPECT_TRUE(Rooms().CurrentRoom()->IsOpen()) << "somebody may have filled it for a moment";
    Run(1);
    const SpawnPoints& starts = *SpawnPoints::FindForMode();
    // GetReserved() gives 0 or more for a reserved start point and -1 for none, so 0 counts as
    // reserved.
    EXPECT_GE(starts.GetReserved(seven.Team(), seven.Id()), 0);
    seven.Leave();
    eight.Leave();
    Run(0.1);
    EXPECT_EQ(starts.GetReserved(seven.Team(), seven.Id()), -1) << "its start point is free for others";
    EXPECT_EQ(TeamLists(), "1 3 6 4 9 | 2 5 10");
    EXPECT_FALSE(Services::Active().Get<IPlayerListController>()->GetPlayerController(7));

    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // 5 against 3 becomes 4 against 4 by one move. Nine has no clan, so moving him splits no
    // group, while 6 and 4 stay together.
    EXPECT_EQ(TeamLists(), "1 3 6 4 | 2 5 10 9");
    // One car for each of the eight members who are left, and no bots.
    EXPECT_EQ(Battle().Units().Count(), 8u);
}

/// As a clanmate with a slow line is for whoever enters in that moment.
TEST_F(RoomLifeTest, AMemberWhoIsMovedBeforeHeIsListedHasTheTeamThatTheMasterGaveHim)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& master = AddPeer("master");
    ASSERT_NO_FATAL_FAILURE(PassMasterTo(master));
    // He is only connected here. Joining, introducing himself and streaming his player follow one
    // by one, so that both team changes fall into the time before the game lists him.
    Peer& moved = ConnectPeer("moved");
    moved.Client().Join(Rooms().CurrentRoom()->Name());
    ASSERT_TRUE(RunUntil([&] { return bool(moved.Client().CurrentRoom()); }, 1));
    moved.Introduce({.country = "us"});
    // The numbers begin with the player, his new team and the team he leaves, where -1 means none
    // yet.
    master.Send(EventId::PlayerTeamChanged, EventInfo_IIII(moved.Id(), 0, -1, 0));
    ASSERT_TRUE(RunUntil([&] { return moved.Team() == 0; }, 1));
    master.Send(EventId::PlayerTeamChanged, EventInfo_IIII(moved.Id(), 1, 0, 0));
    moved.StreamPlayer();   // he hasn't heard of the second team yet
    Run(0.5);
    // Player 3 stands in the second list without a question mark. His stream still carried team 0,
    // so the later word of the master has won over it.
    EXPECT_EQ(TeamLists(), "1 | 2 3");
}

TEST_F(RoomLifeTest, TheTimeAlsoEndsTheBattleOfAPlayerWhoIsChoosingACar)
{
    constexpr int duration = 20;
    SetOption("GameData", "battleDuration", duration);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& enemy = AddPeer("enemy");
    AddPeer("ally");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Ref<EndSpy> end = New<EndSpy>();
    end->Listen();

    // With a duration of 20 this waits until second 16. The car is then lost so late that the
    // choice of the next one is still open when the time runs out.
    ASSERT_TRUE(RunUntil([] { return Battle().TimeAfterStartBattlePhoton() > duration - 4; }));
    // The first argument is the car that is destroyed, the second the one that gets the credit.
    Kill(Me(), Vehicle(enemy.Id()));
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection, 4));
    ASSERT_TRUE(RunUntil([] { return Service<IMainData>().BattleEnded(); }, 4));
    EXPECT_NEAR(Battle().TimeAfterStartBattlePhoton(), duration, 0.1);
    enemy.Leave();   // for him the battle has ended, too
    Run(2.1);
    // An opponent who leaves a running battle can hand the victory to the other side. Here the
    // time had decided the battle before he left, so his leaving may not turn the defeat around.
    EXPECT_EQ(end->result, BattleResult::Defeat);
}

TEST_F(RoomLifeTest, NoMasterCanStopTheClockOrEndTheBattleWithIt)
{
    constexpr float huge = 1e6f;
    SetRoomTime(6);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& liar = AddPeer("liar");
    auto expectSteadyClockDespite = [&](std::initializer_list<float> lies) {
        // Real time minus battle time stays the same while the battle clock runs evenly. If it is
        // 50 against 12 now and 60 against 22 later, both give 38, so one comparison finds a clock
        // that was stopped, set back or pushed forward.
        const double opened = Time().RealTime() - Battle().TimeAfterStartBattlePhoton();
        PassMasterTo(liar);
        for (float lie : lies)
        {
            liar.StreamClock(lie);
            Run(0.4);
            EXPECT_FALSE(Service<IMainData>().BattleEnded()) << lie;
        }
        // The game takes over the clock again here. This is the moment in which it could adopt the
        // last lie as its own time, so the comparison comes after it.
        liar.Client().PassMaster(me);
        ASSERT_TRUE(RunUntil([] { return Rooms().IsMaster(); }, 1));
        EXPECT_NEAR(Time().RealTime() - Battle().TimeAfterStartBattlePhoton(), opened, 0.1);
    };
    expectSteadyClockDespite({0, -huge, NAN});
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Run(10);
    // In the running battle huge is added, which would lie far beyond the end, and 0 would now
    // throw the clock back by more than 10 seconds. NAN is tried in both phases because every
    // ordered comparison with it is false.
    expectSteadyClockDespite({huge, -huge, NAN, 0});
}

/// He may have crashed, or lied.
TEST_F(RoomLifeTest, TheBattleStartsWhateverStageTheLastMasterLeftTheRoomIn)
{
    SetRoomTime(6);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& last = AddPeer("last");
    AddPeer("other");
    PassMasterTo(last);
    // 77 is no stage, and the other two claim that the room is further on than it is. He is the
    // master when he sends them, so they aren't refused for their sender, and the game has to
    // carry on from whatever they left behind.
    for (int stage : {77, int(Stage::WaitForResponse), int(Stage::Battle)})
        last.Call(masterView, "SetStageNet", {stage});
    Run(1.5);
    last.Leave();
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    EXPECT_FALSE(Rooms().CurrentRoom()->IsOpen());
}

TEST_F(RoomLifeTest, NoMasterStartsABattleBeforeTheRoomHasClosed)
{
    SetBots(3);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& hasty = AddPeer("hasty");
    PassMasterTo(hasty);
    // He has the role, but the room is still open. Neither event may lead to a battle, and neither
    // may keep the game from starting one later.
    hasty.Send(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    hasty.Send(EventId::BattleStart, EventInfo_I(0));
    Run(1.5);
    hasty.Leave();
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // The car of the game and the three bots. Hasty has left by then.
    EXPECT_EQ(Battle().Units().Count(), 4u);
}

/// The others would refuse its start.
TEST_F(RoomLifeTest, ARoomThatAFormerMasterHasOpenedAgainIsClosedBeforeTheStart)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& opener = AddPeer("opener");
    // Waits until the game has closed the room by itself. That step then lies behind it, and when
    // the role comes back it has to notice that the room is open once more.
    Await("its closing", [] { return !Rooms().CurrentRoom()->IsOpen(); });
    PassMasterTo(opener);
    opener.Client().CurrentRoom()->SetOpen(true);
    opener.Client().PassMaster(me);
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    EXPECT_FALSE(Rooms().CurrentRoom()->IsOpen());
}

/// He starts the battle without bots and without a car of his own, and leaves.
TEST_F(RoomLifeTest, NobodyHasToDriveAlone)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& hasty = AddPeer("hasty");
    PassMasterTo(hasty);
    // The room has to be closed first, because a start in an open room is not accepted.
    hasty.Client().CurrentRoom()->SetOpen(false);
    hasty.Send(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    hasty.Send(EventId::BattleStart, EventInfo_I(0));
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Run(1);
    hasty.Leave();
    Ref<EndSpy> end = New<EndSpy>();
    end->Listen();
    Run(3.5);
    // Without bots and without the only other member the opposite side is empty, which ends the
    // battle in favour of the one who stayed.
    EXPECT_EQ(end->result, BattleResult::Victory);
}

/// Members of one clan drive on the same side, so the other one may consist of bots. Their cars come from the disk.
TEST_F(RoomLifeTest, ASideOfBotsIsNotBeatenWhileItWaitsForACar)
{
    constexpr int bot = 900;
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& ally = AddPeer("ally");
    PassMasterTo(ally);
    ally.Client().CurrentRoom()->SetOpen(false);
    // One allowed respawn means two cars in all. The first wreck therefore leaves the side a life,
    // and the second one decides the battle.
    const BotIdentity identity{.id = bot, .name = "Tumbleweed", .innerId = -bot, .country = "us", .allowedRespawns = 1};
    const Ref<SceneObject> object = ally.Client().Spawn("Dustline/BotPrefab", {}, {}, Owner::Room, identity.ToValues());
    ally.StreamBot(object->Get<SharedView>()->Id(), 1);
    // Moves the ally from team 1 to team 0, to the game. The bot was streamed with team 1 and is
    // alone there, which the sizes 2 and 1 below confirm.
    ally.Send(EventId::PlayerTeamChanged, EventInfo_IIII(ally.Id(), 0, 1, 1));
    ally.Send(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    // Only the ally gets a car before the start. The bot has none yet, so its side has no car at
    // all when the battle begins.
    ally.CreateVehicle(ally.NewVehicle(ally.Id(), Owner::Me));
    Run(1);
    ally.Send(EventId::BattleStart, EventInfo_I(0));
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    ASSERT_EQ(Players().Teams().At(0).size(), 2u);
    ASSERT_EQ(Players().Teams().At(1).size(), 1u);
    const auto isDecided = [] { return Service<IMainData>().BattleEnded(); };
    // A side without cars is not beaten as long as its bot still has lives to come.
    EXPECT_FALSE(RunUntil(isDecided, 3));

    const auto spawnAndWreck = [&] {
        ally.CreateVehicle(ally.NewVehicle(bot, Owner::Room));
        Run(1);
        // The master reports the loss of a bot's car, since the bot has no game of its own that
        // could do it.
        ally.Send(EventId::UnitKilled, EventInfo_II(bot, ally.Id()));
    };
    spawnAndWreck();
    EXPECT_FALSE(RunUntil(isDecided, 5)) << "it has another life";
    spawnAndWreck();
    EXPECT_TRUE(RunUntil(isDecided, 0.2));
}

/// The service replaces a master who only pings. His game runs the room, whatever he does.
TEST_F(RoomLifeTest, WhoWaitsAndPressesNothingStaysMaster)
{
    SetRoomTime(40);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Run(20);   // alone
    AddPeer("other");
    // Checking every second also finds a role that is lost for a moment and comes back, which a
    // single check at the end would miss.
    for (int seconds = 0; seconds < 60; ++seconds)
    {
        Run(1);
        ASSERT_TRUE(Rooms().IsMaster()) << seconds;
    }
    // The start fell into these 60 seconds, so the role was kept both while waiting and while
    // driving.
    EXPECT_TRUE(Battle().BattleStarted());
}

TEST_F(RoomLifeTest, TheMasterRoleGoesToTheBestMachineAndComesBack)
{
    // Only cores count, as ram is inactive; otherwise its 99 would outweigh every other score. 3
    // cores reach no threshold, 4 give 10 and 8 give 20. The role moves only to a higher score, so
    // a newcomer with 3 cores doesn't take it.
    SetOption("GameData", "selectionOfMaster", *Json::Parse(R"([
            { "factor": "cores", "isActive": true, "type": "Range",
              "valuesScores": [{ "value": 4, "score": 10 }, { "value": 8, "score": 20 }] },
            { "factor": "ram", "isActive": false, "type": "Range", "valuesScores": [{ "value": 0, "score": 99 }] }])"));
    SetRoomTime(9);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());

    AddPeer("equal", {}, {{"cores", 3}});
    Run(1.5);
    EXPECT_TRUE(Rooms().IsMaster());
    Peer& better = AddPeer("better", {}, {{"cores", 8}});
    Run(1.5);
    EXPECT_TRUE(better.Client().IsMaster());

    // The service names the game, which has the lowest number, and that passes the role on to the best who is left.
    better.Client().CurrentRoom()->SetProperties({{RoomKey::LastMaster, better.Id()}});
    Peer& good = ConnectPeer("good", {{"cores", 4}});
    good.Client().Join(Rooms().CurrentRoom()->Name());
    Run(0.2);
    // No time passes between his introduction and the leaving of the master. He has to be among
    // the candidates at once, or the role would stay with the game.
    good.Introduce({.country = "us"});
    better.Leave();
    Run(0.2);
    EXPECT_TRUE(good.Client().IsMaster());

    good.Client().CurrentRoom()->SetProperties({{RoomKey::LastMaster, good.Id()}});
    good.Leave();
    Run(0.2);
    EXPECT_TRUE(Rooms().IsMaster());
    // On taking the role the game writes its own id into LastMaster and moves the former entry,
    // here 4, to PreviousMaster.
    EXPECT_EQ(Property(RoomKey::LastMaster), me);
    EXPECT_EQ(Property(RoomKey::PreviousMaster), good.Id());
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    EXPECT_EQ(TeamLists(), "1 | 2");
}

TEST_F(RoomLifeTest, TheRoleOfAMasterWhoHangsIsNotPassedBackToHim)
{
    SetOption("GameData", "selectionOfMaster", *Json::Parse(R"([
            { "factor": "cores", "isActive": true, "type": "Range", "valuesScores": [{ "value": 4, "score": 10 }] }])"));
    SetRoomTime(60);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    // 8 cores score 10 here, so he takes the role from the game and would be the best choice again
    // after every change.
    Peer& best = AddPeer("best", {}, {{"cores", 8}});
    Run(1.5);
    ASSERT_TRUE(best.Client().IsMaster());
    best.Hang();
    // The service takes the role from a member who has gone silent and gives it to the game, which
    // has the lowest number.
    ASSERT_TRUE(RunUntil([] { return Rooms().IsMaster(); }, 11.5));
    Run(0.2);   // in which he gets it and it comes back
    EXPECT_FALSE(RunUntil([] { return !Rooms().IsMaster(); }, 2));
    // The one who hangs is still a member. So it was not his absence that kept the role from going
    // back to him.
    EXPECT_EQ(Rooms().Players().size(), 2u);
}

TEST_F(RoomLifeTest, TheStartWaitsForAMemberWhoIsLateAndTakesTheLastChoice)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& late = ConnectPeer("late");
    // He has joined but not introduced himself, so he counts as a member whose choice is still
    // missing.
    late.Client().Join(Rooms().CurrentRoom()->Name());
    ChooseCar(Dustfinch);
    // A second choice before the start replaces the first, which the unit name at the end shows.
    ChooseCar(Tinhorn);
    Run(6);
    // No car may appear while a member is missing, not even that of the game, which has chosen
    // long ago.
    EXPECT_TRUE(Battle().Units().IsEmpty());

    late.Introduce({.country = "us"});
    Await("the start", [] { return Battle().BattleStarted(); });
    EXPECT_EQ(Battle().Units().Count(), 2u);
    EXPECT_EQ(Players().MyPlayer()->UnitName(), "Tinhorn");
}

TEST_F(RoomLifeTest, MembersWhoNeverChooseOrNeverSpawnDelayTheStartButDoNotPreventIt)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    AddPeer("ready");
    // He takes part in the choice, but his car never comes. The silent one below gives no sign of
    // either, so both ways of being missing occur in one start.
    AddPeer("chooses only").createsVehicle = false;
    Peer& silent = ConnectPeer("silent");
    silent.createsVehicle = false;
    silent.Client().Join(Rooms().CurrentRoom()->Name());
    ChooseCar(Dustfinch);
    // The limit is long because the game first waits for the missing members and then goes on
    // without them.
    Await(
        "the start", [] { return Battle().BattleStarted(); }, 50);
    EXPECT_EQ(TakeWarnings("without a member"), 2);
    // The cars of the game and of "ready".
    EXPECT_EQ(Battle().Units().Count(), 2u);
}

TEST_F(RoomLifeTest, WhoChoosesAfterTheCallForVehiclesStillGetsOne)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& master = AddPeer("master");
    PassMasterTo(master);
    master.Client().CurrentRoom()->SetOpen(false);
    master.Send(EventId::StartUnitsSpawn, EventInfo_SimpleEvent());
    Run(0.5);
    // The call for vehicles has passed without a choice, so there is nothing to create yet. The
    // later choice has to bring the car without a second call.
    ASSERT_FALSE(Battle().CurrentUnit());
    ChooseCar(Tinhorn);
    Run(0.5);
    EXPECT_TRUE(Battle().CurrentUnit());
}

TEST_F(RoomLifeTest, ABotThatWaitsForItsNextCarKeepsItsLivesUnderANewMaster)
{
    constexpr int bot = 900, lives = 3;
    SetBots(2);
    SetBotLives(lives);
    SetOption("BotSettings", "respawnBotIfCountBattleMore", -1);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // A bot that waits for its next car may be missing from the list, so Get() is asked before
    // Vehicle() is used.
    auto isAlive = [&] { return Battle().Units().Get(bot) && !Vehicle(bot).IsDestroyed(); };

    int deaths = 0;
    // With 3 lives the bot is wrecked three times, the fourth wait fails after 5 seconds and
    // deaths is 3. If a change of master gave it new lives, the condition would stop the loop at 4
    // and the comparison would fail instead of running on.
    for (; deaths <= lives && RunUntil(isAlive, 5); ++deaths)
    {
        Truce();
        Kill(Vehicle(bot), Vehicle(bot + 1));
        // The role goes away and comes back while the bot has no car, so the count of its lives
        // has to survive two changes in each round.
        PassMasterTo(other);
        Run(3);
        other.Client().PassMaster(me);
    }
    EXPECT_EQ(deaths, lives);
}

/// Even alone in his room he must first hear from the service that he still has the role.
TEST_F(RoomLifeTest, ABotThatIsDueWhenItsMasterWakesFromAHangStillGetsItsNextCar)
{
    constexpr int bot = 900;
    SetBots(3);
    SetBotLives(2);
    SetOption("BotSettings", "respawnBotIfCountBattleMore", -1);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    // Answers of the service now take a while. After the long frame the game can't know at once
    // whether it is still the master.
    gameLink->delay = 0.1;
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Truce();
    Kill(Vehicle(bot), Vehicle(me));
    Run(1.8);
    // A single frame of 9.5 seconds plays the hang. The next car falls due within it, when nothing
    // could be created, and must not be forgotten afterwards.
    Frame(9.5);
    EXPECT_TRUE(RunUntil([&] { return Battle().Units().Get(bot) && !Vehicle(bot).IsDestroyed(); }, 5));
}

/// Such a hit was underway when the role changed. The new master counts the bot's hit points now.
TEST_F(RoomLifeTest, AHitOnABotThatReachesTheFormerMasterChangesNothing)
{
    constexpr int bot = 900;
    SetBots(2);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Truce();
    const int full = HitPointsOf(bot);
    // Begins with the vehicle that is hit, the damage and the shooter. The same event is sent
    // before and after the change of master, so only the role makes the difference.
    const EventInfo_IIIIV hit(bot, 10, other.Id(), 0, Vec3());
    other.Send(EventId::ShellHit, hit);
    Run(0.2);
    EXPECT_EQ(HitPointsOf(bot), full - 10);
    PassMasterTo(other);
    other.Send(EventId::ShellHit, hit);
    Run(0.2);
    // If the game had counted the second hit as well, it would be full - 20.
    EXPECT_EQ(HitPointsOf(bot), full - 10);
}

TEST_F(RoomLifeTest, TheDisconnectAndCountryRecordsCrossARoom)
{
    using Disconnect::PlayerDisconnectInfo, Matchmaking::RoomCountryInfo;
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    // Both values are objects of the game's own types. As room properties they are written to
    // bytes and read back, and one field of each is compared to show that type and content
    // survive.
    Rooms().CurrentRoom()->SetProperties(
        {{"gone", New<PlayerDisconnectInfo>(7, 1.5f, 1)}, {"country", New<RoomCountryInfo>("RU", 12)}});
    Run(0.2);   // by now they are what the service has sent back
    const ValueMap& properties = Rooms().CurrentRoom()->Properties();
    EXPECT_EQ(properties.At("gone").As<PlayerDisconnectInfo>()->ReconnectTill, 1.5f);
    EXPECT_EQ(properties.At("country").As<RoomCountryInfo>()->countryName, "RU");
}

TEST_F(RoomLifeTest, ASilentLinkLeadsToTheBoxAndAHangarThatStartsAnotherBattle)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // Cut() makes the link silent without reporting an end. Only the length of the silence can
    // tell the game that the connection is gone.
    gameLink->Cut();
    Run(ILink::longestSilence - 0.5);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    // This ends half a second past the longest silence, after a check half a second before it, so
    // the box may come neither early nor much too late.
    Run(1);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    ASSERT_NO_FATAL_FAILURE(ExpectWayBackToHangar("UI_MB_PhotonDisconnect"));

    ClickBattle();
    EXPECT_TRUE(RunUntil([] { return Rooms().CurrentRoom() && Battle().BattleStarted(); }, 60));
}

TEST_F(RoomLifeTest, ClosingTheBoxOfALostConnectionEndsTheBattleToo)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    gameLink->Break();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
    // A broken link is noticed at once, but the result has to wait until the player has closed the
    // box.
    EXPECT_FALSE(RunUntilOpen(KELWindow::EndBattle, 3));
    // Uses the close button of the window instead of an answer, which must lead to the same end.
    Click(*KELGUI::GetWindowController(KELWindow::MessageBox)->Here().Find("Main/Close"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::EndBattle, 3));
}

TEST_F(RoomLifeTest, AServiceThatCannotBeReachedLeadsBackToTheHangar)
{
    isServiceDown = true;
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    // Plants a victory as the result of an earlier battle. The spy subscribes after it, so what it
    // receives belongs to the attempt that fails.
    Tell(Service<IStatistics>(), Message::PrepareToEndBattle,
        {BattleResult::Victory, false, OrderedMap<int, Ref<PlayerStat>>()});
    Ref<EndSpy> end = New<EndSpy>();
    Service<IStatistics>().AddSubscriber(*end);
    ClickBattle();
    ExpectWayBackToHangar("ExceptionOnConnect");
    ASSERT_TRUE(end->summary);
    EXPECT_EQ(end->summary->BattleResult(), BattleResult::None) << "the last victory counts again";
}

TEST_F(RoomLifeTest, AFullServiceIsAskedAgainForAWhile)
{
    limits.rooms = 1;
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    Peer& other = ConnectPeer("other");
    // The only room that the service allows is taken by the peer. It is not visible, so the game
    // can't enter it instead.
    other.Client().Create({.visible = false});
    ClickBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 60));
    // Up to a minute of asking may cost only a few requests, so there have to be pauses between
    // them.
    EXPECT_LT(refusals, 15);
    ExpectWayBackToHangar("DisconnectByServerUserLimit");

    refusals = 0;
    ClickBattle();
    Await("a refusal", [this] { return refusals > 0; });
    // The place becomes free while the game is still asking, and one of the next attempts has to
    // get it without another click.
    other.Leave();
    EXPECT_TRUE(RunUntil([] { return bool(Rooms().CurrentRoom()); }, 15));
}

TEST_F(RoomLifeTest, EscLeadsOutOfTheChoiceOfTheFirstCar)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    ClickBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Press(Key::Esc);
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
    Run(1);
    Picture("leave-early");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_ToHangar_NotBegun")));
    // The box is open now, so this Esc answers it with no. It must neither leave the room nor
    // close the choice of the car beneath.
    Press(Key::Esc);
    Run(1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "the answer is no";
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::UnitSelection));
}

TEST_F(RoomLifeTest, WhoeverLeavesAWaitingRoomFindsBackToHisFriends)
{
    SetRoomTime(60);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    AddPeer("friend");
    // Remembered before leaving. The friend stays behind and keeps the room in existence until the
    // game returns.
    const std::string room = Rooms().CurrentRoom()->Name();
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Press(Key::Esc);
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
    AnswerBox();
    Await("the hangar", [] { return Service<ISceneManager>().CurrentMap()->IsHangar(); });
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(1);
    EXPECT_TRUE(Ref(Service<IInput>()).As<InputController>()->DenyAxises().empty())
        << "a stick leads through the garage";
    ClickBattle();
    Await("a room", [] { return bool(Rooms().CurrentRoom()); });
    EXPECT_EQ(Rooms().CurrentRoom()->Name(), room);
}

TEST_F(RoomLifeTest, WhoeverLeavesAWaitingRoomFreesThePlaceOfHisClan)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& member = AddPeer("member", OfClan(7));
    AddPeer("clanmate", OfClan(7));
    const auto clans = [] { return Rooms().CurrentRoom()->Properties().At(RoomKey::Clans); };
    // The leading -1 is the game itself, which has no clan. The list has one entry per member, so
    // when one of clan 7 leaves, exactly one 7 goes and that of the clanmate stays.
    EXPECT_EQ(clans(), Value(std::vector{-1, 7, 7}));
    member.Leave();
    Run(0.1);
    EXPECT_EQ(clans(), Value(std::vector{-1, 7}));
}

TEST_F(RoomLifeTest, ABattleThatTheGameServerDoesNotAcceptLeadsBackToTheHangar)
{
    ASSERT_NO_FATAL_FAILURE(EnterHangarWithRooms());
    ClickBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    // The room service goes on running. Only the server that has to accept the battle is gone, and
    // it stops while the player is still choosing.
    StopServer();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 60));
    // The start has got as far as closing the room, so nobody else can enter a battle that won't
    // take place.
    EXPECT_FALSE(Rooms().CurrentRoom()->IsOpen());
    StartServer();
    ExpectWayBackToHangar("UI_MB_StartBattleFailed");
}

TEST_F(RoomLifeTest, AMasterWithAHighPingHandsItsRoleOverAndMayLeave)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    gameLink->delay = 0.12;
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Run(9);
    EXPECT_TRUE(Rooms().IsMaster()) << "a round trip of " << Rooms().RoundTrip() << " ms is allowed";

    // The delay of 0.12 was still allowed and 0.2 is too much, so the limit lies between them.
    gameLink->delay = 0.2;
    // The message counts the failed checks. Three are tolerated and the fourth has consequences.
    Expect("High ping detected 4 of 3 times");
    EXPECT_TRUE(RunUntil([&] { return other.Client().IsMaster(); }, 13));
    EXPECT_TRUE(Rooms().IsConnected());
    // "Cancel" is the answer that leaves the battle here. In the test below, Enter is the one that
    // stays.
    ExpectWayBackToHangar("UI_MB_HighPing", "Cancel");
}

TEST_F(RoomLifeTest, APlayerWithAHighPingIsOfferedToLeaveOnceAndMayPlayOn)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // Without the role there is nothing to hand over, so the game can only offer the player to
    // leave.
    PassMasterTo(other);
    // Repeats the event that announces the player's car. It is sent before the checks and again
    // after the answer, and neither may lead to a second offer.
    auto appearAgain = [] { Dispatcher::SendLocalEvent(EventId::MainTankAppeared, EventInfo_SimpleEvent()); };
    appearAgain();
    gameLink->delay = 0.2;
    Expect("High ping detected 4 of 3 times");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 13));
    Run(1);
    Picture("high-ping");
    Press(Key::Enter);
    EXPECT_TRUE(RunUntilClosed(KELWindow::MessageBox));
    // The same key press that answers the box must not also open the chat.
    EXPECT_FALSE(HasControls(KELWindow::BattleChat)) << "behind the box";
    appearAgain();
    // As long as it took for the first box at most, with the ping still as high as before.
    EXPECT_FALSE(RunUntilOpen(KELWindow::MessageBox, 13));
    EXPECT_TRUE(Rooms().IsConnected());
    EXPECT_FALSE(Service<IMainData>().BattleEnded());
}

TEST_F(RoomLifeTest, AConnectionThatIsLostDuringAnotherQuestionIsNamedToo)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    gameLink->delay = 0.2;
    Expect("High ping detected 4 of 3 times");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 13));
    // The box about the ping stays open while the link falls silent. Since a box is already there,
    // the text is what shows that the player learns of the lost connection.
    gameLink->Cut();
    Run(ILink::longestSilence + 1);
    ExpectWayBackToHangar("UI_MB_PhotonDisconnect");
}

TEST_F(RoomLifeTest, AHighPingNoLongerMattersOnceTheBattleIsDecided)
{
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    gameLink->delay = 0.2;
    // Waits for the first failed check, so that the count is already running when the battle is
    // decided.
    ASSERT_TRUE(RunUntil([this] { return TakeWarnings("failed 1 of 3") > 0; }, 20));
    other.Leave();
    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle, 5));
    EXPECT_FALSE(RunUntilOpen(KELWindow::MessageBox, 5));
}
