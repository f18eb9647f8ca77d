/*
 * Keeps a row of cards in step with the manager's list of active tasks. Init and each
 * DailyTasksUpdated run through that list, setting up the cards that exist and adding those that
 * are lacking. A TaskUpdateButton event is passed on as TaskUpdate with the slot of the card's
 * task.
 */
#include "game/progression/windows/PanelBattleTasks.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/progression/windows/ItemTask.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelBattleTasks)

namespace
{
constexpr bool withButton = false;
}

void PanelBattleTasks::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid);
}

void PanelBattleTasks::Init()
{
    EnableEvents(true);
    ShowTasks();
}

void PanelBattleTasks::ShowTasks()
{
    const std::vector<Ref<ITask>>& tasks = m_taskManager->ActiveTasks();
    // With one card and three tasks, the first card is set up again; AddItem then lengthens
    // m_items each time, so i meets its size at 1 and again at 2.
    for (size_t i = 0; i < tasks.size(); ++i)
        if (i == m_items.size())
            AddItem(tasks[i]);
        else
            m_items[i]->Setup({tasks[i], withButton});
}

void PanelBattleTasks::AddItem(const Ref<ITask>& task)
{
    Ref<ItemTask> card = AddChild(KELItem::Task, m_grid).As<ItemTask>();
    m_items.push_back(card);
    // ItemTask reads this index during Setup, so it must be set first.
    card->View().SetIndex(int(m_items.size()));
    card->Setup({task, withButton});
}

void PanelBattleTasks::KELEventHandler(KELEvent event, KELParams& param)
{
    // A negative number becomes a huge size_t and fails the check.
    if (event == KELEvent::TaskUpdateButton && size_t(param.Int()) < m_items.size())
        KELGUI::Event(KELEvent::TaskUpdate, {m_items[size_t(param.Int())]->Content()->Slot()});
    else if (event == KELEvent::DailyTasksUpdated)
        ShowTasks();
}
}
