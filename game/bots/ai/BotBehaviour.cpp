/*
 * Makes a bot's decisions: what to aim at, when to fire and which state to ask for. Update runs
 * the recurring checks, then the current state, then the shooting, while battle events can request
 * a state at any time between. Most reactions are drawn at random against the weights loaded for
 * the kind of behaviour, and targets to drive to must lie near the navmesh. Requests go through
 * the current state, which handles the change. Begin and End enclose this work, and Update does
 * nothing until the battle has started.
 */
#include "game/bots/ai/BotBehaviour.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/ThinkingScope.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/states/PatrolStates.h"
#include "game/bots/targets/TargetPoint.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/MapBonusType.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/IDispatcherStartPoints.h"
#include "game/interfaces/bots/ITargetManager.h"
#include "game/interfaces/bots/IUseConsumableBotEvent.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float healthCheckPeriod = 1;

// The comparison is inclusive: 1 succeeds on every draw, 0.3 on about three in ten.
bool Chance(float probability) { return Random::Global().Range(0.f, 1.f) <= probability; }

// A missing asset gives default weights instead of null, because the constructor reads the weights
// at once to set up its tasks.
Ref<BotDifficultWeights> LoadWeights(const std::string& kind)
{
    if (Ref<BotDifficultWeights> weights = BotDifficultWeights::Load(kind))
        return weights;
    Log::Error("Warning! Asset BattleContext/BotDifficult/" + kind + " not found!");
    return New<BotDifficultWeights>();
}

// No target is a normal answer and passes silently. A target whose x is NaN or infinite is logged
// and dropped, so callers handle both cases as null.
Ref<ITarget> CheckedBase(Ref<ITarget> target)
{
    if (!target || std::isfinite(target->DestinationPoint().x))
        return target;
    Log::Error("Warning! The TargetBase is broken!");
    return {};
}
}

// Several initializers read members set before them: m_team needs m_vehicle, the tasks need
// m_weights, and m_battleStarted needs m_others. Their order of declaration must keep to this. The
// battle may already be running when a bot is made, hence the query.
BotBehaviour::BotBehaviour(KV::BotAI& botAI, Collaborators others, const std::string& kind)
    : m_others(std::move(others)),
      m_botAI(botAI),
      m_vehicle(botAI.Unit()),
      m_id(botAI.VehicleData().PlayerID()),
      m_team(m_vehicle->Team()),
      m_weaponRangeOfFire(m_vehicle->Settings()[Setting::AttackLength]->Current()),
      m_weights(LoadWeights(kind)),
      m_battleStarted(m_others.battleController->BattleStarted()),
      m_newAimTargetFindTask([this] { NewAimTargetCheck(); }, m_weights->NewAimTargetCheckFrequency),
      m_bonusFindTask([this] { FindBonus(); }, m_weights->BonusFindCheckFrequency),
      m_healthPercentageCalculationTask([this] { CalculateHealthPercentage(); }, healthCheckPeriod),
      m_enemyChaseTask([this] { EnemyChase(); }, m_weights->NewEnemyChasingCheckFrequency)
{
    // Assigned directly, since SetState would first call Unsubscribe on a state that doesn't exist
    // yet.
    m_state = New<WaitingForStartState>(*this);
}

void BotBehaviour::Begin()
{
    RegisterConsumables();
    // The chase and the reaction to hits compare this share with a threshold, so it must be right
    // before its periodic task first runs.
    CalculateHealthPercentage();
    // A bot that joins a running battle patrols at once. Otherwise OnBattleStart makes the first
    // request, for the way to the starting point.
    if (m_battleStarted)
        BotState::Enter<PatrolState>(*this);
}

void BotBehaviour::End()
{
    m_others.useConsumable->UnsubscribeAll();
    // Also takes this object's handler off the target, which may outlive the behaviour.
    DropAimTarget();
    BotState::Enter<WaitingForStartState>(*this);
}

void BotBehaviour::RegisterConsumables()
{
    Ref<BotController> player = BotAI().BotController();
    std::vector<int> ids = player ? player->GetSelectedConsumables(ConsumableSlotType::None) : std::vector<int>();
    // Without a controller the list is empty. Consumables that the weights exclude are removed
    // before registration, so no notice is asked for them.
    std::erase_if(ids, [&](int id) { return std::ranges::count(m_weights->UnusedConsumables, id) > 0; });
    // The callback holds the reference to the AI instead of this, and tests it, because the AI may
    // be gone when the notice comes.
    m_others.useConsumable->ToNotifyWhenToUseConsumables(m_id, ids, [ai = m_botAI](int consumableId) {
        if (ai)
            ai.Lock()->UseConsumable(consumableId);
    });
}

void BotBehaviour::SetState(Ref<BotState> state)
{
    // The old state must stop listening before it's replaced, or it would go on reacting to events
    // beside the new one.
    m_state->Unsubscribe();
    m_state = state;
}

// State() hands out a reference of its own, so a state that replaces itself lives until its call returns.
void BotBehaviour::RequestState(BotStateType type, Ref<ITarget> target)
{
    ThinkingScope thinking("change of state");
    // Requests for a destroyed vehicle are dropped. Events can still arrive after its destruction.
    if (m_vehicle && !m_vehicle->IsDestroyed())
        State()->StateShiftAttempt(type, target);
}

// Every frame

void BotBehaviour::Update()
{
    if (!m_battleStarted)
        return;
    // The tasks come before the state, so a state entered by one of them is updated in the same
    // frame, and Shooting already sees a newly chosen target.
    m_newAimTargetFindTask.TryExecute();
    m_bonusFindTask.TryExecute();
    m_healthPercentageCalculationTask.TryExecute();
    m_enemyChaseTask.TryExecute();
    State()->Update();
    Shooting();
}

void BotBehaviour::CalculateHealthPercentage()
{
    Ref<IHPSystem> health = m_vehicle->HPSystem();
    // 150 of 200 gives 0.75. A maximum of zero gives 0 instead of a division by zero.
    m_hpPercentage = health->MaxArmor() > 0 ? float(health->Armor()) / float(health->MaxArmor()) : 0;
}

void BotBehaviour::NewAimTargetCheck()
{
    // The draw comes first and saves the search when it fails. If no enemy is in weapon range,
    // SetAimTarget ignores the null and the present target stays.
    if (Chance(m_weights->NewAimTargetFocusProbability))
        SetAimTarget(m_others.targetManager->GetClosestEnemy(*m_vehicle, m_weaponRangeOfFire, nullptr));
}

void BotBehaviour::SetAimTarget(Ref<ITarget> target)
{
    // Setting the same target again must not add the handler a second time.
    if (!target || target == m_aimTarget)
        return;
    DropAimTarget();
    m_aimTarget = target;
    target->TargetDestroyed().Add(Bind<&BotBehaviour::DropAimTarget>(this));
}

void BotBehaviour::DropAimTarget()
{
    // Clears the field before removing the handler, so a repeated call finds null and does
    // nothing. This method is itself the handler for the target's destruction.
    if (Ref<ITarget> target = std::exchange(m_aimTarget, nullptr))
        target->TargetDestroyed().Remove(Bind<&BotBehaviour::DropAimTarget>(this));
}

void BotBehaviour::EnemyChase()
{
    // A bot with exactly the threshold's health still chases.
    if (m_hpPercentage < m_weights->HealthPercentageForAttack || !Chance(m_weights->NewTargetChaseProbability))
        return;
    // CanReach also refuses null, so finding no enemy needs no test of its own.
    if (Ref<ITarget> enemy = TryGetEnemy(); CanReach(enemy))
        RequestState(BotStateType::Attack, enemy);
}

void BotBehaviour::FindBonus()
{
    if (!Chance(m_weights->BonusReactionProbability))
        return;
    if (Ref<ITarget> bonus = TryGetBonus(); CanReach(bonus))
        RequestState(BotStateType::BonusPickUp, bonus);
}

bool BotBehaviour::IsTimeToShoot() const { return m_vehicle->WeaponReloadingProgress() >= 1; }

void BotBehaviour::Shooting()
{
    // BotAI sets TargetAimed from the aiming events. The distance is measured to the vehicle's
    // TargetPosition and must be below the range, not equal to it.
    if (m_aimTarget && BotAI().TargetAimed() && IsTimeToShoot() &&
        Distance(m_vehicle->Position(), m_vehicle->TargetPosition()) < m_weaponRangeOfFire)
        BotAI().Fire();
}

// Events

void BotBehaviour::OnBattleStart(EventId id, const EventInfo& info)
{
    // Opens Update, which returns early until now.
    m_battleStarted = true;
    RequestState(BotStateType::FollowingToStartingPoint);
}

BotBehaviour::Damage BotBehaviour::ReadDamage(const EventInfo& info)
{
    // Item 0 is the victim and item 2 the attacker. BotAI reads its damage events through this
    // too, so both depend on these positions.
    const auto& values = info.As<EventInfo_U>();
    return {values.Item(0).As<int>(), values.Item(2).As<int>()};
}

void BotBehaviour::OnUnitTakesDamage(EventId id, const EventInfo& info)
{
    auto [victim, attacker] = ReadDamage(info);
    UnitTakesDamage(victim, attacker);
}

Ref<ITarget> BotBehaviour::AttackerOf(int victimId, int attackerId) const
{
    // Hits on others, hits by the bot itself and the id -1 give no attacker, and neither does one
    // already destroyed.
    if (victimId != m_id || attackerId == m_id || attackerId == -1)
        return {};
    Ref<IUnitBehaviour> attacker = m_others.battleController->Units().Get(attackerId);
    return attacker && !attacker->IsDestroyed() ? attacker.As<ITarget>() : nullptr;
}

void BotBehaviour::UnitTakesDamage(int victimId, int attackerId)
{
    Ref<ITarget> attacker = AttackerOf(victimId, attackerId);
    if (!attacker || !Chance(m_weights->IncomingDamageReactionProbability))
        return;
    ThinkingScope thinking("reaction to a hit");
    if (!CanReach(attacker))
        return;
    // Health equal to the threshold leads to retreat here, though EnemyChase would still attack
    // with it.
    bool isHealthy = m_hpPercentage > m_weights->HealthPercentageForAttack;
    RequestState(isHealthy ? BotStateType::Attack : BotStateType::Retreat, attacker);
}

void BotBehaviour::OnUnitKilled(EventId id, const EventInfo& info)
{
    int allies = 0;
    // Counted anew from the list on each kill, so the number can't drift if an event is missed.
    m_alivePlayersCount = 0;
    for (const auto& [playerId, unit] : m_others.battleController->Units())
        if (unit && !unit->IsDestroyed())
        {
            ++m_alivePlayersCount;
            // Adds 1 for a vehicle of the same team. The bot's own isn't excluded, so it counts as
            // an ally while alive.
            allies += unit->Team() == m_team;
        }
    // The first limit counts both teams and holds for every role, the second counts allies and
    // holds for defenders. After the change of role the second can't apply again.
    if (m_alivePlayersCount <= AGRESSIVE_STATE_PLAYERS_LIMIT ||
        (m_role == BotRoles::Defender && allies <= DEFENDING_STATE_ALLY_PLAYERS_LIMIT))
    {
        m_role = BotRoles::Dominator;
        RequestState(BotStateType::Agressive);
    }
}

void BotBehaviour::OnVehicleLeftTheGame(EventId id, const EventInfo& info)
{
    LostAimTargetCheck(info.As<EventInfo_I>().int1);
}

void BotBehaviour::LostAimTargetCheck(int leftPlayerId)
{
    // A target that isn't a vehicle gives null here and is kept.
    Ref<IUnitBehaviour> aimedAt = m_aimTarget.As<IUnitBehaviour>();
    if (aimedAt && aimedAt->Data().PlayerID() == leftPlayerId)
        DropAimTarget();
}

void BotBehaviour::NowImMaster(EventId id, const EventInfo& info) { RegisterConsumables(); }

void BotBehaviour::OnCaptureBaseMessage(int team, float progress)
{
    // Just an early capture brings the bot back: with a limit of 0.5, progress of 0.3 can lead to
    // defence, 0.6 can't.
    if (TargetBaseAvailable() && team == m_team && Chance(m_weights->AllyBaseAttackReactionProbability) &&
        progress <= m_weights->AllyBaseProgressReaction)
        RequestState(BotStateType::Defending);
}

void BotBehaviour::OnBaseCaptured(BotStateType next)
{
    // Reacts to the first captured base alone, whichever side it belonged to. Later calls find the
    // flag set and leave role and state as they are.
    if (std::exchange(m_baseCaptured, true))
        return;
    m_role = BotRoles::Extravagant;
    RequestState(next);
}

// Queries of the states

bool BotBehaviour::TargetBaseAvailable() const { return m_others.targetManager->TargetBaseAvailable(); }

bool BotBehaviour::IsPointOnNavmesh(Vec3 point) const
{
    // The squared length is NaN or infinite if any coordinate is, so one test covers all three.
    if (!std::isfinite(SqrLength(point)))
        return false;
    const IBotSettings& settings = BotAI().BotSettings();
    float radius = settings.RadiusSearchPointOnNavmesh();
    std::optional<Vec3> nearest = NavMesh::Nearest(point, radius, settings.AreaMask());
    // The height is held to half the radius, so that a point far above or below doesn't count.
    // With a radius of 4, a navmesh point 2 higher passes and one 3 higher fails.
    return nearest && std::abs(nearest->y - point.y) <= radius / 2;
}

// Tests whether the target's point lies near the navmesh. No path is searched, so true doesn't
// promise that a way there exists.
bool BotBehaviour::CanReach(const Ref<ITarget>& target) const
{
    return target && IsPointOnNavmesh(BotState::PointOf(*target, target->UseApproachPoint()));
}

Ref<ITarget> BotBehaviour::TryGetAssaultTarget()
{
    return CheckedBase(m_others.targetManager->GetCapturingPoint(BotAI()));
}

Ref<ITarget> BotBehaviour::TryGetDefendTarget()
{
    return CheckedBase(m_others.targetManager->GetDefendingPoint(BotAI()));
}

Ref<ITarget> BotBehaviour::TryGetPatrolTarget()
{
    Ref<ITarget> bonusPoint = m_others.targetManager->GetAnyBonusPoint(m_vehicle->Position());
    if (!bonusPoint)
        return {};   // only barrels are left
    const Vec3 point = bonusPoint->DestinationPoint();
    // Gives the bot a fixed point instead of the bonus place itself, with the squared distance at
    // which it counts as reached.
    if (IsPointOnNavmesh(point))
        return New<TargetPoint>(point, *m_vehicle, BotAI().BotSettings().SqrAchievementPoint());
    Log::Warning(Format("TryGetPatrolTarget: Point {0} is not on Navmesh", point));   // a wreck may lie there
    return {};
}

Ref<ITarget> BotBehaviour::TryGetBonus()
{
    // May be null when nothing lies within the reaction distance. FindBonus leaves that case to
    // CanReach.
    return m_others.targetManager->GetClosestBonus(
        m_vehicle->Position(), m_weights->BonusReactionDistance, Dustline::MapBonusType::Default);
}

Ref<ITarget> BotBehaviour::TryGetEnemy()
{
    return m_others.targetManager->GetClosestEnemy(*m_vehicle, m_weights->EnemyChaseDistance, nullptr);
}

Ref<ITarget> BotBehaviour::TryGetAnyEnemy(Ref<ITarget> ignoreTarget)
{
    // The largest float as range puts no limit on the distance, unlike TryGetEnemy, which keeps to
    // the chase distance.
    return m_others.targetManager->GetClosestEnemy(*m_vehicle, std::numeric_limits<float>::max(), ignoreTarget);
}

std::optional<Vec3> BotBehaviour::GetStartingPoint()
{
    // Callers must expect no value, either because the team has no starting points or because the
    // one given lies off the navmesh.
    if (!m_others.startPoints->ExistsPoints(m_team))
        return std::nullopt;
    Vec3 point = m_others.startPoints->GetPoint(m_team);
    if (IsPointOnNavmesh(point))
        return point;
    Log::Error(Format("{0}", point));
    return std::nullopt;
}
}
