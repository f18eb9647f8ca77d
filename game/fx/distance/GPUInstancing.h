#pragma once

#include "engine/base/maths/Math.h"
#include "engine/render/CameraView.h"
#include "engine/resources/Asset.h"
#include "game/fx/gizmos/Gizmos.h"

namespace engine
{
class InstanceList;
}

namespace KV
{
class SOInstancesBatches;

/// How far and how thickly instances are drawn, without zoom and at full zoom.
class SOInstancesParams final : public engine::Asset
{
public:
    int countInstances = 1000;   // of one batch at most
    engine::Vec2 fovRange{10, 60};   // the field of view at full zoom, and without zoom
    float distance = 100;
    float distanceZoom = 300;
    float distanceFade = 100;   // the density falls to a tenth over this last stretch of the draw distance
    float density = 1;
    float densityZoom = 0.25f;

    void Fields(engine::FieldList& fields) override;
};

/// Draws scattered things with one instanced draw call for each batch that the camera sees. Lower quality levels
/// shorten the distance.
class GPUInstancing final : public engine::ViewListener, public virtual IGizmoSource
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;
    void BeforeDrawing(engine::CameraView& view) override;
    void DrawGizmos(Gizmos& gizmos) const override;

private:
    void DrawInstances(size_t index, engine::CameraView& view, float distance, float density) const;

    engine::Ref<SOInstancesParams> m_instParams;
    engine::Ref<SOInstancesBatches> m_instances;
    float m_density = 1;
    bool m_showCells = true;
    std::vector<engine::Ref<engine::InstanceList>> m_lists;   // one for each batch, while it is enabled
};
}
