#include "game/bots/ai/BotBehaviourKinds.h"

#include "game/bots/states/CombatStates.h"
#include "game/interfaces/bots/BotAI.h"

using namespace engine;

namespace KV
{
void TutorialBehaviour::Begin()
{
    BotBehaviour::Begin();
    BotState::Enter<AgressiveState>(*this);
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
