/*
 * Moves the master role of a room between this client and a second peer, and checks what becomes
 * of the bots. A test opens the room, adds the peer, and hands it the role before or after the
 * battle's start. The peer then writes room properties, spawns objects owned by the room or sends
 * events as master. Where the role comes back, by PassMaster or by Leave, this client has to carry
 * on from what the room holds. Log lines are announced with Expect before the step that causes
 * them.
 */
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "game/bots/population/BotIdentity.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/multiplayer/IMaster.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "tests/game/multiplayer/RoomBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
using BotHandOverTest = RoomBattleTest;

TEST_F(BotHandOverTest, ANewMasterTakesLivesAndItemsFromTheRoomAndSkipsAnUnknownVehicleAndItem)
{
    constexpr int bot = 900, otherBot = 901, shells = 1, patchKit = 11;
    SetBots(2);
    SetOption("BotSettings", "respawnBotIfCountBattleMore", -1);
    // With weight 0 the kit isn't handed out at the start, which the check of the selected
    // consumables confirms. The bot can therefore get it later only from the room's properties.
    SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([{ "consumableId": 11, "weight": 0,
        "conditions": [[{ "type": "health", "operator": "<", "value": 50 }]] }])"));
    SetWeight("_unusedConsumables", Json::List());
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    auto player = [](int id) { return Service<IPlayerListController>().GetPlayerController(id).As<BotController>(); };
    ASSERT_EQ(player(bot)->GetSelectedConsumables({}), std::vector{shells});

    // Under the other master the bot has come to its last life and to a patch kit.
    PassMasterTo(other);
    // The counts cut the shared arrays into one stretch for each bot. Of the units {1, 2, 3, 1}
    // the first three belong to 900 and the last to 901; of the consumables 900 gets shells, 4711
    // and the kit, and 901 gets shells.
    other.Client().CurrentRoom()->SetProperties({{RoomKey::BotUsedUnitCounts, ValueMap{{bot, 3}, {otherBot, 1}}},
        {RoomKey::BotUsedUnits, std::vector{1, 2, 3, 1}},
        {RoomKey::BotConsumableCounts, ValueMap{{bot, 3}, {otherBot, 1}}},
        {RoomKey::BotConsumables, std::vector{shells, 4711, patchKit, shells}}});
    // The properties have to reach this client before it becomes master again, or it would take
    // over the old state.
    Run(0.3);
    player(otherBot)->PlayerInfo()->SetUnit(77);
    Expect("ID 4711");
    Expect("ID 77");
    other.Client().PassMaster(me);
    ASSERT_TRUE(RunUntil([] { return Rooms().IsMaster(); }, 1));

    const Vec3 start = Vehicle(bot).Position();
    // Two thirds of the bot's hit points leave it about a third, below the 50 % in the kit's
    // condition, so the kit should switch itself on.
    Hit(Vehicle(bot), Vehicle(otherBot), HitPointsOf(bot) * 2 / 3);
    Ref<IConsumable> kit = Vehicle(bot).InstalledBattleConsumables().GetByID(patchKit);
    ASSERT_TRUE(kit);
    EXPECT_TRUE(RunUntil([&] { return kit->IsActive(); }, 3));
    EXPECT_TRUE(RunUntil([&] { return Distance(Vehicle(bot).Position(), start) > 15; }, 4));
    // The room's counts decide this: three used cars leave 900 no further life, while 901 has used
    // one and may return.
    EXPECT_FALSE(player(bot)->CanToJoinTheBattle());
    EXPECT_TRUE(player(otherBot)->CanToJoinTheBattle());
}

TEST_F(BotHandOverTest, ALifeThatWasBookedBeforeTheStartCountsOnceUnderANewMaster)
{
    constexpr int bot = 900;
    SetBots(2);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    auto player = [] { return Service<IPlayerListController>().GetPlayerController(bot).As<BotController>(); };
    // A team of 0 or more shows that the first master has finished placing the bot. The next test
    // covers a bot that was handed over without one.
    ASSERT_TRUE(RunUntil([&] { return player() && player()->Team() >= 0; }));
    ASSERT_NO_FATAL_FAILURE(PassMasterTo(other));
    // Books the bot's first life, in car 1, while the battle hasn't begun. If the new master
    // booked it again at the start, the count below would be 2.
    other.Client().CurrentRoom()->SetProperties(
        {{RoomKey::BotUsedUnitCounts, ValueMap{{bot, 1}}}, {RoomKey::BotUsedUnits, std::vector{1}}});
    Run(0.1);
    other.Client().PassMaster(me);
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    const ValueMap lives = Rooms().CurrentRoom()->Properties().Get(RoomKey::BotUsedUnitCounts).Or(ValueMap());
    EXPECT_EQ(lives.Get(bot).Or(0), 1);
}

TEST_F(BotHandOverTest, ABotThatItsFirstMasterGaveNoTeamGetsAVehicle)
{
    constexpr int bot = 900;
    SetBots(2);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(PassMasterTo(other));
    const BotIdentity identity{.id = bot, .name = "Tumbleweed", .innerId = -bot, .country = "us"};
    // The spawn values carry an identity and no team, so the bot exists in the room but isn't in
    // the player list yet. Nothing is saved for its car or consumables either, hence the two log
    // lines expected at the takeover.
    other.Client().Spawn("Dustline/BotPrefab", {}, {}, Owner::Room, identity.ToValues());
    Run(0.1);
    ASSERT_FALSE(Players().GetPlayer(bot));
    Expect("about selected unit");
    Expect("about consumables");
    other.Client().PassMaster(me);
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    EXPECT_TRUE(RunUntil([&] { return Service<IBattleController>().Units().Get(bot) != nullptr; }, 10));
}

/// Or a member could take the role, leave behind more than any game can run, and go.
TEST_F(BotHandOverTest, ANewMasterGetsNoMoreBotsThanTheRoomHasPlaces)
{
    constexpr int firstBot = 900, places = 4, many = 20;
    SetBots(2);
    SetRoomTime(6);
    SetOption("GameData", "maxPlayers", places);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(PassMasterTo(other));
    for (int i = 0; i < many; ++i)
    {
        // The ids run from 900 to 909, since 0 and 1 give 900, and 18 and 19 give 909. Ten
        // different ids are still more than the four places, so dropping the duplicates alone
        // wouldn't be enough.
        const int id = firstBot + i / 2;   // each twice
        const BotIdentity identity{.id = id, .name = "Tumbleweed", .innerId = -id, .country = "us"};
        other.Client().Spawn("Dustline/BotPrefab", {}, {}, Owner::Room, identity.ToValues());
        other.Client().Spawn("System/Static/Master", {}, {}, Owner::Room, {});
    }
    Run(1.5);
    EXPECT_EQ(FindAll<BotController>(Inactive::Skip).size(), size_t(places));
    EXPECT_EQ(FindAll<IMaster>(Inactive::Skip).size(), 1u);

    // Each of the four bots that stayed causes its own pair of lines when this client takes over.
    for (int bot = 0; bot < places; ++bot)
        for (const char* missing : {"about selected unit", "about consumables"})
            Expect(missing);
    other.Leave();
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // Four bots and this client make five, so one more bot fills the teams to three against three.
    EXPECT_EQ(Players().PlayersData().size(), size_t(places) + 2) << "the last one makes the teams even";
}

/// The others refuse cars of bots with higher ids.
TEST_F(BotHandOverTest, ANewMastersBotsHaveValidIdsWhateverTheLastOneUsed)
{
    constexpr int firstBot = 900, lastBot = 919;
    SetBots(3);
    SetRoomTime(6);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(PassMasterTo(other));
    // The bot left behind holds the highest valid id. A new master that simply counted on from
    // there would give out 920.
    const BotIdentity identity{.id = lastBot, .name = "Tumbleweed", .innerId = -lastBot, .country = "us"};
    other.Client().Spawn("Dustline/BotPrefab", {}, {}, Owner::Room, identity.ToValues());
    Run(1.5);
    for (const char* missing : {"about selected unit", "about consumables"})
        Expect(missing);
    other.Leave();
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    const std::vector<Ref<BotController>> bots = FindAll<BotController>(Inactive::Skip);
    // Without a second bot the loop would check only the id that was spawned above.
    EXPECT_GT(bots.size(), 1u);
    for (const Ref<BotController>& bot : bots)
        EXPECT_TRUE(bot->ID() >= firstBot && bot->ID() <= lastBot) << bot->ID();
}

TEST_F(BotHandOverTest, AFormerMasterLeavesTheBotsToTheNewOne)
{
    constexpr int bot = 900;
    SetBots(2);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    // Progress below 1 means that the gun is loading, which is also so before its first charge.
    // That is why the test runs three seconds before it takes this for a shot.
    auto hasFired = [] { return Vehicle(bot).WeaponReloadingProgress() < 1; };
    Run(3);   // the first charge
    ASSERT_TRUE(RunUntil(hasFired, 60));
    PassMasterTo(other);
    // The last shot fired under this client has to finish reloading first, or it would count as a
    // new one in the check that follows.
    ASSERT_TRUE(RunUntil([&] { return !hasFired(); }, 10));
    EXPECT_FALSE(RunUntil(hasFired, 5));
}

TEST_F(BotHandOverTest, WhatAMasterStartedOnACarEndsWithIt)
{
    constexpr int bot = 900, burning = 3, repairBonus = 10002;
    SetBots(2);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    ASSERT_NO_FATAL_FAILURE(RunUntilBattleStarts());
    Truce();
    PassMasterTo(other);
    // Both buffs land on this client's car, though one event names the bot and the other names
    // this player twice.
    other.Send(EventId::StartBuff, EventInfo_U({me, bot, burning, 0}));
    other.Send(EventId::StartBuff, EventInfo_U({me, me, repairBonus, 0}));
    Run(0.1);
    EXPECT_EQ(Me().ActiveBuffs().size(), 2u);
    other.Leave();   // and with it goes whoever would announce their end
    Run(0.2);
    EXPECT_TRUE(Me().ActiveBuffs().empty());
}

TEST_F(BotHandOverTest, ABotThatAnotherMasterMovesChangesTeamsHereToo)
{
    constexpr int bot = 900;
    SetBots(2);
    ASSERT_NO_FATAL_FAILURE(OpenRoom());
    Peer& other = AddPeer("other");
    auto player = [] { return Service<IPlayerListController>().GetPlayerController(bot); };
    ASSERT_TRUE(RunUntil([&] { return player() && player()->Team() >= 0; }));
    ASSERT_NO_FATAL_FAILURE(PassMasterTo(other));

    // The teams are 0 and 1, so the difference gives the other one.
    const int oldTeam = player()->Team(), newTeam = 1 - oldTeam;
    other.StreamBot(player()->SharedView()->Id(), newTeam);
    ASSERT_TRUE(RunUntil([&] { return player()->Team() == newTeam; }, 1));
    // Looks at both team lists, as a bot that changed only its own team value would still be
    // listed on the old side.
    EXPECT_EQ(std::ranges::count(Players().Teams().At(newTeam), player()->PlayerInfo()), 1);
    EXPECT_EQ(std::ranges::count(Players().Teams().At(oldTeam), player()->PlayerInfo()), 0);
}
}
