/*
 * Carries view events and finished animations from the controller where they start up its chain of
 * parents. At each stop a controller answers through OwnEventMethod when its own view sent the
 * event, otherwise through ChildEventMethod, and these two turn the event kind into hook calls.
 * The climb ends at a Root view, at a controller without a parent, or below a parent that doesn't
 * receive child events. Hover thresholds are kept per controller: TakeHover spends them and
 * ResetHoverTimes makes them usable again when the mouse leaves.
 */
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
// View events bubble up the tree. Only clicks reach the root.

void KELController::OnViewEvent(const KELViewEventArgs& e)
{
    for (Ref<KELController> at = this; at; at = at->m_parent)
    {
        if (at->ViewIsOwn(e.Sender()))
            at->OwnEventMethod(e);
        else
            at->ChildEventMethod(e);

        const Ref<KELController>& parent = at->m_parent;
        if (at->View().Type() == KELViewType::Root || !parent || !parent->m_receiveChildEvents)
            return;
        // A click passes this check and goes on to the root; an Open from the same view ends at
        // the last controller below it.
        if (parent->View().Type() == KELViewType::Root && e.viewEvent != KELViewEvent::Click)
            return;
    }
}

void KELController::OnViewAnimationCompletedHandler(KELController& controller, KELAnimationEvent event)
{
    for (Ref<KELController> at = this; at; at = at->m_parent)
    {
        // Animation events have no such rule for clicks, so a root that receives child events
        // hears them too. The controller that was animated is passed along unchanged.
        at->OnViewAnimationCompleted(controller, event);
        if (at->View().Type() == KELViewType::Root || !at->m_parent || !at->m_parent->m_receiveChildEvents)
            return;
    }
}

void KELController::OwnEventMethod(const KELViewEventArgs& e)
{
    switch (e.viewEvent)
    {
    case KELViewEvent::Open:
        return OnViewOpen();
    case KELViewEvent::Close:
        return OnViewClose();
    case KELViewEvent::Select:
        return OnViewSelect(e);
    case KELViewEvent::Deselect:
        return OnViewDeselect();
    case KELViewEvent::Enable:
        return OnViewActivate();
    case KELViewEvent::Disable:
        return OnViewDeactivate();
    case KELViewEvent::MouseIn:
        return OnViewMouseIn();
    case KELViewEvent::MouseOut:
        OnViewMouseOut();
        return ResetHoverTimes();
    case KELViewEvent::MouseDown:
        return OnViewMouseDown(e);
    case KELViewEvent::MouseUp:
        return OnViewMouseUp();
    case KELViewEvent::Click:
        return OnViewClick(e);
    case KELViewEvent::Hold:
        return OnViewHold();
    case KELViewEvent::MouseHover:
        if (std::optional<float> threshold = TakeHover(e.time))
            OnViewHover(*threshold);
        return;
    case KELViewEvent::Kill:
        // The parent is told directly, because the event itself may stop before reaching it, as a
        // Kill does below a root.
        if (m_parent)
            m_parent->UnregisterChild(*this);
        return OnViewDestroy();
    default:
        return;
    }
}

void KELController::ChildEventMethod(const KELViewEventArgs& e)
{
    switch (e.viewEvent)
    {
    case KELViewEvent::Open:
        return OnChildOpen(e);
    case KELViewEvent::Close:
        return OnChildClose(e);
    case KELViewEvent::Select:
        return OnChildSelect(e, true);
    case KELViewEvent::Deselect:
        // OnChildSelect hears both changes, with false here; OnChildDeselect then follows for this
        // one alone.
        OnChildSelect(e, false);
        return OnChildDeselect(e);
    case KELViewEvent::Enable:
        return OnChildActivate(e);
    case KELViewEvent::Disable:
        return OnChildDeactivate(e);
    case KELViewEvent::MouseIn:
        return OnChildMouseIn(e);
    case KELViewEvent::MouseOut:
        OnChildMouseOut(e);
        return ResetHoverTimes();
    case KELViewEvent::MouseDown:
        return OnChildMouseDown(e);
    case KELViewEvent::MouseUp:
        return OnChildMouseUp(e);
    case KELViewEvent::Click:
        return OnChildClick(e);
    case KELViewEvent::Hold:
        return OnChildMouseHold(e);
    case KELViewEvent::MouseHover:
        if (TakeHover(e.time))
            OnChildMouseHover(e);
        return;
    case KELViewEvent::Kill:
        UnregisterChild(e.controller);
        return OnChildDestroy(e);
    default:
        return;
    }
}

bool KELController::Ignores(KELViewEvent event) const
{
    return std::ranges::find(m_ignoreEvents, event) != m_ignoreEvents.end();
}

/// Returns the first armed threshold that the hover time has reached, and disarms it.
std::optional<float> KELController::TakeHover(float time)
{
    // One threshold is taken per call. With 0.5 and 1 armed in that order and a time of 1.2, this
    // call returns 0.5 and the next returns 1; a third returns nothing.
    for (auto& [threshold, isArmed] : m_hoverTimes)
        if (isArmed && threshold <= time)
        {
            isArmed = false;
            return threshold;
        }
    return std::nullopt;
}

void KELController::ResetHoverTimes()
{
    // A controller that ignores MouseHover keeps its thresholds as they are.
    if (!Ignores(KELViewEvent::MouseHover))
        for (auto& [threshold, isArmed] : m_hoverTimes)
            isArmed = true;
}
}
