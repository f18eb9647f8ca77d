/*
 * Adds sounds, tutorial steps, gamepad focus and a camera lock to KELController. View events
 * arrive in the OnView methods, where flags loaded through Fields decide which event plays
 * m_sound. For the gamepad, AddChild registers new targets with NIMBOInput, AddSelectable turns
 * "JoyFrame" into the target of an engine Selectable, and OnGamepadLeft puts the earlier look
 * back. The camera lock is a count shared by these controllers, raised in OnAwake and lowered in
 * StepDestroy, so the two must stay paired.
 */
#include "game/ui/framework/core/VNController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/ICoach.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VNController)

namespace
{
constexpr const char* joyFrame = "JoyFrame";
constexpr int firstTutorialElement = 6;   // this tutorial step is also completed by simulated clicks
}

void VNController::Fields(FieldList& fields)
{
    KELController::Fields(fields);
    fields("bq", m_bq)("cameraLock", m_cameraLock);
    fields("sound", m_sound)("soundDeselect", m_soundDeselect);
    fields("soundAlways", m_soundAlways)("soundOnClick", m_soundOnClick);
    fields("tutorialID", m_tutorialID)("tutorialInput", m_tutorialInput);
    fields("tutorialShine", m_tutorialShine)("tutorialShineScale", m_tutorialShineScale);
    fields("monopolist", m_monopolist)("leadsOn", m_leadsOn)("gamePadHotKeys", m_gamePadHotKeys);
}

void VNController::OnAwake()
{
    // Two living controllers with this flag make the count 2. Destroying one leaves 1, and the
    // camera stays locked until the other goes as well.
    if (m_cameraLock)
        LockCamera(1);
    // The call is virtual, so an override such as VNInput's runs here too.
    AddSelectable();
}

void VNController::StepDestroy()
{
    KELController::StepDestroy();
    if (m_cameraLock)
        LockCamera(-1);
}

/// Counts the camera locks. The camera is free when there are none.
void VNController::LockCamera(int change)
{
    *m_cameraLocks += change;
    m_ui->SetIsCameraLocked(*m_cameraLocks > 0);
}

void VNController::StepActivate() { m_onEnabled(*this); }
void VNController::StepDeactivate() { m_onDisabled(*this); }

void VNController::KELEventHandler(KELEvent event, KELParams& param)
{
    KELController::KELEventHandler(event, param);
    // One event serves both directions: true plays Cease, false plays Actuate.
    if (event == KELEvent::CeaseUI)
        View().PlayAnimation(param.Bool() ? KELAnimationEvent::Cease : KELAnimationEvent::Actuate);
}

// Sounds: a button sounds on click or press, a selectable view when the player selects it.

void VNController::OnViewClick(const KELViewEventArgs& e)
{
    const Ref<ICoach> coach = NIMBOManager::FindWindow<ICoach>(KELWindow::Tutorial);
    // Without the test for -1, a controller that has no tutorial ID would match a coach that
    // reports -1.
    const bool isAwaited = coach && m_tutorialID != -1 && m_tutorialID == coach->AwaitedElement();
    if (isAwaited && m_tutorialID == firstTutorialElement)
        CompleteTutorialStep();
    // From here on only the player's own clicks count. The check stands below the test for
    // firstTutorialElement, because that step must accept simulated clicks.
    if (e.Simulated())
        return;
    if (isAwaited && m_tutorialInput)
        CompleteTutorialStep();
    // A selectable view with m_soundAlways false is silent here, since OnViewSelect plays its
    // sound. With m_soundAlways true the click sounds and the selection is silent.
    if (m_soundOnClick && (m_soundAlways || !View().IsSelectable()))
        NIMBOTools::PlaySound(m_sound);
}

void VNController::OnViewMouseDown(const KELViewEventArgs& e)
{
    // This is the click's condition with m_soundOnClick reversed, so a press followed by a click
    // plays m_sound once and not twice.
    if (!e.Simulated() && !m_soundOnClick && (m_soundAlways || !View().IsSelectable()))
        NIMBOTools::PlaySound(m_sound);
}

void VNController::OnViewSelect(const KELViewEventArgs& e)
{
    if (!e.Simulated() && !m_soundAlways)
        NIMBOTools::PlaySound(m_sound);
}

// No event arguments arrive here, so a simulated deselection can't be told apart and sounds too.
void VNController::OnViewDeselect() { NIMBOTools::PlaySound(m_soundDeselect); }

void VNController::CompleteTutorialStep() { KELGUI::Event(KELEvent::TutorialStepComplete, {m_tutorialID}, 0.1f); }

// Gamepad

bool VNController::GamepadSelectable() const
{
    // The empty optional means "not asked yet", which differs from a stored false. A "JoyFrame"
    // added to the view after the first call goes unnoticed.
    if (!m_gamepadSelectable)
        m_gamepadSelectable = bool(View().GetWidget(joyFrame));
    return *m_gamepadSelectable;
}

bool VNController::GamepadTarget() const
{
    // Hot keys must be in place before the first call, because a stored false is not revised when
    // GamePadHotKeys() is filled later. RegisterTargets already makes this call while a child is
    // being added.
    if (!m_gamepadTarget)
        m_gamepadTarget = GamepadSelectable() || GamePadHotKey();
    return *m_gamepadTarget;
}

/// The "JoyFrame" is visible only while the controller has the focus.
void VNController::AddSelectable()
{
    if (!NIMBOManager::IsGamepad() || !GamepadSelectable())
        return;
    Ref<KELWidget> frame = View().GetWidget(joyFrame);
    m_selectable = Here().GetOrAdd<engine::Selectable>();
    // When the target is already the frame, the look was saved by an earlier call. Saving again
    // would store the transparent colours, and OnGamepadLeft would then restore those.
    if (m_selectable->Target() != Ref<Graphic>(frame->Widget()))
        m_lookWithoutGamepad = {m_selectable->Target(), m_selectable->Colours()};
    m_selectable->SetTarget(frame->Widget());
    constexpr Colour unseen{0, 0, 0, 0};
    // The states left out keep the defaults of the Look. The frame's object stays active, so these
    // colours alone hide it, and a fade time of 0 makes it change at once.
    m_selectable->SetColours({.normal = unseen, .pressed = unseen, .disabled = unseen, .fadeTime = 0});
    frame->Widget().Here().SetActive(true);
    frame->SetScale({1, 1});   // a window that opened without a gamepad may have shrunk it to nothing
}

/// A Selectable also shows that the pointer is over it, so its frame would follow the mouse.
void VNController::OnGamepadLeft()
{
    if (!m_selectable)
        return;
    View().EnableWidget(joyFrame, false);
    m_selectable->SetTarget(m_lookWithoutGamepad.first);
    m_selectable->SetColours(m_lookWithoutGamepad.second);
    m_selectable->SetInteractable(true);
    // The component stays on the object, but without this reference a repeated call returns at the
    // top, and JoyFrame's target is not restored twice.
    m_selectable = nullptr;
}

Ref<Selectable> VNController::FindSelectable(SceneObject& object)
{
    // The search is depth first: a child is tested before its descendants, and those before its
    // next sibling. The object itself is not tested.
    for (const Ref<SceneObject>& child : object.Children())
    {
        // This skips the whole branch, so a Selectable deep inside a nested view is not found
        // either.
        if (child->Get<KELView>())
            continue;
        if (Ref<engine::Selectable> selectable = child->Get<engine::Selectable>())
            return selectable;
        if (Ref<engine::Selectable> below = FindSelectable(*child))
            return below;
    }
    return {};
}

void VNController::JoyFocus()
{
    if (Selection::Current() == m_selectable)
        return;
    Selection::Select(m_selectable);
    // The early return above keeps this from being reported when the selection has not changed.
    NIMBOInput::FocusCameByItself();
}

/// A press on the only card there is chooses what is chosen already.
bool VNController::TakesPress() const
{
    // The parent is read only for a chosen controller. With two children under the parent, a
    // chosen one still takes the press.
    const bool isOnlyChoice = IsChosen() && Here().Parent()->ChildCount() == 1;
    return View().IsEnabled() && !isOnlyChoice;
}

bool VNController::Pays() const
{
    // Without a DeliberatePress on the object the answer is false, the same as when the press asks
    // first.
    const Ref<DeliberatePress> press = Here().Get<DeliberatePress>();
    return press && !press->Asks();
}

bool VNController::IsChosen() const { return View().IsChosen(); }

void VNController::Selected()
{
    // NIMBOInput is told first, so subscribers of OnJoySelect run after it has learned of the new
    // focus.
    NIMBOInput::FocusMoved(*this);
    m_onJoySelect(*this);
}

// Children

Ref<KELController> VNController::AddChild(const Ref<Template>& made, Ref<SceneObject> parent, const std::string& name)
{
    Ref<KELController> child = KELController::AddChild(made, parent, name);
    if (child)
        RegisterTargets(*child);
    return child;
}

Ref<KELController> VNController::AddChild(
    KELItem item, Ref<SceneObject> parent, const std::string& name, bool monopolist)
{
    // The qualified call bypasses the override above, which would register the child before
    // m_monopolist is set.
    Ref<KELController> child = KELController::AddChild(KELGUI::GetTemplate(item), parent, name);
    Ref<VNController> target = child.As<VNController>();
    if (target && target->GamepadTarget())
        target->m_monopolist = monopolist;
    if (child)
        RegisterTargets(*child);
    return child;
}

void VNController::RegisterTargets(KELController& child)
{
    // This is a copy, so inserting the child leaves its own list of children unchanged. Being
    // first, the child is registered before them.
    std::vector<Ref<KELController>> added = child.Children();
    added.insert(added.begin(), child);
    for (const Ref<KELController>& controller : added)
        if (Ref<VNController> target = controller.As<VNController>())
            if (target->GamepadTarget())
                NIMBOInput::AddController(*target);
}

void VNController::DelayedFunction(float delay, std::function<void()> function)
{
    CallAfter(delay, std::move(function));
}

Ref<OpacityGroup> VNController::CanvasGroup() const { return Rect().parts.opacity; }

void VNController::SetAlpha(float alpha)
{
    // An object without an OpacityGroup keeps its look, and the call does nothing.
    if (Ref<OpacityGroup> group = CanvasGroup())
        group->SetAlpha(alpha);
}
}
