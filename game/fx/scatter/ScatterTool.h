#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"
#include "game/fx/gizmos/Gizmos.h"

namespace KV
{
ENGINE_ENUM(GizmosDrawing, None = 0, Selected = 1, Always = 2)

/// One point of a preview.
struct PointInst
{
    engine::Vec3 position, normal;
};

/// An authoring component of the scatter system. The tool `scatter` runs these, and can draw their previews.
class ScatterTool : public engine::Component, public virtual IGizmoSource
{
public:
    GizmosDrawing showGizmos = GizmosDrawing::Selected;
    engine::Colour gizmoColor{0.8f, 0.6f, 1};
    int randomSeed = 0;

    void ClearBuffer() { m_pointBuffer = {}; }

    void Fields(engine::FieldList& fields) override;
    void StepDeactivate() override { ClearBuffer(); }
    /// Draws each point of the preview buffer as a pin along its normal.
    void DrawGizmos(Gizmos& gizmos) const override;

protected:
    bool ShowsPreview(const Gizmos& gizmos) const;

    std::vector<PointInst> m_pointBuffer;
};
}
