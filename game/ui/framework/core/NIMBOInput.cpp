#include "game/ui/framework/core/NIMBOInput.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NIMBOInput)

namespace
{
constexpr float patience = 0.2f;   // seconds in which a page may put back what it has made anew

using Controllers = std::vector<Ref<VNController>>;

bool IsClosing(const Ref<KELController>& controller) { return controller->View().IsClosing(); }

/// Those that can have the frame now or later, in the windows that are open, the newest window last. While a monopolist
/// is shown, only monopolists can.
Controllers FocusableControls()
{
    Controllers controls;
    for (const Ref<KELController>& window : KELManager::Instance()->Children())
        for (const Ref<KELController>& child : window->GetChildren())
            if (const Ref<VNController> control = child.As<VNController>();
                control && control->GamepadSelectable() && !IsClosing(window) && !IsClosing(control))
                controls.push_back(control);
    const bool hasMonopolist = std::ranges::any_of(controls,
        [](const Ref<VNController>& control) { return control->Monopolist() && control->Here().IsActiveInTree(); });
    for (const Ref<VNController>& control : controls)
    {
        if (!control->Selectable())
            control->AddSelectable();
        control->Selectable()->SetInteractable(!hasMonopolist || control->Monopolist());
    }
    std::erase_if(controls, [](const Ref<VNController>& control) { return !control->Selectable()->Interactable(); });
    return controls;
}

FocusStory::Screen WindowsOf(const Controllers& controls)
{
    FocusStory::Screen windows;
    for (const Ref<VNController>& control : controls)
        windows.insert(KELGUI::GetWindow(*control));
    return windows;
}

/// A window that is made anew gets its cards when it starts, a frame later.
bool HasStarted(const Ref<KELController>& window) { return window->IsStarted() || !window->Here().IsActiveInTree(); }

/// Whether it or something around it is still moving into its place.
bool IsAppearing(const VNController& control)
{
    for (Ref<KELView> view = control.View(); view; view = view->Parent())
        for (const KELAnimationEvent event : {KELAnimationEvent::Open, KELAnimationEvent::Enable})
            if (const KELAnimation* set = view->GetSet(event); set && set->IsPlaying())
                return true;
    return false;
}

bool IsReady(VNController& control)
{
    return control.Here().IsActiveInTree() && control.TakesPress() && !IsCovered(Ref(control));
}

/// What a player wants of a page, the most wanted first.
enum class Use
{
    GoOn,   // or take a reward
    LookAround,
    GoBack,
    GoElsewhere,   // by the panel at the top
    Pay,   // or change something
};

Use UseOf(VNController& control)
{
    if (control.LeadsOn())
        return Use::GoOn;
    if (std::ranges::count(control.GamePadHotKeys(), ButtonKey::Esc))
        return Use::GoBack;
    if (control.Pays())
        return Use::Pay;
    return KELGUI::GetWindow(control) == KELWindow::PanelTop ? Use::GoElsewhere : Use::LookAround;
}
}

void NIMBOInput::StepStart()
{
    m_instance = *this;
    KELManager::AddSubscriber(*this);
    m_input->AddSubscriber(*this);
}

void NIMBOInput::StepDestroy()
{
    KELManager::RemoveSubscriber(*this);
    m_input->RemoveSubscriber(*this);
}

void NIMBOInput::AddController(VNController& controller)
{
    if (*m_instance && controller.GamePadHotKey() && !std::ranges::count((*m_instance)->m_actionable, Ref(controller)))
        (*m_instance)->m_actionable.push_back(controller);
}

void NIMBOInput::LeaveController(KELController& controller)
{
    if (!*m_instance || !NIMBOManager::IsGamepad() || (*m_instance)->Current() != Ref(controller))
        return;
    (*m_instance)->m_story.ForgetControl();
    (*m_instance)->m_timeLost = patience;
    Selection::Select(nullptr);
}

void NIMBOInput::FocusMoved(VNController& controller)
{
    if (!*m_instance)
        return;
    (*m_instance)->m_price = UseOf(controller) == Use::Pay ? Ref(controller) : nullptr;
    (*m_instance)->m_timeSeen = DeliberatePress::timeToSee;
    (*m_instance)->m_timeLost = 0;
}

void NIMBOInput::FocusCameByItself()
{
    if (!*m_instance)
        return;
    (*m_instance)->m_price = nullptr;
    (*m_instance)->m_timeSeen = 0;
}

Ref<VNController> NIMBOInput::Current() const
{
    const Ref<engine::Selectable> focus = Selection::Current();
    return focus ? focus->Here().GetAbove<VNController>() : nullptr;
}

void NIMBOInput::StepFrame()
{
    m_timeSeen += Time().FrameTime();
    m_timeLost += Time().FrameTime();
    if (NIMBOManager::IsGamepad())
        KeepFocus();
}

void NIMBOInput::KeepFocus()
{
    if (WhoHasControls() == Controls::Car)
    {
        m_story = {};   // or whoever presses on after the battle would start the next one
        return;
    }
    const std::vector<Ref<KELController>>& windows = KELManager::Instance()->Children();
    const bool isOnOption = Selection::Current() && !Current();   // of a drop-down list, which lies over all windows
    Controllers controls = FocusableControls();
    if (isOnOption || controls.empty() || !std::ranges::all_of(windows, HasStarted))
        return;

    const Ref<VNController> focus = Current();
    const bool isReady = std::ranges::count(controls, focus) && IsReady(*focus);
    const bool isSeen = isReady && Selection::IsInReach(*focus->Selectable());
    if (!isSeen)
        m_timeSeen = 0;
    const bool isHarmless = isReady && (UseOf(*focus) != Use::Pay || m_price == focus);
    const bool mayStay = isHarmless && (isSeen || IsAppearing(*focus));
    const bool hasMoved = focus && !m_story.WasOn(*focus);   // since the last look, by the player or by a window
    const FocusStory::Screen before = m_story.Present();
    const bool comesBack = m_story.Enter(WindowsOf(controls)), isNew = before != m_story.Present();
    if (mayStay && (hasMoved || !isNew))
    {
        m_story.Remember(*Selection::Current());
        m_timeLost = 0;
        return;
    }
    if (!isNew && (m_timeLost < patience || std::ranges::any_of(windows, IsClosing)))
        return;
    std::erase_if(controls, [=](const Ref<VNController>& control) {
        return !IsReady(*control) || (!isNew && !Selection::IsInReach(*control->Selectable()));   // or not yet
    });
    if (!controls.empty())
        FocusOnBest(controls, isNew && !comesBack ? before : FocusStory::Screen());
}

void NIMBOInput::FocusOnBest(const Controllers& controls, const FocusStory::Screen& left)
{
    const FocusStory::Place& place = m_story.Last();
    const KELWindow newest = KELGUI::GetWindow(*controls.back());
    const auto best = std::ranges::min_element(controls, {}, [&](const Ref<VNController>& control) {
        const KELWindow window = KELGUI::GetWindow(*control);
        const Use use = UseOf(*control);
        const bool isInNewest = left.empty() || window == newest;
        const bool isInPanel = place.panel && control->Here().IsBelow(*place.panel);
        const Vec3 nearest = control->Rect().OnCanvas().ClosestPoint(place.middle);
        const float distance = place.panel ? Length(nearest - place.middle) : 0;
        return std::tuple(use == Use::Pay, left.contains(window), !m_story.WasOn(*control), use, !isInNewest,
            !control->IsChosen(), !isInPanel, distance);
    });
    (*best)->JoyFocus();
    m_story.Remember(*Selection::Current());
}

// Windows

void NIMBOInput::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::InputTypeChanged)
        InputTypeChanged(param);
    else if (event == KELEvent::WindowOpened)
    {
        for (const Ref<KELController>& child : param.Get<KELController>()->GetChildren())
            if (const Ref<VNController> control = child.As<VNController>())
                AddController(*control);
    }
    else if (event == KELEvent::WindowClosed)
    {
        const SceneObject& closed = param.Get<KELController>()->Here();
        std::erase_if(m_actionable,
            [&](const Ref<VNController>& control) { return !control || control->Here().IsBelow(closed); });
    }
}

/// Whoever takes up the gamepad finds the frame where he has typed or clicked last. The press that does so only shows
/// it. But a watcher's buttons go on working at once.
void NIMBOInput::InputTypeChanged(KELParams& param)
{
    const Ref<engine::Selectable> last = Selection::Current();
    if (param.Get<ControlsType>() != ControlsType::Gamepad)
    {
        if (!Keyboard::WantsText())
            Selection::Select(nullptr);
        for (const Ref<VNController>& control :
            KELManager::Instance()->Here().AllBelow<VNController>(Inactive::Include))
            control->OnGamepadLeft();
        return;
    }
    Selection::Select(nullptr);
    const Controllers controls = FocusableControls();
    const FocusStory::Screen screen = WindowsOf(controls);
    if (screen != m_story.Present() && !controls.empty())
    {
        // The mouse has led here. If the newest window is a box, the player comes back to the page below it.
        FocusStory::Screen below = screen;
        below.erase(KELGUI::GetWindow(*controls.back()));
        m_story = {};
        m_story.Enter(below);
    }
    m_story.Enter(screen);
    if (last)
        m_story.Remember(*last);
    m_timeLost = patience;
    KeepFocus();
    if (const Ref<VNController> focus = Current(); focus && WhoHasControls() == Controls::Shared)
        FocusMoved(*focus);
}
}
