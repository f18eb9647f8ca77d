#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Shows its object for a time while a base changes its state.
class TeamBaseStateTransition final : public engine::Component
{
public:
    /// The callback runs when the object has switched itself off again.
    void Play(std::function<void()> callback);

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override { m_timeLeft = m_time; }
    void StepFrame() override;

private:
    float m_time = 1;   // seconds
    float m_timeLeft = 0;
    std::function<void()> m_callback;
};
}
