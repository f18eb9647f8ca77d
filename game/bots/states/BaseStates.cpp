/*
 * Drives bots that defend, assault or patrol around a base. The two pushing states look their base
 * up on entry, ignoring the target passed in, and share the shuttling of PushBaseState. The patrol
 * keeps its base apart from m_target, which holds the random point of the current leg.
 */
#include "game/bots/states/BaseStates.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/bots/states/PatrolStates.h"

using namespace engine;

namespace KV
{
void PushBaseState::BeginPushing(Ref<ITarget> target)
{
    SetTarget(target);
    // An approach point off the navigation mesh is skipped at first, and the bot starts with the
    // destination point.
    m_useApproachPoint = Behaviour().IsPointOnNavmesh(target->ApproachPoint());
    Repath(PointOf(*target, m_useApproachPoint));
}

void PushBaseState::Update()
{
    if (!IsRepathDue())
        return;
    // A state that found no base on entry has no target, and leaves here.
    if (!m_target)
        return FindSuitableState();
    // Only a finished move switches the point. When just the interval has run out, the path to the
    // same point is renewed.
    if (EndedMove())
        m_useApproachPoint = !m_useApproachPoint;
    Repath(PointOf(*m_target, m_useApproachPoint));
}

void DefendingState::OnEnter(Ref<ITarget> target)
{
    if (Ref<ITarget> base = Behaviour().TryGetDefendTarget())
        return BeginPushing(base);
    Log::Error("can't defend");
    FindSuitableState();
}

void DefendingState::FindSuitableState()
{
    // Other roles go on patrol, even an assaulter, unlike in the base version.
    if (Behaviour().Role() == BotRoles::Defender)
        Enter<BasePatrolState>(Behaviour());
    else
        Enter<PatrolState>(Behaviour());
}

BotState::Answer DefendingState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    switch (type)
    {
    case Attack:
    case BonusPickUp:
        return ObeyIf(Behaviour().Role() != BotRoles::Defender);
    case Patroling:
    case Agressive:
        return Answer::Obey;
    case Defending:
    case Retreat:
        return Answer::Ignore;
    default:
        return Answer::Unknown;
    }
}

void AssaultingState::OnEnter(Ref<ITarget> target)
{
    if (Ref<ITarget> base = Behaviour().TryGetAssaultTarget())
        BeginPushing(base);
    else
        Log::Error("can't find assault");
}

void AssaultingState::Update()
{
    // Latched: once the target has stopped asking for the approach point, Attack stays refused
    // even if it asks again later.
    m_capturingHasBegun |= m_target && !m_target->UseApproachPoint();
    PushBaseState::Update();
}

BotState::Answer AssaultingState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    switch (type)
    {
    case Attack:
        return ObeyIf(!m_capturingHasBegun);
    case BonusPickUp:
        return ObeyIf(Behaviour().Role() != BotRoles::Assaulter);
    case Patroling:
    case Retreat:
    case Agressive:
        return Answer::Obey;
    case Defending:
        return Answer::Ignore;
    default:
        return Answer::Unknown;
    }
}

void BasePatrolState::OnEnter(Ref<ITarget> target)
{
    m_targetBase = Behaviour().TryGetDefendTarget();
    if (!m_targetBase)
        Log::Error("error! Can't find BasePatrolTarget");
    PatrolOn();
}

void BasePatrolState::Update()
{
    // A due update picks a new point instead of renewing the path, so a leg ends on arrival or
    // when the target's interval is over.
    if (IsRepathDue() || !m_target)
        PatrolOn();
}

void BasePatrolState::OnTargetDestroyed() { PatrolOn(); }

void BasePatrolState::PatrolOn()
{
    if (!m_targetBase)
        return Enter<StartingPointState>(Behaviour());
    Vec3 center = m_targetBase->ApproachPoint();
    for (int tries = 0; tries < TRIES_COUNT; ++tries)
    {
        Vec2 offset = Random::Global().InDisc() * PATROL_MAX_DISTANCE;
        if (Vec3 point = center + Vec3{offset.x, 0, offset.y}; Behaviour().IsPointOnNavmesh(point))
            return Pursue(NewTargetPoint(point));
    }
    // After three misses the bot heads for the base's approach point, without a mesh check.
    Pursue(NewTargetPoint(center));
}

BotState::Answer BasePatrolState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    bool isKnown = type == Attack || type == BonusPickUp || type == Defending || type == Retreat || type == Agressive;
    return isKnown ? Answer::Obey : Answer::Unknown;
}
}
