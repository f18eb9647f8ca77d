#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Flare;
}

namespace KV
{
/// Holds the flare of its object at one brightness.
class LensScale final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;

private:
    float m_nearSize = 0.4f;
    engine::Ref<engine::Flare> m_lens;
};
}
