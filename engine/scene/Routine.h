#pragma once

#include "engine/base/objects/Object.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>

namespace engine
{
class Component;
class Routine;

namespace detail
{
/// What a routine waits for.
enum class WaitKind : uint8_t
{
    Nothing,
    NextFrame,
    Seconds,
    RealSeconds,
    Until,
    PhysicsStep,
    AfterDrawing,
    Part,   // a nested routine
};

struct RunState;

struct RoutinePromise
{
    WaitKind wait = WaitKind::Nothing;
    double seconds = 0;
    std::function<bool()> test;
    std::shared_ptr<struct RoutineFrame> part;
    std::exception_ptr error;
    Weak<Object> owner;   // the object whose method the routine is
    bool hasOwner = false;

    RoutinePromise() = default;
    template<class Self, class... A> explicit RoutinePromise(Self& self, A&...)
    {
        static_assert(
            !requires { &Self::operator(); }, "a routine is no lambda: its captures end at the first wait");
        if constexpr (std::is_base_of_v<Object, Self>)
        {
            owner = Weak<Object>(static_cast<Object&>(self));
            hasOwner = true;
        }
    }

    Routine get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
};

struct RoutineFrame
{
    std::coroutine_handle<RoutinePromise> handle;
    ~RoutineFrame() { handle.destroy(); }
};

template<class T>
inline constexpr bool canOutliveCall =
    !std::is_reference_v<T> && !std::is_same_v<std::remove_cv_t<T>, std::string_view>;

struct Wait
{
    WaitKind kind;
    double seconds;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<RoutinePromise> handle) const
    {
        handle.promise().wait = kind;
        handle.promise().seconds = seconds;
    }
    void await_resume() const {}
};

template<class Test> struct WaitUntil
{
    Test test;

    bool await_ready() { return test(); }
    void await_suspend(std::coroutine_handle<RoutinePromise> handle)
    {
        handle.promise().wait = WaitKind::Until;
        handle.promise().test = test;
    }
    void await_resume() const {}
};
}

/// A coroutine that can wait across frames. It starts when it is run, and copies refer to the same coroutine. Its
/// parameters must be values and Refs. It is stopped when the object whose method it is gets destroyed.
class Routine
{
public:
    using promise_type = detail::RoutinePromise;

    Routine() = default;
    bool IsDone() const { return !m_frame || m_frame->handle.done(); }
    explicit operator bool() const { return bool(m_frame); }
    bool operator==(const Routine&) const = default;

    // Awaiting a Routine nests it in the caller, and both are stopped together.
    bool await_ready() const { return IsDone(); }
    void await_suspend(std::coroutine_handle<promise_type> handle) const
    {
        handle.promise().wait = detail::WaitKind::Part;
        handle.promise().part = m_frame;
    }
    void await_resume() const {}

private:
    friend detail::RoutinePromise;
    friend class Routines;
    explicit Routine(std::shared_ptr<detail::RoutineFrame> frame) : m_frame(std::move(frame)) {}

    std::shared_ptr<detail::RoutineFrame> m_frame;
};

inline Routine detail::RoutinePromise::get_return_object()
{
    return Routine(std::make_shared<RoutineFrame>(std::coroutine_handle<RoutinePromise>::from_promise(*this)));
}

/// A handle to a running routine. Awaiting it waits for its end, which never comes if it was stopped. The two routines
/// stay independent.
class Run
{
public:
    Run() = default;
    bool IsDone() const;   // it finished, and was not stopped
    bool IsRunning() const;   // neither ended nor stopped

    bool await_ready() const { return IsDone(); }
    void await_suspend(std::coroutine_handle<detail::RoutinePromise> handle) const;
    void await_resume() const {}

private:
    friend class Routines;
    std::shared_ptr<detail::RunState> m_state;
};

inline detail::Wait NextFrame() { return {detail::WaitKind::NextFrame, 0}; }   // never the same one
/// Game time; 0 means the next frame.
inline detail::Wait Seconds(double seconds) { return {detail::WaitKind::Seconds, seconds}; }
inline detail::Wait RealSeconds(double seconds) { return {detail::WaitKind::RealSeconds, seconds}; }
inline detail::Wait PhysicsStep() { return {detail::WaitKind::PhysicsStep, 0}; }
inline detail::Wait AfterDrawing() { return {detail::WaitKind::AfterDrawing, 0}; }

/// Waits until the predicate holds; it is tested at once, then once a frame. It may capture the routine's locals by
/// reference, but no objects by value: the compiler destroys such temporaries twice.
template<class Test>
requires std::predicate<Test&> detail::WaitUntil<Test> Until(Test test)
{
    static_assert(std::is_trivially_destructible_v<Test>, "capture by reference");
    return {test};
}

/// Scene, bundle and web operations.
template<class Operation>
requires requires(Operation& operation) { operation.IsDone(); }
auto Until(Operation& operation)
{
    return Until([&operation] { return bool(operation.IsDone()); });
}
}

/// Rejects at compile time the parameters that would dangle after the first wait. The first may be `this`; routine
/// methods aren't const, so a const reference there is a real parameter.
template<class First, class... A> struct std::coroutine_traits<engine::Routine, First, A...>
{
    static_assert((engine::detail::canOutliveCall<A> && ...), "a routine takes values and Refs");
    static_assert(engine::detail::canOutliveCall<First> ||
        (std::is_class_v<std::remove_reference_t<First>> && !std::is_const_v<std::remove_reference_t<First>>));
    using promise_type = engine::detail::RoutinePromise;
};
