#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class RigidBody;
}

namespace KV
{
/// A heavy thing that stands still until something hits it hard enough.
class FallingObject final : public engine::Component
{
public:
    static constexpr float RELATIVE_VELOCITY_THRESHOLD = 5;   // metres a second
    static constexpr float DEFAULT_MASS = 300;

    void StepStart() override;
    void ContactBegan(const engine::Contact& contact) override;

private:
    engine::Ref<engine::RigidBody> m_body;
};
}
