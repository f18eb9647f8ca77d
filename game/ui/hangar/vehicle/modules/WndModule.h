#pragma once

#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/vehicle/modules/LevelBars.h"

namespace KV
{
class IUIModule;

/// One module of the selected vehicle, with a button that buys its next level or speeds the delivery up.
class WndModule final : public VNController
{
public:
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    void Show(int index);
    void Refresh();
    void UpdateButton();
    void ShowProgress();

    int m_maxBarSize = 48;
    int m_maxBarSpacing = 12;
    LevelBars::Colours m_colours;
    engine::Ref<VNController> m_level;
    engine::Ref<engine::Template> m_barTemplate;
    engine::Ref<VNController> m_button;
    engine::Ref<VNController> m_panel;

    LevelBars m_bars;
    engine::Ref<IUIModule> m_module;
};
}
