/*
 * Clears a set of buffs from a unit and blocks them for a time. Use starts a routine that removes
 * and blocks the entries, tells the other clients, waits for the Duration and then lifts the
 * blocks with a second message. m_isActive covers that wait.
 */
#include "game/interfaces/battle/buffs/BuffDestroyer.h"

#include "game/battle/buffs/BlockedBuffs.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
// The settings are cloned, so later changes to the caller's copy don't alter the length of the
// block.
BuffDestroyer::BuffDestroyer(Ref<IUnitBehaviour> unit, std::vector<Ref<UnitsDB::IBuff>> buffs, const Settings& settings,
    IRoutineManager& routineManager, IBuffDispatcher& buffDispatcher)
    : m_unit(unit),
      m_settings(settings.Clone()),
      m_buffs(std::move(buffs)),
      m_routineManager(routineManager),
      m_buffDispatcher(buffDispatcher)
{
}

void BuffDestroyer::Use()
{
    // Another Use during the block is ignored and doesn't extend it.
    if (!m_isActive)
        m_routineManager->StartStaticRoutine(m_unit.As<Object>(), TimerRoutine(*this));
}

void BuffDestroyer::Apply()
{
    RemoveAndBlockBuffs(*m_unit->BuffController(), m_buffs, *m_buffDispatcher);
    if (!m_buffs.empty())
        SendBlock(true);
}

// The parameter holds this object through the wait, even if its owner drops it after Use.
Routine BuffDestroyer::TimerRoutine(Ref<BuffDestroyer> keptAlive)
{
    m_isActive = true;
    Apply();
    co_await Seconds((*m_settings)[Setting::Duration]->Max());
    m_isActive = false;
    if (!m_unit)
        co_return;
    // m_buffs is the same list that Apply used, so this takes back one block for each one added.
    UnblockBuffs(*m_unit->BuffController(), m_buffs);
    SendBlock(false);
}

void BuffDestroyer::SendBlock(bool block) const
{
    std::vector<int> ids;
    for (const Ref<UnitsDB::IBuff>& buff : m_buffs)
        ids.push_back(buff->Id());
    Dispatcher::Send(EventId::UseBuffBlocker, EventInfo_U({m_unit->OwnerID(), ids, block}), EventTargetType::ToOthers,
        m_unit->OwnerID());
}
}
