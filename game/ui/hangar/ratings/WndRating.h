#pragma once

#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/ui/RequestScoresType.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IStatistics;
class IUIRating;
class IUIRatings;
class PanelTitle;
class RatingList;

/// The week's leaderboards by area: a podium with the first three, the player's own line, and the whole list.
class WndRating final : public VNController
{
public:
    void UpdateUI();
    void ShowList();
    void HideList();
    void ButtonBack();
    void ChangeTab1(int index);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    enum class Button;
    struct Animation;

    void SetUpTabs();
    void ShowClanTab();
    void ShowHead();
    void ShowHeadPrizes();
    void ShowPodium();
    void ShowOwnLine();
    void Clear();
    void UpdateList();
    static void SetupPlace(KELView& block, const IUIRating& row);

    engine::Injected<IStatistics> m_statistics;

    // Parts of the template
    engine::Ref<PanelTitle> m_tabs1;   // the areas
    engine::Ref<PanelTitle> m_tabs2;   // the periods; only the week has boards, so they do nothing
    engine::Ref<VNController> m_top;
    engine::Ref<VNController> m_listCont;
    engine::Ref<RatingList> m_scrollC;
    engine::Ref<VNController> m_scrollBar;
    engine::Ref<VNController> m_btnMore;
    engine::Ref<VNController> m_awardLine;
    std::vector<engine::Ref<VNController>> m_places;   // the podium's three, then the player's own line
    engine::Ref<VNController> m_panelTournament;

    RequestScoresType m_type = RequestScoresType::None;
    RatingArea m_currentTab1 = RatingArea::World;
    engine::Ref<IUIRatings> m_ratings;
    bool m_cleared = false;   // the podium is hidden until the next board is shown
    bool m_isListData = false;   // the list covers the podium
    std::optional<int> m_oldPlace;   // while a climb is still to be shown
};
}
