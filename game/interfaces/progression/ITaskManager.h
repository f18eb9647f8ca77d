#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class Clamper;
class ITask;

/// The player's daily tasks.
class ITaskManager : public virtual ISender, public virtual ISubscriber
{
public:
    virtual const std::vector<engine::Ref<ITask>>& ActiveTasks() const = 0;
    virtual int UpdateTime() const = 0;   // s until there are new tasks
    virtual engine::Ref<Clamper> FreeReplace() const = 0;   // left today, of those a day
};
}
