#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
}

namespace KV
{
/// Shows how far a base is captured: it turns the arm and fills the ring.
class TeamBaseStateCapturing final : public engine::Component
{
public:
    void SetProgress(float fill, bool clockwise);

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override { SetProgress(0, true); }

private:
    std::vector<engine::Ref<engine::DrawnMesh>> m_renderers;
    engine::Ref<engine::SceneObject> m_barrierRotationRoot;
    engine::Ref<engine::DrawnMesh> m_circleEffectRenderer;
};
}
