/*
 * Holds what the bot states share: entering a state, answering requests for another, following a
 * target and timing path updates. A request goes to the state's AnswerTo, and if obeyed, Enter
 * builds the successor and hands it to the behaviour. SetTarget listens for the target's end,
 * which leads through HandleTargetDestroyed to the next state.
 */
#include "game/bots/states/BotState.h"

#include "engine/base/Log.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/bots/states/BaseStates.h"
#include "game/bots/states/CombatStates.h"
#include "game/bots/states/PatrolStates.h"
#include "game/bots/targets/TargetPoint.h"
#include "game/interfaces/bots/IBotSettings.h"

using namespace engine;

namespace KV
{
void BotState::Install(Ref<BotState> state, Ref<ITarget> target)
{
    state->OnEnter(target);
    state->Behaviour().SetState(state);
}

void BotState::StateShiftAttempt(BotStateType type, Ref<ITarget> target)
{
    using enum BotStateType;
    // Holds a single row per type. A type without one, such as BasePatrol, enters nothing even
    // when obeyed.
    static constexpr std::pair<BotStateType, void (*)(BotBehaviour&, Ref<ITarget>)> entries[] = {
        {Attack, &Enter<AttackState>},
        {BonusPickUp, &Enter<BonusPickUpState>},
        {Defending, &Enter<DefendingState>},
        {Assaulting, &Enter<AssaultingState>},
        {Patroling, &Enter<PatrolState>},
        {Retreat, &Enter<RetreatState>},
        {FollowingToStartingPoint, &Enter<StartingPointState>},
        {Agressive, &Enter<AgressiveState>},
    };

    Answer answer = AnswerTo(type, target);
    // These three states need a target, so an obeyed request without one is dropped silently.
    bool lacksTarget = !target && (type == Attack || type == BonusPickUp || type == Retreat);
    if (answer == Answer::Unknown)
        Log::Error("default " + NameOf(type));
    else if (answer == Answer::Obey && !lacksTarget)
        for (auto [entered, enter] : entries)
            if (entered == type)
                enter(Behaviour(), target);
}

void BotState::FindSuitableState()
{
    BotBehaviour& behaviour = Behaviour();
    if (behaviour.Role() == BotRoles::Defender)
        Enter<BasePatrolState>(behaviour);
    else if (behaviour.Role() == BotRoles::Assaulter && behaviour.TargetBaseAvailable())
        Enter<AssaultingState>(behaviour);
    else if (behaviour.Role() == BotRoles::Dominator)
        Enter<AgressiveState>(behaviour);
    else
        Enter<PatrolState>(behaviour);
}

void BotState::Update()
{
    // The countdown is tested first so that it also runs while there is no target.
    if (IsRepathDue() && m_target)
        Repath(PointOf(*m_target, m_target->UseApproachPoint()));
}

void BotState::SetTarget(Ref<ITarget> target)
{
    if (!target)
        return;
    // Must come before m_target changes, as it uses the old target. It also prevents a second
    // subscription to the same one.
    Unsubscribe();
    target->TargetDestroyed().Add(Bind<&BotState::HandleTargetDestroyed>(this));
    // Setting the same target again keeps its running countdown.
    if (target != m_target)
        m_counter = target->PathUpdateInterval();
    m_target = target;
}

void BotState::Unsubscribe()
{
    if (m_target)
        m_target->TargetDestroyed().Remove(Bind<&BotState::HandleTargetDestroyed>(this));
}

void BotState::HandleTargetDestroyed()
{
    Ref<BotState> self(this);   // it may replace itself
    Unsubscribe();
    if (!Behaviour().BotAI().IsDestroyed())
        OnTargetDestroyed();
}

Vec3 BotState::Position() const { return Behaviour().BotAI().Position(); }

void BotState::MoveTo(Vec3 point) { Behaviour().BotAI().MoveTo(point, false); }

void BotState::Pursue(Ref<ITarget> target)
{
    // Needs a target: SetTarget ignores null, but the next line reads from it.
    SetTarget(target);
    MoveTo(target->DestinationPoint());
}

Ref<ITarget> BotState::NewTargetPoint(Vec3 point) const
{
    const BotAI& ai = Behaviour().BotAI();
    return New<TargetPoint>(point, *ai.Unit(), ai.BotSettings().SqrAchievementPoint());
}

bool BotState::EndedMove() const { return Behaviour().BotAI().EndedMove(); }

bool BotState::IsRepathDue()
{
    // Each call takes off a frame's time, so a state should call this once per frame.
    m_counter -= Time().FrameTime();
    return m_counter < 0 || EndedMove();
}

void BotState::Repath(Vec3 point)
{
    // A point off the mesh leaves the current move as it is. The countdown restarts either way,
    // which needs m_target to be set.
    if (Behaviour().IsPointOnNavmesh(point))
        MoveTo(point);
    m_counter = m_target->PathUpdateInterval();
}
}
