#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/meshes/MeshData.h"
#include "engine/render/Billboard.h"
#include "engine/render/CameraView.h"

namespace KV
{
ENGINE_ENUM(GizmosDrawing, None = 0, Selected = 1, Always = 2)

/// An authoring component of the scatter system. The tool `scatter` runs these, and can draw their previews.
class ScatterTool : public engine::ViewListener
{
public:
    GizmosDrawing showGizmos = GizmosDrawing::Selected;
    engine::Colour gizmoColor{0.8f, 0.6f, 1};
    int randomSeed = 0;
    bool IsSelected = false;

    void Fields(engine::FieldList& fields) override;
    void BeforeDrawing(engine::CameraView& view) override;

protected:
    virtual void DrawGizmos(engine::BillboardList& sprites) const = 0;
    static void DrawLine(engine::BillboardList& sprites, engine::Vec3 from, engine::Vec3 to, engine::Colour colour);
    static void DrawBox(
        engine::BillboardList& sprites, const engine::Bounds& box, const engine::MeshPose& pose, engine::Colour colour);
};
}
