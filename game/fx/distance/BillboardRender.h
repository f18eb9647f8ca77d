#pragma once

#include "engine/render/CameraView.h"

namespace KV
{
class BillboardsSO;

/// A card that faces the camera and shows the view of its object from that side. Its texture coordinates are u and v of
/// the view, the width of a view, and the share of the next view that is blended in.
class BillboardRender final : public engine::ViewListener
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepActivate() override;
    void BeforeDrawing(engine::CameraView& view) override;

private:
    void GenMesh();
    void FrameChanger(int frame, float blend);

    engine::Ref<BillboardsSO> m_billboardsContainer;
    int m_billboardNumber = 0;

    engine::Ref<engine::Mesh> m_dynamicMesh;
    int m_randomRenderFrame = 0;   // spreads the cards' updates over the frames
    int m_oldFrame = -1;
    bool m_blendFrames = false;
};
}
