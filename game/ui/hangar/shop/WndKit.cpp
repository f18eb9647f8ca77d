/*
 * Lays out a kit as a row of reward cards, with its title, bonus percentage, time left and a buy
 * button. OnSetup stores the kit and Init reads it unchecked, so a kit must have been given first.
 * RewardsOf turns the kit's fields into an ordered list of kinds, and Init makes one card from
 * each. A click on the view goes back; a click on a button goes back and then sends the purchase
 * event.
 */
#include "game/ui/hangar/shop/WndKit.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/shop/ItemKit.h"
#include "game/ui/hangar/shop/PriceLabel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndKit)

void WndKit::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("profit", m_profit)("timer", m_timer)("button", m_button)("top", m_top)("contentItem", m_contentItem);
}

// Collects the kinds in a fixed order and then makes at most one swap, to bring a preferred kind
// into the second place. A kit with a camouflage, gold and premium time is collected as
// Camouflage, Gold, Vip; no Tank is found, so Vip is swapped with Gold and the result is
// Camouflage, Vip, Gold.
std::vector<KitType> WndKit::RewardsOf(const IUIBankItem& kit)
{
    std::vector<KitType> rewards;
    // An ID of -1 means that the kit has no such reward.
    for (auto [id, kind] : {std::pair(kit.UnitID(), KitType::Tank), {kit.CamouflageID(), KitType::Camouflage},
             {kit.DecalID(), KitType::Decal}})
        if (id != -1)
            rewards.push_back(kind);
    // Each entry gives its own card, so two gold entries would give two. Other currencies and
    // amounts of zero or less are left out.
    for (const Ref<CurrencyValue>& money : kit.KitCurrency())
        if (money->Amount() > 0 && (money->IsSilver() || money->IsGold()))
            rewards.push_back(money->IsGold() ? KitType::Gold : KitType::Silver);
    if (kit.VipSeconds() > 0)
        rewards.push_back(KitType::Vip);

    for (KitType kind : {KitType::Tank, KitType::Vip, KitType::Gold})
        if (SortRewards(rewards, kind))
            break;
    return rewards;
}

bool WndKit::SortRewards(std::vector<KitType>& rewards, KitType kind)
{
    constexpr size_t middle = 1;
    // With fewer than two rewards there is no second place, and the loop does not run.
    for (size_t place = 0; place < rewards.size() && middle < rewards.size(); ++place)
        if (place != middle && rewards[place] == kind)
        {
            std::swap(rewards[place], rewards[middle]);
            return true;
        }
    return false;
}

void WndKit::OnSetup(KELParams& param) { m_content = param.Get<IUIBankItem>(); }

void WndKit::Init()
{
    m_top->View().SetWidget("Title", m_content->StringID());
    m_profit->View().SetWidget("Value", KELTools::CurrencyFormat(m_content->RibbonContent()->Amount()) + "%");
    const PriceLabel price(*m_content->Price(), m_content->PriceString());
    const std::string buy = KELGUI::Localize("UI_Buy") + " ";
    // For own money the text is a pattern with {0}, wrapped together with the money in a PriceTag.
    // Otherwise price.text is already complete and is just appended.
    if (price.ownMoney)
        m_button->View().SetWidget("Text",
            New<PriceTag>(*price.ownMoney, buy + "{0} " + KELGUI::Localize("UI_" + price.ownMoney->StringCurrency())));
    else
        m_button->View().SetWidget("Text", buy + price.text);
    UpdateEventHandler(KELUpdateType::Sec1);
    EnableUpdate(true);

    // Looked up once and shared by the cards; null when the kit has no vehicle.
    Ref<IUnitHangar> unit = m_content->UnitID() == -1 ? nullptr : m_maindata->GetUnitHangar(m_content->UnitID());
    int count = 0;
    for (KitType reward : RewardsOf(*m_content))
    {
        Ref<KELController> card = AddChild(KELItem::ItemKit, m_contentItem->Here());
        card->View().SetIndex(count++);
        card->Setup({m_content, reward, unit});
    }
}

void WndKit::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        m_timer->View().SetWidget("Value", KELTools::GetTimeString(m_content->Timer()));
}

void WndKit::OnViewClick(const KELViewEventArgs&) { NIMBOManager::NavigateBack(); }

void WndKit::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    NIMBOManager::NavigateBack();
    KELGUI::Event(KELEvent::BankBuyProductId, {m_content->StringID()});
}
}
