/*
 * Turns a health threshold into buffs that come and go. Check compares the health with the
 * threshold and calls Start or Stop only when the answer differs from the last one, which
 * m_isActive remembers. Both change the buffs through the dispatcher and then send an event about
 * it to the others.
 */
#include "game/battle/damage/BuffsByValue.h"

#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/multiplayer/Dispatcher.h"

using namespace engine;

namespace KV
{
namespace
{
bool IsKnownBuff(IBuffDispatcher& dispatcher, int id) { return bool(dispatcher.CreateBattleBuff(id, 0, false)); }
}

void BuffsByValue::Fields(FieldList& fields)
{
    fields("paramName", m_paramName)("paramValue", m_paramValue)("buffs", m_buffs);
}

void BuffsByValue::Check(const Clamper& hp, IBuffController& unit, IBuffDispatcher& dispatcher, int performer)
{
    bool isReached = hp.Percent() <= m_paramValue;
    // With a threshold of 0.5, health going 0.6, 0.4, 0.3, 0.7 starts the buffs at 0.4, does
    // nothing at 0.3 and stops them at 0.7.
    if (std::exchange(m_isActive, isReached) == isReached)
        return;
    if (isReached)
        Start(unit, dispatcher, performer);
    else
        Stop(unit, dispatcher);
}

void BuffsByValue::Start(IBuffController& unit, IBuffDispatcher& dispatcher, int performer) const
{
    for (int id : m_buffs)
    {
        // The trial buff made by this test is thrown away; AddBuff gets only the ID.
        if (!IsKnownBuff(dispatcher, id))
            continue;
        dispatcher.AddBuff(unit, performer, id, 0, false, false);
        Dispatcher::Send(EventId::StartBuff, EventInfo_U({unit.OwnerID(), performer, id, 0}), EventTargetType::ToOthers,
            unit.OwnerID());
        Log::Error("Start buff by critZone: " + std::to_string(id));
    }
}

void BuffsByValue::Stop(IBuffController& unit, IBuffDispatcher& dispatcher) const
{
    // Runs backwards, so the buffs started last are stopped first.
    for (auto id = m_buffs.rbegin(); id != m_buffs.rend(); ++id)
    {
        if (!IsKnownBuff(dispatcher, *id))
            continue;
        dispatcher.RemoveBuff(unit, *id);
        Dispatcher::Send(
            EventId::StopBuff, EventInfo_U({unit.OwnerID(), *id, true}), EventTargetType::ToOthers, unit.OwnerID());
        Log::Info("Stop buff by critZone: " + std::to_string(*id));
    }
}
}
