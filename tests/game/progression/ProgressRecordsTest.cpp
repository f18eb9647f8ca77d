#include "engine/base/Files.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Fields.h"
#include "game/battle/events/BattleEventFactory.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/events/IBattleEvent.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/interfaces/progression/BattleTask.h"
#include "game/interfaces/progression/Task.h"
#include "game/interfaces/progression/TaskAction.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/progression/ratings/RatingPeriod.h"
#include "game/interfaces/progression/ratings/Ratings.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/progression/rewards/Achievements.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// The records of tasks, leaderboards and achievements.
class ProgressRecordsTest : public BattleTest
{
protected:
    /// The counter of a task that stands at 3 of 4.
    static Ref<BattleTask> Counter(const char* action)
    {
        Json task = Json::Parse(R"({ "progress": 3, "amount": 4, "condition": "AnyBattles", "difficulty": "Easy",
            "reward": { "replaceActivePrice": { "currency": "Gold" }, "replaceFinishedPrice": { "currency": "Gold" } } })")
                        .value();
        task.Set("action", action);
        return BattleTask::Create(Tasks::Task::Create(0, task));
    }
};
}

TEST_F(ProgressRecordsTest, ABattleEventAdvancesOnlyTheTasksThatCountIt)
{
    using enum BattleEventType;
    constexpr int me = 1, victim = 2, silverShell = 1, goldShell = 2, patchKit = 11, notCarried = 999, noShell = -1;
    constexpr int damage = 10, buff = 7;
    const std::vector<Setting> unhindered, slowed{Setting::MovingSpeed};
    const std::pair<ValueList, std::set<std::string>> cases[] = {
        {{Shot, me, silverShell, damage}, {"ShootSilver"}},
        {{Shot, me, goldShell, damage}, {"ShootGold"}},
        {{Shot, me, notCarried, damage}, {}},
        {{BattleEventType::Hit, me, victim, silverShell, damage, victim, unhindered}, {"HitSilver"}},
        {{BattleEventType::Hit, me, victim, goldShell, damage, victim, slowed}, {"HitGold", "DebuffEnemy"}},
        {{BattleEventType::Hit, me, victim, noShell, damage, victim, slowed}, {}},
        {{UseConsumable, me, patchKit}, {"UseConsumable"}},
        {{UseConsumable, me, goldShell}, {}},
        {{BattleEventType::Kill, me, victim, damage}, {"Kill"}},
        {{Capture, me, 1.f, buff}, {"WinCapture"}},
        {{Detection, me}, {"Reveal"}},
    };
    SetBots(1);
    EnterBattle();
    const IUnitBattle& unit = *Me().Data().UnitBattle();
    BattleEventFactory events;
    for (const auto& [event, expected] : cases)
    {
        std::set<std::string> completed;
        for (TaskAction action : Members<TaskAction>())
            if (Ref<BattleTask> counter = Counter(NameOf(action).c_str());
                counter->UpdateProgress(*events.Create(event), unit) && counter->Status() == Status::Completed)
                completed.insert(NameOf(action));
        EXPECT_EQ(completed, expected);
    }

    Ref<BattleTask> survive = Counter("WinNotDie");
    survive->UpdateProgress(*events.Create({Death, me}), unit);
    EXPECT_EQ(survive->Status(), Status::Failed);

    Ref<BattleTask> drive = Counter("Move");
    EXPECT_FALSE(drive->UpdateMove(0.6f));
    EXPECT_FALSE(drive->UpdateMove(0.9f)) << "the odometer is the battle's total, not a further distance";
    EXPECT_TRUE(drive->UpdateMove(5));
    EXPECT_EQ(drive->Progress()->Current(), 4);
    EXPECT_EQ(drive->Task()->Progress()->Current(), 3);
}

TEST_F(ProgressRecordsTest, ABoardSkipsABadRowAndGivesPrizesByPlace)
{
    StartInHangar();
    const Json answer = Json::Parse(R"({ "week": { "world": { "name": "All", "leaderBoard": [
        { "id": 901, "nickName": "Ada#12", "place": 1, "score": 9 }, "text", { "id": 902, "nickName": "#Bo", "place": 2 }] } } })")
                            .value();
    Expect("is no object");
    const auto boards =
        Ratings::Create(answer, Service<IProfile>(), Service<IFriendsManager>()).Get(RatingPeriod::Week);
    ASSERT_EQ(boards.size(), 2u);
    EXPECT_EQ(boards[1]->Area(), RatingArea::Friends);
    const std::vector<Ref<IUIRating>>& rows = boards[0]->List();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0]->Name(), "Ada");
    EXPECT_EQ(rows[1]->Name(), "#Bo");
    EXPECT_TRUE(rows[0]->Award());
    EXPECT_FALSE(rows[1]->Award()) << "he has no score";
    EXPECT_FALSE(boards[0]->Me());
}

using AchievementsTest = EngineTest;

TEST_F(AchievementsTest, OnlyTheTankEditionHasIdentifiers)
{
    using Ids = AchievementsIds;
    const std::string table = "resources/Entities/AchievementsIds.asset.json";
    Write(table, ReadFile("content/" + table).value());
    Start();
    for (Ids::Target target : {Ids::CurrentTarget(), {Interface::Dustline, PlayServiceType::GooglePlay},
             {Interface::Hullstorm, PlayServiceType::SocialNetworks}})
    {
        for (const char* error :
            {"DEFINE ACHIEVEMENTS", "DEFINE LEADERBOARD", "enumStringToEnum not contains key Survivor"})
            Expect(error);
        Ids::Init(target);
        EXPECT_EQ(Ids::GetLeaderboardId(target), "");
        EXPECT_FALSE(Ids::GetAchieveIdFromEnumString("Survivor"));
    }

    const Ids::Target android{Interface::Hullstorm, PlayServiceType::GooglePlay},
        phone{Interface::Hullstorm, PlayServiceType::IOSGameCenter},
        desktop{Interface::Hullstorm, PlayServiceType::MACGameCenter};
    Ids::Init(android);
    Ids::Init(phone);   // changes nothing
    EXPECT_NE(Ids::GetLeaderboardId(android), Ids::GetLeaderboardId(phone));
    for (Ids::Id id : Members<Ids::Id>())
    {
        EXPECT_EQ(Ids::GetAchievementIdFromStoreId(Ids::GetAchievementIdFromDataDic(id, android)), id);
        EXPECT_EQ(Ids::GetAchieveIdFromEnumString(NameOf(id)), id);
        EXPECT_TRUE(Ids::GetAchievementIdFromDataDic(id, phone).starts_with("grp."));
        EXPECT_EQ(Ids::GetAchievementIdFromDataDic(id, phone), Ids::GetAchievementIdFromDataDic(id, desktop));
    }
}

using AchievementRecordsTest = EngineTest;

TEST_F(AchievementRecordsTest, AreReadFromFiles)
{
    Write("holder.object.json", R"({ "Achievements": {} })");
    Start();
    EXPECT_TRUE(Services::Active().Create("/holder")->Get<Achievements>());

    const Json stored = *Json::Parse(R"({ "first": { "PercentComplete": 40 }, "all": {} })");
    Achievement first;
    AchievementDict all;
    FieldContext context("stored");
    const FieldSource source(stored, context, "");
    FieldList fields(source);
    fields("first", first)("all", all).CloseReading();
    EXPECT_EQ(first.PercentComplete, 40);
}
