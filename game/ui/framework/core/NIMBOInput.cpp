#include "game/ui/framework/core/NIMBOInput.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"
#include "engine/widgets/FocusWay.h"
#include "game/interfaces/ui/KELDebug.h"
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

using Source = KELDebug::Source;

namespace
{
bool Has(const NIMBOInput::Controllers& controllers, const Ref<VNController>& controller)
{
    return std::ranges::find(controllers, controller) != controllers.end();
}

/// The others have no controls: the locker interrupts a screen, and the background is the sheet behind a page.
bool CanTakeFocus(KELWindow window) { return window != KELWindow::Locker && window != KELWindow::Background; }

std::vector<KELWindow> OpenWindows()
{
    std::vector<KELWindow> open = Members<KELWindow>();
    std::erase_if(open, [](KELWindow window) { return !CanTakeFocus(window) || !KELGUI::WindowExists(window); });
    return open;
}

/// A window that is made anew gets its cards when it starts, a frame later.
bool HaveWindowsStarted()
{
    return std::ranges::all_of(OpenWindows(), [](KELWindow window) {
        const Ref<KELController> controller = KELGUI::GetWindowController(window);
        return controller->IsStarted() || !controller->Here().IsActiveInTree();
    });
}

/// Whether it or something around it is still moving into its place.
bool IsAppearing(const VNController& controller)
{
    for (Ref<KELView> view = controller.View(); view; view = view->Parent())
        if (view->IsAnimating())
            return true;
    return false;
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

Use UseOf(const Ref<VNController>& control)
{
    if (control->LeadsOn())
        return Use::GoOn;
    if (std::ranges::count(control->GamePadHotKeys(), ButtonKey::Esc))
        return Use::GoBack;
    if (control->Pays())
        return Use::Pay;
    return KELGUI::GetWindow(*control) == KELWindow::PanelTop ? Use::GoElsewhere : Use::LookAround;
}

bool IsHarmless(const Ref<VNController>& control) { return control && UseOf(control) != Use::Pay; }

/// Returns the gamepad targets among a window's descendants.
NIMBOInput::Controllers TargetsBelow(const Ref<KELController>& window)
{
    NIMBOInput::Controllers targets;
    if (window)
        for (const Ref<KELController>& child : window->GetChildren())
            if (Ref<VNController> target = child.As<VNController>(); target && target->GamepadTarget())
                targets.push_back(target);
    return targets;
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

// Registration

void NIMBOInput::AddController(VNController& controller)
{
    if (*m_instance)
        (*m_instance)->Add(controller);
}

void NIMBOInput::AddControllers(const Controllers& controllers)
{
    if (*m_instance)
        for (const Ref<VNController>& controller : controllers)
        {
            controller->AddSelectable();
            (*m_instance)->Add(*controller);
        }
}

void NIMBOInput::RemoveController(VNController& controller)
{
    if (*m_instance)
        (*m_instance)->Remove(controller, false, true);
}

void NIMBOInput::RemoveControllers(const Controllers& controllers)
{
    if (!*m_instance)
        return;
    for (const Ref<VNController>& controller : controllers)
        (*m_instance)->Remove(*controller, false, false);
    (*m_instance)->SelectNew();
}

void NIMBOInput::LeaveController(KELController& controller)
{
    if (!*m_instance || (*m_instance)->m_current != Ref(controller))
        return;
    (*m_instance)->m_mayStay = false;
    (*m_instance)->m_hasChanged = true;
}

void NIMBOInput::FocusCameByItself()
{
    if (*m_instance)
        (*m_instance)->m_timeSeen = 0;
}

void NIMBOInput::FocusOnWayBack()
{
    if (!*m_instance || !NIMBOManager::IsGamepad())
        return;
    Controllers ways = (*m_instance)->m_selectable;
    std::erase_if(ways, [](const Ref<VNController>& control) { return UseOf(control) != Use::GoBack; });
    (*m_instance)->FocusOnVisible(ways);
    (*m_instance)->m_mayStay = true;
}

void NIMBOInput::Add(VNController& controller)
{
    if (controller.GamePadHotKey() && !Has(m_actionable, controller))
        m_actionable.push_back(controller);
    if (!NIMBOManager::IsGamepad() || !controller.GamepadSelectable() || Has(m_selectable, controller))
        return;

    m_selectable.push_back(controller);
    controller.OnJoySelect().Add(Bind<&NIMBOInput::OnJoySelect>(this));
    controller.OnEnabled().Add(Bind<&NIMBOInput::OnContEnabled>(this));
    controller.OnDisabled().Add(Bind<&NIMBOInput::OnContDisabled>(this));
    KELDebug::Log(Source::NIMBOInput, "new GAMEPAD controller: {0}; TOTAL: {1} {2}", controller.View().FullName(),
        int(m_selectable.size()), controller.Monopolist());
    if (controller.Monopolist() && controller.Here().IsActiveInTree())
    {
        if (!m_isScreenNew)
            ActivateControllerManually(controller);
        SetPriorityMode(true);
    }
    else if (m_isPriorityMode && controller.Selectable())
        // An inactive monopolist stays interactable, because it may be shown later.
        controller.Selectable()->SetInteractable(controller.Monopolist());
    if (!m_current)
        SelectNew();
}

void NIMBOInput::Remove(VNController& controller, bool clearing, bool selectNew)
{
    std::erase(m_actionable, Ref<VNController>(controller));
    if ((!NIMBOManager::IsGamepad() && !clearing) || !Has(m_selectable, controller))
        return;
    std::erase(m_selectable, Ref<VNController>(controller));
    controller.OnJoySelect().Remove(Bind<&NIMBOInput::OnJoySelect>(this));
    controller.OnEnabled().Remove(Bind<&NIMBOInput::OnContEnabled>(this));
    controller.OnDisabled().Remove(Bind<&NIMBOInput::OnContDisabled>(this));
    if (m_current != Ref<VNController>(controller))
        return;

    if (clearing && controller.Selectable())   // toggling Interactable removes the highlight
    {
        controller.Selectable()->SetInteractable(false);
        controller.Selectable()->SetInteractable(true);
    }
    if (selectNew)
        SelectNew();
}

/// Unregisters all focusable controllers. Hot keys stay registered, since the keyboard uses them too. No other control
/// gets the focus, because the player may be typing.
void NIMBOInput::Clear()
{
    SetPriorityMode(false);
    const Controllers hotKeys = m_actionable;
    for (const Ref<VNController>& controller : Controllers(m_selectable.rbegin(), m_selectable.rend()))
        if (controller)
        {
            Remove(*controller, /*clearing*/ true, /*selectNew*/ false);
            controller->OnGamepadLeft();
        }
    m_actionable = hotKeys;
}

void NIMBOInput::ProceedWindow(const Ref<KELController>& window)
{
    m_lastWindow = window;
    AddControllers(TargetsBelow(window));
}

/// The focus begins on what the player most likely came for, unless the window has chosen a control itself.
void NIMBOInput::BeginInLastWindow()
{
    const bool hasChosen = m_mayStay && m_current != m_remembered;
    if (!NIMBOManager::IsGamepad() || hasChosen)
        return;
    Controllers controls = TargetsBelow(m_lastWindow);
    std::erase_if(controls, [this](const Ref<VNController>& control) { return !Has(m_selectable, control); });
    std::ranges::stable_sort(controls, {},
        [](const Ref<VNController>& control) { return std::pair(UseOf(control), !control->View().IsSelected()); });
    const auto first = std::ranges::find_if(controls, [this](const Ref<VNController>& control) {
        return IsHarmless(control) && IsSuitable(control, m_isPriorityMode);
    });
    if (first != controls.end())
        ActivateControllerManually(**first);
}

// Focus

/// While a control has the focus, its page may be rebuilt, and windows open over it and close. Then another control
/// that the player sees takes the focus.
void NIMBOInput::StepFrame()
{
    constexpr double interval = 0.2;   // seconds, longer than the windows' animations
    if (!NIMBOManager::IsGamepad())
        return;
    m_timeSeen += DeliberatePress::TimeSeen();
    if (m_isScreenNew && HaveWindowsStarted())
        FollowScreen();
    if (m_isScreenNew)
        return;
    if (m_current == m_remembered && m_isFree && !IsHarmless(m_current))
        m_mayStay = false;
    m_isFree = IsHarmless(m_current);
    if (m_current && std::exchange(m_remembered, m_current) != m_current)
        m_story.Remember(*m_current);
    if (m_current && m_current->Here().IsActiveInTree())
        m_place = {m_current->Here().Parent(), m_current->Rect().OnCanvas().Centre()};
    if (WhoHasControls() == Controls::Car || Keyboard::WantsText() || Time().RealTime() < m_nextCheck)
        return;
    m_nextCheck = Time().RealTime() + interval;
    const bool mustLeave = m_hasChanged || (!m_mayStay && m_current && !IsHarmless(m_current));
    if (mustLeave && FocusOnVisible())
        return;   // or later, when nothing covers the screen any more
    const Ref<engine::Selectable> focus = Selection::Current();
    const bool isSeen = focus && (Selection::IsInReach(*focus) || (m_current && IsAppearing(*m_current)));
    if (!std::exchange(m_isFocusSeen, isSeen) && !isSeen)
        FocusOnVisible();
}

/// Back on an earlier screen, the player finds the focus where he left it. On a button that pays he does so only after
/// a window over it: he may have opened the page anew, and would pay with the next press.
void NIMBOInput::FollowScreen()
{
    m_isScreenNew = false;
    m_isFocusSeen = true;   // what is still to appear counts as seen at first
    const bool isPageNew = std::exchange(m_hasOpened, false);
    m_story.Enter(OpenWindows());
    const Controllers earlier = m_story.Find(m_selectable);
    const auto last = std::ranges::find_if(earlier, [=, this](const Ref<VNController>& control) {
        return IsSuitable(control, m_isPriorityMode) && (!isPageNew || IsHarmless(control));
    });
    if (last != earlier.end())
        (*last)->JoyFocus();
    else
        BeginInLastWindow();
    SelectNew();   // if there was nothing to choose
    m_remembered = nullptr;
}

NIMBOInput::Controllers NIMBOInput::FocusCandidates(Controllers preferred) const
{
    if (!m_place.panel || !m_place.panel->IsActiveInTree())
        for (const Ref<VNController>& earlier : m_story.Find(m_selectable))
            preferred.push_back(earlier);
    Controllers next = m_selectable;
    std::ranges::stable_sort(next, {}, [this](const Ref<VNController>& control) {
        const bool isInPanel = m_place.panel && control->Here().IsBelow(*m_place.panel);
        return std::tuple(UseOf(control), !isInPanel, DistanceTo(*control), !control->View().IsSelected());
    });
    preferred.insert(preferred.end(), next.begin(), next.end());
    std::ranges::stable_partition(preferred, IsHarmless);
    return preferred;
}

/// Among tabs or cards, the chosen one stands for them all.
float NIMBOInput::DistanceTo(const VNController& control) const
{
    const Ref<KELView> group = control.View().IsSelected() ? control.View().Parent() : nullptr;
    const Bounds place = (group ? group->Controller().Rect() : control.Rect()).OnCanvas();
    return Length(place.ClosestPoint(m_place.middle) - m_place.middle);
}

bool NIMBOInput::FocusOnVisible(const Controllers& preferred)
{
    const Controllers candidates = FocusCandidates(preferred);
    const auto seen = std::ranges::find_if(candidates, [this](const Ref<VNController>& controller) {
        return IsSuitable(controller, m_isPriorityMode) && controller->Selectable() &&
            Selection::IsInReach(*controller->Selectable());
    });
    if (seen == candidates.end())
        return false;
    Choose(**seen);
    return true;
}

void NIMBOInput::Choose(VNController& controller)
{
    controller.JoyFocus();
    m_hasChanged = false;
    m_mayStay = false;   // its price may come later
}

void NIMBOInput::ActivateControllerManually(VNController& controller)
{
    if (m_current == Ref<VNController>(controller))
        return;
    KELDebug::Log(Source::NIMBOInput, "ActivateControllerManually");
    Choose(controller);
}

void NIMBOInput::OnJoySelect(VNController& controller)
{
    m_current = controller;
    m_timeSeen = DeliberatePress::timeToSee;
    m_hasChanged = false;
    m_mayStay = true;
    KELDebug::Log(Source::NIMBOInput, "JOY: {0}", controller.View().FullName());
}

bool NIMBOInput::IsSuitable(const Ref<VNController>& controller, bool priority)
{
    return controller && controller->Here().IsActiveInTree() && (!priority || controller->Monopolist());
}

void NIMBOInput::SelectNew()
{
    bool priority = PriorityExists();
    SetPriorityMode(priority);
    KELDebug::Log(Source::NIMBOInput, "SelectNew; monopolists presented: {0}", priority);

    const bool mayStay = Has(m_selectable, m_current) && IsSuitable(m_current, priority);
    if (m_isScreenNew || mayStay || Keyboard::WantsText() || FocusOnVisible())
        return;
    const Controllers candidates = FocusCandidates();
    auto found = std::ranges::find_if(
        candidates, [=](const Ref<VNController>& controller) { return IsSuitable(controller, priority); });
    if (found != candidates.end())
        ActivateControllerManually(**found);
}

bool NIMBOInput::PriorityExists() const
{
    return std::ranges::any_of(
        m_selectable, [](const Ref<VNController>& controller) { return IsSuitable(controller, true); });
}

void NIMBOInput::SetPriorityMode(bool on)
{
    if (std::exchange(m_isPriorityMode, on) == on)
        return;
    KELDebug::Log(Source::NIMBOInput, "SetPriorityMode {0}", on);
    for (const Ref<VNController>& controller : m_selectable)
        if (controller)
            FollowPriority(*controller);
}

void NIMBOInput::FollowPriority(VNController& controller)
{
    if (controller.Selectable())
        controller.Selectable()->SetInteractable(!m_isPriorityMode || controller.Monopolist());
}

void NIMBOInput::OnContEnabled(VNController& controller)
{
    if (!Has(m_selectable, controller))
        m_selectable.push_back(controller);
    FollowPriority(controller);   // which may have changed while it was away
    if (!controller.Monopolist())
        return;
    if (!m_isPriorityMode)
        SelectNew();
    SetPriorityMode(true);
}

void NIMBOInput::OnContDisabled(VNController& controller)
{
    if (!Has(m_selectable, controller))
        return;
    std::erase(m_selectable, Ref<VNController>(controller));
    KELDebug::Log(Source::NIMBOInput, "cont disabled and removed from list; {0} left", int(m_selectable.size()));
    const bool wasLastMonopolist = m_isPriorityMode && !PriorityExists();
    if (m_current != Ref<VNController>(controller) && !wasLastMonopolist)
        return;
    KELDebug::Log(Source::NIMBOInput, "current GAMEPAD cont was disabled");
    SelectNew();
}

// Windows

void NIMBOInput::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::InputTypeChanged)
        return InputTypeChanged(param);
    if (event == KELEvent::ToHangar)
        m_story = {};   // or whoever presses on after a battle would start the next one
    const bool isWindow = event == KELEvent::WindowClosed || event == KELEvent::WindowOpened;
    if (!isWindow || !CanTakeFocus(param.Get<KELWindow>()))
        return;
    m_isScreenNew = true;
    m_hasOpened |= event == KELEvent::WindowOpened;
    if (event == KELEvent::WindowOpened)
        ProceedWindow(param.Get<KELController>());
    else
        RemoveControllers(TargetsBelow(param.Get<KELController>()));
}

/// Whoever takes up the gamepad finds the focus where he has typed or clicked last, but never on a price. He hasn't
/// seen it before, so in a window this press only shows it.
void NIMBOInput::InputTypeChanged(KELParams& param)
{
    if (param.Get<ControlsType>() != ControlsType::Gamepad)
        return Clear();
    const Ref<engine::Selectable> last = Selection::Current();
    const Ref<VNController> used =
        last && Selection::IsInReach(*last) ? last->Here().GetAbove<VNController>() : nullptr;
    if (WhoHasControls() == Controls::Windows)
        m_usedPress = Time().FrameCount();
    if (last)
        m_place = {last->Here().Parent(), last->Rect().OnCanvas().Centre()};
    Selection::Select(nullptr);   // or it wouldn't show its frame again
    m_current = nullptr;
    m_isScreenNew = true;   // nobody takes the focus before all are there
    for (KELWindow window : OpenWindows())
        ProceedWindow(KELGUI::GetWindowController(window));
    m_story.Enter(OpenWindows());
    if (Has(m_selectable, used))
        m_story.Remember(*used);
    m_hasOpened = true;
    FollowScreen();
    m_timeSeen = DeliberatePress::timeToSee;   // of the screen, which is not new
}
}
