#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIStatItem;
class IUIStatistics;

/// A player's name, rank and lifetime figures, inside the statistics window.
class PanelStat final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnViewClose() override;

private:
    void ShowRank();
    KELView& AddFigure(const IUIStatItem& item, bool isLarge);

    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<engine::SceneObject> m_gridTop;   // the averages
    engine::Ref<VNController> m_panel;
    engine::Ref<VNController> m_bar;
    engine::Ref<IUIStatistics> m_content;
};
}
