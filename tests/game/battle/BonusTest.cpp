/*
 * Drives a car over the bonus points of a map and checks what they give, whom they hurt and when
 * they fill again; smaller tests cover the weighted draw of buffs, the copying of fields between
 * points and the locking of numbered points. In the battle tests DriveThrough() notes the moment
 * of the pick-up and SecondsUntilBack() measures from it, so the two are called in this order.
 */
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "game/battle/bonuses/BarrelPoint.h"
#include "game/battle/bonuses/BonusPoints.h"
#include "game/battle/bonuses/BonusSpawnPoint.h"
#include "game/battle/bonuses/MapBonusBase.h"
#include "game/interfaces/battle/IBonusPointsContainer.h"
#include "game/interfaces/battle/MapBonusPointSettings.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;
using namespace KV::Dustline;

namespace
{
struct BonusTest : BattleTest
{
    static BonusSpawnPoint& Point(const std::string& group)
    {
        return *FindObject("Bonuses")->Find(group + "/0")->Get<BonusSpawnPoint>();
    }

    /// Drives the own car through the point from the west, and stops it well beyond.
    void DriveThrough(BonusSpawnPoint& point)
    {
        Vec3 place = OnPlane(point.DestinationPoint(), Vec3::Up);
        // A heading of 90 degrees drives along positive x. The barrel test relies on this when it
        // compares Velocity().x before and after the blast.
        Place(Me(), place - Vec3::Right * 7, 90);
        Await(
            "the pick-up", [&] { return !point.CurrentBonus(); }, 4);
        takenAt = Time().Time();
    }

    // Parks the car far away first, because a car standing on the point holds the next bonus back.
    // The limit of 35 s has to exceed the longest refill time tested, which is 30 s.
    double SecondsUntilBack(BonusSpawnPoint& point)
    {
        Park(Me(), {0, 0, 72});
        Await(
            "the next bonus", [&] { return bool(point.CurrentBonus()); }, 35);
        return Time().Time() - takenAt;
    }

    double takenAt = 0;
};

TEST_F(BonusTest, BonusesActOnceAndComeBack)
{
    SetBots(1);
    EnterBattle();
    Truce();
    Unit enemy = Enemies().at(0);
    const int full = HitPoints(Me()), enemyFull = HitPoints(*enemy);
    Hit(Me(), *enemy, 400);
    Run(2);
    EXPECT_EQ(Service<IBonusPointsContainer>().GetAllPointsForBots().size(), 5u) << "no barrels";

    EXPECT_EQ(Point("Repair").CurrentMapBonusType(), MapBonusType::Heal);
    Ref<SceneObject> box = Point("Repair").CurrentBonus()->Here().Find("Drop/Box");
    const float angle = box->LocalAngles().y;
    Run(0.5);
    // The clip jumps back after half a turn, so the difference may be off by 180 degrees. Adding
    // 360 keeps the remainder positive: -135 becomes 225, and 225 modulo 180 is the expected 45.
    const float turned = AngleDifference(angle, box->LocalAngles().y);
    EXPECT_NEAR(std::fmod(turned + 360, 180), 45, 1) << "its clip begins anew after half a turn";
    DriveThrough(Point("Repair"));
    EXPECT_NEAR(SecondsUntilBack(Point("Repair")), 20, 0.1);
    EXPECT_EQ(HitPoints(Me()), full - 400 + full * 35 / 100);

    DriveThrough(Point("Power"));
    EXPECT_EQ(Me().ActiveBuffs().size(), 1u);
    EXPECT_NEAR(SecondsUntilBack(Point("Power")), 30, 0.1);

    const int before = HitPoints(Me());
    BonusSpawnPoint& barrel = Point("Barrels");
    // Close enough for the blast but off the path of the player's car, so both cars must lose 150.
    Park(*enemy, OnPlane(barrel.DestinationPoint(), Vec3::Up) + Vec3{1, 0, 3.3f}, 90);
    DriveThrough(barrel);
    const float speed = Me().Velocity().x;
    Run(0.06);
    EXPECT_LT(Me().Velocity().x, speed - 3) << "the blast pushes back";
    EXPECT_NEAR(SecondsUntilBack(barrel), 15, 0.1);
    EXPECT_EQ(HitPoints(Me()), before - 150);
    EXPECT_EQ(HitPoints(*enemy), enemyFull - 150);
    const Ref<IUIPlayer> bot = Service<IMainData>().PlayerListInfo().GetPlayer(enemy->OwnerID());
    EXPECT_EQ(bot->GetStatisticItem(StatisticParameter::Damage, 0), 400) << "a barrel earns it nothing";
}

TEST_F(BonusTest, ACarOnThePointDelaysTheBonusAndAGroupWithoutSettingsStaysEmpty)
{
    // Removes the last entry, the settings of the barrels, before the battle loads them. The
    // repair point keeps its settings and is held back just by the car at the origin: its bonus
    // shows within 0.1 s of the car leaving.
    EditTable("rules", [](Json& rules) { rules.At("bonusPoints").Items().pop_back(); });
    SetBots(1);
    EnterBattle();
    Truce();
    Park(Me(), {0, 0, 0});
    Run(3);
    EXPECT_FALSE(Point("Repair").CurrentBonus());
    EXPECT_FALSE(Point("Barrels").CurrentBonus());
    Park(Me(), {0, 0, 72});
    Run(0.1);
    EXPECT_TRUE(Point("Repair").CurrentBonus());
}

TEST_F(BonusTest, ABarrelPointTakesOverTheFieldsOfThePointBesideIt)
{
    using Dustline::SpecialPoints::BarrelPoint;
    const auto fieldsOf = [](Component& point) {
        FieldList fields;
        point.Fields(fields);
        return fields.Written().Write();
    };
    LoadBattle();
    SceneObject& object = *Services::Active().Create("/styles/battle/bonusPoint");
    Component& original = *object.Get<Dustline::BonusSpawnPoint>();
    BarrelPoint& barrel = object.Add<BarrelPoint>();
    // The fields must differ at first, or their equality after Reset() would prove nothing.
    ASSERT_NE(fieldsOf(barrel), fieldsOf(original));
    barrel.Reset();
    EXPECT_EQ(fieldsOf(barrel), fieldsOf(original));
}

TEST(BonusSettingsTest, BuffsAreDrawnByWeight)
{
    // The entry "text" is not an object and must be passed over. Weights 1 and 3 give buff 2 three
    // quarters of the draws, 3000 of 4000.
    MapBonusPointSettings settings(
        *Json::Parse(R"({ "buffs": [{ "buffId": 1, "weight": 1 }, "text", { "buffId": 2, "weight": 3 }] })"));
    std::map<int, int> counts;
    for (int draw = 0; draw < 4000; ++draw)
        ++counts[*settings.DrawBuff()];
    EXPECT_NEAR(counts[2], 3000, 200);
    EXPECT_EQ(counts[1] + counts[2], 4000);
    EXPECT_FALSE(MapBonusPointSettings(Json::Object()).DrawBuff());
}

using NumberedPointsTest = EngineTest;

TEST_F(NumberedPointsTest, OnlyFreePointsAreDrawn)
{
    Write("resources/Points.object.json", R"({ "BonusPoints": {}, "children": [
        { "name": "Point3a", "position": [1, 0, 0] }, { "name": "Point1", "position": [2, 0, 0] }, { "name": "Bonus_1" }] })");
    Start();
    Expect("Invalid bonus point number (1)");
    Services::Active().Create("Points");

    int number = -1;
    // Number 0 is the first child, at x 1, whatever digits its name has. GetRandomPoint() writes
    // the drawn number into its argument, so the next call locks just that point, and with both
    // locked the draw is empty.
    BonusPoints::LockPoint(0);
    EXPECT_EQ(BonusPoints::GetRandomPoint(number), Vec3({2, 0, 0}));
    BonusPoints::LockPoint(number);
    EXPECT_FALSE(BonusPoints::GetRandomPoint(number));
    BonusPoints::UnlockPoint(0);
    EXPECT_EQ(BonusPoints::GetRandomPoint(number), Vec3({1, 0, 0}));
}
}
