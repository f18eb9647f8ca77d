/*
 * Plays timelines, which are lists of steps that run one after another. A Tween is a timeline of
 * one step; a Sequence collects several. Play enters a timeline into the World's list,
 * Tweens::Frame moves it by the scaled seconds of the frame, and Advance carries time left over
 * from one step into the next. Stopping only clears isPlaying, and Frame drops the entry after its
 * walk. Callbacks may stop, restart or start timelines, so the order of the state changes around
 * them matters.
 */
#include "engine/scene/Tween.h"

#include "engine/scene/World.h"

#include <tweeny/easing.h>

namespace engine
{
using detail::Timeline;
using detail::TweenStep;

namespace
{
float Eased(Ease ease, float share)
{
    using namespace tweeny;
    switch (ease)
    {
    case Ease::Linear:
        return share;
    case Ease::InSine:
        return easing::sinusoidalIn.run(share, 0.f, 1.f);
    case Ease::OutSine:
        return easing::sinusoidalOut.run(share, 0.f, 1.f);
    case Ease::InOutSine:
        return easing::sinusoidalInOut.run(share, 0.f, 1.f);
    case Ease::InQuad:
        return easing::quadraticIn.run(share, 0.f, 1.f);
    case Ease::OutQuad:
        return easing::quadraticOut.run(share, 0.f, 1.f);
    case Ease::InOutQuad:
        return easing::quadraticInOut.run(share, 0.f, 1.f);
    case Ease::InCubic:
        return easing::cubicIn.run(share, 0.f, 1.f);
    case Ease::OutCubic:
        return easing::cubicOut.run(share, 0.f, 1.f);
    case Ease::InOutCubic:
        return easing::cubicInOut.run(share, 0.f, 1.f);
    case Ease::InExpo:
        return easing::exponentialIn.run(share, 0.f, 1.f);
    case Ease::OutExpo:
        return easing::exponentialOut.run(share, 0.f, 1.f);
    case Ease::InOutExpo:
        return easing::exponentialInOut.run(share, 0.f, 1.f);
    }
    // Reached only with a value outside the enumeration, which then runs linearly.
    return share;
}

/// Applies a tween's value at this local time.
void ApplyAt(TweenStep& step, double time)
{
    time -= step.delay;
    // Pauses and calls have no begin. During a delay the time is below 0, so the start value is
    // read only once the delay is over.
    if (!step.begin || time < 0)
        return;
    // Kept once made, so that further loops and a Restart use the first start value again.
    if (!step.apply)
        step.apply = step.begin();
    // With a duration of 2 and 3 loops, time 5 gives legs 2.5, so leg 2 at share 0.5. At time 6
    // the tween is at its end and shows leg 2 at share 1, not the start of a fourth leg. With a
    // duration of 0, legs equals loops, so a finite tween ends at once.
    double legs = step.duration > 0 ? time / step.duration : step.loops;
    bool isAtEnd = step.loops >= 0 && legs >= step.loops;
    int leg = isAtEnd ? std::max(step.loops - 1, 0) : int(legs);
    float share = isAtEnd ? 1 : float(legs - leg);
    // Odd legs run backwards, so 2 loops end at the start value: leg 1 has its share of 1 turned
    // into 0.
    if (step.loop == Loop::BackAndForth && leg % 2 == 1)
        share = 1 - share;
    // The ends bypass the curve, so the setter gets exactly 0 or 1 there.
    step.apply(share == 0 || share == 1 ? share : Eased(step.ease, share));
    if (step.onStep)
        step.onStep();
}

/// Advances the timeline, across as many tweens as that covers.
void Advance(Timeline& timeline, double seconds)
{
    // With steps of 1 and 2 seconds, a time of 0.9 and 0.3 more seconds, the first step is applied
    // at its end, 1, and the second starts with the remaining 0.2.
    timeline.time += seconds;
    while (timeline.isPlaying && timeline.step < timeline.steps.size())
    {
        size_t place = timeline.step;
        double length = timeline.steps[place].Length();
        ApplyAt(timeline.steps[place], std::min(timeline.time, length));
        if (!timeline.isPlaying || timeline.step != place)
            return;   // its own callback has stopped or restarted it
        if (timeline.time < length)
            return;
        timeline.time -= length;
        // Moved on before the callback, so that a Restart within it, which sets the step to 0,
        // isn't undone.
        ++timeline.step;
        // Called through a copy, since the callback may append steps and so move the stored
        // function.
        if (auto done = timeline.steps[place].onDone)
            done();
    }
    if (!timeline.isPlaying || timeline.step < timeline.steps.size())
        return;
    // Cleared before the callback, so that a Restart within it lasts.
    timeline.isPlaying = false;
    if (auto done = timeline.onDone)
        done();
}

void CompleteNow(Timeline& timeline)
{
    // Adds just the time that each step lacks, so final values and callbacks come in their usual
    // order. A step without end can't be completed: the timeline stops before it.
    while (timeline.isPlaying && timeline.step < timeline.steps.size() && timeline.steps[timeline.step].loops >= 0)
        Advance(timeline, timeline.steps[timeline.step].Length() - timeline.time);
    timeline.isPlaying = false;
}
}

std::shared_ptr<Timeline> detail::Play(std::shared_ptr<Timeline> timeline)
{
    timeline->isPlaying = true;
    auto& playing = World::Current().TheTweens().m_playing;
    // A stopped timeline may still be in the list until Frame drops it. Entered twice, it would
    // advance twice a frame.
    if (std::ranges::find(playing, timeline) == playing.end())
        playing.push_back(timeline);
    return timeline;
}

Tween::Tween(double duration, std::function<std::function<void(float)>()> begin)
    : m_timeline(detail::Play(std::make_shared<Timeline>()))
{
    // The chained setters, such as Delay and Ease, write into this step before the first Frame
    // reaches it.
    TweenStep& step = m_timeline->steps.emplace_back();
    step.begin = std::move(begin);
    step.duration = duration;
}

void Tween::Complete() const { CompleteNow(*m_timeline); }

Sequence::Sequence(std::string id) : m_timeline(detail::Play(std::make_shared<Timeline>()))
{
    m_timeline->id = std::move(id);
}

Sequence Sequence::Pause(double seconds) const
{
    // Without a begin the step only lets its delay pass: Pause(0.5) has the length 0.5 + 0 * 1.
    m_timeline->steps.emplace_back().delay = seconds;
    return *this;
}

Sequence Sequence::Append(const Tween& tween) const
{
    // Stopped as a timeline of its own, or it would also run beside the sequence. The step is
    // copied, so a tween must be set up fully before it is appended.
    tween.Kill();
    m_timeline->steps.push_back(tween.m_timeline->steps[0]);
    return *this;
}

Sequence Sequence::Call(std::function<void()> function) const
{
    // Its length is 0, so it runs in the same Advance that finishes the step before it.
    m_timeline->steps.emplace_back().onDone = std::move(function);
    return *this;
}

double Sequence::Duration() const
{
    double duration = 0;
    for (const TweenStep& step : m_timeline->steps)
        duration += step.Length();
    return duration;
}

void Sequence::Restart() const
{
    // Goes from last to first, so that the first start value remains when steps share a target:
    // after 0 to 5 and 5 to 9, it sets 5 and then 0.
    for (auto step = m_timeline->steps.rbegin(); step != m_timeline->steps.rend(); ++step)
        if (step->apply)
            step->apply(0);
    m_timeline->time = 0;
    m_timeline->step = 0;
    detail::Play(m_timeline);
}

void Sequence::Complete() const { CompleteNow(*m_timeline); }

void Tweens::Kill(const std::string& id)
{
    for (const std::shared_ptr<Timeline>& timeline : World::Current().TheTweens().m_playing)
        if (timeline->id == id)
            timeline->isPlaying = false;
}

void Tweens::Complete(const std::string& id)
{
    // Walks a copy, since the callbacks may start tweens and so change m_playing.
    for (const std::shared_ptr<Timeline>& timeline : std::vector(World::Current().TheTweens().m_playing))
        if (timeline->id == id)
            CompleteNow(*timeline);
}

std::vector<std::string> Tweens::Playing()
{
    std::vector<std::string> ids;
    for (const std::shared_ptr<Timeline>& timeline : World::Current().TheTweens().m_playing)
        if (timeline->isPlaying)
            ids.push_back(timeline->id);
    return ids;
}

void Tweens::Frame(double seconds)
{
    size_t count = m_playing.size();   // tweens started meanwhile begin in the next frame
    for (size_t i = 0; i < count; ++i)
    {
        // A copy of the pointer, as a callback may make the list grow and move its entries.
        std::shared_ptr<Timeline> timeline = m_playing[i];
        // A destroyed owner reads as null; hasOwner tells this from a timeline that was never
        // bound.
        if (timeline->hasOwner && !timeline->owner)
            timeline->isPlaying = false;
        if (timeline->isPlaying &&
            !World::Guard("a tween failed", nullptr, [&] { Advance(*timeline, seconds * timeline->timeScale); }))
            timeline->isPlaying = false;
    }
    // Removed only after the walk, so that the indices above stay valid.
    std::erase_if(m_playing, [](const std::shared_ptr<Timeline>& timeline) { return !timeline->isPlaying; });
}
}
