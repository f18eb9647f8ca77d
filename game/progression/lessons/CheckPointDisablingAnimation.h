#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
/// Stands on a child of a checkpoint. When that is passed, it stays behind and plays the clip "tutor_cross".
class CheckPointDisablingAnimation final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    void OnCheckPointDisabled();

    engine::Ref<engine::SceneObject> m_arrow;   // none: the child "ArrowContainer"
    engine::Ref<engine::SceneObject> m_cross;   // none: the child "tutor_cross"
};
}
