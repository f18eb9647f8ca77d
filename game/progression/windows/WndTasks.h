#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class ITask;
class ITaskManager;
class ItemTask;

/// The daily tasks as cards, and the time until there are new ones.
class WndTasks final : public VNController
{
public:
    void AddItem(const engine::Ref<ITask>& task);
    engine::Ref<ItemTask> GetItem(int slot) const;
    void SetInfo(const ITask& task);
    /// Asks whether to replace the task.
    void SetMessageBox(const ITask& task) const;

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    void ShowTime();
    void OnTaskButton(int slot);
    void SendRequest();
    void Refresh();

    engine::Injected<ITaskManager> m_taskManager;

    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<VNController> m_info;   // a task's name and conditions

    std::vector<engine::Ref<ItemTask>> m_items;
    engine::Ref<ItemTask> m_currentItem;   // whose button was pressed last
    std::optional<int> m_updatingNow;   // the slot whose request is pending
    int m_timeLeftAtRequest = 0;   // s until the day's end
    bool m_isDayOver = false;
};
}
