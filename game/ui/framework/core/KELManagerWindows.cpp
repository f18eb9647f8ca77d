/*
 * Opens, closes and finds the interface's windows, which are tracked by kind in m_windowStack.
 * Opening goes through Register: it loads the template, adds the window as a child, puts it in the
 * stack and only then raises WindowOpened. Closing goes through HideOrKill, which takes the window
 * out of the stack before its view closes, so queries stop finding it at once. The group calls
 * first choose from the open windows and then use these same two paths. Templates come from paths
 * that are gathered from the source lists at the first request.
 */
#include "engine/base/Log.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
namespace
{
bool Has(const std::vector<KELWindow>& windows, KELWindow window)
{
    return std::ranges::find(windows, window) != windows.end();
}
}

// Opening

bool KELManager::Show(KELWindow window, KELParams& param)
{
    // Register raises WindowOpened before it returns, so handlers of that event meet the window
    // before Setup has given it param.
    Ref<KELController> opened = WindowExists(window) ? nullptr : Register(window);
    if (opened)
        opened->Setup(param);
    return bool(opened);
}

void KELManager::Show(const std::vector<KELWindow>& windows)
{
    // Each window is checked in turn, so one that is listed twice, or that an earlier one has
    // opened, isn't opened again.
    for (KELWindow window : windows)
        if (!WindowExists(window))
            Register(window);
}

void KELManager::EnableOrShow(KELWindow window)
{
    if (WindowExists(window))
        GetWindowController(window)->View().Enable();
    else
        Register(window);
}

Ref<KELController> KELManager::Register(KELWindow window)
{
    Ref<Template> made = GetWindowTemplate(window);
    if (!made)
        return {};
    // This hook runs before the window is made, so it can be followed by a failure and no
    // WindowOpened.
    OnWindowOpening(window);
    Ref<KELController> opened = AddChild(made);
    if (!opened || !m_windowStack.Add(*opened))
    {
        // A window that is not in the stack could never be closed.
        if (opened)
            opened->View().Destroy();
        return {};
    }
    KELDebug::Log(
        KELDebug::Source::Registration, "reg: {0}, stack: {1}", opened->View().Window(), m_windowStack.Count());
    OnWindowOpened(window);
    Event(KELEvent::WindowOpened, *KELParams::New({window, opened}));
    return opened;
}

// Closing

void KELManager::HideOrKill(bool hide, const std::vector<KELWindow>& windows)
{
    for (KELWindow window : windows)
    {
        if (!WindowExists(window))
            continue;
        KELDebug::Log(KELDebug::Source::Manager, "hiding {0}", window);
        // The controller is fetched now because the stack can't return it after Unregister, while
        // the calls below still need it.
        Ref<KELController> controller = m_windowStack[window];
        OnWindowClosing(window);
        // From here WindowExists is false, so a handler of the calls below may open the same kind
        // again.
        Unregister(window);
        // An inactive window can't play its Close animation, so it is killed instead.
        if (hide && controller->Here().IsActive())
            controller->View().Close();
        else
            controller->View().Kill();
        OnWindowClosed(window);
        Event(KELEvent::WindowClosed, *KELParams::New({window, controller}));
    }
}

void KELManager::Unregister(KELWindow window)
{
    m_windowStack.Remove(window);
    KELDebug::Log(KELDebug::Source::Registration, "unreg: {0}, stack: {1}", window, m_windowStack.Count());
}

void KELManager::KillAllBut(const std::vector<KELWindow>& exceptions)
{
    // Persistent windows are killed too unless they are listed. OpenWindows returns a separate
    // list, so closing doesn't disturb the loop over it.
    Kill(OpenWindows([&](KELWindow window) { return !Has(exceptions, window); }));
}

void KELManager::HideAllBut(const std::vector<KELWindow>& exceptions)
{
    Hide(OpenWindows([&](KELWindow window) { return !Has(exceptions, window) && !Has(m_persistentWindows, window); }));
}

void KELManager::HidePersistent()
{
    Hide(OpenWindows([&](KELWindow window) { return Has(m_persistentWindows, window); }));
}

void KELManager::HideAllButShow(const std::vector<KELWindow>& windows)
{
    // Listed windows that are open are spared by the first call and skipped by the second, so they
    // stay as they are.
    HideAllBut(windows);
    Show(windows);
}

std::vector<KELWindow> KELManager::OpenWindows(const std::function<bool(KELWindow)>& wanted) const
{
    std::vector<KELWindow> windows = m_windowStack.Windows();
    std::erase_if(windows, [&](KELWindow window) { return !wanted(window); });
    return windows;
}

// Queries

Vec3 KELManager::GetWindowPosition(KELWindow window) const
{
    return WindowExists(window) ? GetWindowController(window)->Here().LocalPosition() : Vec3();
}

int KELManager::GetWindowSiblingIndex(KELWindow window) const
{
    return WindowExists(window) ? GetWindowController(window)->Here().SiblingIndex() : -1;
}

void KELManager::SetWindowSiblingIndex(KELWindow window, int index)
{
    if (WindowExists(window))
        GetWindowController(window)->Here().MoveToIndex(index);
}

Ref<KELController> KELManager::GetController(KELItem item, int index) const
{
    for (const Ref<KELController>& window : m_windowStack.Controllers())
        if (std::vector<Ref<KELController>> found = window->FilterChildren(item, index); !found.empty())
            return found[0];
    KELDebug::Log(KELDebug::Source::Manager, "no controller found {0} {1}", item, index);
    return {};
}

Ref<KELController> KELManager::FindController(KELItem item, int index) const
{
    for (const Ref<KELController>& window : m_windowStack.Controllers())
    {
        // The window is tested before its children, so a window of this item kind wins, and index
        // isn't compared for it.
        if (window->View().Item() == item)
            return window;
        if (Ref<KELController> found = window->GetChild(item, index))
            return found;
    }
    return {};
}

std::vector<Ref<VNController>> KELManager::GetTutorialController(int id) const
{
    std::vector<Ref<VNController>> found;
    for (const Ref<KELController>& window : m_windowStack.Controllers())
    {
        std::vector<Ref<KELController>> all = window->GetChildren();
        // The window itself goes first, so a match on it comes before those inside it.
        all.insert(all.begin(), window);
        for (const Ref<KELController>& controller : all)
            if (Ref<VNController> element = controller.As<VNController>(); element && element->TutorialID() == id)
                found.push_back(element);
    }
    return found;
}

KELWindow KELManager::GetParentWindowType(KELController& controller) const
{
    Ref<KELController> at = controller;
    // The climb follows the scene's parents rather than m_parent. A controller that is itself a
    // window gives its own kind, and one outside any window gives None.
    while (at && at->View().Type() != KELViewType::Window)
        at = at->Here().Parent() ? at->Here().Parent()->GetAbove<KELController>() : nullptr;
    return at ? at->View().Window() : KELWindow::None;
}

// Templates

Ref<Template> KELManager::GetWindowTemplate(KELWindow window)
{
    // Once the map has entries the source list isn't read again, so later changes to it have no
    // effect.
    if (m_windowPaths.IsEmpty())
        for (const KELWindowMapper& source : m_sourcesListWnd)
            m_windowPaths.Set(source.window, source.path);
    Ref<Template> found = Resources::Load<Template>(m_windowPaths.Get(window));
    if (!found)
        KELDebug::Error(KELDebug::Source::Manager, "window '{0}' not found", window);
    return found;
}

Ref<Template> KELManager::GetItemTemplate(KELItem item)
{
    if (m_itemPaths.IsEmpty())
        for (const KELItemMapper& source : m_sourcesListItm)
            m_itemPaths.Set(source.item, source.path);
    Ref<Template> found = Resources::Load<Template>(m_itemPaths.Get(item));
    if (!found)
        KELDebug::Error(KELDebug::Source::Manager, "item '{0}' not found", item);
    return found;
}
}
