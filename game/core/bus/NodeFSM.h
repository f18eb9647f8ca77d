#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace KV
{
/// A state machine over an enumeration. A transition asks the target state's guard, and each frame runs the current
/// state's handler. Subclasses register both in their constructor.
template<class T> class NodeFSM : public engine::Component
{
public:
    T State() const { return m_state; }
    void SetState(T state) { m_state = state; }   // skips the guard
    void Init(T initial) { m_state = initial; }
    void Transition(T next)
    {
        if (next == m_state)
            return;
        const Guard* guard = m_transitions.Find(next);
        if (!guard || (*guard)(m_state))
            m_state = next;
    }
    void StateDo()
    {
        if (const std::function<void()>* state = m_states.Find(m_state))
            (*state)();
    }
    void StepFrame() override { StateDo(); }

protected:
    using Guard = std::function<bool(T from)>;

    /// Registers a state's per-frame handler and its entry guard. Either may be empty.
    void Handle(T state, std::function<void()> perFrame, Guard transition = {})
    {
        if (perFrame)
            m_states.Set(state, std::move(perFrame));
        if (transition)
            m_transitions.Set(state, std::move(transition));
    }

private:
    T m_state{};
    engine::OrderedMap<T, std::function<void()>> m_states;
    engine::OrderedMap<T, Guard> m_transitions;
};
}
