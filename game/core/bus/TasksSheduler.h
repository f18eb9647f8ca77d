#pragma once

#include "engine/scene/Component.h"

#include <deque>

namespace Sheduler
{
class Task : public engine::Object
{
public:
    virtual engine::Routine Run() = 0;
};

/// Runs tasks in FIFO order, with a limit on how many run at once.
class TasksSheduler final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;

    /// Queues the task, and starts it at once when the limit allows.
    void Shedule(const engine::Ref<Task>& task);

private:
    void CheckForStart();
    engine::Routine RunTask(engine::Ref<Task> task);

    int m_maxParallelTasks = 1;
    int m_activeTasks = 0;
    std::deque<engine::Ref<Task>> m_queue;
};
}
