#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class ScrollView;
class Tween;
}

namespace KV
{
class IBank;
class IUIBankItem;
class ItemDonation;

/// The bank's window: a tab for each kind of product, a scrolling row of cards, and a panel with a product's details.
class WndDonation final : public VNController
{
public:
    using Products = std::vector<engine::Ref<IUIBankItem>>;

    Products GetTabList(DonationType tab) const;
    void ChangeTab(DonationType tab, bool force);

    /// The tab to show, or nothing.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildSelect(const KELViewEventArgs& e, bool selected) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
    void Fields(engine::FieldList& fields) override;

private:
    void AddTabs();
    void UpdateItems();
    void KeepCards(size_t count);
    void AddCard();
    void PlaceRow();
    void ScrollTo(const KELController& card);
    void OnCardClicked(int index);
    void ShowDetails(const IUIBankItem& product);
    void CloseDetails();
    engine::Tween SlideRowEdge();
    void ShowPremiumState();
    void ShowTimes();

    engine::Ref<VNController> m_title;
    engine::Ref<VNController> m_content;
    engine::Ref<engine::LayoutRect> m_grid;
    engine::Ref<engine::ScrollView> m_scrollRect;
    engine::Ref<VNController> m_parameters;   // the details panel
    engine::Ref<engine::SceneObject> m_lines;   // in that panel
    engine::Ref<engine::Template> m_lineTemplate;
    engine::Ref<engine::Template> m_tabTemplate;   // a tab with the widget "Time"

    DonationType m_currentTab = DonationType::Actions;
    engine::OrderedMap<DonationType, engine::Ref<KELController>> m_tabs;
    Products m_list;
    std::vector<engine::Ref<ItemDonation>> m_items;
    int m_currentIndex = -1;   // of the card whose details are shown

    engine::Injected<IBank> m_bank;
};
}
