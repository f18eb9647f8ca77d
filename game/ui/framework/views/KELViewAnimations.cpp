/*
 * Plays a view's animation sets one after another through a queue. PlayAnimation filters the
 * event, queues it and launches the front of the queue, unless Stack makes it wait for a running
 * animation. When a set ends, it calls AnimationSetCallBack, which clears the animating flag,
 * applies the event's lasting effect, such as deactivating or destroying the object, and launches
 * the next. Close and Kill take the same path without a set, through AnimationEmptyCallBack. Once
 * the queue is empty, started cyclic sets that have stopped playing are queued again.
 */
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
using Source = KELDebug::Source;

namespace
{
/// Maps a view event to the animation event of the same name. MouseHover, Show and Hide have none.
std::optional<KELAnimationEvent> AnimationOf(KELViewEvent event)
{
    // The table is built on the first call and then indexed by the event's number, so Members must
    // list the events by value from 0 without gaps. A name that doesn't parse leaves an empty
    // entry, which keeps the later ones in place.
    static const std::vector<std::optional<KELAnimationEvent>> animations = [] {
        std::vector<std::optional<KELAnimationEvent>> all;
        for (KELViewEvent viewEvent : Members<KELViewEvent>())
            all.push_back(Parse<KELAnimationEvent>(NameOf(viewEvent)));
        return all;
    }();
    return animations[size_t(event)];
}
}

void KELView::PerformAnimation(KELViewEvent event)
{
    if (std::optional<KELAnimationEvent> animation = AnimationOf(event))
        PlayAnimation(*animation);
}

KELAnimation* KELView::GetSet(KELAnimationEvent event)
{
    // The first match wins, whereas ForEachSet changes every set of the event. The pointer leads
    // into m_sets and is valid only while that vector isn't resized.
    for (KELAnimation& set : m_sets)
        if (set.Event() == event)
            return &set;
    return nullptr;
}

void KELView::PlayAnimation(KELAnimationEvent event)
{
    // Close and Kill must go on without a set, because PostAnimationEffects is what ends the
    // closing state and destroys the view.
    bool hasEffects = event == KELAnimationEvent::Kill || event == KELAnimationEvent::Close;
    if (!GetSet(event) && !hasEffects)
        return;
    // A dying view plays only Kill; a closing window plays only Close and Kill.
    bool isClosing = m_type == KELViewType::Window && m_state.closing;
    if (m_state.dying ? event != KELAnimationEvent::Kill : isClosing && !hasEffects)
        return;
    // Outside Stack the new event replaces whatever waits. Break also stops the tweens that are
    // already running.
    if (m_superposition != KELSuperposition::Stack)
        m_animationsQueue.clear();
    if (m_superposition == KELSuperposition::Break)
    {
        Tweens::Kill(m_id);
        Tweens::Kill(m_id + "_B");
    }
    // A Close that cancelled its waiting opposite is never played, so no callback will come for
    // it; its effects are applied here instead.
    if (!AddAnimationToQueue(event) && event == KELAnimationEvent::Close)
        PostAnimationEffects(event);
    // Under Stack a running animation keeps the queue waiting, and its callback launches the next
    // one.
    if (m_superposition != KELSuperposition::Stack || !IsAnimating())
        LaunchAnimationFromQueue();
}

bool KELView::AddAnimationToQueue(KELAnimationEvent event)
{
    // A duplicate is dropped but still reported as queued, so that PlayAnimation doesn't complete
    // a waiting Close early.
    if (!m_animDoubling && std::ranges::find(m_animationsQueue, event) != m_animationsQueue.end())
        return true;
    KELAnimationEvent opposite = KELTools::GetInverseAnimationEvent(event);
    auto waiting = std::ranges::find(m_animationsQueue, opposite);
    // An event may be its own inverse. Without the comparison, a second copy allowed by
    // m_animDoubling would erase the first instead of joining it.
    if (opposite != event && waiting != m_animationsQueue.end())
    {
        m_animationsQueue.erase(waiting);
        return false;
    }
    m_animationsQueue.push_back(event);
    KELDebug::Log(Source::ViewAnimation, *this, "Added to queue: {0}", event);
    return true;
}

void KELView::LaunchAnimationFromQueue()
{
    if (m_isDestroyed)
        return;
    if (m_animationsQueue.empty())
        return LaunchCyclicAnimation();
    // The event leaves the queue before it plays, so a callback or a nested launch can't take it
    // again.
    KELAnimationEvent event = m_animationsQueue.front();
    m_animationsQueue.erase(m_animationsQueue.begin());
    KELAnimation* set = GetSet(event);
    if (!set)
        return AnimationEmptyCallBack(event);

    KELDebug::Log(Source::ViewAnimation, *this, "Playing queued: {0}", event);
    // Set before Play, so that a callback arriving during Play has the last word.
    if (!set->IsCyclic())
        m_state.animating = true;
    std::erase(m_cyclicStarted, event);
    set->Play(1, m_index);
    if (set->IsCyclic() && set->IsPlaying())   // an empty cyclic set would restart endlessly
        m_cyclicStarted.push_back(event);
}

void KELView::LaunchCyclicAnimation()
{
    // Only sets listed in m_cyclicStarted restart, which is why clearing that list lets the
    // current cycle finish and then stops.
    for (KELAnimation& set : m_sets)
    {
        bool isStarted = std::ranges::find(m_cyclicStarted, set.Event()) != m_cyclicStarted.end();
        if (set.IsCyclic() && isStarted && !set.IsPlaying())
            PlayAnimation(set.Event());
    }
}

void KELView::AnimationSetCallBack(KELAnimation& set)
{
    KELAnimationEvent event = set.Event();
    // Cleared before the handlers run, so an animation that one of them requests can launch
    // immediately.
    m_state.animating = false;
    m_onAnimationCompleted(*m_controller, event);
    if (!PostAnimationEffects(event) && !m_animationsQueue.empty() &&
        m_animationsQueue.front() != KELAnimationEvent::Enable)
    {
        // The view is inactive, so queued animations are dropped. A queued close or kill takes effect at once.
        m_animationsQueue.clear();
        if (m_state.dying)
            Destroy();
        else if (m_state.closing)
            PostAnimationEffects(KELAnimationEvent::Close);
        return;
    }
    // A pointer that entered while the view was closed or disabled only set the hovered flag, so
    // the highlight is played now. PlayAnimation launches the queue itself.
    bool isShown = event == KELAnimationEvent::Open || event == KELAnimationEvent::Enable;
    if (isShown && m_state.hovered && !m_state.dying && GetSet(KELAnimationEvent::MouseIn))
        PlayAnimation(KELAnimationEvent::MouseIn);
    else
        LaunchAnimationFromQueue();
}

/// Completes a Close or Kill that has no animation set.
void KELView::AnimationEmptyCallBack(KELAnimationEvent event)
{
    m_state.animating = false;
    PostAnimationEffects(event);
    LaunchAnimationFromQueue();
}

/// Returns false when the view was deactivated or destroyed. Whoever has enabled or disabled the view since the
/// animation began is obeyed.
bool KELView::PostAnimationEffects(KELAnimationEvent event)
{
    const KELAnimation* set = GetSet(event);
    switch (event)
    {
    case KELAnimationEvent::Close:
        m_state.closing = false;
        // Only a window is killed after closing, and a set can prevent that. Kill performs an
        // event of its own, so the view may still play a Kill animation before it is destroyed.
        if (m_type == KELViewType::Window && (!set || set->KillsOnComplete()))
            Kill();
        return true;
    case KELAnimationEvent::Enable:
        if (m_state.Enabled())
            Here().SetActive(true);
        return true;
    case KELAnimationEvent::Disable:
        if (m_state.Enabled() || !set || !set->DisablesOnComplete())
            return true;
        if (set->IsEnabled())
            Here().SetActive(false);
        return false;
    case KELAnimationEvent::Kill:
        Destroy();
        return false;
    default:
        return true;
    }
}

void KELView::KillTweens() { Tweens::Kill(m_id); }

void KELView::DestroyAnimations()
{
    for (KELAnimation& set : m_sets)
        set.Clear();
    m_cyclicStarted.clear();
}

// The body is in this source file, so other source files can't instantiate it.
template<class F> void KELView::ForEachSet(KELAnimationEvent event, F change)
{
    for (KELAnimation& set : m_sets)
        if (set.Event() == event)
            change(set);
}

template<class F> void KELView::ForEachItem(KELAnimationEvent event, F change)
{
    ForEachSet(event, [&](KELAnimation& set) {
        for (KELAnimation::Item& item : set.Items())
            change(item);
    });
}

void KELView::SetAnimationTime(KELAnimationEvent event, float time)
{
    ForEachItem(event, [&](KELAnimation::Item& item) { item.time = time; });
}

void KELView::SetAnimationDelay(KELAnimationEvent event, float delay)
{
    ForEachItem(event, [&](KELAnimation::Item& item) { item.delay = delay; });
}

void KELView::SetAnimationIBDDelay(KELAnimationEvent event, float delay)
{
    ForEachItem(event, [&](KELAnimation::Item& item) { item.indexBasedDelay = delay; });
}

void KELView::SetAnimationEase(KELAnimationEvent event, Ease ease)
{
    ForEachItem(event, [&](KELAnimation::Item& item) { item.ease = ease; });
}

void KELView::SetAnimationGlobalDelay(KELAnimationEvent event, float delay)
{
    ForEachSet(event, [&](KELAnimation& set) { set.SetDelay(delay); });
}

void KELView::SetAnimationValue(KELAnimationEvent event, KELAnimation::Type type, Vec4 value)
{
    // The search runs through the sets in order and ends at the first item that matches both event
    // and type.
    for (KELAnimation& set : m_sets)
        for (KELAnimation::Item& item : set.Items())
            if (set.Event() == event && item.type == type)
            {
                item.newValue = value;
                return;
            }
}

void KELView::SetAnimationValue(KELAnimationEvent event, int item, Vec4 value)
{
    // An index outside a set is ignored for that set: with two items, 0 and 1 are changed and 2
    // does nothing.
    ForEachSet(event, [&](KELAnimation& set) {
        if (item >= 0 && item < int(set.Items().size()))
            set.Items()[item].newValue = value;
    });
}
}
