#pragma once

#include "engine/widgets/MeshModifier.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// Paints a shine that passes over the image on its object. It is placed by the image's uv2, so the object also needs
/// an AbsoluteUV2. Changes of its values show in the next frame.
class ShineLineController final : public engine::MeshModifier
{
public:
    engine::Ref<engine::Sprite> shineMaskTexture;   // the shape of the line, stretched to the image's size
    engine::Colour shineColor{1, 1, 1, 1};
    float shinePosition = 0.5f;   // 0: just left of the image, 0.5: centred on it, 1: just right of it

    void PaintOver(const engine::WidgetMesh& mesh, engine::Painter& painter) const override;
    void Fields(engine::FieldList& fields) override;

private:
    void SetShinePosition(float position) { shinePosition = position; }   // for animation clips

    float m_cut = 0;   // canvas units that the plate lacks at its upper left and lower right corner
};
}
