#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/VNPage.h"

namespace KV
{
class KELParams;
enum class KELWindow : int;

/// Requests for pages and windows. In the hangar each waits until the player is done with the previous one.
class LayoutQueue
{
public:
    bool MustWait(const KELParams& request, VNPage shownPage) const;
    void Add(const engine::Ref<KELParams>& request);
    /// The next request, which is then the current one; none when nothing waits.
    engine::Ref<KELParams> TakeNext();
    void Clear() { m_waiting.clear(); }
    void Withdraw(KELWindow window);

    // The request that the player is busy with
    void SetCurrent(VNPage page) { m_page = page; }
    void SetCurrent(KELWindow window) { m_window = window; }
    void ForgetCurrent();
    // Both return whether the next request may follow.
    bool WindowClosed(KELWindow window);
    bool HangarAppeared();

    void SceneLoaded(bool isHangar) { m_isHangarLaidOut = m_hasHangarAppeared = !isHangar; }
    void HangarLaidOut() { m_isHangarLaidOut = true; }

private:
    std::vector<engine::Ref<KELParams>> m_waiting;   // oldest first
    VNPage m_page = VNPage::None;   // this and the next are the current request
    KELWindow m_window{-1};   // None
    bool m_isHangarLaidOut = false;
    bool m_hasHangarAppeared = false;
};
}
