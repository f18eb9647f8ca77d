#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// Refers to the object that groups the showcases of the tutorial's map.
class TutorialHolder final : public engine::Component
{
public:
    engine::Ref<engine::SceneObject> Wrapper() const { return m_wrapper; }
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::SceneObject> m_wrapper;
};
}
