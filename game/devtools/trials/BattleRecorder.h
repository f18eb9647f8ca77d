#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/devtools/trials/CarWatch.h"
#include "game/devtools/trials/MeasuredBots.h"
#include "game/devtools/trials/ThinkingMeter.h"

namespace KV
{
namespace Dustline
{
class IBonusPointsContainer;
}
class EventInfo;
class IBaseDispatcher;
class IBaseIndicator;
class IBattleController;
class IGameController;
class IMainData;
class ISender;
enum class BattleResult : int;
enum class EventId : int;
enum class ShellType : int;
}

namespace KV::Trials
{
/// Measures a battle on the master client, from its start until it is decided.
class BattleRecorder final : public engine::Component, public virtual ISubscriber
{
public:
    /// Adds a recorder to the battle scene that has just been loaded.
    static BattleRecorder& AddToScene(MeasuredBots::KindsByTeam kinds = {});

    const BattleFigures& Figures() const { return m_figures; }
    /// How the player's cars drove and shot, in the members that otherwise describe the bots.
    const BattleFigures& PlayerFigures() const { return m_playerFigures; }

    void StepCreate() override;
    void StepLate() override;
    void StepDestroy() override;
    std::string Description() const override { return "[BattleRecorder]"; }
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void OnBattleStart(EventId id, const EventInfo& info);
    void OnShellHit(EventId id, const EventInfo& info);
    void OnHitDealt(int attackerId, ShellType type);
    void OnUnitKilled(EventId id, const EventInfo& info);
    void OnCollectBonus(EventId id, const EventInfo& info);
    void SampleCars();
    void Finish(BattleResult result);

    BattleFigures m_figures;
    BattleFigures m_playerFigures;
    engine::Ref<MeasuredBots> m_bots;
    std::shared_ptr<ThinkingMeter> m_meter = std::make_shared<ThinkingMeter>();
    bool m_isRunning = false;
    double m_cpuAtStart = 0;
    float m_nextSample = 0;
    std::vector<engine::Ref<IBaseIndicator>> m_bases;
    engine::OrderedMap<int, engine::Ref<CarWatch>> m_cars;   // the latest of each player
    std::set<int> m_botsWithHits;

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IGameController> m_gameController;
    engine::Injected<IBaseDispatcher> m_baseDispatcher{engine::Optional};
    engine::Injected<Dustline::IBonusPointsContainer> m_bonusPoints;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<ISender> m_coolDowns{"SenderConsumablesCoolDown"};
};
}
