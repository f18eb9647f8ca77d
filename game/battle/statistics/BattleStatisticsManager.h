#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class IMainData;
class ISceneManager;
class IUI;
class PlayerStat;
enum class EventId : int;

/// Holds the counts of a battle by name, and adds each battle to the profile's totals. It counts shots and kill streaks
/// itself; ShellHitDispatcher adds the hits that the player deals, and his vehicle those that it takes.
class BattleStatisticsManager final : public NodeSenderBase, public virtual IBattleStatistics
{
public:
    BattleStatisticsManager();

    engine::OrderedMap<std::string, int>& BattleStats() override { return m_battleStats; }
    engine::OrderedMap<std::string, uint64_t>& OverallBattleStats() override { return m_overallBattleStats; }
    void SetOverallStats(const engine::Json& OverallBattleStatisticsJson) override;
    void SetOtherBattleStats(IBattleController& battleController) override;
    void CalcOverallBattleStatistics(bool victory) override;
    void ResetBattleStats() override;

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;

private:
    bool IsMe(int playerId) const;
    void ReadBattle();
    void CountBattle(const engine::Ref<PlayerStat>& mine, bool isVictory);   // mine may be none
    void MarkProperEnd();

    void OnMyTankShots(EventId id, const EventInfo& info);
    void OnUnitKilled(EventId id, const EventInfo& info);
    void OnTankOutOfTime(EventId id, const EventInfo& info);
    void OnTroubleDisconnect(EventId id, const EventInfo& info);
    void OnMainTankAppeared(EventId id, const EventInfo& info);

    engine::OrderedMap<std::string, int> m_battleStats;
    engine::OrderedMap<std::string, uint64_t> m_overallBattleStats;
    std::map<int, float> m_odometers;   // of the cars driven in this battle, by unit id
    bool m_calculated = false;   // the battle on this map is in the totals
    int m_killsInARow = 0;   // goes on from battle to battle

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IUI> m_ui;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
