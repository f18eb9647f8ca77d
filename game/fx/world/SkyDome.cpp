/*
 * Draws a sky mesh around each camera with a material of its own. Init prepares both from the
 * settings, with flow directions baked into a copy of the mesh, and BeforeDrawing adds one draw
 * call to each view. Later changes to shader settings or flow direction need another Init, while
 * height and the object's turn are read at every draw.
 */
#include "game/fx/world/SkyDome.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/meshes/MeshData.h"
#include "engine/render/CameraView.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SkyDome)

void SkyDome::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("shader", m_shader)("type", m_type)("meshSkyDome", m_meshSkyDome)("skyTexture", m_skyTexture);
    fields("exposure", m_exposure)("domeHeight", m_domeHeight);
    fields("imitateFog", m_imitateFog)("fogHeight", m_fogHeight)("fogSpread", m_fogSpread);
    fields("flow", m_flow)("flowRotate", m_flowRotate)("flowSpeed", m_flowSpeed);
}

void SkyDome::Init()
{
    m_meshGenerated = GenerateFlowMap(m_meshSkyDome);
    m_material = New<Material>();
    m_material->SetShader(m_shader);
    m_material->SetTexture("_MainTex", m_skyTexture);
    m_material->SetFloat("_Speed", m_flowSpeed);
    // A higher spread gives a smaller crease, falling steeply: 0 gives 1, the default 0.1 gives
    // 0.9^4 = 0.6561, and 1 gives 0.
    m_material->SetFloat("_FogCrease", std::pow(1 - m_fogSpread, 4.f));
    m_material->SetFloat("_FogHeight", m_fogHeight);
    // The setting is an offset, so 0 passes an exposure of 1.
    m_material->SetFloat("_Exposure", m_exposure + 1);
    m_material->SetInt("_Cull", 1);
    m_material->SetKeyword("_FLOWSKY_ON", m_flow);
    m_material->SetKeyword("_FAKEFOG_ON", m_imitateFog);
}

// Projects one horizontal flow direction onto the texture axes of each vertex: the tangent for U,
// the cross product of normal and tangent for V. Without a source mesh the result is empty, and
// BeforeDrawing then draws nothing.
Ref<Mesh> SkyDome::GenerateFlowMap(const Ref<Mesh>& mesh) const
{
    constexpr float flowStep = 0.05f;
    constexpr float cylinderRise = -0.2f;
    if (!mesh)
        return {};
    MeshData dome = mesh->Data();
    // A cylindrical mesh keeps the tangents it brings along; a hemisphere always gets new ones.
    if (m_type == SkyDomeType::Hemisphere || dome.Tangents.empty())
        dome.RecalculateTangents();

    Vec3 flow = Rotation::About(Vec3::Up, m_flowRotate) * Vec3::Forward;
    float alongV = m_type == SkyDomeType::Cylindrical ? cylinderRise : flowStep;
    // The loop appends one entry per vertex, so old entries would shift the set against the
    // vertices.
    dome.Uv[1].clear();
    for (size_t i = 0; i < dome.Vertices.size(); ++i)
    {
        Vec3 tangent{dome.Tangents[i].x, dome.Tangents[i].y, dome.Tangents[i].z};
        // A tangent along the flow gives (0.05, 0). Where the flow runs along the other axis, V
        // gets 0.05 on a hemisphere and -0.2 on a cylinder.
        dome.Uv[1].push_back(
            {Dot(tangent, flow) * flowStep, Dot(Cross(dome.Vertices[i].Normal, tangent), flow) * alongV});
    }
    return New<Mesh>(std::move(dome));
}

// For example, (1, 0) turned by 90 degrees about the origin becomes (0, 1).
Vec2 SkyDome::RotateVector(Vec2 vec, Vec2 around, float degrees)
{
    float sine = std::sin(degrees * toRadians), cosine = std::cos(degrees * toRadians);
    Vec2 arm = vec - around;
    return around + Vec2{arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine};
}

// From 10..20, 15 gives 0.5 and 25 gives 1.5. The equality test avoids a division by zero.
float SkyDome::Remap(float value, float sourceLow, float sourceHigh)
{
    return sourceLow == sourceHigh ? 0 : (value - sourceLow) / (sourceHigh - sourceLow);
}

void SkyDome::BeforeDrawing(CameraView& view)
{
    // The position follows the eye, so the camera can't come closer to the sky; only turn and
    // layer come from the object.
    if (m_meshGenerated)
        view.Calls.push_back({.Shape = m_meshGenerated,
            .Look = m_material,
            .Pose = {view.Eye() + Vec3::Up * m_domeHeight, Here().Turn()},
            .Layer = Here().Layer});
}

void SkyDome::DrawGizmos(Gizmos& gizmos) const
{
    constexpr float radius = 4;
    gizmos.Color = {0, 0, 1};
    gizmos.Pose = PoseOf(Here());
    // The half turn sets the marker opposite to the flow vector of GenerateFlowMap. The object's
    // own turn is included, as the dome is drawn with it too.
    gizmos.Pose.Turn = gizmos.Pose.Turn * Rotation::About(Vec3::Up, m_flowRotate + 180);
    gizmos.Arrow(radius);
    gizmos.Sphere({}, radius);
}
}
