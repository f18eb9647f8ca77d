#pragma once

#include "game/clans/windows/tabs/ClansPage.h"

namespace KV
{
class ClanDialog;
class ClanItem;
class ClansReplace;

/// The research tab: the clan's bonus and its consumables, beside the details and the next level of the chosen one.
class ClansResearch final : public ClansPage
{
public:
    void ShowItem(const engine::Ref<IUIClanItem>& item, bool isBonus);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;
    using Items = std::vector<engine::Ref<IUIClanItem>>;

    void UpdateUI() override;
    void OnButton(const KELViewEventArgs& e) override;
    Items Consumables() const;
    engine::Ref<IUIClanItem> Unlocked(int id) const;   // none while the clan has not researched it
    void Choose(ClanItem& card);
    void SetUpReplace(const engine::Ref<IUIClanItem>& chosen);
    void ShowNextLevel(const IUIClanItem& item);
    std::string Describe(const IUIClanItem& item) const;
    std::string EffectLine(const std::string& effect, bool ofPremium) const;
    void OnAction();

    // Parts of the template
    engine::Ref<ClanItem> m_currentBonus;
    engine::Ref<VNController> m_content;   // holds the cards of the consumables
    engine::Ref<VNController> m_panelRight;
    std::vector<engine::Ref<VNController>> m_parameters;   // the cost in gold, silver and experience
    engine::Ref<VNController> m_buttonUpgrade;
    engine::Ref<VNController> m_buttonAction;
    engine::Ref<ClanDialog> m_upgrade;
    engine::Ref<ClansReplace> m_replace;
    engine::Ref<VNController> m_replaceScroll;
    engine::Ref<VNController> m_replaceContent;
    engine::Ref<ClanDialog> m_replaceInfo;

    ClanViews::Rows m_items;
    ClanViews::Rows m_itemsReplace;
    engine::Ref<ClanItem> m_currentCont;   // the chosen card
    engine::Ref<IUIClanItem> m_currentItem;
    bool m_currentIsBonus = false;
};
}
