#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Slider;
class Text;
}

namespace KV
{
class IUIConsumable;
class IUIParameter;

/// Sets how many shells of its two kinds the selected vehicle carries. Its second face describes one kind.
class WndAmmunition final : public VNController
{
public:
    void UpdateUI();
    void ShowInfo(const IUIConsumable& shells);
    void SetParameters(const std::vector<engine::Ref<IUIParameter>>& parameters);

    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnChildMouseHold(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    /// The widgets of one kind of shells.
    struct Side
    {
        engine::Ref<VNController> card, button, sliderController;
        engine::Ref<engine::Slider> slider;
        engine::Ref<engine::Text> value;
        engine::Ref<IUIConsumable> shells;   // the vehicle's own record, when it has one
    };

    void ShowSide(Side& side);
    void OnSliderChanged(Side& side);
    void Step(const KELViewEventArgs& e, int amount);
    void Apply(const Side& side);
    void ShowFace(bool isInfo);

    engine::Ref<VNController> m_main;
    engine::Ref<VNController> m_info;
    std::array<Side, 2> m_sides;
    std::vector<engine::Ref<KELController>> m_infoItems;
};
}
