#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Turns its object about its own up axis.
class SpinningObject final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    float m_speed = 0;   // degrees a second
};

/// Rolls its object backwards about its own x axis.
class Roller final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    float m_angularSpeed = 20;   // degrees a second
};

/// Turns its object about its own up axis at 20 degrees a second.
class RotatorTransform final : public engine::Component
{
public:
    void StepFrame() override;
};
}
