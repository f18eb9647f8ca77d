#pragma once

#include "engine/base/Enum.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClan;
class IUIClans;
class PanelTitle;

ENGINE_ENUM(ClansTab, Tournament = 0, Common = 1, Coffers = 2, Research = 3, Fees = 4)

/// The player's clan: a header with its name, league and times, above five tabs.
class WndClans final : public VNController
{
public:
    void UpdateUI();
    void ChangeTab(ClansTab tab);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;
    struct Animation;

    VNController& Panel(ClansTab tab) const { return *m_panels.at(size_t(tab)); }
    void ShowUpkeep();
    void ReplayTutorial(ClansTab tab);

    // Parts of the template
    engine::Ref<VNController> m_top;
    engine::Ref<PanelTitle> m_title;
    std::vector<engine::Ref<VNController>> m_panels;   // in the order of the tabs
    engine::Colour m_colorRed{1, 1, 1, 1};
    engine::Colour m_colorNormal{1, 1, 1, 1};

    engine::Ref<IUIClans> m_tournament;   // none when the server holds no tournament
    engine::Ref<IUIClan> m_clan;
    ClansTab m_currentTab = ClansTab::Tournament;
};
}
