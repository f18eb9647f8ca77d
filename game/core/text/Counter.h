#pragma once

#include "engine/base/objects/Action.h"
#include "engine/scene/Component.h"

namespace KV
{
/// Counts whole seconds down to 0.
class Counter final : public engine::Component
{
public:
    engine::Action<> OnStop;   // raised at 0 and by MoveToEnd, but not by StopTimer

    bool IsActive() const { return m_isActive; }
    int CountAtStart() const { return m_countAtStart; }
    int CurrentCount() const { return m_currentCount; }

    void StartTimer(int count);   // CurrentCount is count + 1 until the first tick, in the next frame
    void StopTimer();
    void MoveToEnd();

private:
    void Count();

    bool m_isActive = false;
    int m_countAtStart = 0;
    int m_currentCount = 0;
};
}
