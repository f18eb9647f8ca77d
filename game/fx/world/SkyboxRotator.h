#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Turns the skybox slowly.
class SkyboxRotator final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepPhysics() override;
    void StepDestroy() override;

private:
    float m_rotationSpeed = 1;   // degrees a second
    float m_rotationAmount = 0;
};
}
