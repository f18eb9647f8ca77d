#pragma once

#include "engine/scene/Component.h"
#include "game/fx/gizmos/Gizmos.h"

namespace engine
{
class Texture;
}

namespace KV
{
/// The wind of a map, for all shaders that bend plants. It blows along its object's forward direction.
class WindSettings final : public engine::Component, public virtual IGizmoSource
{
public:
    void SetWindParams() const;

    void Fields(engine::FieldList& fields) override;
    void DrawGizmos(Gizmos& gizmos) const override;
    void StepActivate() override { SetWindParams(); }
    void StepDeactivate() override;

private:
    engine::Ref<engine::Texture> m_windMap;   // the strength of gusts
    bool m_mainBending = true;
    float m_bigSpeed = 0.2f;
    float m_bigAmplitude = 0.2f;
    float m_bigFrequency = 0.02f;
    bool m_detailBending = true;
    float m_smallSpeed = 10;
    float m_smallAmplitude = 0.1f;
    float m_smallFrequency = 2;
};
}
