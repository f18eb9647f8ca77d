#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// While a mouse button is held on this window, a marker shows the place of the press, and a knob follows the mouse a
/// little way to either side.
class WndBattleControls final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;
    void OnViewMouseDown(const KELViewEventArgs& e) override;
    void OnViewMouseUp() override;

private:
    engine::Ref<KELView> m_indicator;   // anchored at the lower left corner
    engine::Ref<engine::SceneObject> m_indicatorFloat;   // the knob, a child of the marker
    float m_maxDeltaFloat = 50;   // pixels

    std::optional<engine::Vec2> m_startPositionIndicator;   // pixels; none while no button is held
};
}
