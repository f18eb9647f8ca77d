/*
 * Shows what researching or upgrading a clan item would bring and cost, and sends the request.
 * OnSetup stores the clan, the item and whether it is a bonus, and then has UpdateUI draw the
 * effects, the price and the list of levels. IsFake() marks an item still to be researched, which
 * has no current level to compare with. Confirming only sends the item's ID; the dialog itself
 * deducts nothing from the coffers.
 */
#include "game/clans/windows/dialogs/ClanUpgrade.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/clans/windows/items/ItemLevelUpgrade.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanBonusLevel.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanUpgrade)

enum class ClanUpgrade::Button
{
    Confirm = 21,
    Cancel = 22,
};

void ClanUpgrade::Fields(FieldList& fields)
{
    ClanDialog::Fields(fields);
    fields("content", m_content)("button1", m_button1)("sizeBackgroundBase", m_sizeBackgroundBase);
    fields("colorActive", m_colorActive)("colorInactive", m_colorInactive);
}

void ClanUpgrade::OnSetup(KELParams& param)
{
    // All three values have to be in place before UpdateUI, which dereferences the clan and the
    // item unchecked.
    m_clan = param.Get<IUIClan>();
    m_item = param.Get<IUIClanItem>();
    m_isBonus = param.Bool();
    UpdateUI();
}

void ClanUpgrade::UpdateUI()
{
    constexpr Vec3 alone{0, -400, 0}, besideCurrentLevel{520, -400, 0};
    const bool isResearch = m_item->IsFake();
    View().SetWidget("Title", isResearch ? "UI_Clans_ResearchTitle" : "UI_Clans_UpgradeTitle");
    View().SetWidget("Subtitle", m_item->Name());
    View().EnableWidget("Line4", !isResearch);
    View().EnableWidget("Arrow", !isResearch);
    // Research has no current level beside it, so the block of the next level moves to the middle,
    // and the arrow and the left block are hidden.
    View().GetWidget("Line5")->SetPos(isResearch ? alone : besideCurrentLevel);
    ShowEffects();
    ShowPrice();
    ShowLevels();
}

void ClanUpgrade::ShowEffects()
{
    const bool isPremium = m_clan->MaintenancePremium();
    // The clan's present upkeep decides which effects stand out: the premium lines if it is
    // premium, otherwise the standard ones.
    for (const char* standard : {"Descr2", "Descr5"})
        View().SetWidget(standard, isPremium ? m_colorInactive : m_colorActive);
    for (const char* premium : {"Descr3", "Descr6"})
        View().SetWidget(premium, isPremium ? m_colorActive : m_colorInactive);

    // An item at level 2 is compared with level 3, but one to be researched shows its own level as
    // the next. Past the last level, Effects::Of gives empty texts.
    const int level = m_item->Level(), nextLevel = m_item->IsFake() ? level : level + 1;
    const auto current = ClanViews::Effects::Of(*m_item, level), next = ClanViews::Effects::Of(*m_item, nextLevel);
    View().SetWidget("Descr1", ClanViews::LevelText(level));
    View().SetWidget("Descr2", current.standard);
    View().SetWidget("Descr3", current.LabelledPremium());
    // A consumable for the provisions slot repeats its current standard effect on the next side
    // and has no premium line there. SlotType() is asked only of items that are no bonus.
    const bool isProvision = !m_isBonus && m_item->SlotType() == ConsumableSlotType::Provisions;
    View().SetWidget("Descr4", ClanViews::LevelText(nextLevel));
    View().SetWidget("Descr5", isProvision ? current.standard : next.standard);
    View().SetWidget("Descr6", isProvision ? "" : next.LabelledPremium());
}

/// Confirming is offered only when the coffers cover the price in every currency.
void ClanUpgrade::ShowPrice()
{
    struct Column
    {
        CurrencyType currency;
        const char *price, *coffers;   // widgets
    };
    constexpr Column columns[] = {{CurrencyType::Gold, "Value1", "Value4"}, {CurrencyType::Silver, "Value2", "Value5"},
        {CurrencyType::Exp, "Value3", "Value6"}};
    const Ref<IUIClanBonusLevel> next = m_item->NextLevel();
    // At the highest level there is no next one: the prices show 0 and confirming stays closed.
    bool isAffordable = bool(next);
    for (const Column& column : columns)
    {
        // A currency missing from the price counts as 0, so it doesn't stand in the way unless the
        // coffers are negative.
        const Decimal price = next ? ClanViews::AmountOf(next->Price(), column.currency) : Decimal();
        const Decimal coffers = ClanViews::AmountOf(m_clan->CoffersAccount(), column.currency);
        View().SetWidget(
            column.price, price > 0 ? Value(New<PriceTag>(CurrencyValue(column.currency, price))) : Value(0));
        View().SetWidget(column.coffers, KELTools::CurrencyFormat(coffers));
        // An exact match is enough: 100 gold and 500 silver are covered by 100 and 500, but not by
        // 100 and 499. The loop runs on after a failure, since the other columns still have to be
        // filled.
        isAffordable = isAffordable && coffers >= price;
    }
    ClanViews::SetOpen(m_button1->View(), isAffordable);
}

void ClanUpgrade::ShowLevels()
{
    constexpr float listHeight = 150;
    const size_t levels = m_item->Levels().size();
    const bool hasList = levels > 1;
    KELWidget& plate = *View().GetWidget("BackgroundLine");
    // Computed from the template's base height and not from the present size, so repeated calls
    // don't shrink the plate further. A base of 600 gives 450 without a list.
    plate.SetSize({plate.Size().x, m_sizeBackgroundBase - (hasList ? 0 : listHeight)});
    // Emptied first because Resize would keep the rows there are; this way each row is new when
    // Setup gives it its level.
    ClearItemList();
    ClanViews::Resize(m_items, *m_content, KELItem::ItemLevelUpgrade, hasList ? levels : 0);
    for (size_t level = 0; level < m_items.size(); ++level)
        m_items[level]->Setup(ItemLevelUpgrade::Of(*m_item, int(level)));
}

void ClanUpgrade::ClearItemList() { ClanViews::Resize(m_items, *m_content, KELItem::ItemLevelUpgrade, 0); }

// Closes the confirm button with the view; ShowPrice opens it again if the coffers cover the
// price.
void ClanUpgrade::OnViewDeactivate() { ClanViews::SetOpen(m_button1->View(), false); }

void ClanUpgrade::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // Confirming leaves the rows in place, while cancelling removes them.
    if (e.IndexAs<Button>() == Button::Confirm)
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::Upgrade, m_isBonus, m_item->ID()});
    else if (e.IndexAs<Button>() == Button::Cancel)
        ClearItemList();
}
}
