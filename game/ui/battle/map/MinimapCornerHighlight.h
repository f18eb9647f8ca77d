#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// Marks the corner objects of a map. It only keeps how a scene editor is to draw them.
class MinimapCornerHighlight final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;

private:
    bool m_drawRaysOnSelected = true;
    engine::Colour m_selectedColor = engine::Colour::Yellow;
    engine::Colour m_normalColor{0, 1, 1, 1};
    engine::Colour m_xRayColor = engine::Colour::Red;
    engine::Colour m_yRayColor = engine::Colour::Green;
    engine::Colour m_zRayColor = engine::Colour::Blue;
    bool m_revertRays = false;
    float m_size = 1;
    bool m_drawSphereNotCube = true;
};
}
