#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class ScrollView;
}

namespace KV
{
class CurrencyValue;
class IUIRankInfo;
class IUIRanksInfo;

/// All ranks, with the award of the chosen one and the player's progress toward it.
class WndRanks final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    /// The level whose rank is chosen first. It may be below the player's: new ranks are announced one by one.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void AddRank(int index, bool isOwn);
    void ShowRank(const IUIRankInfo& rank);
    void AddAwardLine(const CurrencyValue& award);
    void ScrollTo(VNController& item);

    engine::Ref<engine::LayoutRect> m_grid;
    engine::Ref<VNController> m_content;   // parent of the rank items
    engine::Ref<engine::ScrollView> m_scrollRect;
    engine::Ref<VNController> m_parameters;   // details of the chosen rank
    engine::Ref<engine::Template> m_lineTemplate;
    std::vector<int> m_groupPos;   // the first is the y of the first award line

    int m_current = -1;
    engine::Ref<IUIRanksInfo> m_info;
    std::vector<engine::Ref<KELController>> m_lines;
};
}
