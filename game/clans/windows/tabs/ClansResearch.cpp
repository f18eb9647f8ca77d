/*
 * Lists the game's clan consumables beside the clan's current bonus, shows the details of the
 * chosen card, and opens the dialogs for upgrading and replacing. UpdateUI fills the cards from
 * m_clan and then chooses the same card again. A click on a card runs Choose, which remembers the
 * card and hands its item to ShowItem. ShowItem stores m_currentItem and m_currentIsBonus, which
 * the upgrade and action buttons use afterwards, so a card has to be chosen before they have
 * anything to work on.
 */
#include "game/clans/windows/tabs/ClansResearch.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/clans/windows/ClanViews.h"
#include "game/clans/windows/dialogs/ClansReplace.h"
#include "game/clans/windows/items/ClanItem.h"
#include "game/clans/windows/tabs/CustomClanItem.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyType.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanBonusLevel.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClansResearch)

enum class ClansResearch::Button
{
    Upgrade = 8,
    Action = 9,
    ConfirmUpgrade = 21,
    CancelUpgrade = 22,
    CloseReplaceInfo = 24,
    ConfirmReplace = 26,
    CancelReplace = 27,
};

namespace
{
// Used by both the replace dialog and the notice that replacing isn't possible yet, so the two
// name the same number of days. The number only goes into the text; whether a replacement is
// allowed is asked of the clan in OnAction.
std::string ReplacementRule()
{
    constexpr int daysBetweenReplacements = 15;
    return KELGUI::Localize("UI_Clans_BonusReplacement2", daysBetweenReplacements);
}
}

void ClansResearch::Fields(FieldList& fields)
{
    ClansPage::Fields(fields);
    fields("currentBonus", m_currentBonus)("content", m_content)("panelRight", m_panelRight);
    fields("parameters", m_parameters)("buttonUpgrade", m_buttonUpgrade)("buttonAction", m_buttonAction);
    fields("upgrade", m_upgrade)("replace", m_replace)("replaceInfo", m_replaceInfo);
    fields("replaceScroll", m_replaceScroll)("replaceContent", m_replaceContent);
}

void ClansResearch::OnSetup(KELParams& param) { m_clan = param.Get<IUIClan>(); }

void ClansResearch::Init()
{
    UpdateUI();
    // The cards were only just added, so the layout is brought up to date before one of them is
    // clicked.
    Rect().UpdateNow();
    if (!m_items.empty())
        m_items.front()->View().Click();
}

void ClansResearch::UpdateUI()
{
    const bool isLeader = IsLeader();
    View().EnableWidget("Blocker", !m_clan->IsMaintenanceActive());
    for (const Ref<VNController>& button : {m_buttonUpgrade, m_buttonAction})
        button->Here().SetLocalScale(isLeader ? Vec3{1, 1, 1} : Vec3{});
    // This holds only until a card is chosen: ShowItem sets Background2 again according to the
    // item.
    m_panelRight->View().EnableWidget("Background2", isLeader);

    const Items consumables = Consumables();
    ClanViews::Resize(m_items, *m_content, KELItem::ClanItem, consumables.size());
    for (size_t i = 0; i < consumables.size(); ++i)
        m_items[i]->Setup({consumables[i]});
    if (Ref<IUIClanItem> bonus = m_clan->CurrentBonus())
    {
        m_currentBonus->Setup({bonus});
        m_currentBonus->View().Open();
    }
    // An open dialog is filled again with the player's own pick instead of the current bonus, so a
    // refresh doesn't undo his choice.
    if (m_replace->View().IsEnabled())
        SetUpReplace(m_replace->NewBonus());
    // The cards may hold new items now, so choosing the same card again renews m_currentItem and
    // the details. There is no card to renew before the first choice.
    if (m_currentCont)
        Choose(*m_currentCont);
}

/// All clan consumables of the game, researched or not. Those that are only announced come last.
ClansResearch::Items ClansResearch::Consumables() const
{
    Items items;
    for (const Ref<IUIConsumable>& consumable : m_ui->ClanConsumables())
    {
        const Ref<IUIClanItem> researched = Unlocked(consumable->ID());
        // The wrapper gives an unresearched consumable the same interface as a researched one, so
        // the cards and the details panel can handle both alike.
        items.push_back(researched ? researched : Ref<IUIClanItem>(New<CustomClanItem>(consumable)));
    }
    // The partition is stable, so each group keeps the game's order: A, B (announced), C becomes
    // A, C, B.
    std::ranges::stable_partition(items, [](const Ref<IUIClanItem>& item) { return !item->ComingSoon(); });
    return items;
}

Ref<IUIClanItem> ClansResearch::Unlocked(int id) const
{
    const Items& researched = m_clan->Consumables();
    auto found = std::ranges::find(researched, id, [](const Ref<IUIClanItem>& item) { return item->ID(); });
    return found == researched.end() ? nullptr : *found;
}

/// The panel must be active, since cards are added to it.
void ClansResearch::SetUpReplace(const Ref<IUIClanItem>& chosen)
{
    const Items& bonuses = m_clan->Bonuses();
    ClanViews::Resize(
        m_itemsReplace, *m_replaceContent, KELItem::ClanItem, bonuses.size(), {}, /*areMonopolists*/ true);
    for (size_t i = 0; i < bonuses.size(); ++i)
        m_itemsReplace[i]->Setup({bonuses[i]});
    // Without a pick there is no ID to pass, and the dialog gets the list alone.
    m_replace->Setup(chosen ? ValueList{bonuses, chosen->ID()} : ValueList{bonuses});
    m_replace->View().SetWidget("Text3", ReplacementRule());
}

// The chosen item

void ClansResearch::Choose(ClanItem& card)
{
    // The bonus card is recognised by its address. Its item is then read from the clan, while
    // another card supplies its own content.
    const bool isBonus = &card == &*m_currentBonus;
    m_currentCont = card;
    if (Ref<IUIClanItem> item = isBonus ? m_clan->CurrentBonus() : card.Content())
        ShowItem(item, isBonus);
    if (!isBonus)
        m_currentBonus->View().Deselect();
    // The bonus card and the list share one selection, so each card but the chosen one is
    // deselected.
    for (const Ref<KELController>& other : m_items)
        if (&*other != &card)
            other->View().Deselect();
}

void ClansResearch::ShowItem(const Ref<IUIClanItem>& item, bool isBonus)
{
    m_currentItem = item;
    m_currentIsBonus = isBonus;
    KELView& panel = m_panelRight->View();
    panel.SetWidget("Title", item->ComingSoon() ? "UI_ComingSoon" : item->Name());
    panel.SetWidget("Text", item->ComingSoon() ? "" : Describe(*item));
    ShowNextLevel(*item);
    m_buttonAction->View().SetWidget("Text", isBonus ? "UI_Replace" : "UI_Management");
    // For a consumable, Background2 needs a researched provision and the commander; a deputy sees
    // it off for the same item. For the bonus it is on regardless of rank.
    const bool isManaged = !item->IsFake() && item->SlotType() == ConsumableSlotType::Provisions && IsCommander();
    panel.EnableWidget("Background2", isBonus || isManaged);
}

// A researched item shows its level and either the cost of the next one or the label for the
// maximum. An unresearched item shows the cost of researching it, if it has a next level. An
// announced item shows neither level nor cost, and its upgrade button is closed.
void ClansResearch::ShowNextLevel(const IUIClanItem& item)
{
    constexpr CurrencyType costs[] = {CurrencyType::Gold, CurrencyType::Silver, CurrencyType::Exp};
    const Ref<IUIClanBonusLevel> next = item.ComingSoon() ? nullptr : item.NextLevel();
    const bool isResearched = !item.ComingSoon() && !item.IsFake();
    View().SetWidget("Level", isResearched ? ClanViews::LevelText(item.Level()) : "");
    View().SetWidget("Label", !next ? "" : item.IsFake() ? "UI_ClanBonus_Research" : "UI_ClanBonus_Progress");
    View().EnableWidget("LabelMax", isResearched && !next);
    m_buttonUpgrade->View().SetWidget("Text", item.IsFake() ? "UI_ClanBonus_Research" : "UI_ClanBonus_Upgrade");
    ClanViews::SetOpen(m_buttonUpgrade->View(), bool(next));
    // Costs and m_parameters are matched by position, so the template must list gold, silver and
    // experience in this order; at() throws if it lists fewer than three.
    for (size_t i = 0; i < std::size(costs); ++i)
    {
        KELView& cost = m_parameters.at(i)->View();
        ClanViews::SetOpen(cost, bool(next));
        if (next)
            cost.SetWidget(
                "Value", KELTools::CurrencyFormat(ClanViews::AmountOf(next->UnlockCost().ToList(), costs[i])));
    }
}

std::string ClansResearch::Describe(const IUIClanItem& item) const
{
    const std::string description = KELGUI::Localize(item.Description());
    // Provisions get no effect lines; other items show the effects of both rates at their present
    // level.
    if (item.SlotType() == ConsumableSlotType::Provisions)
        return description;
    const auto effects = ClanViews::Effects::Of(item, item.Level());
    return description + "\r\n\r\n" + KELGUI::Localize("UI_Bonus") + "\r\n" + EffectLine(effects.standard, false) +
        "\r\n" + EffectLine(effects.premium, true);
}

/// The line of the rate that the clan doesn't pay is dimmed.
std::string ClansResearch::EffectLine(const std::string& effect, bool ofPremium) const
{
    const char* alpha = ofPremium == m_clan->MaintenancePremium() ? "FF" : "50";
    const char* rateColour = IsBq() ? "C4B8A1" : "88A5AA";
    const std::string rate = KELGUI::Localize(ofPremium ? "UI_Payment_Title_Premium" : "UI_Payment_Title_Standard");
    return Format("<color=#DCDCDC{0}>{1}</color> <color=#{2}{0}>({3})</color>", alpha, effect, rateColour, rate);
}

// Clicks

/// Cards can be chosen even while a tutorial message is shown.
void ClansResearch::OnChildClick(const KELViewEventArgs& e)
{
    const Ref<ClanItem> card = Ref<KELController>(e.controller).As<ClanItem>();
    if (!card)
        ClansPage::OnChildClick(e);
    else if (!m_replaceContent->IsParentOf(*card))
        Choose(*card);
}

void ClansResearch::OnButton(const KELViewEventArgs& e)
{
    switch (e.IndexAs<Button>())
    {
    case Button::Upgrade:
        m_upgrade->Show();
        return m_upgrade->Setup({m_currentItem, m_clan, m_currentIsBonus});
    case Button::Action:
        return OnAction();
    case Button::ConfirmUpgrade:   // the dialog has sent it
    case Button::CancelUpgrade:
        return m_upgrade->Hide();
    case Button::CloseReplaceInfo:
        return m_replaceInfo->Hide();
    case Button::ConfirmReplace:
        // Without a pick no event is sent, and the dialog closes all the same.
        if (Ref<IUIClanItem> chosen = m_replace->NewBonus())
            KELGUI::Event(KELEvent::ClanAction, {ClanAction::ReplaceBonus, chosen->ID()});
        return m_replace->Hide();
    case Button::CancelReplace:
        return m_replace->Hide();
    }
}

void ClansResearch::OnAction()
{
    // Provisions are tested first, since they lead to icon management whether or not a bonus can
    // be replaced now.
    if (m_currentItem && m_currentItem->SlotType() == ConsumableSlotType::Provisions)
        KELGUI::Event(KELEvent::ClanAction, {ClanAction::IconManagement});
    else if (m_clan->ReplaceBonusAvailable())
    {
        // Both must be active before SetUpReplace adds its cards. The dialog starts with the
        // current bonus as its pick.
        m_replace->Show();
        m_replaceScroll->View().Enable();
        SetUpReplace(m_clan->CurrentBonus());
    }
    else
    {
        m_replaceInfo->Show();
        m_replaceInfo->View().SetWidget("Text2", ReplacementRule());
    }
}
}
