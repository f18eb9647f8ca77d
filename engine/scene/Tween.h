#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine
{
ENGINE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InExpo,
    OutExpo, InOutExpo)

enum class Loop
{
    Restart,
    BackAndForth,
};

namespace detail
{
/// One tween or pause of a timeline.
struct TweenStep
{
    std::function<std::function<void(float)>()>
        begin;   // reads the start value and returns the setter for a progress of 0 to 1
    std::function<void(float)> apply;   // once it has begun
    double delay = 0;
    double duration = 0;
    engine::Ease ease = engine::Ease::OutQuad;
    int loops = 1;   // below 0: without end
    Loop loop = Loop::Restart;
    std::function<void()> onStep;
    std::function<void()> onDone;

    double Length() const { return loops < 0 ? 1e30 : delay + duration * loops; }
};

struct Timeline
{
    std::string id;
    std::vector<TweenStep> steps;
    double timeScale = 1;
    double time = 0;   // within the present step
    size_t step = 0;
    bool isPlaying = true;
    bool hasOwner = false;
    Weak<Object> owner;
    std::function<void()> onDone;
};

std::shared_ptr<Timeline> Play(std::shared_ptr<Timeline> timeline);
}

/// Changes a value over game time. It begins with the next frame, from the value that it finds at its own start.
class Tween
{
public:
    /// T is an int, a float, a vector or a colour. Euler angles are a vector, so 720 degrees are two turns.
    template<class T> static Tween To(std::function<T()> get, std::function<void(T)> set, T goal, double duration)
    {
        return Tween(duration, [=]() -> std::function<void(float)> {
            T from = get();
            return [=](float share) { set(Between(from, goal, share)); };
        });
    }
    /// The goal is added to the value that it starts from.
    template<class T> static Tween By(std::function<T()> get, std::function<void(T)> set, T way, double duration)
    {
        return Tween(duration, [=]() -> std::function<void(float)> {
            T from = get();
            return [=](float share) { set(Between(from, T(from + way), share)); };
        });
    }

    Tween Ease(engine::Ease ease) const { return Step().ease = ease, *this; }
    Tween Delay(double seconds) const { return Step().delay = seconds, *this; }
    /// Below 0: without end.
    Tween Loops(int count, Loop loop = Loop::Restart) const { return Step().loops = count, Step().loop = loop, *this; }
    Tween OnStep(std::function<void()> function) const { return Step().onStep = std::move(function), *this; }
    Tween OnDone(std::function<void()> function) const { return Step().onDone = std::move(function), *this; }
    /// The tween stops without OnDone when the object is destroyed.
    Tween Bound(Object& object) const { return m_timeline->owner = object, m_timeline->hasOwner = true, *this; }
    Tween Named(std::string id) const { return m_timeline->id = std::move(id), *this; }

    bool IsPlaying() const { return m_timeline->isPlaying; }
    /// Stops where it stands, without OnDone.
    void Kill() const { m_timeline->isPlaying = false; }
    /// Jumps to the end.
    void Complete() const;

private:
    friend class Sequence;
    Tween(double duration, std::function<std::function<void(float)>()> begin);
    detail::TweenStep& Step() const { return m_timeline->steps[0]; }

    static float Between(float a, float b, float share) { return a + (b - a) * share; }
    static int Between(int a, int b, float share) { return Rounded(a + double(b - a) * share); }
    template<class V> static V Between(V a, V b, float share) { return a * (1 - share) + b * share; }

    std::shared_ptr<detail::Timeline> m_timeline;
};

/// Tweens and pauses one after another.
class Sequence
{
public:
    explicit Sequence(std::string id = "");

    Sequence Pause(double seconds) const;
    Sequence Append(const Tween& tween) const;   // the sequence takes over the tween
    Sequence Call(std::function<void()> function) const;
    Sequence TimeScale(double scale) const { return m_timeline->timeScale = scale, *this; }
    Sequence OnDone(std::function<void()> function) const { return m_timeline->onDone = std::move(function), *this; }
    Sequence Bound(Object& object) const { return m_timeline->owner = object, m_timeline->hasOwner = true, *this; }

    double Duration() const;
    bool IsPlaying() const { return m_timeline->isPlaying; }
    /// From the beginning, with the values of the first start.
    void Restart() const;
    void Kill() const { m_timeline->isPlaying = false; }
    void Complete() const;

private:
    std::shared_ptr<detail::Timeline> m_timeline;
};

/// Every tween and sequence that plays.
class Tweens
{
public:
    static void Kill(const std::string& id);
    static void Complete(const std::string& id);
    /// The ids of what plays now; one that has none is an empty text.
    static std::vector<std::string> Playing();

    // For the frame loop
    void Frame(double seconds);

private:
    friend std::shared_ptr<detail::Timeline> detail::Play(std::shared_ptr<detail::Timeline> timeline);
    std::vector<std::shared_ptr<detail::Timeline>> m_playing;
};
}
