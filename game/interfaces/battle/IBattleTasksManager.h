#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IBattleTask;

/// Counts the daily tasks while a battle runs.
class IBattleTasksManager : public virtual ISender, public virtual ISubscriber
{
public:
    virtual const std::vector<engine::Ref<IBattleTask>>& ActiveTasks() const = 0;
};
}
