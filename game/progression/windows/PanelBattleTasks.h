#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class ITask;
class ITaskManager;
class ItemTask;

/// The tab of the battle result that shows the daily tasks, as cards without buttons.
class PanelBattleTasks final : public VNController
{
public:
    void AddItem(const engine::Ref<ITask>& task);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void ShowTasks();

    engine::Injected<ITaskManager> m_taskManager;
    engine::Ref<engine::SceneObject> m_grid;
    std::vector<engine::Ref<ItemTask>> m_items;
};
}
