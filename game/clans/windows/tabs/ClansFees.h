#pragma once

#include "game/clans/windows/tabs/ClansPage.h"

namespace engine
{
class Slider;
}

namespace KV
{
class ClanDialog;

/// The fees tab: the share of a battle's reward that all members give, and the share that each one gives.
class ClansFees final : public ClansPage
{
public:
    void SetupMembersPanel();
    void SetupFeePanel(bool common);
    void OnSliderChange();   // bound in the template

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnChildMouseHold(const KELViewEventArgs& e) override;

private:
    enum class Button;

    void UpdateUI() override;
    void OnButton(const KELViewEventArgs& e) override;
    void OnItem(const KELViewEventArgs& e) override;
    void HideFeePanel();
    void MoveSlider(const KELViewEventArgs& e, int step);
    int Fee(bool common) const;

    // Parts of the template
    engine::Ref<VNController> m_panelLeft;
    engine::Ref<VNController> m_buttonCommonFee;
    engine::Ref<VNController> m_content;
    engine::Ref<engine::GridLayout> m_grid;
    engine::Ref<ClanDialog> m_change;
    engine::Ref<VNController> m_changeButton1;   // confirms
    engine::Ref<engine::Slider> m_slider;

    ClanViews::Members m_clanMembers;   // in the order of the rows
    ClanViews::Rows m_items;
    bool m_commonFee = false;   // which fee the change panel is set up for
};
}
