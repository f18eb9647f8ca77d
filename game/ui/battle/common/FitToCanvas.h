#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// Scales a full-screen group so that a layout made for one canvas size covers any canvas. A desktop's battle canvas is
/// half as large again as the canvas of the hangar and of touch screens.
class FitToCanvas final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override { StepFrame(); }
    void StepFrame() override;

private:
    engine::Vec2 m_designSize{2880, 1620};
    engine::Vec2 m_fittedTo;
};
}
