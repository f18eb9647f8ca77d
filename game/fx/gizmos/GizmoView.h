#pragma once

#include "engine/render/CameraView.h"

namespace KV
{
/// Adds the gizmos of every enabled component of the scene to the picture. For authoring tools.
class GizmoView final : public engine::ViewListener
{
public:
    engine::Ref<engine::SceneObject> Selection;   // with everything below it

    void Fields(engine::FieldList& fields) override;
    void BeforeDrawing(engine::CameraView& view) override;
};
}
