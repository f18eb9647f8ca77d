#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/render/CameraView.h"
#include "engine/resources/Asset.h"
#include "game/fx/distance/CardMesh.h"

namespace engine
{
class DrawnMesh;
}

namespace KV
{
ENGINE_ENUM(ImpostorAxis, Free = 0, Up = 1)

/// One card for each direction from which an object is seen. The tool `cards` writes it.
class ImpostorAsset final : public engine::Asset
{
public:
    engine::Ref<engine::Material> material;
    std::vector<ImpostorMesh> meshes;

    // Stored for authoring tools. The renderer always turns about the up axis, in every frame.
    ImpostorAxis axis = ImpostorAxis::Free;
    int frameSkip = 5;

    void Fields(engine::FieldList& fields) override;
};

/// A card that faces the camera and swaps its mesh for the view from that side of its parent.
class ImpostorRenderer final : public engine::ViewListener
{
public:
    /// View 0 is from the parent's +x; they go on towards +z.
    static int GetFrame(engine::Vec3 targetPos, const engine::SceneObject& impTransform, int imgCount);

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override;
    void BeforeDrawing(engine::CameraView& view) override;

private:
    engine::Ref<ImpostorAsset> m_impostor;
    std::vector<engine::Ref<engine::Mesh>> m_meshes;
    engine::Ref<engine::DrawnMesh> m_renderer;
};
}
