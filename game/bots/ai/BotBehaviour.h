#pragma once

#include "game/bots/ai/BotDifficultWeights.h"
#include "game/bots/ai/PeriodicTask.h"
#include "game/bots/states/BotState.h"
#include "game/interfaces/bots/BotRoles.h"

namespace KV
{
namespace Bot::Consumables
{
class IUseConsumableBotEvent;
}
class EventInfo;
class IBattleController;
class IDispatcherStartPoints;
class ITargetManager;
enum class EventId : int;

/// The decisions of one bot. It looks for enemies and bonuses, turns what happens in the battle into requests to its
/// current state, and fires the gun. The states decide where the bot drives.
class BotBehaviour : public engine::Object
{
public:
    static constexpr int AGRESSIVE_STATE_PLAYERS_LIMIT = 4;   // with so few vehicles left, every bot hunts
    static constexpr int DEFENDING_STATE_ALLY_PLAYERS_LIMIT = 3;   // with so few allies left, a defender hunts

    struct Collaborators
    {
        engine::Ref<IBattleController> battleController;
        engine::Ref<ITargetManager> targetManager;
        engine::Ref<IDispatcherStartPoints> startPoints;
        engine::Ref<Bot::Consumables::IUseConsumableBotEvent> useConsumable;
    };
    struct Damage
    {
        int victim;
        int attacker;   // -1 for none
    };
    /// Reads the player ids of a TankTakesDamage event.
    static Damage ReadDamage(const EventInfo& info);

    /// Called on the behaviour that becomes current. In a battle that has already started, the bot goes on patrol.
    virtual void Begin();
    /// Drops the target and the subscriptions, and waits as before the battle.
    void End();
    virtual void Update();

    KV::BotAI& BotAI() const { return *m_botAI.Lock(); }
    BotRoles Role() const { return m_role; }
    void SetRole(BotRoles role) { m_role = role; }
    const KV::BotDifficultWeights& BotDifficultWeights() const { return *m_weights; }
    int AlivePlayersCount() const { return m_alivePlayersCount; }   // at the last kill
    engine::Ref<ITarget> AimTarget() const { return m_aimTarget; }
    void SetAimTarget(engine::Ref<ITarget> target);

    engine::Ref<BotState> State() const { return m_state; }
    void SetState(engine::Ref<BotState> state);

    // Queries of the states. Each returns none when it fails.
    bool TargetBaseAvailable() const;
    bool IsPointOnNavmesh(engine::Vec3 point) const;
    engine::Ref<ITarget> TryGetAssaultTarget();
    engine::Ref<ITarget> TryGetDefendTarget();
    engine::Ref<ITarget> TryGetPatrolTarget();
    virtual engine::Ref<ITarget> TryGetBonus();
    virtual engine::Ref<ITarget> TryGetEnemy();
    virtual engine::Ref<ITarget> TryGetAnyEnemy(engine::Ref<ITarget> ignoreTarget);
    virtual std::optional<engine::Vec3> GetStartingPoint();

    // Events of the battle
    virtual void OnBattleStart(EventId id, const EventInfo& info);
    virtual void OnUnitKilled(EventId id, const EventInfo& info);
    virtual void OnVehicleLeftTheGame(EventId id, const EventInfo& info);
    void OnUnitTakesDamage(EventId id, const EventInfo& info);
    void NowImMaster(EventId id, const EventInfo& info);
    virtual void OnCaptureBaseMessage(int team, float progress);
    virtual void OnEnemyBaseCaptured() { OnBaseCaptured(BotStateType::Agressive); }
    virtual void OnAllyBaseCaptured() { OnBaseCaptured(BotStateType::Patroling); }

protected:
    /// `kind` names the weights asset.
    BotBehaviour(KV::BotAI& botAI, Collaborators others, const std::string& kind);

    virtual void UnitTakesDamage(int victimId, int attackerId);
    virtual void Shooting();
    virtual void FindBonus();
    virtual void NewAimTargetCheck();
    /// Drops the aim target when it is the vehicle of the player who has left.
    virtual void LostAimTargetCheck(int leftPlayerId);
    virtual bool IsTimeToShoot() const;

    void RequestState(BotStateType type, engine::Ref<ITarget> target = {});
    /// The vehicle that has hit this bot; none for hits on others, by itself or by the map.
    engine::Ref<ITarget> AttackerOf(int victimId, int attackerId) const;

    Collaborators m_others;

private:
    void RegisterConsumables();
    void CalculateHealthPercentage();
    void EnemyChase();
    void OnBaseCaptured(BotStateType next);
    void DropAimTarget();
    bool CanReach(const engine::Ref<ITarget>& target) const;

    engine::Weak<KV::BotAI> m_botAI;
    engine::Ref<IUnitBehaviour> m_vehicle;
    int m_id;
    int m_team;
    float m_weaponRangeOfFire;
    engine::Ref<KV::BotDifficultWeights> m_weights;

    BotRoles m_role = BotRoles::Defender;
    engine::Ref<BotState> m_state;
    engine::Ref<ITarget> m_aimTarget;
    bool m_battleStarted;
    bool m_baseCaptured = false;
    int m_alivePlayersCount = 0;
    float m_hpPercentage = 1;

    PeriodicTask m_newAimTargetFindTask;
    PeriodicTask m_bonusFindTask;
    PeriodicTask m_healthPercentageCalculationTask;
    PeriodicTask m_enemyChaseTask;
};
}
