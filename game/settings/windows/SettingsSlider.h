#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Slider;
}

namespace KV
{
/// The slider of a settings line, with a minus and a plus button. It shows a share from 0 to 1 as 0 to 100.
class SettingsSlider final : public VNController
{
public:
    void SliderChanged();

    void Fields(engine::FieldList& fields) override;
    /// Takes the value, 0 to 1, and optionally the minimum in per cent.
    void OnSetup(KELParams& param) override;
    void Selected() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnChildMouseHold(const KELViewEventArgs& e) override { OnChildClick(e); }

private:
    enum class Button
    {
        Minus = 0,
        Plus = 1,
        Slider = 2,
    };

    engine::Ref<engine::Slider> m_slider;
    engine::Ref<VNController> m_sliderCont;   // on the slider's object; it takes the gamepad's focus
    float m_shown = 0;   // per cent, as last set up or reported
};
}
