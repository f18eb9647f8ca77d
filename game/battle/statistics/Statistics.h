#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/statistics/IStatistics.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IDataHandler;
class IMainData;
class IProfile;
class ISceneManager;
class IUI;
class IUIBattleResult;
class IUIStatistics;
class Leaderboards;
class PlayerCards;
class PlayerStat;

/// Collects what the player did in a battle, item by item, for the result window. The counters that the profile keeps
/// are in BattleStatisticsManager. Leaderboards and PlayerCards answer what the hangar asks of this service.
class Statistics final : public NodeSenderBase, public virtual IStatistics
{
public:
    const Items& SummaryStats() const override { return m_summaryStats; }
    Items SummStatByParameter(const Items& items) const override;
    Items SummStatByUnitID(const Items& items) const override;
    engine::Ref<IStatisticItem> GetStatByParameter(StatisticParameter parameter) const override;
    Items GetStatByParameter(const Items& items, StatisticParameter parameter) const override;
    Items GetStatByUnitID(const Items& items, int unitID) const override;
    engine::Ref<Clamper> GetProgress(const ICondition& condition) const override;

    bool RatingsAvailable() const override { return true; }
    engine::Ref<IUIRatings> GetRatings(RatingArea area, RatingPeriod period) const override;
    engine::Ref<IUIRatingsPlaces> GetRatingsPlaces() const override;
    // The last player card and the last battle result that were built; none before the first.
    engine::Ref<IUIStatistics> CommonPlayerStatistics() const;
    engine::Ref<IUIBattleResult> CalculatedBattleStatistics() const { return m_calculatedBattleStatistics; }

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;

private:
    void ForgetLastBattle();
    engine::Ref<IStatisticItem> MakeItem(const engine::Params& update) const;
    void RecordUpdate(const engine::Params& update);
    Items Sums(const Items& items, bool byUnit) const;
    void CopyRecords(const engine::Params& parameters);
    void Calculate();
    void CloseBattle();

    void OnRequest(const engine::Params& parameters);
    void OnResponse(const engine::Params& parameters);

    bool m_debug = false;
    std::vector<StatisticParameter> m_parametersInBattleResult;   // the own lines of the result, in their order
    Items m_summaryStats;
    int m_selectedUnitId = -1;
    int m_playerID = -1;   // in the room
    BattleResult m_lastBattleResult = BattleResult::None;
    bool m_beganWithPremium = false;   // which decides what the battle pays, even if premium ends meanwhile
    engine::OrderedMap<int, engine::Ref<PlayerStat>> m_statistics;   // as they were at the battle's end
    engine::Ref<IUIBattleResult> m_calculatedBattleStatistics;

    engine::Ref<Leaderboards> m_leaderboards;
    engine::Ref<PlayerCards> m_playerCards;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
