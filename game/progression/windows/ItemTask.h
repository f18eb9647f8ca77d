#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class OpacityGroup;
}

namespace KV
{
class CurrencyValue;
class ITask;
class ITaskManager;

/// The card of a daily task: goal, progress, rewards, and a button that collects or replaces it.
class ItemTask final : public VNController
{
public:
    engine::Ref<ITask> Content() const { return m_content; }
    void UpdateUI();
    void UpdateButton();
    void SetRewards(const std::vector<engine::Ref<CurrencyValue>>& rewards);

    void Fields(engine::FieldList& fields) override;
    /// The task; false after it for a card without a button, as in the battle result.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnViewClose() override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;

private:
    void ShowTitle();
    void ShowProgress();
    void ShowButtonPrice(const std::string& caption, const engine::Ref<CurrencyValue>& price);
    std::string ReplaceCaption() const;

    engine::Injected<ITaskManager> m_taskManager;

    engine::Ref<VNController> m_actionButton;
    engine::Ref<engine::OpacityGroup> m_panelProgress;
    engine::Ref<VNController> m_panelStatus;   // marks a collected reward
    engine::Colour m_processColor{1, 1, 1, 1};
    engine::Colour m_completColor{1, 1, 1, 1};

    engine::Ref<ITask> m_content;
    bool m_resultMode = false;
};

/// Writes a task's descriptions into the widgets "Condition_1" and "Condition_2", and hides the unused one.
void ShowTaskConditions(KELView& view, const std::vector<std::string>& descriptions);
}
