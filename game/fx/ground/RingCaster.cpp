/*
 * Lays points in a circle around the object, drops each along the object's own down axis onto the
 * ground, and hands them to a ground line. The rays are cast again only after a move or when
 * needUpdate is set, while the line gets its points and opacity each frame.
 */
#include "game/fx/ground/RingCaster.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"
#include "engine/render/ground/GroundLine.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(RingCaster)

void RingCaster::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("radius", radius)("sides", sides)("opacity", opacity)("layerMask", m_layerMask)(
        "heightOffset", m_heightOffset);
    fields("distance", m_distance)("offsetByNormal", m_offsetByNormal)("offsetByVector", m_offsetByVector);
    fields("lineRenderer", m_lineRenderer);
}

void RingCaster::StepDeactivate()
{
    // The lists keep their length but collapse onto the object's origin. StepActivate() sets
    // needUpdate, so the next frame lays them out again.
    std::ranges::fill(m_circlePoints, Vec3());
    std::ranges::fill(m_projectedPoints, Vec3());
}

void RingCaster::StepFrame()
{
    // Worked out on its own line so that the stored count is renewed even when needUpdate alone
    // would decide the test below.
    bool hasMoved = std::exchange(m_moves, Here().MoveCount()) != Here().MoveCount();
    if (std::exchange(needUpdate, false) || hasMoved)
        ProjectSpline();
    SetLineRenderer();
}

void RingCaster::ProjectSpline()
{
    CreateCircle();
    m_projectedPoints.clear();
    for (Vec3 point : m_circlePoints)
        m_projectedPoints.push_back(OnGround(point));
}

void RingCaster::CreateCircle()
{
    m_circlePoints.clear();
    for (int i = 0; i < sides; ++i)
    {
        // Four sides and radius 20 give (0,0,20), (20,0,0), (0,0,-20) and (-20,0,0). The first
        // point is not repeated at the end, and zero sides give an empty list.
        float angle = 2 * pi / float(sides) * float(i);
        m_circlePoints.push_back({std::sin(angle) * radius, 0, std::cos(angle) * radius});
    }
}

/// Without ground the point stays on the flat circle.
Vec3 RingCaster::OnGround(Vec3 circlePoint) const
{
    constexpr float startedInside = 0.001f;
    Hit ground;
    Vec3 start = Here().ToWorld(circlePoint + Vec3::Up * m_heightOffset);
    // A hit at almost no distance means that the ray began inside a collider, so it says nothing
    // about the ground's height.
    if (!Physics::Ray(start, -Here().Up(), m_heightOffset + m_distance, m_layerMask, ground) ||
        ground.Distance <= startedInside)
        return circlePoint;
    // Both offsets are added in world space, before the way back into the object's space.
    return Here().ToLocal(ground.Point + ground.Normal * m_offsetByNormal + m_offsetByVector);
}

void RingCaster::SetLineRenderer()
{
    if (!m_lineRenderer)
        return;
    m_lineRenderer->SetPoints(m_projectedPoints);
    m_lineRenderer->OwnMaterial().SetFloat("_Opacity", opacity);
}
}
