#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
class Slider;
}

namespace KV
{
class IUIRateGame;

/// Asks the player for one to five stars.
class WndRateGame final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewClose() override;

private:
    enum class Button;

    void OnSliderValueChanged(float value);

    engine::Ref<VNController> m_main;
    engine::Ref<engine::Slider> m_slider;   // its value is the number of stars
    std::vector<engine::Ref<engine::Image>> m_imageStarArray;   // by that number; the first is never changed
    engine::Ref<KELView> m_buttonConfirm;

    int m_starNumber = 0;
    bool m_isPutOff = true;
    engine::Ref<IUIRateGame> m_content;
};
}
