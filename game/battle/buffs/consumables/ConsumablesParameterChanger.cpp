/*
 * Adds settings and buffs to a target consumable and, for one kind of performer, takes them back
 * after a time. Use merges them in and may start RevokeAfter, which waits and calls Revoke.
 * m_settings and the trimmed m_buffs are the record of what was added, so they must not change in
 * between.
 */
#include "game/interfaces/battle/buffs/ConsumablesParameterChanger.h"

#include "engine/base/Log.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/buffs/UserBuff.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/ConsumableType.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"

using namespace engine;

namespace KV
{
ConsumablesParameterChanger::ConsumablesParameterChanger(Ref<IConsumableBattle> performer,
    Ref<IConsumableBattle> target, const Settings& settings, std::vector<Ref<UserBuff>> buffs,
    IRoutineManager& routineManager)
    : m_targetCons(target),
      m_performerCons(performer),
      m_buffs(std::move(buffs)),
      m_settings(settings.Clone()),
      m_routineManager(routineManager)
{
}

// Works for one call on a given object, because m_performerCons is read here and cleared at the
// end.
void ConsumablesParameterChanger::Use()
{
    if (!m_targetCons)
        return Log::Error("Target == null");
    Settings& shell = m_targetCons->Settings();
    for (Setting name : m_settings->Names())
        if (shell.Contains(name))
            shell[name]->Summ(*(*m_settings)[name]);
        else
            shell.Add(name, *(*m_settings)[name]);

    // A buff that the shell has already must stay when this change is revoked.
    std::erase_if(m_buffs, [&](const Ref<UserBuff>& buff) { return m_targetCons->HasBuff(buff->Buff()); });
    for (const Ref<UserBuff>& buff : m_buffs)
        m_targetCons->AddBuff(buff);

    float duration = (*m_settings)[Setting::Duration]->Max();
    // Only a ShellChanger in a Consumables slot with a positive Duration is temporary. In any
    // other case the change stays in the target.
    if (m_performerCons->SlotType() == ConsumableSlotType::Consumables &&
        m_performerCons->Type() == ConsumableType::ShellChanger && duration > 0)
        m_routineManager->StartStaticRoutine(m_targetCons.As<Object>(), RevokeAfter(duration, *this));
    // The performer refers to this object, and the two would keep each other alive.
    m_performerCons = nullptr;
}

// keptAlive holds this object during the wait, but the target may be gone by the end of it.
Routine ConsumablesParameterChanger::RevokeAfter(float seconds, Ref<ConsumablesParameterChanger> keptAlive)
{
    co_await Seconds(seconds);
    if (m_targetCons)
        Revoke();
}

void ConsumablesParameterChanger::Revoke()
{
    if (!m_targetCons)
        return Log::Error("Revokie() Target == null");
    // Subtracting the amounts, instead of restoring a saved copy, keeps what others changed
    // meanwhile: 10 raised by 5 and then by another 2 is 17, and goes back to 12.
    for (Setting name : m_settings->Names())
        m_targetCons->Settings()[name]->Subtract(*(*m_settings)[name]);
    for (const Ref<UserBuff>& buff : m_buffs)
        std::erase(m_targetCons->Buffs(), buff);
}
}
