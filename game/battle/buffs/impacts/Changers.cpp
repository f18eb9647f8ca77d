/*
 * Implements impacts that change settings once, for a limited time or repeatedly. In the two timed
 * kinds, Begin takes the target Settings and a Component from its parameters and runs Tick on that
 * Component. Tick applies the change, waits, and then restores the target or repeats.
 */
#include "game/battle/buffs/impacts/Changers.h"

#include "engine/base/Log.h"
#include "engine/scene/Component.h"

using namespace engine;

namespace KV
{
PermanentChanger::PermanentChanger(Ref<Settings> delta) : Impact(delta)
{
    Log::Info("Created impact: [" + ToString() + "]");
}

std::string PermanentChanger::ToString() const { return "{Permanent changer; delta::" + m_delta->ToString() + "}"; }

TimerChanger::TimerChanger(Ref<Settings> delta, float timer) : Impact(delta), m_timer(timer)
{
    Log::Info("Created impact: [" + ToString() + "]");
}

TimerChanger::TimerChanger(Ref<Settings> delta) : TimerChanger(delta, (*delta)[Setting::Duration]->Current()) {}

void TimerChanger::Begin(const ValueList& parameters)
{
    // The target must be set before Tick runs, since Tick applies the change first.
    SetTarget(PickByValue<Settings>(parameters));
    PickByValue<Component>(parameters)->RunRoutine(Tick(*this));
}

void TimerChanger::SetTarget(Ref<Settings> target)
{
    Impact::SetTarget(target);
    // The copy must be taken before the first Apply, because Revert puts these values back.
    m_baseSettings = target->Clone();
}

Routine TimerChanger::Tick(Ref<Impact> keptAlive)
{
    Apply();
    co_await Seconds(m_timer);
    Revert();
}

std::string TimerChanger::ToString() const
{
    return "{Timer changer; delta::" + m_delta->ToString() + "; timer::" + ToText(m_timer) + "}";
}

PeriodicChanger::PeriodicChanger(Ref<Settings> delta, float timer, int count)
    : Impact(delta),
      m_timer(timer),
      m_count(count)
{
}

// Duration is the pause between two applications here, not the total time.
PeriodicChanger::PeriodicChanger(Ref<Settings> delta)
    : PeriodicChanger(delta, (*delta)[Setting::Duration]->Current(), (*delta)[Setting::Count]->Whole())
{
}

void PeriodicChanger::Begin(const ValueList& parameters)
{
    SetTarget(PickByValue<Settings>(parameters));
    PickByValue<Component>(parameters)->RunRoutine(Tick(*this));
}

Routine PeriodicChanger::Tick(Ref<Impact> keptAlive)
{
    // A count of 3 applies at once, after one pause and after two, and End follows a third pause.
    // A count of 0 goes straight to End, and Endless is never counted down, so that loop doesn't
    // finish by itself.
    while (m_count > 0 || m_count == Endless)
    {
        if (m_count > 0)
            --m_count;
        Apply();
        co_await Seconds(m_timer);
    }
    End();
}

std::string PeriodicChanger::ToString() const
{
    // Tick lowers m_count, so the text shows the applications that are left.
    return "{Periodic changer; delta::" + m_delta->ToString() + "; timer::" + ToText(m_timer) +
        "; count::" + std::to_string(m_count) + "}";
}
}
