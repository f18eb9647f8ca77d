/*
 * Lowers and restores the health of one part of a vehicle and keeps its buffs in step with it.
 * CheckBuffs must come first: it looks up the HP parameter and remembers the unit and dispatcher.
 * ChangeHealth then works on that health and starts RepairRoutine at the minimum, which checks the
 * buffs again when it is done.
 */
#include "game/battle/damage/CritZone.h"

#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"

using namespace engine;

namespace KV
{
void CritZone::Fields(FieldList& fields)
{
    fields("name", m_name)("type", m_type)("collider", m_collider)("colliders", m_colliders);
    fields("koefficient", m_koefficient)("parameters", m_parameters)("buffs", m_buffs);
    fields("repairToPercent", m_repairToPercent)("repairTime", m_repairTime);
}

bool CritZone::HasCollider(const Ref<Collider>& collider) const
{
    return m_collider == collider || std::ranges::count(m_colliders, collider) > 0;
}

void CritZone::ChangeHealth(int delta, Component& runner)
{
    if (m_buffs.empty() || !m_hp)
        return;
    *m_hp += float(delta);
    // The flag keeps a second hit at zero health from starting another repair beside the running
    // one.
    if (!m_isRepairing && m_hp->Minimum())
        runner.RunRoutine(RepairRoutine());
}

Routine CritZone::RepairRoutine()
{
    constexpr int noPerformer = -1;
    m_isRepairing = true;
    const double start = Time().Time();
    for (int second = 1; second <= m_repairTime; ++second)
    {
        // With the defaults and a maximum of 100, each step adds 100 * 0.5 / 4 = 12.5, so four
        // steps restore 50. The first step acts at once.
        m_hp->SetCurrent(m_hp->Current() + m_hp->Max() * m_repairToPercent / m_repairTime);
        // Waiting is measured from the start, so late frames don't add up over the steps.
        co_await Seconds(start + second - Time().Time());
    }
    m_isRepairing = false;
    if (m_buffController && m_buffDispatcher)
        CheckBuffs(*m_buffController, *m_buffDispatcher, noPerformer);
}

void CritZone::CheckBuffs(IBuffController& unit, IBuffDispatcher& dispatcher, int performer)
{
    m_hp = m_parameters.TryGetValue(Setting::HP);
    if (!m_hp)
        return;
    m_buffController = unit;
    m_buffDispatcher = dispatcher;
    for (BuffsByValue& buffs : m_buffs)
        buffs.Check(*m_hp, unit, dispatcher, performer);
}

void CritZone::Repair()
{
    if (m_hp)
        m_hp->Refresh();
}
}
