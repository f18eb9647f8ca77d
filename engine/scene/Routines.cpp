/*
 * Runs coroutines and timed calls for components, stage by stage within a frame. Start enters a
 * routine in the waiting list and runs it to its first wait; later stages go through
 * ResumeWaiting, where HasWaited picks the entries that are due, RunSections drives the stack of
 * nested routines, and BeginWait notes the next wait. The frame and stage counters keep a wait
 * from ending in the frame or stage that began it, so BeginFrame has to come before Frame. Code
 * called from here may start or stop routines, hence the indices, the copied pointers and the
 * delayed erasing.
 */
#include "engine/scene/Routines.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine
{
using detail::RoutinePromise;
using detail::RunState;
using detail::WaitKind;

bool Run::IsDone() const { return m_state && m_state->isDone; }

bool Run::IsRunning() const { return m_state && !m_state->isDone && !m_state->isStopped; }

void Run::await_suspend(std::coroutine_handle<RoutinePromise> handle) const
{
    // Waiting for another run is a polled test, so the caller goes on in a later frame than the
    // one in which it began to wait. The captured state stays valid after the Run handle is gone.
    handle.promise().wait = WaitKind::Until;
    handle.promise().test = [state = m_state] { return state && state->isDone; };
}

namespace
{
constexpr double early = 1e-6;   // tolerance, so that rounding doesn't delay a wait by a frame

/// A routine ends with the object whose method it is.
bool HasLostOwner(const RoutinePromise& promise)
{
    if (!promise.hasOwner)
        return false;
    // Lock gives null once the object is gone, but a dying component still exists for a while, so
    // it is asked as well.
    Ref<Object> owner = promise.owner.Lock();
    Ref<Component> part = owner.As<Component>();
    return !owner || (part && part->IsDying());
}

void End(RunState& run, bool isDone)
{
    run.isDone = isDone;
    run.isStopped = !isDone;
    run.owner = nullptr;
    // Clearing may destroy the coroutines, which is allowed only while they are suspended. During
    // execution the frames stay, and Resume clears them afterwards.
    if (!run.isInside)
        run.frames.clear();   // a running routine first continues to its next wait
}
}

Run Routines::Start(Component& owner, const Routine& routine)
{
    Run run;
    // An empty or finished routine gives a Run without state, for which IsDone and IsRunning are
    // both false.
    if (routine.IsDone())
        return run;
    run.m_state = std::make_shared<RunState>();
    run.m_state->owner = &owner;
    // A stopped routine resumes in the innermost nested routine that it had reached.
    for (auto frame = routine.m_frame; frame; frame = frame->handle.promise().part)
        run.m_state->frames.push_back(frame);

    // The kind Nothing matches no stage, so a stage that runs before the first wait passes this
    // entry over.
    m_waiting.push_back({WaitKind::Nothing, m_frame, 0, run.m_state});
    Resume(m_waiting.size() - 1);
    return run;
}

void Routines::Stop(Run& run)
{
    if (run.IsRunning())
        End(*run.m_state, false);
}

void Routines::StopAll(Component& owner)
{
    // Ending a run can destroy the routine's locals, and their destructors may run other code. The
    // index and the copied pointer hold even if the list moves then.
    for (size_t i = 0; i < m_waiting.size(); ++i)
        if (m_waiting[i].run->owner == &owner)
            End(*std::shared_ptr(m_waiting[i].run), false);
}

void Routines::Call(Component& owner, double delay, double period, std::function<void()> action, const std::string& key)
{
    m_calls.push_back({&owner, m_clock.Time() + delay, period, m_stage, key, std::move(action)});
}

void Routines::CancelCalls(Component& owner, const std::string* key)
{
    // Clearing the owner leaves the entry in place, because MakeCalls may be iterating; it erases
    // such entries at its end.
    for (TimedCall& call : m_calls)
        if (call.owner == &owner && (!key || call.key == *key))
            call.owner = nullptr;
}

bool Routines::IsCallPending(const Component& owner, const std::string& key) const
{
    return std::ranges::any_of(m_calls, [&](const TimedCall& call) { return call.owner == &owner && call.key == key; });
}

void Routines::Frame()
{
    // Routines come first, so a call with no delay that one of them makes here is still made in
    // this frame: MakeCalls begins a new stage.
    ResumeWaiting(WaitKind::Nothing);
    MakeCalls();
}

bool Routines::HasWaited(const Waiting& waiting, WaitKind kind) const
{
    // Several physics steps can fall into one frame, so these waits compare stages and not frames.
    if (kind != WaitKind::Nothing)
        return waiting.kind == kind && waiting.since != m_stage;
    switch (waiting.kind)
    {
    case WaitKind::NextFrame:
    case WaitKind::Until:
        return waiting.since != m_frame;
    case WaitKind::Seconds:
        // Seconds(0) is due at once, and the frame check is what holds it back until the next
        // frame.
        return waiting.since != m_frame && m_clock.Time() + early >= waiting.due;
    case WaitKind::RealSeconds:
        return waiting.since != m_frame && m_clock.RealTime() + early >= waiting.due;
    default:
        return false;
    }
}

/// Returns whether the condition that the routine waits for holds. A test that fails ends the routine.
bool Routines::TestHolds(std::shared_ptr<RunState> run)
{
    bool holds = false;
    if (!World::Guard(
            "a routine's test failed", run->owner, [&] { holds = run->frames.back()->handle.promise().test(); }))
        End(*run, false);
    return holds;
}

/// Resumes the routines that wait for this kind; with Nothing, all that wait for frames.
void Routines::ResumeWaiting(WaitKind kind)
{
    ++m_stage;
    ++m_depth;
    size_t count = m_waiting.size();   // routines started meanwhile have already run to their first wait
    for (size_t i = 0; i < count; ++i)
    {
        const Waiting& waiting = m_waiting[i];
        if (!HasWaited(waiting, kind) || waiting.run->isStopped || waiting.run->isDone)
            continue;
        // A test may start routines and so move the list, which would leave `waiting` dangling.
        // From here on the run is a copy and the entry is found by its index.
        if (waiting.kind != WaitKind::Until || TestHolds(waiting.run))
            Resume(i);
    }
    // A nested stage must not erase, since that would shift the entries under the indices of the
    // outer loop.
    if (--m_depth == 0)
        std::erase_if(m_waiting, [](const Waiting& w) { return w.run->isStopped || w.run->isDone; });
}

void Routines::Resume(size_t place)
{
    std::shared_ptr<RunState> run = m_waiting[place].run;   // the list may grow and move meanwhile
    run->isInside = true;
    RunSections(*run);
    run->isInside = false;
    if (run->isStopped || run->isDone)
        run->frames.clear();
    else
        BeginWait(m_waiting[place], run->frames.back()->handle.promise());
}

/// Resumes the innermost routine until one waits or all have ended.
void Routines::RunSections(RunState& run)
{
    // With A awaiting B, A's resume returns with Part, B is pushed and runs at once. When B ends
    // it is popped and A goes on in the same pass, without losing a frame.
    while (!run.isStopped)
    {
        std::shared_ptr<detail::RoutineFrame> frame = run.frames.back();
        RoutinePromise& promise = frame->handle.promise();
        // The innermost routine may belong to another object than the outer ones; losing that
        // object stops the whole run.
        if (HasLostOwner(promise))
            return End(run, false);

        promise.wait = WaitKind::Nothing;
        promise.part.reset();
        frame->handle.resume();
        // An error in a nested routine isn't passed on to the routine that awaits it, but ends the
        // whole run.
        if (promise.error)
        {
            Component* owner = run.owner;
            World::Guard(
                "a routine failed", owner, [&] { std::rethrow_exception(std::exchange(promise.error, nullptr)); });
            return End(run, false);
        }
        // The routine may have stopped its own run. This comes before the check for its end, so
        // that such a run doesn't count as done.
        if (run.isStopped)
            return;
        if (frame->handle.done())
        {
            run.frames.pop_back();
            if (run.frames.empty())
                return End(run, true);
        }
        else if (promise.wait == WaitKind::Part)
            run.frames.push_back(promise.part);
        else
            return;
    }
}

void Routines::BeginWait(Waiting& waiting, const RoutinePromise& promise)
{
    waiting.kind = promise.wait;
    waiting.since = m_frame;
    if (promise.wait == WaitKind::Seconds)
        waiting.due = m_clock.Time() + promise.seconds;
    else if (promise.wait == WaitKind::RealSeconds)
        waiting.due = m_clock.RealTime() + promise.seconds;
    else if (promise.wait == WaitKind::PhysicsStep || promise.wait == WaitKind::AfterDrawing)
        waiting.since = m_stage;
}

void Routines::MakeCalls()
{
    ++m_stage;
    for (size_t i = 0; i < m_calls.size(); ++i)
    {
        // An action may append calls that this loop still reaches. Their `since` equals the
        // current stage, so they wait for the next pass even without a delay.
        if (!m_calls[i].owner || m_calls[i].due > m_clock.Time() + early || m_calls[i].since == m_stage)
            continue;
        Component* owner = m_calls[i].owner;
        std::function<void()> action = m_calls[i].action;   // it may cancel itself, and the list may move
        if (m_calls[i].period < 0)
            m_calls[i].owner = nullptr;
        else
        {
            // Counting from the due time keeps the rhythm, while the second term limits the
            // backlog to one period: with period 1, due 10 and time 15.5, the next is due at
            // max(11, 14.5) = 14.5.
            m_calls[i].due = std::max(m_calls[i].due + m_calls[i].period, m_clock.Time() - m_calls[i].period);
            m_calls[i].since = m_stage;
        }
        World::Guard("a timed call failed", owner, action);
    }
    std::erase_if(m_calls, [](const TimedCall& call) { return !call.owner; });
}
}
