/*
 * Has no active tasks and an update time of 0.
 */
#pragma once

#include "game/interfaces/progression/ITaskManager.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInTaskManager final : public StandIn<ITaskManager>
{
public:
    const std::vector<engine::Ref<ITask>>& ActiveTasks() const override
    {
        return None<std::vector<engine::Ref<ITask>>>();
    }
    int UpdateTime() const override { return {}; }
    /* An empty Ref, not a Clamper at zero, so it must be tested before use. */
    engine::Ref<Clamper> FreeReplace() const override { return {}; }
};
}
