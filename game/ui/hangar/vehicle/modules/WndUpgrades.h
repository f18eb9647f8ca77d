#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class PanelParameters;

/// The list of the selected vehicle's modules, beside the parameters that the chosen one improves.
class WndUpgrades final : public VNController
{
public:
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    void Choose(int index);
    void ShowParameters();

    engine::Ref<VNController> m_content;
    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<PanelParameters> m_panelParameters;
    int m_currentIndex = 0;
};
}
