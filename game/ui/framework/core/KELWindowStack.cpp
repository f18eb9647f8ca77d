/*
 * Files each controller under the window id that its view reports, with at most one controller for
 * an id.
 */
#include "game/ui/framework/core/KELWindowStack.h"

#include "engine/base/Log.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
bool KELWindowStack::Add(KELController& controller)
{
    const KELWindow window = controller.View().Window();
    // The controller that came first stays, and the caller learns from the result that the new one
    // wasn't added.
    if (Contains(window))
    {
        KELDebug::Error(KELDebug::Source::Manager, "{0} already exists", window);
        return false;
    }
    m_windows.Set(window, controller);
    return true;
}

Ref<KELController> KELWindowStack::operator[](KELWindow window) const
{
    // A missing window yields null after the log entry, so callers must check; Contains asks
    // without logging.
    Ref<KELController> found = m_windows.Get(window);
    if (!found)
        Log::Error("KELController of type '" + NameOf(window) + "' not found!");
    return found;
}

std::string KELWindowStack::ToString() const
{
    // Two windows give, for example, "{ Stack (2): Settings Locker }".
    std::string text = "{ Stack (" + std::to_string(Count()) + "): ";
    for (KELWindow window : Windows())
        text += NameOf(window) + " ";
    return text + "}";
}
}
