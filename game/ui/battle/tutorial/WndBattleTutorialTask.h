#pragma once

#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The coach of the battle tutorial. For each step it shows his line and then the task, may darken the screen, and
/// lifts the controls that the step is about above the darkening.
class WndBattleTutorialTask final : public VNController, public virtual ITakesControls
{
public:
    void ActivateTask(const KELParams& param);
    /// Puts the lifted controls back.
    void Clear();
    /// A click ends a line that darkens the screen.
    Controls WantedControls() const override;

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override { ActivateTask(param); }
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    enum class Child
    {
        TaskPanel = 10,
        SkipTutorial = 100,
        SkipTooltip = 101,
    };

    /// A control that is shown above the darkening, and where it belongs.
    struct Lifted
    {
        engine::Ref<VNController> control;
        engine::Ref<engine::SceneObject> parent;
        int sibling;
        engine::Vec3 position;
    };

    void PutUnderSheet(KELWindow window);
    void ScheduleCoachLine(const KELParams& param);
    void ShowTexts(const std::string& line, const std::string& task);
    engine::Routine ShineDelay(int elementID, std::string panel);
    void Lift(VNController& control);
    void PutShineAround(const VNController& control);
    void ShowAdditionalPanel(const std::string& panel, int id);

    engine::Ref<VNController> m_completeNotify;   // "click to go on"
    engine::Ref<VNController> m_skipButton;
    engine::Ref<VNController> m_taskPanel;
    engine::Ref<engine::SceneObject> m_dark;
    engine::Ref<engine::SceneObject> m_panelPlacement;
    engine::Ref<engine::SceneObject> m_shine;
    engine::Ref<engine::SceneObject> m_shineForSecondShoot;
    int m_stepSkipButtonShow = -1;   // the step from which the tutorial can be skipped; -1: never

    bool m_nextStepCease = false;   // the next step first takes the coach's line away
    int m_currentTask = -1;
    bool m_hasTaskText = false;
    engine::Ref<engine::SceneObject> m_currentPanel;
    std::vector<Lifted> m_lifted;
    bool m_waitForShine = false;
    std::set<KELWindow> m_lessonWindows;   // that the lessons show
};
}
