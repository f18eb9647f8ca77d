#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

void KELView::PointerEntered()
{
    if (m_type != KELViewType::Item || m_state.hovered)
        return;
    if (IsOpened() && IsEnabled())
        Perform(KELViewEvent::MouseIn);
    else
        m_state.hovered = true;
}

void KELView::PointerLeft()
{
    if (m_type != KELViewType::Item || !m_state.hovered)
        return;
    if (IsOpened() && IsEnabled())
        Perform(KELViewEvent::MouseOut);
    if (!m_state.hovered)
        return;
    // A view that was disabled or hidden meanwhile performs no MouseOut, but must not stay lit.
    m_state.hovered = false;
    HearUpdates(false);
    PlayAnimation(KELAnimationEvent::MouseOut);
}

void KELView::PointerPressed(Vec2 position)
{
    m_isPressAllowed = MayClick();
    KELDebug::Log(Source::Input, *this, m_isPressAllowed ? "OnPointerDown" : "OnPointerDown ignored");
    if (m_isPressAllowed && IsOpened() && IsEnabled())
        Perform(KELViewEvent::MouseDown, *KELParams::New({position}));
}

void KELView::PointerReleased()
{
    KELDebug::Log(Source::Input, *this, IsEnabled() ? "OnPointerUp" : "OnPointerUp ignored");
    if (IsOpened() && IsEnabled())
        Perform(KELViewEvent::MouseUp);
    // Reset for a disabled view too, which would otherwise keep repeating.
    m_state.pressed = m_state.holded = false;
}

/// The press and the click of one tap share one permission: a quick tap isn't refused because of its own press, and a
/// press that was ignored makes no click. Nor does one during which the button came to offer something else.
void KELView::PointerClicked()
{
    const bool isAllowed = std::exchange(m_isPressAllowed, false) && DeliberatePress::Counts(Here());
    KELDebug::Log(Source::Input, *this, isAllowed ? "OnPointerClick" : "OnPointerClick ignored");
    if (!isAllowed || !IsOpened() || !IsEnabled())
        return;
    if (!m_hold.ClickPermission())
        return KELDebug::Log(Source::Input, *this, "ignoring click event after hold mode");
    m_lastChildClickTime = Time().RealTime();
    Perform(KELViewEvent::Click);
}

bool KELView::MayClick()
{
    return DeliberatePress::Take(*this) && !BlocksAnimation() && KELGUI::ClickPermission() && ParentClickPermission();
}

bool KELView::BlocksAnimation() const
{
    if (!m_animationBlocksInputLocal || !IsAnimating())
        return KELGUI::BlockingAnimationExists();
    KELDebug::Log(Source::Input, *this, "click aborted: object is animating, local block");
    return true;
}

bool KELView::ParentClickPermission() { return !m_parent || m_parent->ChildrenClickIntervalPermission(); }

/// Asks each ancestor up to the root. Each view that permits the click records its time.
bool KELView::ChildrenClickIntervalPermission()
{
    double now = Time().RealTime();
    if (m_lastChildClickTime && now - *m_lastChildClickTime < m_childrenClickInterval)
    {
        KELDebug::Log(
            Source::Input, *this, "click aborted: children click interval restriction ({0})", m_childrenClickInterval);
        return false;
    }
    m_lastChildClickTime = now;
    return ParentClickPermission();
}

void KELView::HearUpdates(bool hear)
{
    if (std::exchange(m_hearsUpdates, hear) == hear)
        return;
    if (hear)
        KELManager::OnUpdateEvent().Add(Bind<&KELView::OnGUIUpdate>(this));
    else
        KELManager::OnUpdateEvent().Remove(Bind<&KELView::OnGUIUpdate>(this));
}

void KELView::OnGUIUpdate(KELUpdateType)
{
    if (m_state.hovered && !m_controller->Ignores(KELViewEvent::MouseHover))
    {
        Ref<KELParams> param = KELParams::New({float(Time().RealTime() - m_hoverStartTime)});
        m_onState(KELViewEventArgs(*m_controller, KELViewEvent::MouseHover, *param));
    }
    float threshold = m_state.holded ? m_hold.threshold : m_hold.firstThreshold;
    if (m_hold.enabled && m_state.pressed && Time().Time() - m_hold.lastTime >= threshold)
        Hold();
}

/// Performs one repeat. The interval shrinks after every third one; once it is a thousandth of the base, the increment
/// grows too.
void KELView::Hold()
{
    double now = Time().Time();
    m_hold.curStep += 1;
    m_hold.lastTime = now;
    Perform(KELViewEvent::Hold, *KELParams::New({m_hold.increment}));
    if (m_hold.curStep < m_hold.intervalSteps)
        return;

    m_hold.curPhase += 1;
    m_hold.intervalSteps = m_hold.curPhase * 3;
    m_hold.threshold -= m_hold.threshold * m_hold.acceleration;
    if (m_hold.baseThreshold / m_hold.threshold <= 1000)
        return;
    if (m_hold.incrementTime == 0)
        m_hold.incrementTime = now;
    constexpr double mostSquared = 46340;   // the largest number whose square fits an int
    double increment = (now - m_hold.incrementTime) / std::max(m_hold.incrementTime, 0.001);
    m_hold.increment = int(std::clamp(increment, 1.0, mostSquared));
    m_hold.increment *= m_hold.increment;
}
}
