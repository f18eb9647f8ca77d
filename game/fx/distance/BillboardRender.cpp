/*
 * Turns a flat card towards the camera and shows the picture that fits the viewing angle.
 * StepActivate builds the mesh and picks the frames on which this card updates. BeforeDrawing then
 * turns the card, derives a picture number from the yaw, and lets FrameChanger write it into the
 * texture coordinates. m_oldFrame links these steps: -1 marks a new mesh that has not been aimed
 * yet.
 */
#include "game/fx/distance/BillboardRender.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/fx/distance/BillboardsSO.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BillboardRender)

void BillboardRender::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("billboardsContainer", m_billboardsContainer)("billboardNumber", m_billboardNumber);
}

void BillboardRender::StepActivate()
{
    ViewListener::StepActivate();
    if (!m_billboardsContainer)
        return;
    GenMesh();
    Ref<Material> material = m_billboardsContainer->material;
    Here().GetOrAdd<DrawnMesh>().SetSharedMaterial(material);
    // Cards update on different frames, which spreads the work. With skipFrames 4 and a value of
    // 1, a card updates on frames 1, 5, 9 and so on.
    m_randomRenderFrame = Random::Global().Range(0, m_billboardsContainer->skipFrames);
    m_blendFrames = material && material->GetFloat("_FrameBlend") > 0.5f;
}

void BillboardRender::GenMesh()
{
    const BillboardsSO& cards = *m_billboardsContainer;
    // The number comes from a field, so it is checked before it is used as an index.
    bool isListed = m_billboardNumber >= 0 && m_billboardNumber < cards.Count();
    m_dynamicMesh = isListed ? cards.mesh[size_t(m_billboardNumber)].Build(cards.AssetName + "_mesh") : nullptr;
    if (!m_dynamicMesh)
        return Log::Warning("Can't load billboard", this);
    Here().GetOrAdd<DrawnMesh>().SetMesh(m_dynamicMesh);
    m_oldFrame = -1;
    m_billboardsContainer->needMeshUpdate = false;
}

void BillboardRender::BeforeDrawing(CameraView& view)
{
    // A mesh exists only if StepActivate found a container, so this test covers the container as
    // well.
    if (!m_dynamicMesh)
        return;
    const BillboardsSO& cards = *m_billboardsContainer;
    bool isFirst = m_oldFrame < 0;   // a new card faces the camera at once
    if (!isFirst && Time().FrameCount() % cards.skipFrames != m_randomRenderFrame)
        return;

    float yaw = TurnCardTowards(Here(), Here().Up(), view.Eye());
    // With blending, a yaw of 100 and 8 pictures give 2.22: picture 2, and 0.22 as the blend.
    // Without blending, Delta shifts the yaw before the cut.
    float position = (yaw + (m_blendFrames ? 0 : cards.Delta())) / 360 * float(cards.frameCount);
    int frame = Cut(position);
    // Blending needs a write on each update, because the fraction changes even while the picture
    // stays the same.
    if (std::exchange(m_oldFrame, frame) != frame || m_blendFrames)
        FrameChanger(frame, m_blendFrames ? position - float(frame) : 0);
}

void BillboardRender::FrameChanger(int frame, float blend)
{
    const BillboardsSO::BillboardMesh& card = m_billboardsContainer->mesh[size_t(m_billboardNumber)];
    // The shift starts from the card's own coordinates, not from those in the mesh, so it doesn't
    // add up over updates. A frameShift of 0.125 moves picture 2 by 0.25.
    std::ranges::transform(card.uv, m_dynamicMesh->Edit().Uv[0].begin(), [&](Vec2 uv) {
        return Vec4{uv.x + card.frameShift * float(frame), uv.y, card.frameShift, blend};
    });
}
}
