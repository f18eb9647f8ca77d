#include "game/ui/battle/tutorial/WndBattleTutorialTask.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/TankOwner.h"
#include "game/interfaces/progression/TaskState.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleTutorialTask)

namespace
{
constexpr auto coachComes = KELAnimationEvent::Actuate;
constexpr auto coachGoes = KELAnimationEvent::Cease;
constexpr auto shinePulses = KELAnimationEvent::Custom4;
constexpr auto secondShinePulses = KELAnimationEvent::Custom5;
constexpr auto skipButtonWithTask = KELAnimationEvent::Custom1;
constexpr auto skipButtonWithoutTask = KELAnimationEvent::Custom2;

constexpr int noElement = -1;
constexpr int fireButtonElement = 5;
constexpr int movableHintElement = 101;
}

void WndBattleTutorialTask::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("completeNotify", m_completeNotify)("skipButton", m_skipButton)("stepSkipButtonShow", m_stepSkipButtonShow);
    fields("taskPanel", m_taskPanel)("dark", m_dark)("panelPlacement", m_panelPlacement);
    fields("shine", m_shine)("shineForSecondShoot", m_shineForSecondShoot);
}

void WndBattleTutorialTask::Init()
{
    m_skipButton->View().EnableWidget("Key", !m_input->IsMobile());
    if (Ref<Sprite> coach = NIMBOTools::LoadResourceSprite("Coach_" + NameOf(m_ui->CurrentUnit()->Bloc())))
        View().SetWidget("Background", coach);
}

Controls WndBattleTutorialTask::WantedControls() const
{
    return m_dark->IsActiveInTree() ? Controls::Shared : Controls::Car;
}

void WndBattleTutorialTask::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::TutorialTask)
        ActivateTask(param);
    else if (event == KELEvent::TutorialComplete ||
        (event == KELEvent::LayoutRequest && param.Contains(KELWindow::Tutorial)))
        Clear();
    else if (event == KELEvent::WndActivatedAlpha)
        m_lessonWindows.insert(param.Get<KELWindow>());
    else if (event == KELEvent::WindowInited && m_lessonWindows.contains(param.Get<KELWindow>()))
        PutUnderSheet(param.Get<KELWindow>());
}

/// For a window that has opened above this one.
void WndBattleTutorialTask::PutUnderSheet(KELWindow window)
{
    if (KELGUI::GetWindowSiblingIndex(window) > Here().SiblingIndex())
        KELGUI::SetWindowSiblingIndex(window, Here().SiblingIndex());
}

void WndBattleTutorialTask::ActivateTask(const KELParams& param)
{
    Destroy(m_currentPanel);
    m_waitForShine = false;
    m_currentTask = param.Int();
    ScheduleCoachLine(param);
    if (m_currentTask == -1)
        return View().Disable();

    if (m_currentTask == m_stepSkipButtonShow)
        m_skipButton->Here().SetActive(true);
    m_shine->SetActive(false);
    m_shineForSecondShoot->SetActive(false);
    ShowTexts(PickByName<KELEvent::TutorialTask, std::string>(param, "coachLine"),
        PickByName<KELEvent::TutorialTask, std::string>(param, "task"));
    m_dark->SetActive(param.Bool());

    const int elementID = PickByName<KELEvent::TutorialTask, int>(param, "elementId");
    const std::string panel = PickByName<KELEvent::TutorialTask, std::string>(param, "panel");
    if (elementID != noElement)
        RunRoutine(ShineDelay(elementID, panel));
    else
    {
        ShowAdditionalPanel(panel, noElement);
        Clear();
    }
}

void WndBattleTutorialTask::ScheduleCoachLine(const KELParams& param)
{
    constexpr float quickDelay = 0.1f;
    const bool isDark = PickByName<KELEvent::TutorialTask, bool>(param, "isDark");
    const bool hasNotice = param.Get<TaskState>() == TaskState::Begin && isDark &&
        !PickByName<KELEvent::TutorialTask, bool>(param, "isLasting");
    const float textDuration = param.Float();
    KELView& notice = m_completeNotify->View();
    if (hasNotice)
        notice.PlayAnimation(KELAnimationEvent::Enable);

    const bool ceasesNow = std::exchange(m_nextStepCease, isDark);
    if (ceasesNow)
    {
        View().SetAnimationDelay(coachGoes, quickDelay);
        View().PlayAnimation(coachGoes);
    }
    else if (hasNotice)
    {
        notice.SetAnimationDelay(KELAnimationEvent::Disable, textDuration);
        notice.PlayAnimation(KELAnimationEvent::Disable);
    }
    if (!ceasesNow || isDark)
        View().SetAnimationDelay(coachGoes, textDuration);
}

void WndBattleTutorialTask::ShowTexts(const std::string& line, const std::string& task)
{
    m_hasTaskText = !task.empty();
    m_taskPanel->View().SetWidget("TaskText", task);
    m_taskPanel->View().PlayAnimation(
        line.empty() && m_hasTaskText ? KELAnimationEvent::Enable : KELAnimationEvent::Disable);
    if (line.empty())
        return;   // the last one stays on the card while that goes
    View().SetWidget("Label", line);
    if (m_skipButton->Here().IsActive())
        m_skipButton->View().Enable();
    View().KillTweens();
    View().PlayAnimation(coachComes);
}

void WndBattleTutorialTask::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    const bool isTaskPanel = Child(controller.View().Index()) == Child::TaskPanel;
    if (isTaskPanel && event == KELAnimationEvent::Enable)
    {
        m_skipButton->View().PlayAnimation(skipButtonWithTask);
        if (m_skipButton->Here().IsActive())
            m_skipButton->View().Enable();
    }
    else if (isTaskPanel && event == KELAnimationEvent::Disable)
        m_skipButton->View().PlayAnimation(skipButtonWithoutTask);
    else if (event == coachGoes && m_hasTaskText)
        m_taskPanel->View().PlayAnimation(KELAnimationEvent::Enable);
    else if (event == coachComes && &controller == this)
        View().PlayAnimation(coachGoes);
}

void WndBattleTutorialTask::OnChildClick(const KELViewEventArgs& e)
{
    if (e.IndexAs<Child>() == Child::SkipTutorial)
        KELGUI::Event(KELEvent::Button, {ButtonKey::SkipTutor, ButtonMode::Down});
    else if (e.IndexAs<Child>() == Child::SkipTooltip && m_dark->IsActive())   // else his line hasn't come yet
    {
        m_completeNotify->View().SetAnimationDelay(KELAnimationEvent::Disable, 0);
        m_completeNotify->View().PlayAnimation(KELAnimationEvent::Disable);
        KELGUI::Event(KELEvent::Button, {ButtonKey::SkipTooltip, ButtonMode::Down});
    }
}

// Highlights

Routine WndBattleTutorialTask::ShineDelay(int elementID, std::string panel)
{
    m_waitForShine = true;
    co_await Seconds(1);
    if (!m_waitForShine)
        co_return;
    Clear();
    for (const Ref<VNController>& control : NIMBOTools::GetTutorialController(elementID))
        if (control->Here().IsActiveInTree())   // a touch screen has two bars of consumables and shows one
            Lift(*control);
    if (!m_lifted.empty() && m_options->AlterMobileControl() && elementID == fireButtonElement)
    {
        m_shineForSecondShoot->SetActive(true);
        View().PlayAnimation(secondShinePulses);
    }
    m_shine->SetActive(!m_lifted.empty());
    View().PlayAnimation(shinePulses);
    ShowAdditionalPanel(panel, elementID);
}

/// The control comes above the darkening, but below the coach, so that a tap on it ends his line too.
void WndBattleTutorialTask::Lift(VNController& control)
{
    SceneObject& object = control.Here();
    m_lifted.push_back({control, object.Parent(), object.SiblingIndex(), control.Rect().AnchoredPosition3()});
    object.SetParent(Here());
    object.MoveToIndex(m_dark->SiblingIndex() + 1);
    PutShineAround(control);
}

void WndBattleTutorialTask::PutShineAround(const VNController& control)
{
    constexpr Vec2 margin{100, 100}, middle{0.5f, 0.5f};
    const LayoutRect& framed = control.Rect();
    LayoutRect& shine = LayoutRect::Of(*m_shine);
    shine.SetAnchors(framed.AnchorMin(), framed.AnchorMax());
    shine.SetAnchoredPosition(framed.AnchoredPosition() + (middle - framed.Pivot()) * framed.Size());
    shine.SetSize(framed.Size() + margin);
}

void WndBattleTutorialTask::Clear()
{
    for (; !m_lifted.empty(); m_lifted.pop_back())
    {
        const Lifted& lifted = m_lifted.back();
        if (!lifted.control || !lifted.parent)
            continue;
        lifted.control->Here().SetParent(lifted.parent);
        lifted.control->Here().MoveToIndex(lifted.sibling);
        lifted.control->SetPosition(lifted.position);
    }
}

void WndBattleTutorialTask::ShowAdditionalPanel(const std::string& panel, int id)
{
    constexpr Vec2 alternativePlace{868, 467};
    if (panel.empty())
        return;
    Ref<Template> made = Resources::Load<Template>(panel);
    if (!made)
        return Log::Error("tutorial panel == NULL, " + panel, this);
    Destroy(m_currentPanel);
    m_currentPanel = Container().Create(made, {.parent = m_panelPlacement});
    if (id == movableHintElement && m_options->AlterMobileControl())
        LayoutRect::Of(*m_currentPanel).SetAnchoredPosition(alternativePlace);
}
}
