/*
 * Lays out the battle reward twice, for an account without premium and for one with it, each as
 * columns of currency items. OnSetup stores the figures; without them Init shows nothing. Init
 * takes the positions from one of two layouts, chosen by IsBq(), and AddRewards creates the items,
 * which m_allItems keeps until OnViewOpen opens them.
 */
#include "game/ui/battle/result/PanelResultStat.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/IUIBattleResult.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelResultStat)

namespace
{
// Shared by the backgrounds in ShowPremiumState and the items in AddRewards, so that both are
// dimmed alike.
constexpr float otherAccountAlpha = 0.4f;

/// Where the parts of the panel stand in one of its two layouts.
struct StatLayout
{
    // frameY is used only with a premium account; the two text heights are alternatives for the
    // same widget, Text1.
    float frameY, textYWithPremium, textYWithout;
    Vec2 action;
    // Height of the first line in each of the two tables. The further lines go down from there.
    float standardTop, premiumTop;
};

constexpr StatLayout plainLayout{.frameY = 100,
    .textYWithPremium = -250,
    .textYWithout = 70,
    .action = {-30, -300},
    .standardTop = 150,
    .premiumTop = -180};
constexpr StatLayout bqLayout{.frameY = 260,
    .textYWithPremium = -110,
    .textYWithout = 125,
    .action = {-20, -165},
    .standardTop = 166,
    .premiumTop = -74};
}

void PanelResultStat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("btnAction", m_btnAction)("itemPrefab", m_itemPrefab)("red", m_red)("green", m_green);
}

void PanelResultStat::OnSetup(KELParams& param) { m_stat = param.Get<IUIBattleResult>(); }

void PanelResultStat::Init()
{
    if (!m_stat)
        return;
    const StatLayout& layout = IsBq() ? bqLayout : plainLayout;
    ShowPremiumState();
    if (const std::vector<std::string>& cars = m_stat->DoubledCars(); !cars.empty())
        View().SetWidget("Doubled", KELGUI::Localize("UI_Result_Doubled", Join(cars, ", ")));
    // The braces fill Rewards by position, so the values must keep the order of its fields. At
    // most one of the two tables is dimmed: this one for a premium account, the next for the
    // others, and neither outside the bq layout.
    AddRewards({m_stat->AwardValues(), m_stat->AmmoValues(), m_stat->ConsumablesValues(), m_stat->FeeValues(),
        m_stat->ResultValues(), "TitleS", layout.standardTop, IsBq() && m_stat->IsVip()});
    AddRewards({m_stat->AwardPremiumValues(), m_stat->AmmoPremiumValues(), m_stat->ConsumablesPremiumValues(),
        m_stat->FeePremiumValues(), m_stat->ResultPremiumValues(), "TitleP", layout.premiumTop,
        IsBq() && !m_stat->IsVip()});
}

void PanelResultStat::OnViewOpen()
{
    // Dimmed items take the alpha that AddRewards has set for their Open animation, so it must be
    // set before this runs.
    for (const Ref<KELController>& item : m_allItems)
        item->View().Open();
}

void PanelResultStat::ShowPremiumState()
{
    const StatLayout& layout = IsBq() ? bqLayout : plainLayout;
    View().GetWidget("Text1")->SetPosY(m_stat->IsVip() ? layout.textYWithPremium : layout.textYWithout);
    if (m_btnAction && !m_stat->IsVip())
    {
        m_btnAction->View().Open();
        m_btnAction->Rect().SetAnchoredPosition(layout.action);
    }
    if (!m_stat->IsVip())
        return;
    View().GetWidget("BgrSD")->SetPosY(layout.frameY);
    View().SetWidget("WithPremium", "");   // "Your reward" stands there
    constexpr std::pair<const char*, float> groups[] = {
        {"BgrP", otherAccountAlpha}, {"BgrS", 1}, {"Grad1", otherAccountAlpha}, {"Grad2", 1}};
    // GetOrAdd covers widgets that have no OpacityGroup yet.
    if (IsBq())
        for (auto [name, alpha] : groups)
            View().GetWidget(name)->Widget().Here().GetOrAdd<OpacityGroup>().SetAlpha(alpha);
    if (m_btnAction)
        m_btnAction->View().Kill();
}

/// Without a clan there is no fee, and the total moves into the fourth column.
void PanelResultStat::AddRewards(const Rewards& rewards)
{
    constexpr float firstColumn = 30, columnWidth = 300, lineHeight = 70;
    // The awards must stay first: an unpaid battle shows them alone, and only the columns after
    // them are coloured.
    std::vector<Values> columns{rewards.award, rewards.ammo, rewards.consumables};
    if (m_profile->Clan())
        columns.push_back(rewards.fee);
    else
    {
        // The titles count from 1 but the columns from 0. Without a fee the total has index 3 and
        // stands at 30 + 300 * 3 = 930, below title 4; with a fee it has index 4 and stands at
        // 1230, below title 5.
        View().SetWidget(rewards.titlePrefix + "4", "UI_BR_Received");
        View().SetWidget(rewards.titlePrefix + "5", "");
    }
    columns.push_back(rewards.result);
    // Comes last because it replaces everything gathered above, with or without a clan.
    if (!m_stat->IsPaid())
        columns = {rewards.award};

    for (size_t column = 0; column < columns.size(); ++column)
        for (size_t line = 0; line < columns[column].size(); ++line)
        {
            Ref<KELController> item = AddChild(m_itemPrefab);
            // Lines run downwards: in the plain standard table, which starts at 150, the second
            // line stands at 150 - 70 = 80.
            item->Rect().SetAnchoredPosition(
                {firstColumn + columnWidth * float(column), rewards.top - lineHeight * float(line)});
            SetItem(*item, *columns[column][line], /*color*/ column > 0);
            if (rewards.isDimmed)
                item->View().SetAnimationValue(KELAnimationEvent::Open, 0,
                    {otherAccountAlpha, otherAccountAlpha, otherAccountAlpha, otherAccountAlpha});
            m_allItems.push_back(item);
        }
}

void PanelResultStat::SetItem(KELController& item, const CurrencyValue& value, bool color) const
{
    item.View().SetWidget("Icon", "Icon_" + NameOf(value.Type()));
    item.View().SetWidget("Text", "UI_" + NameOf(value.Type()));
    item.View().SetWidget("Value", KELTools::CurrencyFormat(value.Amount()));
    // A value of 0 keeps the colour of the template. This call changes only the colour; the number
    // was set above.
    if (color && value.AmountDouble() != 0)
        item.View().SetWidget("Value", value.AmountDouble() > 0 ? m_green : m_red);
}
}
