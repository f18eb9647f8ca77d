#pragma once

#include "engine/base/Enum.h"
#include "game/clans/windows/tabs/ClansPage.h"

namespace KV
{
class ClanDialog;
class IUIMoneyTransfer;

ENGINE_ENUM(CoffersTable, LastContributions = 0, TopSilver = 1, TopGold = 2, ReceivedAwards = 3)

/// The coffers tab: the clan's money, its upkeep, and who has given what.
class ClansCoffers final : public ClansPage
{
public:
    using TableTab = CoffersTable;

    void SetTableTab(TableTab tab);
    void SetupPaymentPanel(bool enough, bool premium);

    void Fields(engine::FieldList& fields) override;
    void Init() override;

private:
    enum class Button;
    using Transfers = std::vector<engine::Ref<IUIMoneyTransfer>>;

    void UpdateUI() override;
    void OnButton(const KELViewEventArgs& e) override;
    void OnItem(const KELViewEventArgs& e) override;
    void ShowUpkeep();
    void ShowPaymentButtons();
    void OfferPayment(bool premium);
    engine::Ref<CurrencyValue> UpkeepTotal(bool premium) const;
    Transfers TransfersOf(TableTab tab) const;

    // Parts of the template
    engine::Ref<VNController> m_coffersBlock;
    engine::Ref<VNController> m_paymentBlock;
    engine::Ref<VNController> m_button2;   // pays the standard upkeep
    engine::Ref<VNController> m_button3;   // pays the premium upkeep
    engine::Ref<VNController> m_panelRight;   // the head of the table
    engine::Ref<VNController> m_content;
    engine::Ref<engine::GridLayout> m_grid;
    engine::Ref<ClanDialog> m_contribute;
    engine::Ref<ClanDialog> m_payment;
    engine::Ref<VNController> m_paymentButton1;   // confirms
    engine::Ref<VNController> m_paymentButton2;   // cancels
    engine::Colour m_colorRed;
    engine::Colour m_colorNormal;

    TableTab m_currentTab = TableTab::LastContributions;
    Transfers m_list;   // in the order of the rows
    ClanViews::Rows m_items;
    bool m_paymentPremium = false;   // the rate that the payment panel offers
};
}
