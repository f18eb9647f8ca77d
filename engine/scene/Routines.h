#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine
{
class Clock;

namespace detail
{
/// A running routine with its nested routines, the innermost last.
struct RunState
{
    std::vector<std::shared_ptr<RoutineFrame>> frames;
    Component* owner = nullptr;   // none once it has ended
    bool isInside = false;   // it is executing right now
    bool isStopped = false;
    bool isDone = false;
};
}

/// The scheduler of routines and timers. Those that are due run in the order in which they were started.
class Routines
{
public:
    explicit Routines(const Clock& clock) : m_clock(clock) {}

    Run Start(Component& owner, const Routine& routine);
    void Stop(Run& run);
    void StopAll(Component& owner);

    void Call(Component& owner, double delay, double period, std::function<void()> action, const std::string& key);
    void CancelCalls(Component& owner, const std::string* key);
    bool IsCallPending(const Component& owner, const std::string& key) const;

    // Stages of a frame
    void BeginFrame() { ++m_frame; }
    void Frame();
    void AfterPhysicsStep() { ResumeWaiting(detail::WaitKind::PhysicsStep); }
    void AfterDrawing() { ResumeWaiting(detail::WaitKind::AfterDrawing); }

private:
    struct Waiting
    {
        detail::WaitKind kind;
        uint32_t since;   // the frame, or the stage, in which it began to wait
        double due;
        std::shared_ptr<detail::RunState> run;
    };
    struct TimedCall
    {
        Component* owner;   // none: cancelled
        double due;
        double period;   // below 0: once
        uint32_t since;
        std::string key;
        std::function<void()> action;
    };

    bool HasWaited(const Waiting& waiting, detail::WaitKind kind) const;
    static bool TestHolds(std::shared_ptr<detail::RunState> run);
    void Resume(size_t place);
    void RunSections(detail::RunState& run);
    void BeginWait(Waiting& waiting, const detail::RoutinePromise& promise);
    void ResumeWaiting(detail::WaitKind kind);
    void MakeCalls();

    const Clock& m_clock;
    std::vector<Waiting> m_waiting;   // in order of start; ended ones until the stage is over
    std::vector<TimedCall> m_calls;
    uint32_t m_frame = 0;
    uint32_t m_stage = 0;
    int m_depth = 0;   // the number of stages that are iterating over the lists
};
}
