#pragma once

#include "engine/base/Enum.h"
#include "engine/render/CameraView.h"
#include "game/fx/gizmos/Gizmos.h"

namespace engine
{
class Texture;
}

namespace KV
{
ENGINE_ENUM(SkyDomeType, Cylindrical = 0, Hemisphere = 1)

/// A textured sky around every camera, in place of the skybox. Its picture can flow, and fade into the haze.
class SkyDome final : public engine::ViewListener, public virtual IGizmoSource
{
public:
    /// Builds the mesh and the material anew from the settings.
    void Init();
    /// A copy whose second texture coordinate set says which way the picture flows at each vertex.
    engine::Ref<engine::Mesh> GenerateFlowMap(const engine::Ref<engine::Mesh>& mesh) const;
    /// Turns a point counter-clockwise about another.
    static engine::Vec2 RotateVector(engine::Vec2 vec, engine::Vec2 around, float degrees);
    /// Maps the source range to 0..1 without clamping. An empty range gives 0.
    static float Remap(float value, float sourceLow, float sourceHigh);

    void Fields(engine::FieldList& fields) override;
    void DrawGizmos(Gizmos& gizmos) const override;
    void StepStart() override { Init(); }
    void BeforeDrawing(engine::CameraView& view) override;

private:
    std::string m_shader = "Dustline/Sky dome";
    SkyDomeType m_type = SkyDomeType::Hemisphere;
    engine::Ref<engine::Mesh> m_meshSkyDome;
    engine::Ref<engine::Texture> m_skyTexture;
    float m_exposure = 0;
    float m_domeHeight = 0;   // of its centre above the camera
    bool m_imitateFog = true;
    float m_fogHeight = 0;
    float m_fogSpread = 0.1f;
    bool m_flow = true;
    float m_flowRotate = 0;   // degrees about the vertical
    float m_flowSpeed = 1;

    engine::Ref<engine::Material> m_material;
    engine::Ref<engine::Mesh> m_meshGenerated;
};
}
