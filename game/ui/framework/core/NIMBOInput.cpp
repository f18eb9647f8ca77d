#include "game/ui/framework/core/NIMBOInput.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "engine/widgets/controls/DropDown.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/VNInput.h"
#include "game/ui/framework/core/VNSlider.h"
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

std::string PathOf(const Ref<VNController>& controller)
{
    std::string path;
    for (Ref<SceneObject> above = controller ? &controller->Here() : nullptr; above; above = above->Parent())
        path = above->Name + "/" + path;
    return path;
}

bool LeadsBack(const Ref<VNController>& controller)
{
    return std::ranges::count(controller->GamePadHotKeys(), ButtonKey::Esc);
}

bool IsHarmless(const Ref<VNController>& controller)
{
    return controller && (!controller->Here().Get<DeliberatePress>() || LeadsBack(controller));
}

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
    if (*m_instance && (*m_instance)->m_current == Ref(controller))
        (*m_instance)->m_mayStay = false;
}

void NIMBOInput::FocusOnWayBack()
{
    if (!*m_instance || !NIMBOManager::IsGamepad())
        return;
    Controllers ways = (*m_instance)->m_selectable;
    std::erase_if(ways, [](const Ref<VNController>& controller) { return !LeadsBack(controller); });
    (*m_instance)->FocusOnVisible(ways);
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
    std::erase(m_lastWindowControllers, Ref<VNController>(controller));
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
    for (Controllers* controllers : {&m_selectable, &m_lastWindowControllers})
        for (const Ref<VNController>& controller : Controllers(controllers->rbegin(), controllers->rend()))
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
    Controllers targets = TargetsBelow(window);
    AddControllers(targets);
    if (!NIMBOManager::IsGamepad())
        return;
    std::erase_if(targets, [](const Ref<VNController>& target) { return !target->GamepadSelectable(); });
    m_lastWindowControllers = targets;
    if (targets.empty())
        return;
    std::ranges::stable_partition(targets, IsHarmless);
    // While a monopolist is shown, no other control can be used.
    auto monopolist = std::ranges::find_if(targets, [](const auto& target) { return IsSuitable(target, true); });
    if (monopolist != targets.end())
        ActivateControllerManually(**monopolist);
    else if (IsHarmless(targets[0]))
        ActivateControllerManually(*targets[0]);
}

// Focus

/// While a control has the focus, its page may be rebuilt, and windows open over it and close. Then another control
/// that the player sees takes the focus.
void NIMBOInput::StepFrame()
{
    constexpr double interval = 0.2;   // seconds, longer than the windows' animations
    if (!NIMBOManager::IsGamepad() || NIMBOManager::IsBattle() || Time().RealTime() < m_nextCheck)
        return;
    m_nextCheck = Time().RealTime() + interval;
    if (!m_mayStay && m_current && !IsHarmless(m_current))
        return FocusOnVisible({});   // or later, when nothing covers the screen any more
    const Ref<engine::Selectable> focus = Selection::Current();
    const bool isSeen = focus && Selection::IsInReach(*focus);
    if (!std::exchange(m_isFocusSeen, isSeen) && !isSeen)
        FocusOnVisible(TargetsBelow(m_lastWindow));
}

NIMBOInput::Controllers NIMBOInput::FocusCandidates(Controllers preferred) const
{
    std::ranges::stable_partition(preferred, [](const auto& controller) { return controller->View().IsSelected(); });
    preferred.insert(preferred.end(), m_story.rbegin(), m_story.rend());
    preferred.insert(preferred.end(), m_selectable.begin(), m_selectable.end());
    std::ranges::stable_partition(preferred, IsHarmless);
    return preferred;
}

void NIMBOInput::FocusOnVisible(Controllers preferred)
{
    const Controllers candidates = FocusCandidates(std::move(preferred));
    const auto seen = std::ranges::find_if(candidates, [this](const Ref<VNController>& controller) {
        return IsSuitable(controller, m_isPriorityMode) && controller->Selectable() &&
            Selection::IsInReach(*controller->Selectable());
    });
    if (seen != candidates.end())
        Choose(**seen);
}

void NIMBOInput::Choose(VNController& controller)
{
    controller.JoyFocus();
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
    m_mayStay = true;
    KELDebug::Log(Source::NIMBOInput, "JOY: {0}", controller.View().FullName());
    std::erase(m_story, m_current);
    m_story.push_back(m_current);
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

    if (Has(m_selectable, m_current) && IsSuitable(m_current, priority))
        return;
    std::erase_if(m_story, [this](const Ref<VNController>& controller) { return !Has(m_selectable, controller); });
    const Controllers candidates = FocusCandidates(m_lastWindowControllers);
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
        if (controller && controller->Selectable())
            controller->Selectable()->SetInteractable(!on || controller->Monopolist());
}

void NIMBOInput::OnContEnabled(VNController& controller)
{
    if (!Has(m_selectable, controller))
        m_selectable.push_back(controller);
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
    std::erase(m_lastWindowControllers, Ref<VNController>(controller));
    KELDebug::Log(Source::NIMBOInput, "cont disabled and removed from list; {0} left", int(m_selectable.size()));
    const bool wasLastMonopolist = m_isPriorityMode && !PriorityExists();
    if (m_current != Ref<VNController>(controller) && !wasLastMonopolist)
        return;
    KELDebug::Log(Source::NIMBOInput, "current GAMEPAD cont was disabled");
    SelectNew();
}

// Keys

void NIMBOInput::Reaction(Message message, Params& parameters)
{
    if (message != Message::Button || PickByValue<ButtonMode>(parameters) != ButtonMode::Down)
        return;
    ButtonKey key = PickByValue<ButtonKey>(parameters);
    const KeyReach reach = ReachOf(key);
    if (reach == KeyReach::Nowhere)
        return;
    if (key == ButtonKey::Cancel)   // a gamepad's second way back
        key = ButtonKey::Esc;
    bool isBlocked = KELGUI::BlockingAnimationExists();
    KELDebug::Log(Source::NIMBOInput, "<color=magenta>INPUT {0}{1} </color>", isBlocked ? "BLOCKED; " : "", key);
    if (isBlocked)
        return;

    if (reach != KeyReach::Question)
        KELGUI::Event(KELEvent::Input, {key});
    if (reach == KeyReach::Windows)
        return;
    if (NIMBOManager::IsBattle() && reach != KeyReach::Question)
        JoyInputBattle(key);
    else
        JoyInputHangar(key);
}

void NIMBOInput::JoyInputHangar(ButtonKey key)
{
    if (key == ButtonKey::UIFocus || key == ButtonKey::UIAction)
        KELDebug::Log(Source::NIMBOInput, "JoyInputHangar {0}", key);
    if (key == ButtonKey::UIFocus && IsCovered(m_current))
        return;   // while the screen is locked, a second click would send the same request again
    if (key == ButtonKey::UIFocus && DropDown::ClickSelected())
        return;
    // The focus can also be on a control without a controller, such as a text field.
    const Ref<engine::Selectable> focus = Selection::Current();
    const bool isOnCurrent = m_current && (!focus || focus->Here().IsBelow(m_current->Here()));
    Ref<VNInput> field = m_current.As<VNInput>();
    const bool isOnSlider = bool(focus.As<VNSlider>());
    if (key == ButtonKey::UIFocus && isOnCurrent && !isOnSlider)
    {
        DeliberatePress::Click(m_current->View());
        if (field)
            field->ActivateInput();
    }
    else if (key == ButtonKey::UIAction && field)
        field->DeactivateInput();
    else
        CheckForHotkey(key);
}

void NIMBOInput::JoyInputBattle(ButtonKey key)
{
    const bool isForChat = key == ButtonKey::BattleChat && KELGUI::WindowExists(KELWindow::BattleChat) &&
        !KELGUI::WindowExists(KELWindow::Settings);
    if (key == ButtonKey::UIFocus && m_current)
        DeliberatePress::Click(m_current->View());
    else if (isForChat)
        ProceedWindow(KELGUI::GetWindowController(KELWindow::BattleChat));
    else
        CheckForHotkey(key);
}

/// Clicks at most one controller: the one added last. Below one that Esc would click, everything is covered by its
/// window.
void NIMBOInput::CheckForHotkey(ButtonKey key)
{
    for (size_t i = m_actionable.size(); i-- > 0;)
    {
        Ref<VNController> controller = m_actionable[i];
        if (!controller || !controller->Here().IsActiveInTree() || !controller->View().IsOpened() ||
            !controller->View().IsEnabled() || IsCovered(controller))
            continue;
        KELView& view = controller->View();
        const std::vector<ButtonKey>& keys = controller->GamePadHotKeys();
        if (std::ranges::count(keys, key))
        {
            KELDebug::Log(Source::NIMBOInput, "HOT KEY FOUND: {0} {1}", view.Here().Name, view.Here().Parent()->Name);
            return DeliberatePress::Click(view);
        }
        if (std::ranges::count(keys, ButtonKey::Esc))
            return;
    }
}

// Windows

void NIMBOInput::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::WindowClosed)
        RemoveControllers(TargetsBelow(param.Get<KELController>()));
    else if (event == KELEvent::WindowOpened)
        ProceedWindow(param.Get<KELController>());
    else if (event == KELEvent::InputTypeChanged)
        InputTypeChanged(param);
    else if (event == KELEvent::Page && PickByName<KELEvent::Page, VNPage>(param, "page") == VNPage::Hangar)
        RunRoutine(ReturnToWayOut());
    else if (event == KELEvent::Page && PickByName<KELEvent::Page, VNPage>(param, "previous") == VNPage::Hangar)
        m_wayOut = PathOf(m_current);
}

/// The hangar's windows are made anew after most pages.
Routine NIMBOInput::ReturnToWayOut()
{
    co_await NextFrame();
    const auto wayOut = std::ranges::find(m_selectable, m_wayOut, PathOf);
    if (wayOut != m_selectable.end() && !m_isPriorityMode)
        ActivateControllerManually(**wayOut);
}

void NIMBOInput::InputTypeChanged(KELParams& param)
{
    if (param.Get<ControlsType>() != ControlsType::Gamepad)
        return Clear();
    for (KELWindow window : Members<KELWindow>())
        if (KELGUI::WindowExists(window))
            ProceedWindow(KELGUI::GetWindowController(window));
}
}
