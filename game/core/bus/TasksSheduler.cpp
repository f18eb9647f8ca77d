/*
 * Holds tasks in a queue and runs them as routines up to the limit. Each task that ends frees its
 * slot and starts the next.
 */
#include "game/core/bus/TasksSheduler.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace Sheduler
{
ENGINE_CLASS(TasksSheduler)

void TasksSheduler::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("maxParallelTasks", m_maxParallelTasks);
}

void TasksSheduler::Shedule(const Ref<Task>& task)
{
    m_queue.push_back(task);
    CheckForStart();
}

void TasksSheduler::CheckForStart()
{
    // With a limit of 2, a third task waits here; a limit of 0 starts none.
    if (m_queue.empty() || m_activeTasks >= m_maxParallelTasks)
        return;
    Ref<Task> next = m_queue.front();
    m_queue.pop_front();
    RunRoutine(RunTask(next));
}

Routine TasksSheduler::RunTask(Ref<Task> task)
{
    ++m_activeTasks;
    Routine work = task->Run();
    co_await work;
    --m_activeTasks;
    CheckForStart();
}
}
