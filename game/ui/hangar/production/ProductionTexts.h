#pragma once

#include "game/core/values/CurrencyValue.h"

namespace KV
{
class Consumable;
class KELWidget;
class Productions;

/// Why the production box is opened. The card's buttons have the first and the last as their indices.
enum class ProductionPurpose
{
    TakeIncome = 2,
    Information = 13,
    Act = 69,
};

/// What the production card and the production box both show.
namespace ProductionTexts
{
std::string White(const std::string& text);
/// First letter in upper case, the rest in lower case.
std::string Capitalised(const std::string& text);
std::string Duration(int64_t seconds);
std::string MineTitleKey(const Productions& production);
/// The name of what an exchange makes.
std::string GoodsOf(const Consumable& exchange);
std::string BonusList(const Productions& production);
/// Experience, gold and silver, without those that it doesn't cost. None for a mine.
std::vector<CurrencyValue> PriceOf(const Productions& production);
/// A bonus is green.
void ShowIcon(KELWidget& icon, const Productions& production);
}
}
