/*
 * Runs the root of the interface: it carries UI events to their listeners and turns input into the
 * static actions that controllers subscribe to. StepCreate claims the single shared instance, and
 * OnStart then works out the resolution before opening the root view. Event delivers at once or
 * queues, and StepFrame reads the mouse and touches first and then hands over the queued events
 * that are due. Subscribers are held weakly in one static list, which is replaced rather than
 * edited while a delivery is reading it.
 */
#include "game/ui/framework/core/KELManager.h"

#include "engine/base/Stack.h"
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Contract.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELKeys.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/tools/KELCommon.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
namespace
{
Value Shown(KELEvent event, KELParams& param)
{
    // Login and registration parameters can hold a password, so the log gets *** in place of the
    // whole set.
    const bool hasPassword = event == KELEvent::PlatformLogin || event == KELEvent::PlatformRegister;
    return hasPassword ? Value("***") : Value(&param);
}
}

void KELManager::Fields(FieldList& fields)
{
    KELController::Fields(fields);
    fields("texturesPath", m_texturesPath)("UICamera", m_uiCamera)("globalAnimationTime", m_globalAnimationTime)(
        "minimumDelayBetweenClicks", m_minimumDelayBetweenClicks)("referencedResolution", m_referencedResolution)(
        "persistentWindows", m_persistentWindows)("debugLabel", m_debugLabel)("sourcesListWnd", m_sourcesListWnd)(
        "sourcesListItm", m_sourcesListItm);
}

// Life cycle

void KELManager::StepCreate()
{
    // A second manager, such as one from a newly loaded scene, removes itself before it subscribes
    // to anything.
    if (*m_instance)
        return Destroy(Here());
    m_instance = this;
    Here().StayAcrossScenes();
    KELGUI::SetManager(*this);
    OnUpdateEvent().Add(Bind<&KELManager::UpdateEventHandler>(this));
    for (auto [type, seconds] : KELCommon::updateIntervals)
        CallEvery(seconds, seconds, [type = type] { OnUpdateEvent()(type); });
    Screen::SizeChanged->Add(Bind<&KELManager::ScreenChanged>(this));
    KELDebug::GetInstance();
    ManagerAwake();
}

void KELManager::OnStart()
{
    CompareResolution();
    // This reads the parameters that CompareResolution has just made. It multiplies the current
    // size, so running it twice would scale the camera twice.
    if (m_uiCamera && m_resolutionParam->clampedX)
        m_uiCamera->OrthographicSize *= m_resolutionParam->matchWidthDifHeight;
    View().Open();
    ManagerStart();
}

void KELManager::StepDestroy()
{
    KELController::StepDestroy();
    // A rejected second manager also comes through here when it is destroyed and must not clear
    // the reference to the first.
    if (*m_instance == Ref<KELManager>(this))
        m_instance = nullptr;
}

Ref<KELManager> KELManager::Instance() { return *m_instance; }

bool KELManager::CheckInstance(bool subscribing)
{
    if (!*m_instance && subscribing)
        KELDebug::Error(KELDebug::Source::Core, "There is no any KELManager instances in the scene");
    return bool(*m_instance);
}

void KELManager::CompareResolution()
{
    Vec2 screen{float(Screen::Size().width), float(Screen::Size().height)};
    m_resolutionParam = New<KELResolutionParams>(screen, m_referencedResolution, Here().Get<Canvas>());
}

void KELManager::ScreenChanged()
{
    // OnStart makes the comparison itself, so a size change before it needs neither a comparison
    // nor an event.
    if (!IsStarted())
        return;
    CompareResolution();
    Event(KELEvent::ResolutionChanged, *KELParams::New({m_resolutionParam}));
}

// Events

void KELManager::AddSubscriber(IKELEventHandler& handler)
{
    Subscribers& subscribers = ChangeSubscribers();
    if (std::ranges::none_of(subscribers, [&](const auto& known) { return known.Lock() == Ref(handler); }))
        subscribers.emplace_back(handler);
}

void KELManager::RemoveSubscriber(IKELEventHandler& handler)
{
    // A handler removed during a delivery can still receive that event, because the delivery reads
    // the old list.
    if (*m_subscribers)
        std::erase_if(ChangeSubscribers(), [&](const auto& known) { return known.Lock() == Ref(handler); });
}

/// Copies the list on write, so that a running delivery keeps the old one.
KELManager::Subscribers& KELManager::ChangeSubscribers()
{
    // The static pointer holds one count, and each running delivery adds another to the list it
    // reads. The first change during a delivery therefore copies the list; a second finds a count
    // of 1 on the copy and edits it in place.
    std::shared_ptr<Subscribers>& subscribers = *m_subscribers;
    if (!subscribers)
        subscribers = std::make_shared<Subscribers>();
    else if (subscribers.use_count() > 1)
        subscribers = std::make_shared<Subscribers>(*subscribers);
    std::erase_if(*subscribers, [](const auto& known) { return !known; });
    return *subscribers;
}

void KELManager::Event(KELEvent event, KELParams& param, float delay)
{
    if (delay == 0)
        return Deliver(event, param);
    KELDebug::Log(
        KELDebug::Source::Events, "delayed <color=yellow>{0}</color> {1} {2}", event, Shown(event, param), delay);
    m_delayedEvents.push_back({event, param, delay, delay});
}

void KELManager::Deliver(KELEvent event, KELParams& param)
{
    CheckStack();   // a handler may raise the event again
    Contract::Delivery check(event, param.GetParam());
    LogEvent(event, param);
    KELEventHandler(event, param);
    if (std::shared_ptr<Subscribers> subscribers = *m_subscribers)
        for (const Weak<IKELEventHandler>& subscriber : *subscribers)
            if (Ref<IKELEventHandler> handler = subscriber.Lock())
                handler->KELEventHandler(event, param);
    KELEventPostHandler(event, param);
}

void KELManager::LogEvent(KELEvent event, KELParams& param)
{
    // Events that are raised many times a second are not logged.
    if (event == KELEvent::Hit || event == KELEvent::Input || event == KELEvent::ScoreUpdate)
        return;
    if (!KELDebug::IsHeard(KELDebug::Source::Events))
        return;
    std::string delay;
    if (param.ContainsByID("delay"))
        delay = "was delayed for " + ToText(param.GetByID<float>("delay"));
    KELDebug::Log(KELDebug::Source::Events, "<color=yellow>{0}</color> {1} {2}", event, Shown(event, param), delay);
}

void KELManager::DeliverDelayed()
{
    // Backwards, so that events which a handler adds wait for the next frame.
    for (int i = int(m_delayedEvents.size()) - 1; i >= 0; --i)
    {
        // With a delay of 0.5 and frames of 0.2, timeLeft goes 0.3, 0.1, -0.1, so the event is
        // delivered on the third pass.
        m_delayedEvents[i].timeLeft -= Time().FrameTime();
        if (m_delayedEvents[i].timeLeft > 0)
            continue;
        // The entry is copied and erased before delivery, since a handler may add to the vector
        // and move its contents. Events due in the same frame are delivered from the last queued
        // to the first.
        KELDelayedEvent due = m_delayedEvents[i];
        m_delayedEvents.erase(m_delayedEvents.begin() + i);
        due.param->AddByID("delay", due.delay);
        Deliver(due.e, *due.param);
    }
}

void KELManager::OwnEventMethod(const KELViewEventArgs& e)
{
    KELController::OwnEventMethod(e);
    OnUIEvent()(e);
}

void KELManager::ChildEventMethod(const KELViewEventArgs& e)
{
    KELController::ChildEventMethod(e);
    OnUIEvent()(e);
}

void KELManager::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (controller.View().Type() == KELViewType::Window)
        OnWindowAnimated(controller.View().Window(), event);
}

// Input

void KELManager::StepFrame()
{
    ReadMouse();
    if (!Touches::All().empty())
        OnTouchEvent()(Touches::All());
    // An event queued by an input listener above already loses this frame's time here.
    DeliverDelayed();
}

void KELManager::ReadMouse()
{
    m_mouseInput.clear();
    for (int button : {0, 1})
    {
        std::optional<Vec2>& start = m_mouseStarts[button];
        if (!Pointer::Held(button))
        {
            start.reset();
            continue;
        }
        if (!start)
            start = Pointer::Position();
        // The start stays fixed while the button is held: pressed at (10, 10) and moved to (40,
        // 10), it reports both points. A released button has no entry, and with none held the
        // action isn't raised.
        m_mouseInput.push_back({button, *start, Pointer::Position()});
    }
    if (!m_mouseInput.empty())
        OnMouseEvent()(m_mouseInput);
}

void KELManager::ManagerInputHandler(KELKeys key, bool down)
{
    // A press takes the key out as well and puts it back below. Down, down, up, down therefore
    // raises the action for the first and the last press only.
    const bool wasIgnored = std::erase(m_ignoredKeys, key) > 0;
    if (!down)
        return;
    if (key == KELKeys::Center)
    {
        // Center itself raises nothing. Esc stays listed, so only its own release lets it be
        // reported again.
        std::erase_if(m_ignoredKeys, [](KELKeys ignored) { return ignored != KELKeys::Esc; });
        return;
    }
    m_ignoredKeys.push_back(key);
    if (!wasIgnored)
        OnInputEvent()(key);
}

// On-screen debug text

void KELManager::ScreenDebug(const std::string& key, const Value& value)
{
    m_debugLines.Set(key, value.Text());
    UpdateScreenDebug();
}

void KELManager::ScreenDebugClearKey(const std::string& key)
{
    m_debugLines.Remove(key);
    UpdateScreenDebug();
}

void KELManager::ClearScreenDebug()
{
    m_debugLines.Clear();
    UpdateScreenDebug();
}

void KELManager::RaiseScreenDebug()
{
    if (m_debugLabel)
        m_debugLabel->Here().MoveToIndex(-1);
}

void KELManager::UpdateScreenDebug()
{
    if (!m_debugLabel)
        return;
    std::vector<std::string> lines;
    for (const auto& [key, value] : m_debugLines)
        lines.push_back(key + ": " + value);
    m_debugLabel->SetContent(Join(lines, "\n"));
}
}
