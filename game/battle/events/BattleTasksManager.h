/*
 * Declares the component that holds the battle tasks and moves them on by events and distance.
 * StepStart has to come first, because Reaction and StepLate work on the list it fills.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/battle/IBattleTasksManager.h"

namespace KV
{
class IBattleController;
class IBattleEvent;
class IBattleEventQueue;
class ILogger;
class IMainData;
class ITaskManager;

class BattleTasksManager final : public NodeSenderBase, public virtual IBattleTasksManager
{
public:
    const std::vector<engine::Ref<IBattleTask>>& ActiveTasks() const override { return m_activeTasks; }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepLate() override;

private:
    void OnBattleEvent(IBattleEvent& event);
    void UpdateMoveTasks();

    // Finished tasks stay in the list, so a loop that wants running ones has to test the status.
    std::vector<engine::Ref<IBattleTask>> m_activeTasks;
    // True while a move task was in progress at the last check; set again only after a new
    // distance.
    bool m_haveMoveTask = false;
    float m_odometr = 0;   // the distance of this battle, as the tasks were last told
    float m_lastOdometr = 0;   // the part of it that the player's earlier vehicles drove

    engine::Injected<ITaskManager> m_taskManager;
    engine::Injected<IBattleEventQueue> m_battleEventQueue;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ILogger> m_logger{"tasks"};
};
}
