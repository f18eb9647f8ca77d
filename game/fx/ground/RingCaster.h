#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"

namespace engine
{
class GroundLine;
}

namespace KV
{
/// Lays a line on the ground in a circle around its object.
class RingCaster final : public engine::Component
{
public:
    float radius = 20;
    int sides = 32;
    float opacity = 0;
    bool needUpdate = true;   // after a change of radius or sides

    int pointCount() const { return int(m_circlePoints.size()); }
    /// Lays the circle out and drops it onto the ground.
    void ProjectSpline();

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override { needUpdate = true; }
    void StepDeactivate() override;
    void StepFrame() override;

private:
    void CreateCircle();
    engine::Vec3 OnGround(engine::Vec3 circlePoint) const;
    void SetLineRenderer();

    engine::LayerMask m_layerMask = engine::Layers::All;
    float m_heightOffset = 10;   // rays start this far above the circle
    float m_distance = 10;   // and end this far below it
    float m_offsetByNormal = 0;
    engine::Vec3 m_offsetByVector;
    engine::Ref<engine::GroundLine> m_lineRenderer;

    std::vector<engine::Vec3> m_circlePoints;   // both in the object's space
    std::vector<engine::Vec3> m_projectedPoints;
    uint32_t m_moves = 0;
};
}
