#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Light;
}

namespace KV
{
/// The reach of its object's lamp grows and shrinks evenly.
class PulsingRangeLight final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;

private:
    float m_minRange = 0;
    float m_maxRange = 0;
    float m_speed = 1;   // metres a second
    engine::Ref<engine::Light> m_light;
};
}
