/*
 * Shows the daily tasks with a countdown and carries a click through to a request. A completed
 * task is requested at once; a collected or running one first raises a message box, and
 * m_currentItem remembers the card until the answer comes. SendRequest notes the slot and the time
 * left, from which Refresh decides at the next DailyTasksUpdated which cards to set up again.
 */
#include "game/progression/windows/WndTasks.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/TimeFormat.h"
#include "game/progression/windows/ItemTask.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndTasks)

void WndTasks::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("info", m_info);
}

void WndTasks::Init()
{
    ShowTime();
    Refresh();
    EnableUpdate(true);
}

void WndTasks::AddItem(const Ref<ITask>& task)
{
    Ref<ItemTask> card = AddChild(KELItem::Task, m_grid).As<ItemTask>();
    m_items.push_back(card);
    // Has to precede Setup, where the card with index 1 plays the sound for all.
    card->View().SetIndex(int(m_items.size()));
    card->Setup({task});
}

Ref<ItemTask> WndTasks::GetItem(int slot) const
{
    for (const Ref<ItemTask>& card : m_items)
        if (card->Content() && card->Content()->Slot() == slot)
            return card;
    return {};
}

void WndTasks::UpdateEventHandler(KELUpdateType type)
{
    if (type != KELUpdateType::Micro200)
        return;
    ShowTime();
    const bool isDayOver = m_taskManager->UpdateTime() < 0;
    // Asks once, when the time turns negative. With readings of 1, -1, -2 and 500 only the -1
    // asks, and the 500 makes it ready for the next day.
    if (isDayOver && !m_isDayOver)
        m_profile->CheckNews();   // brings the new day's tasks, and tells what the old ones have paid
    m_isDayOver = isDayOver;
}

void WndTasks::ShowTime()
{
    View().SetWidget("Text",
        KELGUI::Localize("UI_TasksWillBeUpdatedIn") + " " +
            KELTools::GetTimeString(m_taskManager->UpdateTime(), TimeFormat::Short(2)));
}

void WndTasks::KELEventHandler(KELEvent event, KELParams& param)
{
    // An answer counts only if it comes from this kind of message box and is a yes; a refusal
    // sends nothing.
    if (event == KELEvent::TaskUpdateButton)
        OnTaskButton(param.Int());
    else if (event == KELEvent::MessageBoxResult && param.Get<MessageBoxType>() == MessageBoxType::TaskUpdate &&
        param.Bool())
        SendRequest();
    else if (event == KELEvent::DailyTasksUpdated)
        Refresh();
}

void WndTasks::OnTaskButton(int slot)
{
    m_currentItem = GetItem(slot);
    if (!m_currentItem)
        return;
    if (m_currentItem->Content()->Status() == Status::Completed)
        SendRequest();
    else
        SetMessageBox(*m_currentItem->Content());
}

void WndTasks::SetMessageBox(const ITask& task) const
{
    const bool isAwarded = task.Status() == Status::Awarded;
    if (!isAwarded && task.Status() != Status::InProgress)
        return;
    Ref<CurrencyValue> price = isAwarded ? task.RefreshPrice() : task.ReplacePrice();
    // A free replacement shows a default value instead of its price; a refresh after collecting
    // keeps its price.
    if (!isAwarded && !m_taskManager->FreeReplace()->Minimum())
        price = New<CurrencyValue>();
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::TaskUpdate, task.Name(), isAwarded ? "UI_MB_RefreshTask_Text" : "UI_MB_ReplaceTask_Text",
            "UI_Replace", "UI_MB_Cancel", price});
}

void WndTasks::SendRequest()
{
    if (!m_currentItem)
        return;
    // Slot and time are noted before the event goes out, so they are ready however soon the answer
    // comes.
    m_updatingNow = m_currentItem->Content()->Slot();
    m_timeLeftAtRequest = m_taskManager->UpdateTime();
    KELGUI::Event(KELEvent::TaskUpdate, {*m_updatingNow});
}

/// After a request only its card is set up again, unless the answer has brought a new day's tasks.
void WndTasks::Refresh()
{
    const std::vector<Ref<ITask>>& tasks = m_taskManager->ActiveTasks();
    // Emptied here, so that an update without a request sets up all the cards.
    const std::optional<int> asked = std::exchange(m_updatingNow, {});
    // The time left falls until a new day begins, so a larger one means a restart: 100 at the
    // request and 98 now is the same day, 100 and then 5000 a new one.
    const bool refreshesAll = !asked || m_taskManager->UpdateTime() > m_timeLeftAtRequest;
    // The slot asked for is compared with the position in the list. Setting up the other cards
    // would play the refresh sound for each; they redraw their buttons on the event by themselves.
    for (size_t i = 0; i < tasks.size(); ++i)
        if (i == m_items.size())
            AddItem(tasks[i]);
        else if (refreshesAll || int(i) == asked)
            m_items[i]->Setup({tasks[i]});
}

void WndTasks::SetInfo(const ITask& task)
{
    m_info->View().SetWidget("Title", task.Name());
    ShowTaskConditions(m_info->View(), task.Descriptions());
}

void WndTasks::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller != &*m_info || event != KELAnimationEvent::Close)
        return;
    // Emptied only after the closing animation, so that the text stays while the panel closes.
    ShowTaskConditions(m_info->View(), {});
    m_info->Here().SetActive(false);
}
}
