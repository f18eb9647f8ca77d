/*
 * Puts each of its buffs on the victim through the buff dispatcher and sends a StartBuff event for
 * it, so that other clients can start it too. Nothing is tracked afterwards: how long a buff lasts
 * and when it ends is up to the dispatcher.
 */
#include "game/interfaces/battle/buffs/TemporaryUnitParameterChanger.h"

#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/UserBuff.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
TemporaryUnitParameterChanger::TemporaryUnitParameterChanger(Ref<IUnitBehaviour> target, Ref<IUnitBehaviour> performer,
    std::vector<Ref<UserBuff>> buffs, IBuffDispatcher& buffDispatcher)
    : m_victim(target),
      m_performer(performer),
      m_buffs(std::move(buffs)),
      m_buffDispatcher(buffDispatcher)
{
}

// Both units must exist, as they are read without a check.
void TemporaryUnitParameterChanger::Use()
{
    // A bot acting on the local player's unit sends to all; any other pair sends to the others
    // only.
    EventTargetType receivers =
        m_performer->IsBot() && m_victim->IsMine() ? EventTargetType::ToAll : EventTargetType::ToOthers;
    int victimId = m_victim->OwnerID();
    int performerId = m_performer->OwnerID();
    for (const Ref<UserBuff>& buff : m_buffs)
    {
        int buffId = buff->Buff().Id();
        m_buffDispatcher->AddBuff(
            m_victim->BuffController(), performerId, buffId, buff->Level(), buff->IsPremium(), false);
        Dispatcher::Send(
            EventId::StartBuff, EventInfo_U({victimId, performerId, buffId, buff->Level()}), receivers, victimId);
    }
}
}
