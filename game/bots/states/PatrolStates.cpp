/*
 * Moves a bot that is not fighting: to its starting point, from one patrol target to the next, or
 * to a bonus. Entering a state chooses the target and hands it to Pursue. PatrolState chooses
 * again in Update when the move has ended, while the bonus state leaves through FindSuitableState
 * on arrival. AnswerTo decides which requests may end the current state.
 */
#include "game/bots/states/PatrolStates.h"

#include "engine/base/Log.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/ai/BotBehaviour.h"
#include "game/interfaces/bots/IBotSettings.h"

using namespace engine;

namespace KV
{
void StartingPointState::OnEnter(Ref<ITarget> target)
{
    if (std::optional<Vec3> point = Behaviour().GetStartingPoint())
        Pursue(NewTargetPoint(*point));
    else
        Log::Error("can't find start");
}

BotState::Answer StartingPointState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    if (type == Attack || type == Defending || type == Assaulting || type == Patroling || type == Agressive)
        return Answer::Obey;
    return type == BonusPickUp ? Answer::Ignore : Answer::Unknown;
}

void PatrolState::OnEnter(Ref<ITarget> target) { FindPatrolTarget(); }

void PatrolState::Update()
{
    // A missing target falls through as well, so a search that found nothing is repeated on a
    // later update.
    if (m_target && !EndedMove())
        return;
    Unsubscribe();
    FindPatrolTarget();
}

void PatrolState::FindPatrolTarget()
{
    // One call may yield no target, hence the retries. If all of them fail, Pursue is not called.
    for (int tries = 0; tries < FIND_TARGET_TRIES_COUNT; ++tries)
        if (Ref<ITarget> target = Behaviour().TryGetPatrolTarget())
            return Pursue(target);
}

BotState::Answer PatrolState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    bool isKnown = type == Attack || type == BonusPickUp || type == Defending || type == Assaulting ||
        type == Retreat || type == Agressive;
    return isKnown ? Answer::Obey : Answer::Unknown;
}

void BonusPickUpState::OnEnter(Ref<ITarget> target)
{
    Pursue(target);
    // Kept from the moment of entry, so Update can measure the way without asking the target
    // again. The target must not be null here.
    m_bonusPosition = target->DestinationPoint();
}

void BonusPickUpState::Update()
{
    Vec3 way = m_bonusPosition - Position();
    // Height is left out: a way of (3, 5, 4) counts as 9 + 16 = 25, which is compared with the
    // squared arrival radius.
    if (SqrLength(Vec2{way.x, way.z}) < Behaviour().BotAI().BotSettings().SqrAchievementPoint())
        FindSuitableState();
    else
        BotState::Update();
}

BotState::Answer BonusPickUpState::AnswerTo(BotStateType type, const Ref<ITarget>& target)
{
    using enum BotStateType;
    switch (type)
    {
    case Retreat:
    case Agressive:
        return Answer::Obey;
    case Defending:
        return ObeyIf(Behaviour().Role() == BotRoles::Defender);
    case Attack:
    case BonusPickUp:
    case Patroling:
        return Answer::Ignore;
    default:
        return Answer::Unknown;
    }
}
}
