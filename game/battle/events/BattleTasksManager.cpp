/*
 * Turns the player's running tasks into battle tasks at the start and advances them from two
 * sources. Battle events go to each running task, which decides for itself whether they count; the
 * distance driven goes to the move tasks in StepLate. That distance is the current vehicle's
 * odometer plus what the earlier vehicles drove, and a Death event moves the total reached so far
 * into the second part.
 */
#include "game/battle/events/BattleTasksManager.h"

#include "engine/base/text/Json.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/events/IBattleEvent.h"
#include "game/interfaces/battle/events/IBattleEventQueue.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/BattleTask.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/progression/TaskAction.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr const char* taskUpdatedLine = "Active task {0} updated, progress {1}/{2}";

bool IsRunningMoveTask(const Ref<IBattleTask>& task)
{
    return task->Status() == Status::InProgress && task->Task()->Action() == TaskAction::Move;
}
}

void BattleTasksManager::StepStart()
{
    m_battleEventQueue->AddSubscriber(*this);
    for (const Ref<ITask>& task : m_taskManager->ActiveTasks())
        if (task->Status() == Status::InProgress)
            m_activeTasks.push_back(BattleTask::Create(task));
    // Without a running move task the flag stays false, and StepLate costs no more than one test.
    m_haveMoveTask = std::ranges::any_of(m_activeTasks, IsRunningMoveTask);
}

void BattleTasksManager::Reaction(Message message, Params& parameters)
{
    if (message == Message::BattleEvent)
        OnBattleEvent(*PickByValue<IBattleEvent>(parameters));
}

void BattleTasksManager::OnBattleEvent(IBattleEvent& event)
{
    if (m_logger->IsVerboseEnabled())
        m_logger->Verbose("{3}, unit {4}, type '{0}', parameter '{1}', {2}", event.Type(), event.Parameter(),
            event.Data().Write(), event.Time(), event.UnitId());
    // A negative id is not looked up. It ends the method just as an id without a unit does, even
    // for a Death event, so m_lastOdometr then keeps its value.
    Ref<IUnitBattle> unit = event.UnitId() < 0 ? nullptr : m_mainData->GetUnitBattle(event.UnitId());
    if (!unit)
        return;

    for (const Ref<IBattleTask>& task : m_activeTasks)
        if (task->Status() == Status::InProgress && task->UpdateProgress(event, *unit))
            m_logger->Log(
                taskUpdatedLine, task->Task()->Action(), task->Progress()->Current(), task->Progress()->Max());
    if (event.Type() == BattleEventType::Death)
    {
        // If the first vehicle drove 500, m_odometr is 500 and becomes the base here; the next
        // vehicle at 120 then gives 620 in UpdateMoveTasks.
        m_lastOdometr = m_odometr;
        m_logger->Verbose("Update last odometr to {0}", m_lastOdometr);
    }
}

void BattleTasksManager::StepLate()
{
    if (m_haveMoveTask)
        UpdateMoveTasks();
}

void BattleTasksManager::UpdateMoveTasks()
{
    // A destroyed vehicle stays the current one for a while, but its distance is in m_lastOdometr already.
    Ref<IUnitBehaviour> vehicle = m_battleController->CurrentUnit();
    // Changes below 1 wait, which spares the tasks and the log a call in each frame: after 620, a
    // sum of 620.7 returns here and 621 goes through.
    if (!vehicle || vehicle->IsDestroyed() || std::abs(m_lastOdometr + vehicle->Odometer() - m_odometr) < 1)
        return;
    m_odometr = m_lastOdometr + vehicle->Odometer();
    for (const Ref<IBattleTask>& task : m_activeTasks)
        if (IsRunningMoveTask(task))
        {
            task->UpdateMove(m_odometr);
            m_logger->Verbose(
                taskUpdatedLine, task->Task()->Action(), task->Progress()->Current(), task->Progress()->Max());
        }
    // The new distance may have completed the last move task. The flag then turns false for good,
    // since StepLate no longer comes here.
    m_haveMoveTask = std::ranges::any_of(m_activeTasks, IsRunningMoveTask);
}
}
