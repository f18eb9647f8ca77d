/*
 * Keeps two sets of counters by name: one for the current battle and one for the profile's totals.
 * Events from the dispatcher raise the battle's counters as it goes on, and messages from the
 * scene manager and the UI decide when it is over. CountBattle then takes the player's final
 * figures, reads the vehicle's odometer and adds the result to the totals, once for each loaded
 * map. ResetBattleStats has to be called from outside, as nothing here clears the battle's
 * counters.
 */
#include "game/battle/statistics/BattleStatisticsManager.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/ShellType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BattleStatisticsManager)

namespace
{
// The constructor sets each of these to 0, so that readers find the whole set even before the
// first shot.
constexpr const char* battleKeys[] = {"EarnedReloadSpeedBoosters", "EarnedMoveSpeedBoosters", "EarnedAttackBoosters",
    "EarnedHeals", "EarnedMines", "EarnedGold", "EarnedSilver", "EarnedExperience", "EarnedMissiles", "Shoots",
    "Shoots_IRCM", "Hits", "TakenHits", "GivenDamage", "TakenDamage", "Deaths", "Frags", "Accuracy", "Mileage",
    "MyPlayerId", "RoomLevel", "ProperEndBattle", "PhotonDisconnect", "TanksInRoomQuantity", "MaxKillsInARowPerBattle",
    "ConnectionFailed"};

/// The overall record sums each under "Total" and its name.
constexpr const char* summedKeys[] = {
    "EarnedExperience", "Shoots", "Hits", "GivenDamage", "Deaths", "Frags", "Mileage"};

// At the end of a battle these counters are overwritten with the player's own statistics. Damage
// fills two of them.
constexpr std::pair<const char*, StatisticParameter> keysFromPlayerStat[] = {
    {"EarnedExperience", StatisticParameter::Experience},
    {"Frags", StatisticParameter::Kills},
    {"Deaths", StatisticParameter::Deaths},
    {"Damage", StatisticParameter::Damage},
    {"GivenDamage", StatisticParameter::Damage},
};

std::string TotalOf(const std::string& key) { return "Total" + key; }
}

BattleStatisticsManager::BattleStatisticsManager()
{
    for (const char* key : battleKeys)
        m_battleStats.Set(key, 0);
    for (const char* key : summedKeys)
        m_overallBattleStats.Set(TotalOf(key), 0);
    for (const char* key : {"BattlesCount", "OverralAccuracy", "MaxKillsInARow"})
        m_overallBattleStats.Set(key, 0);
}

void BattleStatisticsManager::StepStart()
{
    using Self = BattleStatisticsManager;
    Dispatcher::Subscribe(EventId::MyTankShots, Bind<&Self::OnMyTankShots>(this));
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&Self::OnUnitKilled>(this));
    Dispatcher::Subscribe(EventId::TankOutOfTime, Bind<&Self::OnTankOutOfTime>(this));
    Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&Self::OnMainTankAppeared>(this));
    Dispatcher::Subscribe(EventId::TroubleDisconnect, Bind<&Self::OnTroubleDisconnect>(this));
    m_sceneManager->AddSubscriber(*this);
    m_ui->AddSubscriber(*this);
}

// A battle ends either with its result or by the player quitting. Quitting passes no statistics
// and counts as no victory. When both messages come for one map, CountBattle ignores the second.
void BattleStatisticsManager::Reaction(Message message, Params& parameters)
{
    if (message == Message::LoadMapComplete)
        m_calculated = false;
    else if (message == Message::PrepareToEndBattle)
        CountBattle(PickByValue<OrderedMap<int, Ref<PlayerStat>>>(parameters).Get(m_rooms->Me().actor),
            PickByValue<BattleResult>(parameters) == BattleResult::Victory);
    else if (message == Message::QuitToHangar)   // before its end
        CountBattle({}, false);
}

// The battle record

void BattleStatisticsManager::ResetBattleStats()
{
    // The keys stay and only their values go to 0. The totals aren't touched.
    for (auto& [key, value] : m_battleStats)
        value = 0;
    m_odometers.clear();
}

// False while the player list doesn't have the player yet.
bool BattleStatisticsManager::IsMe(int playerId) const
{
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    return me && me->ID() == playerId;
}

void BattleStatisticsManager::OnMyTankShots(EventId, const EventInfo& info)
{
    // Shots with other shell types aren't counted, and so don't lower the accuracy.
    if (ShellType(info.As<EventInfo_I>().int1) == ShellType::Usual)
        ++m_battleStats["Shoots"];
}

void BattleStatisticsManager::OnUnitKilled(EventId, const EventInfo& info)
{
    const auto& kill = info.As<EventInfo_II>();   // victim, killer
    int& longest = m_battleStats["MaxKillsInARowPerBattle"];
    // The victim is tested first, so a player who kills himself ends his streak and gains no kill.
    // With three kills, a death and two more kills, the longest streak stays 3.
    if (IsMe(kill.int1))
    {
        m_killsInARow = 0;
        ReadBattle();   // the car and its odometer are about to go
    }
    else if (IsMe(kill.int2))
        longest = std::max(longest, ++m_killsInARow);
}

void BattleStatisticsManager::OnTankOutOfTime(EventId, const EventInfo& info)
{
    if (IsMe(info.As<EventInfo_I>().int1))
        MarkProperEnd();
}

void BattleStatisticsManager::OnTroubleDisconnect(EventId, const EventInfo&) { MarkProperEnd(); }

void BattleStatisticsManager::MarkProperEnd()
{
    m_battleStats["ProperEndBattle"] = 1;
    m_battleStats["PhotonDisconnect"] = 0;
}

void BattleStatisticsManager::OnMainTankAppeared(EventId, const EventInfo&)
{
    // A room that states no level leaves the last known one in place.
    if (Ref<Room> room = m_rooms->CurrentRoom())
        m_battleStats["RoomLevel"] = room->Properties().Get(RoomKey::Level).Or(m_battleStats["RoomLevel"]);
}

void BattleStatisticsManager::ReadBattle()
{
    // The battle controller may be gone already; the figures of the last reading then stay.
    if (Ref<IBattleController> battle = Services::Active().Find<IBattleController>())
        SetOtherBattleStats(*battle);
}

void BattleStatisticsManager::SetOtherBattleStats(IBattleController& battleController)
{
    // Each car has one entry, and a new reading replaces its last one. Reading again at the end of
    // the battle therefore doesn't count the same distance twice. Cars 3 and 7 with 120 and 80 on
    // their odometers give 200 together.
    if (Ref<IUnitBehaviour> vehicle = battleController.CurrentUnit())
        m_odometers[vehicle->Data().unitId] = vehicle->Odometer();
    float driven = 0;
    for (const auto& [unitId, odometer] : m_odometers)
        driven += odometer;
    m_battleStats["Mileage"] = Cut(driven);

    // A percentage: 3 hits from 8 shots are 37.5 before Cut. Without a shot the old value stays,
    // which also avoids a division by zero.
    if (int shots = m_battleStats["Shoots"]; shots > 0)
        m_battleStats["Accuracy"] = Cut(float(m_battleStats["Hits"]) * 100 / float(shots));
    if (Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer())
        m_battleStats["MyPlayerId"] = me->ID();
}

// The totals

void BattleStatisticsManager::CountBattle(const Ref<PlayerStat>& mine, bool isVictory)
{
    // The order matters: outside a battle the flag isn't touched, so such a call doesn't use up
    // the one count that a map has. LoadMapComplete clears the flag.
    if (!m_sceneManager->InBattle() || std::exchange(m_calculated, true))
        return;
    // Without the player's statistics, and in the tutorial, the battle's counters keep what they
    // have.
    if (mine && m_sceneManager->CurrentMap()->MapType() != MapType::Tutorial)
        for (auto [key, parameter] : keysFromPlayerStat)
            m_battleStats[key] = mine->Stats().Get(parameter);
    // Has to come before the totals, which add up the mileage that it works out.
    ReadBattle();
    CalcOverallBattleStatistics(isVictory);
}

void BattleStatisticsManager::CalcOverallBattleStatistics(bool victory)
{
    // Adds the battle's counters as they stand, so a second call would add them again. CountBattle
    // guards against that; a direct caller has to do so himself.
    OrderedMap<std::string, uint64_t>& overall = m_overallBattleStats;
    for (const char* key : summedKeys)
        overall[TotalOf(key)] += uint64_t(m_battleStats[key]);

    double shots = double(overall["TotalShoots"]);
    // Worked out anew from the summed hits and shots, and not as an average of the battles'
    // percentages, so a battle with many shots weighs more. 2 hits from 3 shots give 67.
    overall["OverralAccuracy"] = shots == 0 ? 0 : uint64_t(Rounded(double(overall["TotalHits"]) * 100 / shots));
    if (!overall.Add("MaxKillsInARow", 0))
        overall["MaxKillsInARow"] =
            std::max(overall["MaxKillsInARow"], uint64_t(m_battleStats["MaxKillsInARowPerBattle"]));
    ++overall["BattlesCount"];
    if (victory)
        ++overall["Victories"];
}

// Replaces the totals with the saved ones. Anything but a JSON object is logged and leaves the
// present totals as they are. A value that can't be converted becomes 0, and the other entries are
// still read.
void BattleStatisticsManager::SetOverallStats(const Json& OverallBattleStatisticsJson)
{
    if (!OverallBattleStatisticsJson.IsObject())
        return Log::Error("OverallBattleStatisticsObjDict is NULL!");
    // This also drops the zeros that the constructor has set, so afterwards only the names in the
    // JSON are there until a battle is counted.
    m_overallBattleStats.Clear();
    for (const auto& [key, value] : OverallBattleStatisticsJson.Members())
        m_overallBattleStats.Set(key, Convert<uint64_t>(value).value_or(0));
}
}
