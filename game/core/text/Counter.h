#pragma once

#include "engine/base/Action.h"
#include "engine/scene/Component.h"

namespace KV
{
/// Counts whole seconds down to 0.
class Counter final : public engine::Component
{
public:
    engine::Action<> OnStop;   // at the end of the count, not when it is stopped before

    bool IsActive() const { return m_isActive; }
    int CountAtStart() const { return m_countAtStart; }
    int CurrentCount() const { return m_currentCount; }

    void StartTimer(int count);   // shown from the next frame on
    void StopTimer();
    void MoveToEnd();

private:
    void Count();

    bool m_isActive = false;
    int m_countAtStart = 0;
    int m_currentCount = 0;
};
}
