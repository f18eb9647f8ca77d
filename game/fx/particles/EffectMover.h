#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Keeps its object at the pose of another.
class EffectMover final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    engine::Ref<engine::SceneObject> m_target;
};
}
