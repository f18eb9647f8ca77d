#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class CurrencyValue;
class IUIBattleResult;

/// The result of the last battle, shown in the hangar: four tabs, and the reward without and with a premium account.
class WndBattleResult final : public VNController
{
public:
    enum Tab
    {
        Personal,
        Team,
        Rewards,
        Tasks,
    };

    void ChangeTab(int tab);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        NextTab = 2,
        PreviousTab = 3,
        Premium = 11,
        Hangar = 12,
    };

    void ShowTop(int battleId);
    void ShowPremiumState();
    using Values = std::vector<engine::Ref<CurrencyValue>>;
    void SetReward(const Values& earned, const Values& received, VNController& panel) const;

    engine::Ref<VNController> m_panelPersonal;
    engine::Ref<VNController> m_panelTeam;
    engine::Ref<VNController> m_panelStat;
    engine::Ref<VNController> m_panelTop;
    std::vector<engine::Ref<VNController>> m_panels;   // by tab; only the current one is active
    engine::Ref<VNController> m_buttonLeft;
    engine::Ref<VNController> m_buttonRight;
    engine::Ref<VNController> m_generalValues;
    engine::Ref<VNController> m_generalButton;
    engine::Ref<VNController> m_premiumValues;
    engine::Ref<VNController> m_premiumButton;

    engine::Ref<IUIBattleResult> m_stat;
    int m_currentTab = Team;
};
}
