/*
 * Counts the progress of one task during a battle. Create picks the one event type that matters
 * for the task's action, and UpdateProgress drops other events before StepOf decides what a
 * matching one is worth. Distance goes through UpdateMove instead, since it comes as a running
 * total and not as events. The count is kept apart from the task, which serves as the starting
 * point.
 */
#include "game/interfaces/progression/BattleTask.h"

#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/events/HitBattleEvent.h"
#include "game/interfaces/battle/events/IBattleEvent.h"
#include "game/interfaces/battle/events/ShotBattleEvent.h"
#include "game/interfaces/battle/events/UseConsumableBattleEvent.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/TaskAction.h"

using namespace engine;

namespace KV
{
namespace
{
// Several actions share an event type, so the type alone doesn't prove a match and StepOf has to
// look closer. An action without an entry, such as Move, gets None.
BattleEventType EventCountedBy(TaskAction action)
{
    static const std::map<TaskAction, BattleEventType> events = {
        {TaskAction::WinCapture, BattleEventType::Capture},
        {TaskAction::WinNotDie, BattleEventType::Death},
        {TaskAction::ShootGold, BattleEventType::Shot},
        {TaskAction::ShootSilver, BattleEventType::Shot},
        {TaskAction::HitGold, BattleEventType::Hit},
        {TaskAction::HitSilver, BattleEventType::Hit},
        {TaskAction::DebuffEnemy, BattleEventType::Hit},
        {TaskAction::Kill, BattleEventType::Kill},
        {TaskAction::UseConsumable, BattleEventType::UseConsumable},
        {TaskAction::Reveal, BattleEventType::Detection},
    };
    auto found = events.find(action);
    return found == events.end() ? BattleEventType::None : found->second;
}

/// The consumable that an event of this class names, if the vehicle carries it.
template<class Event> Ref<IConsumable> ConsumableOf(const IBattleEvent& item, const IUnitBattle& unit)
{
    const Event* event = dynamic_cast<const Event*>(&item);
    return event ? unit.InstalledConsumables().GetByID(event->ConsumableID()) : nullptr;
}

// A missing consumable matches neither kind, so an unknown shell counts as neither gold nor
// silver.
bool IsShell(const Ref<IConsumable>& shell, bool golden) { return shell && shell->IsGolden() == golden; }
}

Ref<BattleTask> BattleTask::Create(Ref<ITask> task)
{
    Ref<BattleTask> counter = New<BattleTask>();
    counter->m_task = task;
    // A new Clamper starts from the task's progress, so counting here leaves the task's own value
    // as it was. UpdateMove relies on that.
    counter->m_progress = New<Clamper>(*task->Progress());
    counter->m_status = KV::Status::InProgress;
    counter->m_eventType = EventCountedBy(task->Action());
    return counter;
}

// Returns true only when the event changed the progress or the status.
bool BattleTask::UpdateProgress(const IBattleEvent& item, const IUnitBattle& unit)
{
    if (item.Type() != m_eventType)
        return false;
    // This task fails on its event instead of advancing, so it must be handled before the step is
    // worked out; StepOf would give 0 for it.
    if (m_task->Action() == TaskAction::WinNotDie)
    {
        m_status = KV::Status::Failed;
        return true;
    }
    const int step = StepOf(item, unit);
    if (step <= 0)
        return false;
    m_progress->Plus(float(step));
    if (m_progress->Peaked())
        m_status = KV::Status::Completed;
    return true;
}

int BattleTask::StepOf(const IBattleEvent& item, const IUnitBattle& unit) const
{
    switch (const TaskAction action = m_task->Action())
    {
    case TaskAction::WinCapture:
    case TaskAction::Kill:
    case TaskAction::Reveal:
        return 1;
    case TaskAction::ShootGold:
    case TaskAction::ShootSilver:
        // The bool becomes the step: 1 for a shell of the wanted kind, otherwise 0.
        return IsShell(ConsumableOf<ShotBattleEvent>(item, unit), action == TaskAction::ShootGold);
    case TaskAction::HitGold:
    case TaskAction::HitSilver:
        return IsShell(ConsumableOf<HitBattleEvent>(item, unit), action == TaskAction::HitGold);
    case TaskAction::DebuffEnemy:
    {
        const auto* hit = dynamic_cast<const HitBattleEvent*>(&item);
        // The hit must name a consumable and have caused at least one debuff; several debuffs in
        // one hit still count as 1.
        return hit && hit->ConsumableID() >= 0 && !hit->Debuffs().empty();
    }
    case TaskAction::UseConsumable:
    {
        Ref<IConsumable> used = ConsumableOf<UseConsumableBattleEvent>(item, unit);
        // Items from other slot types don't count, even though they raise the same event.
        return used && used->SlotType() == ConsumableSlotType::Consumables;
    }
    default:
        return 0;
    }
}

bool BattleTask::UpdateMove(float odometr)
{
    // The odometer is a total, so it is added to the task's starting value and not to the last
    // result. From 200, readings of 50 and 80 give 250 and then 280, not 330.
    m_progress->Set(m_task->Progress()->Current() + odometr, false);
    if (m_progress->Peaked())
        m_status = KV::Status::Completed;
    return m_progress->Peaked();
}
}
