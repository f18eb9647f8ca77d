#include "game/clans/windows/tabs/ClansCoffers.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Layouts.h"
#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/dialogs/ClanDialog.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/clans/IUIMoneyTransfer.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/TimeFormat.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClansCoffers)

enum class ClansCoffers::Button
{
    Contribute = 11,
    PayStandard = 12,
    PayPremium = 13,
    ConfirmContribution = 21,
    CancelContribution = 22,
    ConfirmPayment = 23,
    CancelPayment = 24,
    PreviousTable = 101,
    NextTable = 102,
};

namespace
{
std::string RateName(bool premium) { return premium ? "Premium" : "Standard"; }

std::string GiverOf(const IUIMoneyTransfer& transfer)
{
    const std::string name = transfer.Contributor();
    return name.empty() ? KELGUI::Localize("UI_Clans_MembersFees") : name;
}
}

void ClansCoffers::Fields(FieldList& fields)
{
    ClansPage::Fields(fields);
    fields("coffersBlock", m_coffersBlock)("paymentBlock", m_paymentBlock)("button2", m_button2)("button3", m_button3);
    fields("panelRight", m_panelRight)("content", m_content)("grid", m_grid)("contribute", m_contribute);
    fields("payment", m_payment)("paymentButton1", m_paymentButton1)("paymentButton2", m_paymentButton2);
    fields("colorRed", m_colorRed)("colorNormal", m_colorNormal);
}

void ClansCoffers::Init()
{
    ClanViews::FitCells(*m_grid, *m_content);
    UpdateUI();
}

void ClansCoffers::UpdateUI()
{
    for (CurrencyType currency : {CurrencyType::Gold, CurrencyType::Silver, CurrencyType::Exp})
        m_coffersBlock->View().SetWidget("Value_" + NameOf(currency),
            KELTools::CurrencyFormat(ClanViews::AmountOf(m_clan->CoffersAccount(), currency)));
    ShowUpkeep();
    ShowPaymentButtons();
    SetTableTab(m_currentTab);
}

// Upkeep

void ClansCoffers::ShowUpkeep()
{
    KELView& block = m_paymentBlock->View();
    ClanViews::ShowAmount(block, m_clan->MaintenancePricePerSlot(), "1");
    if (Ref<CurrencyValue> premium = m_clan->MaintenancePricePerSlotGold())
    {
        block.SetWidget("Value11", "(VIP " + KELTools::CurrencyFormat(premium->Amount()));
        block.SetWidget("Icon11", NIMBOTools::GetPriceIcon(premium->Type()));
    }
    const int left = m_clan->MaintenanceEnds();
    const bool hasEnded = left < 0;
    block.SetWidget("Label2", hasEnded ? "UI_Clans_MaintenanceEnded" : "UI_Clans_CoffersTime");
    block.SetWidget("Label2", hasEnded ? m_colorRed : m_colorNormal);
    block.EnableWidget("Value2", !hasEnded);
    block.EnableWidget("Label3", !hasEnded);
    if (hasEnded)
        return;
    block.SetWidget("Value2", KELTools::GetTimeString(left, TimeFormat::Short(2)));

    std::string rate = KELGUI::Localize("UI_Clans_CoffersType_" + RateName(m_clan->MaintenancePremium()));
    if (const int premiumLeft = m_clan->PremiumEnds(); premiumLeft > 0 && premiumLeft < left)
        rate += " " + KELTools::GetTimeString(premiumLeft, TimeFormat::Short(1));
    block.SetWidget("Value3", rate);
}

/// Any member can pay the standard upkeep once it has run out.
void ClansCoffers::ShowPaymentButtons()
{
    const bool isLeader = IsLeader(), mayPay = isLeader || !m_clan->IsMaintenanceActive();
    const bool mayPayBoth = m_clan->AllPaymentAvailable();
    const bool isPremiumOnly = isLeader && !mayPayBoth && m_clan->VIPTransferAvailable();
    KELView& block = m_paymentBlock->View();
    ClanViews::SetOpen(block, mayPay);
    block.SetWidget("TooLittleGold", isLeader ? "UI_Clans_TooLittleGold" : "UI_Clans_LeadersOnly");
    block.SetWidget("Text1", isPremiumOnly ? "UI_Clans_CoffersTransferInfo" : "UI_Clans_CoffersProlongInfo");
    ClanViews::ShowAmount(m_button2->View(), m_clan->MaintenancePriceTotal());
    ClanViews::ShowAmount(m_button3->View(), m_clan->MaintenancePriceTotalPremium());
    ClanViews::SetOpen(m_button2->View(), mayPay && mayPayBoth);
    ClanViews::SetOpen(m_button3->View(), (isLeader && mayPayBoth) || isPremiumOnly);
}

Ref<CurrencyValue> ClansCoffers::UpkeepTotal(bool premium) const
{
    return premium ? m_clan->MaintenancePriceTotalPremium() : m_clan->MaintenancePriceTotal();
}

void ClansCoffers::OfferPayment(bool premium)
{
    const Ref<CurrencyValue> total = UpkeepTotal(premium);
    if (!total)
        return;
    m_paymentPremium = premium;
    const CurrencyType currency = premium ? CurrencyType::Gold : CurrencyType::Silver;
    SetupPaymentPanel(ClanViews::AmountOf(m_clan->CoffersAccount(), currency) >= total->Amount(), premium);
}

void ClansCoffers::SetupPaymentPanel(bool enough, bool premium)
{
    constexpr float besideConfirm = -215;
    auto labelled = [](const char* key, const CurrencyValue& price) {
        return KELGUI::Localize(key) + " " + KELTools::CurrencyFormat(price.Amount());
    };
    const std::string rate = RateName(premium);
    const std::string until = " " + KELGUI::Localize("UI_Payment_ExplainAction_" + rate) + " " +
        NIMBOTools::UnixToDate(m_clan->NextPaymentExpiration());
    const Ref<CurrencyValue> total = UpkeepTotal(premium);

    KELView& panel = m_payment->View();
    panel.SetWidget("Title", "UI_Payment_Title_" + rate);
    panel.SetWidget("Text1", enough ? until : "UI_Payment_NotEnough");
    panel.SetWidget("Text2", "UI_Payment_Description_" + rate);
    if (auto perSlot = premium ? m_clan->MaintenancePricePerSlotGold() : m_clan->MaintenancePricePerSlot())
    {
        panel.SetWidget("Text3", labelled("UI_Payment_PricePerPlace", *perSlot));
        panel.SetWidget("Icon3", NIMBOTools::GetPriceIcon(perSlot->Type()));
    }
    panel.SetWidget("Text4", enough ? "" : labelled("UI_Payment_Total", *total));
    panel.SetWidget("Icon4", NIMBOTools::GetPriceIcon(total->Type()));
    panel.GetWidget("Icon4")->SetAlpha(enough ? 0 : 1);

    KELView& confirm = m_paymentButton1->View();
    NIMBOTools::ShowPriceInfo(*confirm.GetWidget("Icon"), *confirm.GetWidget("Value"), *total);
    ClanViews::SetOpen(confirm, enough);
    LayoutRect& cancel = m_paymentButton2->Rect();
    cancel.SetAnchoredPosition({enough ? besideConfirm : 0, cancel.AnchoredPosition().y});
    m_payment->Show();
}

// The table

ClansCoffers::Transfers ClansCoffers::TransfersOf(TableTab tab) const
{
    if (tab == TableTab::LastContributions)
        return m_clan->ContributionsLast();
    if (tab == TableTab::ReceivedAwards)
        return m_clan->ReceivedAwards();
    const CurrencyType currency = tab == TableTab::TopSilver ? CurrencyType::Silver : CurrencyType::Gold;
    Transfers top = m_clan->Contributions();
    std::erase_if(top, [=](const Ref<IUIMoneyTransfer>& gift) { return gift->Value()->Type() != currency; });
    std::ranges::stable_sort(
        top, std::greater(), [](const Ref<IUIMoneyTransfer>& gift) { return gift->Value()->AmountDouble(); });
    return top;
}

void ClansCoffers::SetTableTab(TableTab tab)
{
    const bool hasDates = tab == TableTab::LastContributions || tab == TableTab::ReceivedAwards;
    m_currentTab = tab;
    m_list = TransfersOf(tab);
    m_panelRight->View().SetWidget("Title", "UI_TableTab_" + NameOf(tab));
    m_panelRight->View().EnableWidget("Text3", hasDates);
    ClanViews::Resize(m_items, *m_content, KELItem::ClanMemberCoffers, m_list.size());
    for (size_t i = 0; i < m_list.size(); ++i)
    {
        KELView& row = m_items[i]->View();
        row.SetWidget("Place", int(i) + 1);
        row.SetPlainWidget("Name", GiverOf(*m_list[i]));
        row.EnableWidget("DateBgr", hasDates);
        row.SetWidget("Date", NIMBOTools::UnixToDate(m_list[i]->Date()));
        ClanViews::ShowAmount(row, m_list[i]->Value());
    }
}

// Clicks

void ClansCoffers::OnItem(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::ClanMemberCoffers)
        return;
    for (const Ref<IUIClanMember>& member : m_clan->Members())
        if (member->Name() == m_list.at(size_t(e.Index()))->Contributor())
            PopupPlayer(*member);
}

void ClansCoffers::OnButton(const KELViewEventArgs& e)
{
    switch (const Button button = e.IndexAs<Button>())
    {
    case Button::Contribute:
        return m_contribute->Show();
    case Button::PayStandard:
    case Button::PayPremium:
        return OfferPayment(button == Button::PayPremium);
    case Button::ConfirmContribution:   // the panel has sent it
    case Button::CancelContribution:
        return m_contribute->Hide();
    case Button::ConfirmPayment:
        m_payment->Hide();
        return KELGUI::Event(
            KELEvent::ClanAction, {m_paymentPremium ? ClanAction::PaymentPremium : ClanAction::PaymentStandard});
    case Button::CancelPayment:
        return m_payment->Hide();
    case Button::PreviousTable:
        return SetTableTab(KELTools::EnumMath<TableTab>(int(m_currentTab), -1));
    case Button::NextTable:
        return SetTableTab(KELTools::EnumMath<TableTab>(int(m_currentTab), 1));
    }
}
}
