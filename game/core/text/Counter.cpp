#include "game/core/text/Counter.h"

#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Counter)

void Counter::StartTimer(int count)
{
    CancelCalls();
    m_countAtStart = count;
    // The first tick comes without delay and takes the extra one off: a count of 3 shows 3, 2, 1,
    // 0.
    m_currentCount = count + 1;
    m_isActive = true;
    CallEvery(0, 1, [this] { Count(); });
}

void Counter::StopTimer()
{
    CancelCalls();
    m_isActive = false;
}

void Counter::MoveToEnd()
{
    m_currentCount = 0;
    Count();
}

void Counter::Count()
{
    if (--m_currentCount > 0)
        return;
    // Stops before the event, so that a handler can start the timer again.
    StopTimer();
    OnStop();
}
}
