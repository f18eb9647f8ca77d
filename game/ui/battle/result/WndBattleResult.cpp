/*
 * Fills the result window of a finished battle from one IUIBattleResult: the title band, the
 * rewards without and with a premium account, and the open tab. OnSetup stores the record in
 * m_stat and passes it, or its players, on to the child panels. Init and the methods it calls read
 * m_stat unchecked, so OnSetup has to come first. Clicks on the buttons then change the tab, ask
 * for the bank's items or lead to the hangar.
 */
#include "game/ui/battle/result/WndBattleResult.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/IUIBattleResult.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/ui/AmountInWords.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIItemBottom.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/battle/result/ResultRibbon.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleResult)

void WndBattleResult::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelPersonal", m_panelPersonal)("panelTeam", m_panelTeam)("panelStat", m_panelStat);
    fields("panelTop", m_panelTop)("panels", m_panels);
    fields("buttonLeft", m_buttonLeft)("buttonRight", m_buttonRight);
    fields("generalValues", m_generalValues)("generalButton", m_generalButton);
    fields("premiumValues", m_premiumValues)("premiumButton", m_premiumButton);
}

void WndBattleResult::OnSetup(KELParams& param)
{
    m_stat = param.Get<IUIBattleResult>();
    const std::vector<Ref<IUIUnit>> units = m_ui->Units();
    m_panelTeam->Setup({m_stat->Players()});
    // The units are copied into a vector of the base type, because a vector of Ref<IUIUnit>
    // doesn't convert to one of Ref<IUIItemBottom>.
    m_panelPersonal->Setup({m_stat, std::vector<Ref<IUIItemBottom>>(units.begin(), units.end())});
    m_panelStat->Setup({m_stat});
    ShowTop(param.Int());
}

void WndBattleResult::ShowTop(int battleId)
{
    KELView& top = m_panelTop->View();
    top.SetWidget("Value", m_stat->Place());
    top.SetWidget("PlaceText", GameData::IsTeamMode() ? "UI_Result_PlaceInTeam" : "UI_Result_Place");
    top.SetWidget("PlaceBy", GameData::IsTeamMode() ? "UI_Result_PlaceByWrecks" : "UI_Result_PlaceByDamage");
    // A place of 0 stands for none: the whole widget is hidden, whatever was written into it
    // above.
    top.EnableWidget("Place", m_stat->Place() != 0);
    top.SetWidget("Title", "UI_EndGameCondition_" + NameOf(m_stat->BattleResult()));
    top.SetWidget("Id", Format("ID {0}", battleId));
    if (std::optional<ResultRibbon> ribbon = ResultRibbon::Of(m_stat->BattleResult()))
    {
        top.SetWidget("BackLeft", NIMBOTools::LoadSprite(ribbon->ends));
        top.SetWidget("BackRight", NIMBOTools::LoadSprite(ribbon->ends));
        top.SetWidget("Background", NIMBOTools::LoadSprite(ribbon->frame));
    }
}

void WndBattleResult::Init()
{
    // Going through ChangeTab even for the starting tab sets both arrows and leaves just one of
    // the panels active.
    ChangeTab(m_currentTab);
    ShowPremiumState();
    SetReward(m_stat->NormalValues(), m_stat->ResultValues(), *m_generalValues);
    SetReward(m_stat->PremiumValues(), m_stat->ResultPremiumValues(), *m_premiumValues);
    // The column that applies to the player's account. Only this one tells of a late payment or a
    // clan fee.
    KELView& own = (m_stat->IsVip() ? m_premiumValues : m_generalValues)->View();
    own.EnableWidget("PaidLater", !m_stat->IsPaid());
    // Fees are negative amounts, so the sign is turned for the text: -500 is shown as 500. Without
    // VIP the note goes to the general column, and so doesn't overwrite the one that
    // ShowPremiumState wrote into the premium column.
    for (const Ref<CurrencyValue>& fee : m_stat->IsVip() ? m_stat->FeePremiumValues() : m_stat->FeeValues())
        if (fee->IsSilver() && fee->Amount() < 0)
            own.SetWidget(
                "Note", KELGUI::Localize("UI_Result_ClanFee") + ": " + AmountInWords({fee->Type(), -fee->Amount()}));
    // The focus goes to the button that stays usable, as ShowPremiumState disables the general one
    // for a VIP.
    if (NIMBOManager::IsGamepad())
        DelayedFunction(0, [this] { (m_stat->IsVip() ? m_premiumButton : m_generalButton)->JoyFocus(); });
}

// Sets off the column that applies from the other. For a VIP the general column is dimmed and its
// button disabled; for others the premium column stays as an offer, with a button that
// OnChildClick turns into a request for the bank's items.
void WndBattleResult::ShowPremiumState()
{
    constexpr float dimmed = 0.4f;
    m_premiumButton->View().SetWidget("Text", m_stat->IsVip() ? "UI_GetDaily" : "UI_BuyVIP");
    if (m_stat->IsVip())
    {
        m_generalValues->View().SetWidget("Caption", "UI_Result_WithoutPremium");
        m_generalValues->SetAlpha(dimmed);
        return m_generalButton->View().Disable();
    }
    m_premiumButton->GamePadHotKeys().clear();   // it leads to the bank, not on
    m_premiumButton->SetLeadsOn(false);
    m_premiumValues->View().SetWidget("Note", "UI_Result_PremiumFrom");
    m_premiumValues->View().SetWidget("Vip", Colour{0.5f, 0.5f, 0.5f, 1});
    m_premiumValues->View().GetWidget("TextVip")->SetAlpha(dimmed);
}

/// `received`: what is left of the silver after ammunition, consumables and the clan's fee.
void WndBattleResult::SetReward(const Values& earned, const Values& received, VNController& panel) const
{
    const auto show = [&](const char* widget, const CurrencyValue& value) {
        panel.View().SetWidget(widget, KELTools::CurrencyFormat(value.Amount()));
    };
    // Silver and experience have a widget each; values of other types are passed over.
    for (const Ref<CurrencyValue>& value : earned)
        if (value->IsSilver() || value->Type() == CurrencyType::Exp)
            show(value->IsSilver() ? "TextSilver" : "TextExp", *value);
    for (const Ref<CurrencyValue>& value : received)
        if (value->IsSilver())
            show("TextReceived", *value);
    // The counterpart of "PaidLater" in Init: the sum appears in both columns once the battle is
    // paid.
    panel.View().EnableWidget("Sum", m_stat->IsPaid());
}

/// Each arrow shows the icon of the tab that it leads to.
void WndBattleResult::ChangeTab(int tab)
{
    // Indexed by Tab, so the order has to follow that enum.
    constexpr const char* icons[] = {"icon_solo", "icon_command", "Icon_Silver", "icon_tasks2"};
    m_currentTab = Limit(tab, Personal, Tasks);
    // On Team (1) the left arrow shows icons[0] and the right one icons[2]. On Personal the left
    // target is -1: the arrow is disabled and the array isn't read, which would be out of bounds.
    for (auto [arrow, target] : {std::pair(m_buttonLeft, m_currentTab - 1), std::pair(m_buttonRight, m_currentTab + 1)})
    {
        const bool leadsAnywhere = target >= Personal && target <= Tasks;
        arrow->View().Perform(leadsAnywhere ? KELViewEvent::Enable : KELViewEvent::Disable);
        if (leadsAnywhere)
            arrow->View().SetWidget("Icon", icons[target]);
    }
    // The list needs an entry for each tab that can be opened, since at() throws beyond its end.
    for (const Ref<VNController>& panel : m_panels)
        panel->Here().SetActive(panel == m_panels.at(m_currentTab));
}

void WndBattleResult::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // The index set on the button's view is taken as a Button, so the enum's numbers must agree
    // with the template. Other indices do nothing.
    switch (e.IndexAs<Button>())
    {
    case Button::NextTab:
        return ChangeTab(m_currentTab + 1);
    case Button::PreviousTab:
        return ChangeTab(m_currentTab - 1);
    case Button::Premium:
        // Without VIP the button asks for the bank's items; with VIP it falls through and works
        // like the hangar button.
        if (!m_stat->IsVip())
            return NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI, DonationType::Premium, true});
        [[fallthrough]];
    case Button::Hangar:
        return NIMBOManager::Layout(VNPage::Hangar);
    }
}
}
