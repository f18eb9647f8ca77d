/*
 * Ties a component to its world: switching, routines and timed calls are passed on to World and
 * its Routines. RunRoutine and CallEvery set m_hasRuns, and nothing here clears it. It lets
 * StopRoutines and the CancelCalls without a key skip the world for a component that never started
 * anything.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine
{
void Component::Fields(FieldList& fields) { fields("switchedOn", m_isSwitchedOn); }

void Component::SwitchOn(bool on)
{
    m_isSwitchedOn = on;
    // Refresh comes after the flag has changed; an unattached component only keeps the flag.
    if (m_here)
        World::Current().Refresh(*this);
}

Run Component::RunRoutine(Routine routine)
{
    if (!m_here || !m_here->IsActiveInTree() || m_isHalted)
    {
        Log::Warning("a routine can't run on an inactive object" + (m_here ? ", " + m_here->Name : ""), this);
        return {};
    }
    // Set before Start, which runs the routine to its first wait: a StopRoutines in there must not
    // be skipped.
    m_hasRuns = true;
    return World::Current().TheRoutines().Start(*this, routine);
}

void Component::StopRoutine(Run& run) { World::Current().TheRoutines().Stop(run); }

void Component::StopRoutines()
{
    if (m_hasRuns)
        World::Current().TheRoutines().StopAll(*this);
}

void Component::CallAfter(double seconds, std::function<void()> action, const std::string& key)
{
    // The period of -1 stands for no repetition.
    CallEvery(seconds, -1, std::move(action), key);
}

void Component::CallEvery(double delay, double period, std::function<void()> action, const std::string& key)
{
    if (m_isHalted)
        return;
    m_hasRuns = true;
    World::Current().TheRoutines().Call(*this, delay, period, std::move(action), key);
}

void Component::CancelCalls(const std::string& key) { World::Current().TheRoutines().CancelCalls(*this, &key); }

void Component::CancelCalls()
{
    if (m_hasRuns)
        World::Current().TheRoutines().CancelCalls(*this, nullptr);
}

bool Component::IsCallPending(const std::string& key) const
{
    return World::Current().TheRoutines().IsCallPending(*this, key);
}
}
