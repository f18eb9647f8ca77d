#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Camera;
class FieldList;
class SceneObject;
}

namespace KV
{
/// Keeps an element of the interface over an object of the scene.
class UIAimer final : public engine::Component
{
public:
    void Follow(const engine::Ref<engine::SceneObject>& target, const engine::Ref<engine::Camera>& camera);

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    engine::Ref<engine::SceneObject> m_rectTransform;   // anchored at the lower left corner
    engine::Ref<engine::SceneObject> m_target;
    engine::Ref<engine::Camera> m_camera;
};
}
