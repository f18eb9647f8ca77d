#include "game/progression/tasks/TaskManager.h"

#include "game/core/values/Clamper.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/ITask.h"

using namespace engine;

namespace KV
{
const std::vector<Ref<ITask>>& TaskManager::ActiveTasks() const { return m_profile->DailyTasks(); }

int TaskManager::UpdateTime() const
{
    return int(m_profile->NextDayTimestamp() - int64_t(GameData::CorrectedCurrentTimeStamp()));
}

/// Read from the profile each time: a copy could be older than the cards, which also refresh on DailyTasksUpdated.
Ref<Clamper> TaskManager::FreeReplace() const
{
    return New<Clamper>(float(m_profile->FreeReplaces()), float(m_gameData->DailyTasksFreeReplaces()));
}
}
