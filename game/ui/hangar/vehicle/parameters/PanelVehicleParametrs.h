#pragma once

#include "game/ui/hangar/vehicle/parameters/ParameterPanel.h"

namespace KV
{
class IUIUnit;
class VNController;
enum class Setting : int;

/// The research tree's panel with the name and the driving parameters of the previewed vehicle.
class PanelVehicleParametrs : public ParameterPanel
{
public:
    VNController& ItemsParent() const { return *m_itemsParent; }

    void UpdateUI(const Parameters& parameters) override;
    /// Takes the vehicle too.
    void OnSetup(KELParams& param) override;
    void Fields(engine::FieldList& fields) override;

protected:
    virtual std::string LabelOf(const IUIUnit& vehicle) const;
    bool IsNegativeParam(Setting parameter) const override;

private:
    engine::Ref<KELController> AddRow(int index) override;
    KELAnimationEvent PreviewAnimation(bool isPreview) const override;

    int m_startPos = -70;
    engine::Ref<VNController> m_itemsParent;
};
}
