#pragma once

#include "engine/widgets/Graphic.h"

namespace engine
{
class Sprite;
}

namespace KV
{
/// A shine that passes over a picture of the interface. Clips and animations move it.
class ShineLineController final : public engine::Graphic
{
public:
    float ShinePosition() const { return m_shinePosition; }
    void SetShinePosition(float position) { m_shinePosition = position; }

    void Paint(engine::Painter& painter) const override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Sprite> m_shineMask;   // the form of the line; as large as the picture that it passes over
    float m_shinePosition = 0.5f;   // 0 before the left edge, 0.5 in the middle, 1 behind the right edge
};
}
