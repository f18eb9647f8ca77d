/*
 * Steers a bot in a fight: it chases one enemy, flees from one, or hunts whichever is found next.
 * In attack and retreat, an update leaves the state if the enemy is gone, asks for a new path when
 * one is due, and runs the periodic check that ends the state once the enemy is too far off.
 * AnswerTo weighs requests for another state, and in attack and retreat it can also swap the
 * target without a change of state.
 */
#include "game/bots/states/CombatStates.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/bots/states/PatrolStates.h"

using namespace engine;

namespace KV
{
namespace
{
/// A destroyed vehicle reports the zero vector for its points.
bool IsGone(const Ref<ITarget>& enemy) { return !enemy || enemy->DestinationPoint() == Vec3::Zero; }
}

EngagedState::EngagedState(BotBehaviour& behaviour)
    : BotState(behaviour),
      m_checkCurrentTargetLostTask(
          [this] { TargetLostCheck(); }, behaviour.BotDifficultWeights().TargetLostCheckFrequency)
{
}

void EngagedState::TargetLostCheck()
{
    // Dereferences m_target, so both Update methods rule out a missing enemy before they run the
    // task that leads here.
    if (Distance(Position(), m_target->DestinationPoint()) > Behaviour().BotDifficultWeights().TargetLeaveDistance)
        FindSuitableState();
}

void AttackState::Update()
{
    if (IsGone(m_target))
        return FindSuitableState();
    if (IsRepathDue())
    {
        // Flipped before use: the flag starts as false, so the first repath passes true, the
        // second false, and so on.
        m_useApproachPoint = !m_useApproachPoint;
        Repath(PointOf(*m_target, m_useApproachPoint));
    }
    m_checkCurrentTargetLostTask.TryExecute();
}

BotState::Answer AttackState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    auto sqrDistanceTo = [&](const Ref<ITarget>& enemy) { return SqrLength(enemy->DestinationPoint() - Position()); };
    switch (type)
    {
    case Attack:
        // Squared lengths are enough to compare: an enemy at distance 3 replaces one at 4, since 9
        // < 16. An equally distant one does not, so the bot keeps its target on a tie. The request
        // is still answered with Ignore, because the state itself stays.
        if (target && (!m_target || sqrDistanceTo(target) < sqrDistanceTo(m_target)))
            SetTarget(target);
        return Answer::Ignore;
    case BonusPickUp:
    case Retreat:
        return Answer::Obey;
    case Defending:
        return ObeyIf(Behaviour().Role() == BotRoles::Defender);
    case Patroling:
    case Agressive:
        return Answer::Ignore;
    default:
        return Answer::Unknown;
    }
}

void RetreatState::OnEnter(Ref<ITarget> target)
{
    SetTarget(target);
    MoveTo(FindPoint());
}

void RetreatState::Update()
{
    if (IsGone(m_target))
        return FindSuitableState();
    m_checkCurrentTargetLostTask.TryExecute();
    // The check above may just have entered PatrolState through FindSuitableState. Repathing after
    // that would replace the new state's destination with an escape point.
    if (&*Behaviour().State() == this && IsRepathDue())
        Repath(FindPoint());
}

void RetreatState::FindSuitableState() { Enter<PatrolState>(Behaviour()); }

Vec3 RetreatState::FindPoint()
{
    // With the bot at x = 10 and the enemy at x = 4, the direction is +1 along x, so the centre of
    // the search lies at x = 15.
    Vec3 away = Position() + Normalised(Position() - m_target->DestinationPoint()) * ESCAPE_VECTOR_MULT;
    Vec3 candidate;
    for (int tries = 0; tries < FIND_TARGET_TRIES_COUNT; ++tries)
    {
        Vec2 offset = Random::Global().InDisc() * ESCAPE_AREA_SIZE;
        candidate = away + Vec3{offset.x, 0, offset.y};
        if (Behaviour().IsPointOnNavmesh(candidate))
            return candidate;
    }
    // Reached when no candidate was on the navmesh. A patrol target is the next choice, and the
    // last candidate is returned when there is none.
    if (Ref<ITarget> patrolTarget = Behaviour().TryGetPatrolTarget())
        return patrolTarget->DestinationPoint();
    return candidate;
}

BotState::Answer RetreatState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    switch (type)
    {
    case Retreat:
        // A repeated request for the same enemy must not restart the escape; a different one
        // replaces the target and starts a new path at once.
        if (target && target != m_target)
            OnEnter(target);
        return Answer::Ignore;
    case Attack:
    case BonusPickUp:
        return Answer::Obey;
    case Defending:
    case Patroling:
    case Agressive:
        return Answer::Ignore;
    default:
        return Answer::Unknown;
    }
}

void AgressiveState::Update()
{
    // This gate comes first, so the search for another enemy also waits until a repath is due.
    if (!IsRepathDue())
        return;
    if (IsGone(m_target))
        FindEnemy(m_target);
    else
        Repath(m_target->DestinationPoint());
}

void AgressiveState::FindEnemy(Ref<ITarget> targetToSkip)
{
    if (Ref<ITarget> enemy = Behaviour().TryGetAnyEnemy(targetToSkip))
        Pursue(enemy);
}
}
