/*
 * Passes daily tasks, the time to the next day and the free replacements on from the profile and
 * game data. It stores none of them, so there is nothing here to refresh.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/progression/ITaskManager.h"

namespace KV
{
class Clamper;
class IGameData;
class IProfile;
class ITask;

/// Gives the screens the daily tasks that the profile holds.
class TaskManager final : public NodeSenderBase, public virtual ITaskManager
{
public:
    const std::vector<engine::Ref<ITask>>& ActiveTasks() const override;
    int UpdateTime() const override;
    engine::Ref<Clamper> FreeReplace() const override;

    // Empty because each getter reads current data when asked.
    void Reaction(Message message, engine::Params& parameters) override {}

private:
    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameData> m_gameData;
};
}
