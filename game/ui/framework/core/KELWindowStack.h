#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ui/framework/core/KELController.h"

namespace KV
{
/// The open windows, one of each kind. What is drawn on top is another matter: the order of their objects.
class KELWindowStack
{
public:
    bool Add(KELController& controller);   // under its view's window; false: there is one already
    bool Remove(KELWindow window) { return m_windows.Remove(window); }
    bool Contains(KELWindow window) const { return bool(m_windows.Get(window)); }
    engine::Ref<KELController> operator[](KELWindow window) const;   // one that isn't open is worth an error line
    int Count() const { return int(m_windows.Count()); }
    std::string ToString() const;

    // A copy, so that windows may open and close during a walk
    std::vector<KELWindow> Windows() const { return m_windows.Keys(); }
    std::vector<engine::Ref<KELController>> Controllers() const { return m_windows.Values(); }

private:
    engine::OrderedMap<KELWindow, engine::Ref<KELController>> m_windows;
};
}
