#include "game/ui/framework/core/KELController.h"

#include "engine/base/Log.h"
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
namespace
{
template<auto handler, class... A> void Listen(Action<A...>& event, KELController* listener, bool enable)
{
    if (enable)
        event.Add(Bind<handler>(listener));
    else
        event.Remove(Bind<handler>(listener));
}

bool IsWanted(const KELView& view, KELItem item, int index)
{
    return view.Item() == item && (index == -1 || view.Index() == index);
}

/// Breadth first: returns the first child that passes the test, before any grandchild.
template<class F> Ref<KELController> FindChild(const KELController& above, const F& wanted)
{
    for (const Ref<KELController>& child : above.Children())
        if (wanted(child->View()))
            return child;
    for (const Ref<KELController>& child : above.Children())
        if (Ref<KELController> found = FindChild(*child, wanted))
            return found;
    return {};
}
}

// Life cycle

void KELController::StepCreate()
{
    if (!m_parent && Here().Parent())
        m_parent = Here().Parent()->GetAbove<KELController>();
    if (m_parent)
        m_parent->RegisterChild(*this);
    OnAwake();
    for (KELViewEvent event : {KELViewEvent::MouseHover, KELViewEvent::MouseIn, KELViewEvent::MouseOut})
        m_ignoreEvents.push_back(event);
}

void KELController::StepStart()
{
    const bool isWindow = View().Type() == KELViewType::Window;
    if (isWindow)
        EnableEvents(true);
    EnableViewEvents(true);
    m_receiveChildEvents = true;
    OnStart();
    m_started = true;
    TrySetup();
    TryInit();
    Vec2 screen{float(Screen::Size().width), float(Screen::Size().height)};
    OnResolutionChange(*New<KELResolutionParams>(screen, KELGUI::ReferencedResolution()));
    OpenView();
    if (isWindow)
        KELGUI::Event(KELEvent::WindowInited, {View().Window()});
}

void KELController::TrySetup()
{
    Ref<KELParams> collected = std::exchange(m_setupParams, {});
    if (!collected)
        return;
    try
    {
        Setup(*collected);
    }
    catch (...)
    {
        Log::Exception(Here().Name + ": some exception on Setup", this);
    }
}

void KELController::TryInit()
{
    try
    {
        Init();
        if (m_ui->IsSteam())
            InitSteam();
        else
            InitNonSteam();
    }
    catch (...)
    {
        Log::Exception(Here().Name + ": some exception on Init", this);
    }
}

/// Opens a window, and also a puppet that starts after its parent has opened.
void KELController::OpenView()
{
    const bool hasMissed = View().IsPuppet() && m_parent && m_parent->View().IsOpened() && !View().IsOpened();
    if (View().Type() == KELViewType::Window || hasMissed)
        View().Open();
}

void KELController::StepDestroy()
{
    if (m_parent)
        m_parent->UnregisterChild(*this);
    EnableInput(false);
    EnableMouse(false);
    EnableTouch(false);
    EnableUpdate(false);
    EnableEvents(false);
    EnableGUIEvents(false);
    m_receiveChildEvents = false;
}

void KELController::Setup(KELParams& param)
{
    if (!m_started)
    {
        KELDebug::Log(KELDebug::Source::Setup, View(), "early setup: {0}", &param);
        if (!m_setupParams)
            m_setupParams = KELParams::New();
        m_setupParams->Merge(param);
        return;
    }
    KELDebug::Log(KELDebug::Source::Setup, View(), "setup: {0}", &param);
    OnSetup(param);
    m_setup = true;
}

void KELController::Setup(const ValueList& values) { Setup(*KELParams::New(values)); }

// Accessors

KELView& KELController::View() const
{
    if (!m_view)
        m_view = Here().Get<KELView>();
    return *m_view;
}

LayoutRect& KELController::Rect() const { return View().Rect(); }

std::string KELController::ID() const { return View().ID(); }

std::string KELController::Description() const { return View().FullName(); }

std::string KELController::ToString() const { return Here().Name; }

Services& KELController::Container() const { return Services::Active(); }

bool KELController::ViewIsOwn(const KELView& view) const { return &view == &View(); }

void KELController::SetPosition(Vec3 position, bool initial)
{
    LayoutRect& rect = Rect();
    if (initial)
    {
        const LayoutRect* above = rect.Above();
        Vec2 size = above ? above->SizeDelta() : Vec2();
        if (rect.AnchorMin().x == rect.AnchorMax().x)
            position.x -= (0.5f - rect.AnchorMin().x) * size.x;
        if (rect.AnchorMin().y == rect.AnchorMax().y)
            position.y -= (0.5f - rect.AnchorMin().y) * size.y;
    }
    rect.SetAnchoredPosition3(position);
}

// Controller tree

Ref<KELController> KELController::GetChild(KELItem item, int index) const
{
    return FindChild(*this, [=](const KELView& view) { return IsWanted(view, item, index); });
}

Ref<KELController> KELController::GetChild(int index) const
{
    return FindChild(*this, [=](const KELView& view) { return view.Index() == index; });
}

std::vector<Ref<KELController>> KELController::GetChildren() const
{
    std::vector<Ref<KELController>> all = m_children;
    for (const Ref<KELController>& child : m_children)
        for (Ref<KELController>& below : child->GetChildren())
            all.push_back(std::move(below));
    return all;
}

std::vector<Ref<KELController>> KELController::FilterChildren(KELItem item, int index) const
{
    std::vector<Ref<KELController>> all = GetChildren();
    std::erase_if(all, [=](const Ref<KELController>& child) {
        return !IsWanted(child->View(), item == KELItem::None ? child->View().Item() : item, index);
    });
    return all;
}

bool KELController::IsParentOf(const KELController& other, bool includeNested) const
{
    return std::ranges::any_of(m_children, [&](const Ref<KELController>& child) {
        return &*child == &other || (includeNested && child->IsParentOf(other));
    });
}

void KELController::RegisterChild(KELController& child)
{
    m_children.push_back(child);
    child.m_parent = *this;
    KELDebug::Log(KELDebug::Source::Registration, View(), "controller registered {0} (child N{1})", child.Here().Name,
        int(m_children.size()) - 1);
}

void KELController::UnregisterChild(KELController& child) { std::erase(m_children, Ref<KELController>(child)); }

void KELController::AdoptChild(KELController& child)
{
    if (child.m_parent)
        child.m_parent->UnregisterChild(child);
    RegisterChild(child);
}

Ref<KELController> KELController::AddChild(const Ref<Template>& made, Ref<SceneObject> parent, const std::string& name)
{
    if (!made)
        return {};
    Ref<SceneObject> object = Container().Create(made, {.parent = parent ? parent : Ref<SceneObject>(Here())});
    Ref<KELController> child = object->Get<KELController>();
    if (!child)
    {
        Log::Error(made->File() + " has neither a view nor a controller", this);
        Destroy(*object);
    }
    else if (!name.empty())
        object->Name = name;
    return child;
}

Ref<KELController> KELController::AddChild(KELItem item, Ref<SceneObject> parent, const std::string& name)
{
    return AddChild(KELGUI::GetTemplate(item), parent, name);
}

void KELController::AddChildren(
    int count, KELItem item, std::function<void(KELController&)> doWithChild, Ref<SceneObject> parent)
{
    RunRoutine(MakeChildren(count, item, std::move(doWithChild), parent));
}

Routine KELController::MakeChildren(
    int count, KELItem item, std::function<void(KELController&)> doWithChild, Ref<SceneObject> parent)
{
    for (int i = 0; i < count; ++i)
    {
        Ref<KELController> child = AddChild(item, parent);
        if (child && doWithChild)
            doWithChild(*child);
        co_await Seconds(0.001);
    }
}

// Subscriptions

void KELController::EnableEvents(bool enable)
{
    if (enable)
        KELManager::AddSubscriber(*this);
    else
        KELManager::RemoveSubscriber(*this);
}

void KELController::EnableViewEvents(bool enable)
{
    Listen<&KELController::OnViewEvent>(View().OnState(), this, enable);
    Listen<&KELController::OnViewAnimationCompletedHandler>(View().OnAnimationCompleted(), this, enable);
}

void KELController::EnableInput(bool enable)
{
    Listen<&KELController::InputHandler>(KELManager::OnInputEvent(), this, enable);
}

void KELController::EnableMouse(bool enable)
{
    Listen<&KELController::MouseEventHandler>(KELManager::OnMouseEvent(), this, enable);
}

void KELController::EnableTouch(bool enable)
{
    Listen<&KELController::TouchEventHandler>(KELManager::OnTouchEvent(), this, enable);
}

void KELController::EnableGUIEvents(bool enable)
{
    Listen<&KELController::UIEventHandler>(KELManager::OnUIEvent(), this, enable);
}

void KELController::EnableUpdate(bool enable, bool toggle)
{
    if (toggle)
        enable = !m_updateEnabled;
    if (enable == m_updateEnabled)
        return;
    m_updateEnabled = enable;
    Listen<&KELController::UpdateEventHandler>(KELManager::OnUpdateEvent(), this, enable);
}

void KELController::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::WindowClosed)
        OnWindowClosed(param.Get<KELWindow>());
    else if (event == KELEvent::WindowOpened)
        OnWindowOpened(param.Get<KELWindow>());
    else if (event == KELEvent::ResolutionChanged)
        OnResolutionChange(*param.Get<KELResolutionParams>());
}
}
