#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Decimal;
class GridLayout;
}

namespace KV
{
class CurrencyValue;
class IUIClan;
class IUIClanItem;
class IUIClanMember;
class KELController;
class KELView;
class VNController;
enum class CurrencyType : int;
enum class KELItem : int;
}

/// Display helpers that the clan windows share.
namespace KV::ClanViews
{
using Rows = std::vector<engine::Ref<KELController>>;
using Members = std::vector<engine::Ref<IUIClanMember>>;

/// Adds rows under the parent, or kills the last ones, until there are `count`. A row's view index is its position. The
/// rows of a dialog are monopolists, or a gamepad would reach only its buttons.
void Resize(Rows& rows, VNController& parent, KELItem item, size_t count,
    const std::function<void(KELView&)>& prepareNew = {}, bool areMonopolists = false);
/// Makes the grid's cells as wide as the controller.
void FitCells(engine::GridLayout& grid, const KELController& to);
/// Opens or closes the view, unless it is so already.
void SetOpen(KELView& view, bool isOpen);

/// Fills "Icon", "Title", "League", "Level", "SlotsValue", "ScoreValue" and "FeesValue".
void ShowCard(KELView& card, const IUIClan& clan);
/// Fills "Place", "Icon", "Name", "Level" and, with the figure, "Rating".
void ShowMember(KELView& row, const IUIClanMember& member, size_t position, const std::string& figure);
/// Plays the animation with which a new row of a ranking appears.
void AnnounceMember(KELView& row);
/// Fills the widgets "Value" and "Icon", each followed by the suffix. Without an amount they stay as they are.
void ShowAmount(KELView& view, const engine::Ref<CurrencyValue>& amount, const std::string& suffix = "");

/// Highest value first; members with equal values keep their order.
Members SortOnRating(Members members, int (IUIClanMember::*value)() const);
/// A currency that the list lacks counts as 0.
engine::Decimal AmountOf(const std::vector<engine::Ref<CurrencyValue>>& amounts, CurrencyType currency);

std::string Grouped(int number);   // "12 345"
std::string Percent(int number);   // "10%"
std::string LevelText(int level);   // "Level 2", of a bonus or a consumable
/// The localised effects of an item at one of its levels, with the standard and the premium upkeep.
struct Effects
{
    std::string standard, premium;

    /// Both are empty for a level that the item doesn't have.
    static Effects Of(const IUIClanItem& item, int level);
    std::string LabelledPremium() const;   // "+4% damage (Premium)"
};
}
