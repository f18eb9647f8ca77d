#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUITorneioAward;

/// The prizes that the player has won in last week's tournament, one card each.
class WndTorneioAward final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void AddCard(int index);
    void ShowPrize(KELView& card, const IUITorneioAward& prize) const;
    void ShowLight(KELView& card, int place) const;

    engine::Ref<VNController> m_panelTop;
    engine::Ref<VNController> m_btnBack;
    std::vector<engine::Colour> m_colorsGlow;   // for places 1, 2 and 3
    std::vector<engine::Colour> m_colorsLight;

    std::vector<engine::Ref<IUITorneioAward>> m_awards;
};
}
