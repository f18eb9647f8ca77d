/*
 * Fills widgets and rows for the clan windows from clan, member, item and currency objects. The
 * functions keep no state of their own: the caller owns the rows, the views and the lists, and
 * passes them in on each call. Resize brings a list of rows to the wanted length, after which the
 * caller fills them, for instance with ShowMember. The text helpers at the end format numbers and
 * levels alike for all callers.
 */
#include "game/clans/windows/ClanViews.h"

#include "engine/base/Format.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Layouts.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanBonusLevel.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV::ClanViews
{
// Rows that already exist are kept as they are, so the caller has to fill them again. With 3 rows
// and a count of 5, only two are added, with the indices 3 and 4.
void Resize(Rows& rows, VNController& parent, KELItem item, size_t count,
    const std::function<void(KELView&)>& prepareNew, bool areMonopolists)
{
    // The view is killed while the list still holds its controller; pop_back() then drops that
    // reference.
    for (; rows.size() > count; rows.pop_back())
        rows.back()->View().Kill();
    while (rows.size() < count)
    {
        rows.push_back(parent.AddChild(item, {}, "", areMonopolists));
        // The index is set before prepareNew runs, so the callback can already rely on it.
        rows.back()->View().SetIndex(int(rows.size()) - 1);
        if (prepareNew)
            prepareNew(rows.back()->View());
    }
}

void FitCells(GridLayout& grid, const KELController& to) { grid.SetCell({to.Rect().Width(), grid.Cell().y}); }

void SetOpen(KELView& view, bool isOpen)
{
    // Only closing depends on IsOpened(); Open() is called on every request to open.
    if (isOpen)
        view.Open();
    else if (view.IsOpened())
        view.Close();
}

void ShowCard(KELView& card, const IUIClan& clan)
{
    // The current value is taken as the occupied places: 42 with a maximum of 50 shows 8 free of
    // 50.
    const int members = Cut(clan.FreeSlots()->Current()), slots = Cut(clan.FreeSlots()->Max());
    card.SetWidget("Icon", clan.Sprite());
    card.SetPlainWidget("Title", clan.Name());
    card.SetWidget("League", clan.LeagueName());
    card.SetWidget("Level", KELGUI::Localize("UI_Clans_Level_Formatted", Cut(clan.Level()->Current())));
    card.SetWidget("SlotsValue", Format(KELGUI::Localize("UI_Clans_FreeSlots_Formatted"), slots - members, slots));
    card.SetWidget("ScoreValue", Grouped(clan.Score()));
    card.SetWidget("FeesValue", Percent(clan.CommonFee()));
}

void ShowMember(KELView& row, const IUIClanMember& member, size_t position, const std::string& figure)
{
    row.SetWidget("Place", int(position) + 1);
    // The number of the rank is part of the sprite's name, so renumbering the ranks would pick
    // other sprites.
    row.SetWidget("Icon", NIMBOTools::LoadSprite("ClanRank_" + std::to_string(int(member.Rank()))));
    row.SetPlainWidget("Name", member.Name());
    row.SetWidget("Level", member.Level());
    row.SetWidget("Rating", figure);
}

void AnnounceMember(KELView& row) { row.PlayAnimation(KELAnimationEvent::Custom1); }

void ShowAmount(KELView& view, const Ref<CurrencyValue>& amount, const std::string& suffix)
{
    if (!amount)
        return;
    view.SetWidget("Value" + suffix, KELTools::CurrencyFormat(amount->Amount()));
    view.SetWidget("Icon" + suffix, NIMBOTools::GetPriceIcon(amount->Type()));
}

Members SortOnRating(Members members, int (IUIClanMember::*value)() const)
{
    // Sorts the function's own copy of the list. Ratings of 10, 30 and 30 for A, B and C give B,
    // C, A.
    std::ranges::stable_sort(
        members, std::greater(), [=](const Ref<IUIClanMember>& member) { return (*member.*value)(); });
    return members;
}

Decimal AmountOf(const std::vector<Ref<CurrencyValue>>& amounts, CurrencyType currency)
{
    // Takes the first entry of the currency; further entries of the same one are not added up.
    auto found = std::ranges::find(amounts, currency, [](const Ref<CurrencyValue>& amount) { return amount->Type(); });
    return found == amounts.end() ? Decimal() : (*found)->Amount();
}

std::string Grouped(int number) { return KELTools::CurrencyFormat(int64_t(number)); }

std::string Percent(int number) { return std::to_string(number) + "%"; }

std::string LevelText(int level) { return KELGUI::Localize("UI_ClanBonus_Level") + " " + std::to_string(level); }

Effects Effects::Of(const IUIClanItem& item, int level)
{
    const std::vector<Ref<IUIClanBonusLevel>> levels = item.Levels();
    if (level < 0 || level >= int(levels.size()))
        return {};
    // The description is a pattern: the item's ID and the level are filled in first, and the
    // result is the key to localise.
    auto text = [&](const std::string& keyPattern) { return KELGUI::Localize(Format(keyPattern, item.ID(), level)); };
    return {text(levels[level]->Description()), text(levels[level]->DescriptionPremium())};
}

std::string Effects::LabelledPremium() const { return premium + " (" + KELGUI::Localize("UI_Premium") + ")"; }
}
