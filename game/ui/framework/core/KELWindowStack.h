#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ui/framework/core/KELController.h"

namespace KV
{
/// The open windows by their id. It doesn't decide the draw order; the sibling order of their objects does.
class KELWindowStack
{
public:
    bool Add(KELController& controller);   // returns false when its window is already open
    bool Remove(KELWindow window) { return m_windows.Remove(window); }
    bool Contains(KELWindow window) const { return bool(m_windows.Get(window)); }
    engine::Ref<KELController> operator[](KELWindow window) const;   // logs an error if the window isn't open
    int Count() const { return int(m_windows.Count()); }
    std::string ToString() const;

    // These return copies, so windows may open and close during an iteration.
    std::vector<KELWindow> Windows() const { return m_windows.Keys(); }
    std::vector<engine::Ref<KELController>> Controllers() const { return m_windows.Values(); }

private:
    engine::OrderedMap<KELWindow, engine::Ref<KELController>> m_windows;
};
}
