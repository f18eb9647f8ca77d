#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class FieldList;
class SceneObject;
}

namespace KV
{
/// Turns an element of the interface like a compass needle towards an object of the scene, as the main camera sees it.
class UIAngler final : public engine::Component
{
public:
    void PointAt(const engine::Ref<engine::SceneObject>& target) { m_target3D = target; }
    float Angle() const { return m_angle; }   // degrees, negative to the right

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    engine::Ref<engine::SceneObject> m_rect;
    engine::Ref<engine::SceneObject> m_target3D;
    float m_angle = 0;
};
}
