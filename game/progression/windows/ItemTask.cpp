/*
 * Draws one task into a card and turns a click on its button into an event with the task's slot.
 * Setup hands in the task and redraws the whole card; a later DailyTasksUpdated redraws only the
 * card's background and button, whose caption and price also depend on the free replacements that
 * m_taskManager counts. The card changes no task itself: what a click leads to is up to the
 * receivers of the event.
 */
#include "game/progression/windows/ItemTask.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/Difficulty.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemTask)

void ShowTaskConditions(KELView& view, const std::vector<std::string>& descriptions)
{
    // Descriptions beyond the second are not shown. These widgets count from 1, unlike those of
    // the rewards, so i = 0 fills "Condition_1".
    constexpr size_t lines = 2;
    for (size_t i = 0; i < lines; ++i)
    {
        const std::string widget = "Condition_" + std::to_string(i + 1);
        view.EnableWidget(widget, i < descriptions.size());
        if (i < descriptions.size())
            view.SetWidget(widget, descriptions[i]);
    }
}

void ItemTask::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("actionButton", m_actionButton)("panelProgress", m_panelProgress)("panelStatus", m_panelStatus);
    fields("processColor", m_processColor)("completColor", m_completColor);
}

void ItemTask::OnSetup(KELParams& param)
{
    // Once a false has come, the mode stays on for this card, even if a later setup leaves the
    // flag out. It must be set before UpdateUI, since UpdateButton reads it.
    m_resultMode |= param.Contains<bool>() && !param.Bool();
    // A card that already held a task is being refreshed; one that held none is being filled for
    // the first time.
    const bool isRefresh = bool(std::exchange(m_content, param.Get<ITask>()));
    UpdateUI();
    if (m_resultMode)
        return;
    // The windows number their cards from 1 before they call Setup. When several are filled
    // together, only the first plays the sound.
    constexpr int firstCard = 1;
    if (isRefresh)
        NIMBOTools::PlaySound(SoundDeselect());
    else if (View().Index() == firstCard)
        NIMBOTools::PlaySound(Sound());
}

void ItemTask::Init() { EnableEvents(true); }
void ItemTask::OnViewClose() { EnableEvents(false); }

void ItemTask::KELEventHandler(KELEvent event, KELParams&)
{
    // Cards that are not set up again still need this, as a replacement elsewhere can change the
    // number of free ones in their caption.
    if (event == KELEvent::DailyTasksUpdated && m_content)
        UpdateButton();
}

void ItemTask::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (&e.controller == &*m_actionButton && m_content)
        KELGUI::Event(KELEvent::TaskUpdateButton, {m_content->Slot()});
}

void ItemTask::UpdateUI()
{
    if (!m_content)
        return;
    ShowTitle();
    ShowTaskConditions(View(), m_content->Descriptions());
    SetRewards(m_content->Rewards());
    View().SetWidget("Image", NIMBOTools::LoadSprite(m_content->Icon()));
    ShowProgress();
    UpdateButton();
}

/// Each star of difficulty takes room from the title, whose label shortens what doesn't fit.
void ItemTask::ShowTitle()
{
    constexpr Vec2 easyTitleSize{458, 80};
    constexpr float starWidth = 42;
    const Difficulty difficulty = m_content->Difficulty();
    // A difficulty with the value 2 leaves 458 - 2 * 42 = 374 for the title. The Vec2 sets the
    // widget's size, the string below its text.
    View().SetWidget("Title", easyTitleSize - Vec2{starWidth * float(difficulty), 0});
    View().SetWidget("Title", m_content->Name());
    View().EnableWidget("Icon2", difficulty >= Difficulty::Normal);
    View().EnableWidget("Icon3", difficulty >= Difficulty::Hard);
}

void ItemTask::ShowProgress()
{
    const Status status = m_content->Status();
    const Clamper& progress = *m_content->Progress();
    View().SetWidget("ProgressValue",
        status == Status::Completed ? "UI_Task_Completed"
                                    : KELTools::CurrencyFormat(CutLong(progress.Current())) + "/" +
                KELTools::CurrencyFormat(CutLong(progress.Max())));
    View().SetWidget("ProgressBar", progress.Percent());
    View().SetWidget("ProgressBar", status == Status::Completed ? m_completColor : m_processColor);
    // Once the reward is collected, the progress gives way to the status panel.
    View().EnableWidget("ProgressBack", status != Status::Awarded);
    m_panelProgress->SetAlpha(status == Status::Awarded ? 0 : 1);
    m_panelStatus->View().Perform(status == Status::Awarded ? KELViewEvent::Open : KELViewEvent::Close);
}

void ItemTask::SetRewards(const std::vector<Ref<CurrencyValue>>& rewards)
{
    constexpr size_t places = 2;
    for (size_t i = 0; i < places; ++i)
    {
        const std::string number = std::to_string(i);
        View().EnableWidget("Reward_" + number, i < rewards.size());
        if (i >= rewards.size())
            continue;
        View().SetWidget("Reward_" + number, KELTools::CurrencyFormat(rewards[i]->Amount()));
        View().SetWidget("RewardType_" + number, NIMBOTools::GetPriceIcon(rewards[i]->Type()));
    }
}

void ItemTask::UpdateButton()
{
    const Status status = m_content->Status();
    const bool isCompleted = status == Status::Completed;
    View().SetWidget("Background", NIMBOTools::LoadSprite(isCompleted ? "bg_results_02" : "bg_results_01"));
    // The background set above still marks completion on a card without a button.
    if (m_resultMode)
        return m_actionButton->Here().SetActive(false);

    m_actionButton->SetLeadsOn(isCompleted);
    KELView& button = m_actionButton->View();
    button.SetWidget("Background", NIMBOTools::LoadSprite(isCompleted ? "buttonGreen" : "button_big_yellow"));
    button.SetWidget("Text", isCompleted ? "UI_Task_ReceiveReward" : "");
    // A completed task shows the single text, any other the four parts of a price, so each state
    // hides or blanks what belongs to the other.
    for (const char* widget : {"PriceFace", "Caption", "Value", "Icon"})
        button.EnableWidget(widget, !isCompleted);
    // A new task after a collected one takes RefreshPrice, whether or not free replacements
    // remain. A running one costs ReplacePrice only when the free ones are at their minimum; until
    // then the null price makes it free.
    if (status == Status::Awarded)
        ShowButtonPrice("UI_Task_Refresh", m_content->RefreshPrice());
    else if (status == Status::InProgress)
        ShowButtonPrice(
            ReplaceCaption(), m_taskManager->FreeReplace()->Minimum() ? m_content->ReplacePrice() : nullptr);
}

/// Without a price the button says "free".
void ItemTask::ShowButtonPrice(const std::string& caption, const Ref<CurrencyValue>& price)
{
    constexpr float xBesideIcon = -26;
    KELView& button = m_actionButton->View();
    button.SetWidget("Caption", caption);
    if (price)
        button.SetWidget("Value", New<PriceTag>(*price));
    else
        button.SetWidget("Value", "UI_Free");
    // The button is reused from state to state, so without a price the icon is emptied and the
    // value goes back from -26 to 0.
    button.SetWidget("Icon", price ? NIMBOTools::GetPriceIcon(price->Type()) : NIMBOTools::EmptySprite());
    button.GetWidget("Value")->SetPosX(price ? xBesideIcon : 0);
}

std::string ItemTask::ReplaceCaption() const
{
    // With 1 of 3 free replacements left, the localised pattern receives 1 and 3.
    Ref<Clamper> free = m_taskManager->FreeReplace();
    return KELGUI::Localize("UI_Task_Replace") + "   <color=#69BDD1>" +
        Format(KELGUI::Localize("UI_Task_FreeReplace"), Cut(free->Current()), Cut(free->Max())) + "</color>";
}
}
