/*
 * Holds back requests for pages and windows and decides when the next may follow. MustWait judges
 * a request, Add stores it and TakeNext makes one current; WindowClosed and HangarAppeared then
 * tell whether another may be taken. A hangar scene starts with both hangar flags false, and they
 * turn true as it is laid out and then appears. Other scenes start with both true.
 */
#include "game/ui/framework/pages/LayoutQueue.h"

#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

namespace
{
std::string QueueText(const std::vector<Ref<KELParams>>& queue)
{
    ValueList requests;
    for (const Ref<KELParams>& request : queue)
        requests.push_back(request->ToString());
    return KELTools::ToStringF(requests);
}

/// The hangar's coach comes last, since the queue is emptied when he leaves.
bool IsForCoach(const KELParams& request)
{
    return request.Contains<KELWindow>() && request.Get<KELWindow>() == KELWindow::Tutorial;
}
}

bool LayoutQueue::MustWait(const KELParams& request, VNPage shownPage) const
{
    // The order of the checks matters: in a battle or during a tutorial nothing waits, whatever
    // the hangar flags say.
    if (NIMBOManager::IsBattle() || KELGUI::WindowExists(KELWindow::Tutorial) ||
        KELGUI::WindowExists(KELWindow::TutorialClans))
        return false;
    const bool isWindow = request.Contains<KELWindow>();
    if (isWindow && request.Get<KELWindow>() == KELWindow::TutorialClans)
        return false;
    // The coach queues behind anything that already waits, even before the hangar is laid out.
    if (IsForCoach(request) && !m_waiting.empty())
        return true;
    KELDebug::Log(
        Source::Temp, "{0} {1} {2} {3} {4}", m_isHangarLaidOut, m_hasHangarAppeared, m_page, shownPage, m_window);
    // Has to precede the test of m_hasHangarAppeared. In a fresh hangar scene both flags are
    // false, and without this exit every request would be held back before the hangar is laid out.
    if (!m_isHangarLaidOut)
        return false;
    const bool wouldPointAtNothing = IsForCoach(request) && shownPage != VNPage::Hangar;
    if (!m_hasHangarAppeared || wouldPointAtNothing)
        return true;
    // A window waits while the current window exists, a page while the current page is still
    // shown. With Shop current, a page request waits on Shop and passes once the player is back in
    // the hangar.
    return isWindow ? KELGUI::WindowExists(m_window) : shownPage == m_page;
}

void LayoutQueue::Add(const Ref<KELParams>& request)
{
    m_waiting.push_back(request);
    if (request->Contains<VNPage>())
        KELDebug::Log(Source::Temp, "<color=green>Page {0} added to queue</color>", request->Get<VNPage>());
    else
        KELDebug::Log(Source::Temp, "<color=green>Window {0} added to queue</color>", request->Get<KELWindow>());
}

Ref<KELParams> LayoutQueue::TakeNext()
{
    if (m_waiting.empty())
        return {};
    // Takes the oldest request that is not for the coach. A queue of Tutorial, Shop yields Shop
    // first and Tutorial on the next call.
    auto next = std::ranges::find_if_not(m_waiting, [](const auto& request) { return IsForCoach(*request); });
    if (next == m_waiting.end())
        next = m_waiting.begin();
    // Copied before the erase, which removes the element that the iterator points to.
    Ref<KELParams> request = *next;
    m_waiting.erase(next);
    KELDebug::Log(Source::Temp, "QUEUE: {0}", QueueText(m_waiting));
    // Only one half of the current request is replaced: a window leaves m_page as it was, and a
    // page leaves m_window.
    if (request->Contains<KELWindow>())
    {
        SetCurrent(request->Get<KELWindow>());
        KELDebug::Log(Source::Temp, "<color=green>RequestedWindow</color> {0}", m_window);
    }
    else
    {
        SetCurrent(request->Get<VNPage>());
        KELDebug::Log(Source::Temp, "<color=green>RequestedPage</color> {0}", m_page);
    }
    return request;
}

void LayoutQueue::Withdraw(KELWindow window)
{
    std::erase_if(m_waiting, [=](const Ref<KELParams>& request) {
        return request->Contains<KELWindow>() && request->Get<KELWindow>() == window;
    });
}

void LayoutQueue::ForgetCurrent()
{
    m_window = KELWindow::None;
    m_page = VNPage::None;
}

bool LayoutQueue::WindowClosed(KELWindow window)
{
    // Closing a window other than the current one does not move the queue on.
    if (window != m_window)
        return false;
    m_window = KELWindow::None;
    return m_hasHangarAppeared;   // otherwise the hangar's appearance will let the next one follow
}

bool LayoutQueue::HangarAppeared()
{
    m_hasHangarAppeared = true;
    m_page = VNPage::None;
    if (KELGUI::WindowExists(m_window))
        return false;   // the hangar was laid out twice, and the first time has opened it
    m_window = KELWindow::None;
    return true;
}
}
