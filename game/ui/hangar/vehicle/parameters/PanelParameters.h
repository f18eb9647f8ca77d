#pragma once

#include "game/ui/hangar/vehicle/parameters/ParameterPanel.h"

namespace KV
{
class IUIParameter;
class IUIUnit;
class VNController;
enum class Setting : int;

/// The parameters of the selected vehicle, with what the chosen module or item would change, in colour.
class PanelParameters final : public ParameterPanel
{
public:
    /// With a vehicle among the parameters, the heading names it instead of the selected one.
    void OnSetup(KELParams& param) override;
    void UpdateUI(const Parameters& parameters) override;
    void Fields(engine::FieldList& fields) override;

private:
    bool IsNegativeParam(Setting parameter) const override;
    engine::Ref<KELController> AddRow(int index) override;
    void ShowRow(KELView& row, const IUIParameter& parameter) override;
    KELAnimationEvent PreviewAnimation(bool isPreview) const override;

    engine::Ref<IUIUnit> m_vehicle;
    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<VNController> m_content;
    engine::Colour m_tanksTreeColor{1, 1, 0, 1};   // of gains, in the research tree
};
}
