#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
/// Spins its first child, the blade, about the blade's x axis.
class FanControl final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;

private:
    float m_speed = 1;   // degrees a second
    engine::Ref<engine::Template> m_effect;
    engine::Ref<engine::SceneObject> m_child;
};
}
