#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIUnit;
class ItemBottom;
class PanelParameters;

/// One vehicle for comparison: its card, its base parameters, and a button for the next step of getting or selling it.
class PanelCompare final : public VNController
{
public:
    /// The vehicle.
    void Set(KELParams& param) override;
    void UpdateButton();

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Init() override { EnableEvents(true); }
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<VNController> m_button;
    engine::Ref<ItemBottom> m_slot;
    engine::Ref<PanelParameters> m_parameters;
    engine::Ref<IUIUnit> m_unit;
};
}
