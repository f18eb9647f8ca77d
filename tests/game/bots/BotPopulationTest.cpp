/*
 * Starts battles with bots on one client and checks who joins, in which cars, with how many lives
 * and with which items. A test first changes options, weights or tables, then enters the battle
 * and reads the result from the player list and the cars. Values that steer the choice must be set
 * before the bots are made. The last tests look at the room properties in which cars and
 * consumables of bots are kept, including bad values and the layout of the shared arrays.
 */
#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"
#include "game/bots/consumables/BotChooserConsumables.h"
#include "game/bots/population/BotChooserUnitVisualTest.h"
#include "game/bots/population/ItemsOfBotsInRoom.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "tests/game/bots/BotBattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct BotPopulationTest : BotBattleTest
{
    static const IPlayerListInfo::Players& Players() { return Service<IMainData>().PlayerListInfo().PlayersData(); }
};

TEST_F(BotPopulationTest, NineBotsWithDifferentNamesMakeFiveAgainstFiveAndDriveOff)
{
    EnterBattle();
    // Start positions are noted before time runs, so that the distances below show that each bot
    // drove off by itself.
    std::map<int, Vec3> starts;
    for (const auto& [id, car] : Battle().Units())
        starts[id] = car->Position();
    Run(3);
    // Nine bots and the player make ten. Five of them are enemies, which leaves four bots on the
    // player's side.
    ASSERT_EQ(Players().size(), 10u);
    EXPECT_EQ(Enemies().size(), 5u);
    std::set<std::string> names;
    for (int id = firstBot; id < firstBot + 9; ++id)
    {
        names.insert(Player(id).Name());
        EXPECT_GT(Distance(Car(id).Position(), starts.at(id)), 10) << id;
        std::string country = Player(id).PlayerInfo()->Country();
        EXPECT_TRUE(NIMBOTools::TryGetSprite(country + "@1x")) << "no flag for " << country;
    }
    EXPECT_EQ(names.size(), 9u);
}

TEST_F(BotPopulationTest, AfterTheFirstBattlesBothSidesBeginInCarsOfTheSameClasses)
{
    StartInHangar();
    // The statistics are reached once the hangar runs, and must be changed before EnterBattle,
    // where the bots get their cars.
    Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", 6);
    EnterBattle();
    std::vector<UnitClass> ofEnemies, ofAllies;
    for (int id = firstBot; id < firstBot + 9; ++id)
        (Car(id).Team() == Me().Team() ? ofAllies : ofEnemies).push_back(Car(id).UnitBattle()->UnitClass());
    std::ranges::sort(ofEnemies);
    std::ranges::sort(ofAllies);
    ASSERT_EQ(ofAllies.size(), 4u);
    EXPECT_EQ(ofEnemies.size(), 5u);
    // Needs both lists sorted. It compares with repetition: two allies of one class need two
    // enemies of that class. The lists can't be equal, as the player takes the fifth place among
    // the allies and isn't in either list.
    EXPECT_TRUE(std::ranges::includes(ofEnemies, ofAllies));
}

TEST_F(BotPopulationTest, WithBotsSwitchedOffTheBattleStillStarts)
{
    SetBots(0);
    EnterBattle();
    EXPECT_EQ(Players().size(), 1u);
}

// The parameter is the number of respawns, so a bot has one life more than that: 0 stands for a
// single life and 2 for three.
struct BotLivesTest : BotPopulationTest, testing::WithParamInterface<int>
{
};

TEST_P(BotLivesTest, AKilledBotReturnsInAnotherCarWhileItHasLives)
{
    const int respawns = GetParam();
    SetBots(3);
    SetBotLives(respawns + 1);
    StartInHangar();
    Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", 10);
    EnterBattle();

    std::set<int> cars;
    // One pass for each life. With 2 respawns the bot is killed three times, and the assertion at
    // the top of a pass proves that it came back after the previous kill.
    for (int life = 0; life <= respawns; ++life)
    {
        ASSERT_TRUE(IsAlive(firstBot)) << life;
        Truce();
        cars.insert(Car(firstBot).Data().unitId);
        Kill(Car(firstBot), Me());
        // The bot is still dead after 1.8 seconds and has to be back after 2.6, which brackets the
        // delay of a respawn.
        Run(1.8);
        EXPECT_FALSE(IsAlive(firstBot));
        Run(0.8);
    }
    EXPECT_FALSE(IsAlive(firstBot));
    // The set drops repeated cars, so it reaches this size only if the bot had a different car in
    // each life.
    EXPECT_EQ(cars.size(), respawns + 1u);
}

INSTANTIATE_TEST_SUITE_P(Respawns, BotLivesTest, testing::Values(0, 2));

TEST_F(BotPopulationTest, AMapMayGiveBotsFewerLivesThanTheServerAllows)
{
    SetBots(1);
    SetDispatcher("mostRespawns", 1);
    StartInHangar();
    Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", 10);
    EnterBattle();
    EXPECT_EQ(Player(firstBot).NumberOfAllowedRespawnsBot(), 1);
}

TEST_F(BotPopulationTest, ANewcomersEnemiesHaveOneLifeLessAndHisMatesDoNot)
{
    SetBots(9);
    EditTable("rules", [](Json& rules) {   // only the lesson
        rules.At("readyPlayer").At("record").Set("OverallBattleStatistics", Json::Object({{"BattlesCount", 1}}));
    });
    EnterBattle();
    for (const Ref<IUIPlayer>& player : Players())
        if (player->IsBot())
            EXPECT_EQ(Player(player->ID()).NumberOfAllowedRespawnsBot(),
                player->Team() == Service<IMainData>().PlayerListInfo().MyTeam() ? 2 : 1);
}

TEST_F(BotPopulationTest, AKilledBotReturnsAtAFreePoint)
{
    SetBots(3);
    StartInHangar();
    Service<IBattleStatistics>().OverallBattleStats().Set("BattlesCount", 10);
    EnterBattle();
    Truce();
    const Vec3 firstStart = Car(firstBot).Position();
    // The order matters: the bot has to clear its starting point before the player's car is put
    // there. When the bot returns, that point is taken and it must appear elsewhere.
    Park(Car(firstBot), openGround);
    Park(Me(), firstStart);

    Kill(Car(firstBot), Me());
    Await("the next life", [] { return IsAlive(firstBot); });
    EXPECT_GT(Distance(Car(firstBot).Position(), firstStart), 5);
}

TEST_F(BotPopulationTest, BotsAreUpgradedByTheServersTableAndGetWeightedItems)
{
    SetOption("BotSettings", "upgrades",
        *Json::Parse(R"([{ "level": 1, "Light": [2, 2] }, { "level": 2, "Light": [2, 2] }])"));
    SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([
        { "consumableId": 11, "weight": 1 }, { "consumableId": 12, "weight": 1 }, { "consumableId": 13, "weight": 1 }])"));
    // Ids follow the order of this list: 900 drives the Dustfinch, 901 and 902 a Tinhorn each.
    EnterWithBots({Dustfinch, Tinhorn, Tinhorn});
    auto baseHealth = [](int id) { return (*Car(id).UnitBattle()->BaseSettings())[Setting::HP]->Max(); };
    // The table has entries for Light only. The Dustfinch gains a tenth of its base health from
    // them, and the Tinhorn stays at its base value.
    EXPECT_NEAR(Car(900).HPSystem()->MaxArmor(), baseHealth(900) * 1.1f, 1);
    EXPECT_EQ(Car(901).HPSystem()->MaxArmor(), baseHealth(901));

    std::vector<int> items = Player(firstBot).GetSelectedConsumables({});
    EXPECT_EQ(items.at(0), 1);   // the default shell
    // Three weighted items meet three slots, so each must be chosen exactly once and none twice.
    for (int id : {11, 12, 13})
        EXPECT_EQ(std::ranges::count(items, id), 1) << id;
}

TEST_F(BotPopulationTest, AKindOfBotMayDoLessDamageThanItsCar)
{
    SetBots(1);
    // Upgrades and consumables could raise the damage and hide the share, so both lists are
    // emptied.
    for (const char* strengthening : {"upgrades", "scenariosConsumables"})
        SetOption("BotSettings", strengthening, Json::List());
    SetWeight("_damageShare", 0.5f);
    EnterBattle();
    float full = (*Car(firstBot).UnitBattle()->BaseSettings())[Setting::Damage]->Current();
    const float gunUpgrade = full / 10;   // as on the player's best car
    EXPECT_NEAR(Car(firstBot).Settings()[Setting::Damage]->Current(), full / 2, gunUpgrade);
    // Battering damage is halved as well, and here without a tolerance, since the gun's upgrade
    // doesn't touch it.
    EXPECT_EQ(Car(firstBot).Settings()[Setting::BatteringDamage]->Max(),
        (*Car(firstBot).UnitBattle()->BaseSettings())[Setting::BatteringDamage]->Max() / 2);
}

TEST_F(BotPopulationTest, EachChooserEquipsABotInItsOwnWay)
{
    using namespace Bot::Consumables;
    using Slot = ConsumableSlotType;
    // Only 12 has a weight. The chooser by weights therefore returns it with the default shell 1,
    // and the one for the tutorial returns the shell alone.
    SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([{ "consumableId": 12, "weight": 5 }])"));
    EnterWithBots({Tinhorn});
    Services& services = Services::Active();

    const std::pair<Ref<IBotChooserConsumables>, std::set<int>> choosers[] = {
        {services.Make<BotChooserConsumablesByWeights>(), {1, 12}},
        {services.Make<BotChooserConsumablesTutor>(), {1}},
        // Camouflages aren't asked for, and the eighth id doesn't count.
        {services.Make<BotChooserConsumablesTest>(std::vector{2, 13, 20, 21, 22, 23, 30, 11}), {2, 13}},
    };
    // Asks for three consumables and one kind of ammunition. Collecting ids in a set means that
    // the random chooser reaches a size of 4 only with four different items.
    auto choiceOf = [](IBotChooserConsumables& chooser) {
        std::set<int> ids;
        for (const auto& item : chooser.Choose(Player(firstBot), {{Slot::Consumables, 3}, {Slot::Ammunition, 1}}))
            ids.insert(item->ID());
        return ids;
    };
    for (const auto& [chooser, expected] : choosers)
        EXPECT_EQ(choiceOf(*chooser), expected);
    EXPECT_EQ(choiceOf(*services.Make<BotChooserConsumablesRandom>()).size(), 4u) << "also items without a weight";

    auto& view = MakeObject().Add<BotChooserUnitVisualTest>();
    // The view fills its list of bots during a frame, so it is read after one.
    Frame();
    ASSERT_EQ(view.Bots().size(), 1u);
    EXPECT_EQ(view.Bots()[0].UsedUnits(), std::vector{int(Tinhorn)});
}

TEST_F(BotPopulationTest, ShellsWithAWeightTakeThePlaceOfTheDefaultOnes)
{
    constexpr int hotShells = 2;
    SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([{ "consumableId": 2, "weight": 5 }])"));
    for (int choice = 0; choice < 2; ++choice)   // for the bot, and for its first car
        Expect("Выбраны снаряды: 2");
    EnterWithBots({Tinhorn});
    EXPECT_EQ(Player(firstBot).GetSelectedConsumables(ConsumableSlotType::Ammunition), std::vector{hotShells});
}

TEST_F(BotPopulationTest, ABotThatFindsNoVehicleLeavesAndTheBattleStarts)
{
    SetBots(1);
    // With no classes to choose from the bot can't get a car. It must leave the player list
    // instead of holding up the start.
    SetDispatcher("unitClassesScenarios", Json::List());
    Expect("found no vehicle");
    EnterBattle();
    EXPECT_EQ(Players().size(), 1u);
}

TEST_F(BotPopulationTest, BadOptionsAndRoomPropertiesAreSkippedWithOneLineEach)
{
    SetBots(1);
    // The first entry has a condition that isn't a list and one of an unknown type, and the second
    // names an unknown consumable. Consumable 11 itself survives this, as the last check shows.
    SetOption("BotSettings", "scenariosConsumables", *Json::Parse(R"([
        { "consumableId": 11, "weight": 1, "conditions": ["health", [{ "type": "mood" }, { "type": "health", "value": 1 }]] },
        { "consumableId": 4711, "weight": 1 }])"));
    Expect("Skipped a condition for consumable 11");
    Expect("Клиент не поддерживает тип условия mood");
    Expect("ID 4711");
    // Stops before a car is chosen, which leaves time to spoil the room properties before the
    // battle's start reads them.
    LoadBattle();
    int warnings = 0;
    // Counts matching lines and passes every line on, so the expected messages above still arrive.
    // The handler refers to a local variable and has to be removed before the test ends.
    const int handler = Log::AddHandler([&](const Log::Line& line, const auto& next) {
        warnings += line.text.starts_with("The room property");
        next(line);
    });
    Service<RoomClient>().CurrentRoom()->SetProperties(
        {{RoomKey::BotSelectedUnits, "junk"}, {RoomKey::BotUsedUnitCounts, ValueMap{{900, 77}}},
            {RoomKey::BotConsumableCounts, ValueMap{{"900", -1}}}, {RoomKey::Level, "high"}});
    ChooseCar(Dustfinch);
    Await("the battle's start", [] { return Battle().BattleStarted(); });
    Log::RemoveHandler(handler);
    EXPECT_EQ(warnings, 3);

    auto& items = Service<Bot::Photon::ItemsOfBotsInRoom>();
    int car = Car(firstBot).Data().unitId;
    // The bad values were replaced and not merely skipped: the room now holds the car that the bot
    // drives, a list with just that car, and its shell and consumable.
    EXPECT_EQ(items.Get(firstBot, RoomKey::BotSelectedUnits), car);
    EXPECT_EQ(items.Get(firstBot, RoomKey::BotUsedUnitCounts, RoomKey::BotUsedUnits), std::vector{car});
    EXPECT_EQ(items.Get(firstBot, RoomKey::BotConsumableCounts, RoomKey::BotConsumables), (std::vector{1, 11}));
}

TEST_F(BotPopulationTest, TheListsOfAllBotsShareOneArray)
{
    SetBots(0);
    LoadBattle();
    auto& items = Service<Bot::Photon::ItemsOfBotsInRoom>();
    auto array = [] { return Service<RoomClient>().CurrentRoom()->Properties().At("all").As<std::vector<int>>(); };
    // Save appends to the bot's own stretch and doesn't replace it. After {12, 15} for 900 and {7,
    // 9} for 901 the array is 12, 15, 7, 9; the 4 for 900 then goes in at index 2, ahead of the
    // entries of 901, and the count of 900 becomes 3.
    items.Save(900, {12, 15}, "counts", "all");
    items.Save(901, {7, 9}, "counts", "all");
    items.Save(900, std::vector{4}, "counts", "all");
    EXPECT_EQ(array(), (std::vector{12, 15, 4, 7, 9}));
    // Takes out the three entries of 900, so 901 now begins at index 0 and 902 is added behind it.
    items.Clear(900, "counts", "all");
    items.Save(902, {1, 2}, "counts", "all");
    Run(0.2);   // through the room service
    EXPECT_EQ(array(), (std::vector{7, 9, 1, 2}));
    // A cleared bot has an empty list, while 903, for which nothing was ever saved, has no list at
    // all. Callers can tell the two apart.
    EXPECT_EQ(items.Get(900, "counts", "all"), std::vector<int>());
    EXPECT_EQ(items.Get(901, "counts", "all"), (std::vector{7, 9}));
    EXPECT_FALSE(items.Get(903, "counts", "all"));
}
}
