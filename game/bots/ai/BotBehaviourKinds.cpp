/*
 * Runs the tutorial's bots: one with a route is enabled at the start and drives round its points,
 * while one without a route is enabled by the first hit from another vehicle.
 */
#include "game/bots/ai/BotBehaviourKinds.h"

#include "game/bots/ai/BotAI.h"
#include "game/bots/states/CombatStates.h"

using namespace engine;

namespace KV
{
void TutorialBehaviour::Begin()
{
    BotBehaviour::Begin();
    BotState::Enter<AgressiveState>(*this);
    if (!m_route.empty())
        BotAI().SetDisabled(false);
}

void TutorialBehaviour::Update()
{
    // With three points the counter picks 0, 1, 2 and then 0 again.
    if (m_route.empty())
        BotBehaviour::Update();
    else if (m_pointsBegun == 0 || BotAI().EndedMove())
        BotAI().MoveTo(m_route[m_pointsBegun++ % m_route.size()], false);
}

void TutorialBehaviour::UnitTakesDamage(int victimId, int attackerId)
{
    Ref<ITarget> attacker = AttackerOf(victimId, attackerId);
    if (!attacker)
        return;
    ++m_hitCount;
    RequestState(BotStateType::Retreat, attacker);
    BotAI().SetDisabled(false);
}
}
