/*
 * Fills the battle summary with award, cost, clan fee and result lines, once for a normal and once
 * for a premium account. CalculateResultParams first gets the earned values, either from the
 * server's answer or from the estimate, and then derives the remaining lines from them. The order
 * matters, because later steps read back from the summary what earlier ones have set. Costs and
 * fees are kept as negative amounts, so a result is a plain sum.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/awards/Awards.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/IUIBattleResult.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"

using namespace engine;

// The lines of the result window: what the battle earned and what it cost, with and without a premium account.

namespace KV
{
namespace
{
using Lines = IAwards::Values;

// Cost, fee and result lines are made for these currencies in this order, even if an amount is
// missing.
constexpr CurrencyType moneyCurrencies[] = {CurrencyType::Silver, CurrencyType::Gold};

Ref<CurrencyValue> Line(CurrencyType currency, Decimal amount) { return New<CurrencyValue>(currency, amount); }

/// The amount of the last line of that currency.
Decimal AmountIn(const Lines& lines, CurrencyType currency)
{
    // Searched from the back; a currency without a line gives a default Decimal, so callers need
    // no check.
    auto line = std::ranges::find(lines.rbegin(), lines.rend(), currency, [](const auto& one) { return one->Type(); });
    return line == lines.rend() ? Decimal() : (*line)->Amount();
}

// Turns the amounts spent into negative lines: 120 silver spent becomes -120.
Lines CostLines(const Lines& spent)
{
    Lines lines;
    for (CurrencyType currency : moneyCurrencies)
        lines.push_back(Line(currency, Decimal() - AmountIn(spent, currency)));
    return lines;
}

// The gold line is a fixed 0. BalanceOf gets the full list of earned values instead of these two
// lines.
Lines AwardLines(const Lines& earned)
{
    return {Line(CurrencyType::Silver, AmountIn(earned, CurrencyType::Silver)), Line(CurrencyType::Gold, 0)};
}

struct Balance
{
    Lines fee;   // empty without a clan
    Lines result;
};

// Expects ammo and consumables as negative amounts, as CostLines makes them. No percentage means
// no clan: there are no fee lines then and nothing is deducted.
Balance BalanceOf(const Lines& earned, const Lines& ammo, const Lines& consumables, std::optional<int> feePercent)
{
    Balance balance;
    for (CurrencyType currency : moneyCurrencies)
    {
        Decimal total = AmountIn(earned, currency) + AmountIn(ammo, currency) + AmountIn(consumables, currency);
        // The fee is taken from what is left after the costs, and a loss isn't charged. 1500
        // earned with costs of -300 and -200 leave 1000; at 10 percent the fee is -100 and the
        // result 900.
        int fee = total > 0 ? -(total / 100 * feePercent.value_or(0)).ToInt() : 0;
        if (feePercent)
            balance.fee.push_back(Line(currency, fee));
        balance.result.push_back(Line(currency, total + fee));
    }
    return balance;
}
}

void Awards::CalculateResultParams(const IStatistics::Items& items, IUIBattleResult& summary)
{
    // Needed even if the server has answered, because it also sets the experience factors of the
    // vehicles for the next battle.
    Amounts base = CalculateBasePoints(items);
    if (m_lastServerAward)
        TakeServerAward(summary);
    else
        EstimateAward(base, CalculateRatio(m_statistics->SummStatByParameter(items)), summary);
    // Tells the summary whether the values come from the server or are an estimate.
    summary.SetPaid(m_lastServerAward.has_value());
    summary.SetDoubledCars(DoubledCars());

    // NormalValues has been set by one of the two branches above. The cost lines must be set
    // before BalanceOf reads them back.
    summary.SetAwardValues(AwardLines(summary.NormalValues()));
    summary.SetAmmoValues(CostLines(m_lastServerAmmo));
    summary.SetConsumablesValues(CostLines(m_lastServerConsumed));
    // A clan member with a fee of 0 percent still gets fee lines; a player without a clan gets
    // none.
    const std::optional<int> fee = m_profile->Clan() ? std::optional(m_lastServerClanFee) : std::nullopt;
    Balance normal = BalanceOf(summary.NormalValues(), summary.AmmoValues(), summary.ConsumablesValues(), fee);
    summary.SetFeeValues(normal.fee);
    summary.SetResultValues(normal.result);

    summary.SetAwardPremiumValues(AwardLines(summary.PremiumValues()));
    summary.SetAmmoPremiumValues(CostLines(m_lastServerAmmo));
    summary.SetConsumablesPremiumValues(CostLines(m_lastServerConsumed));
    // The costs are the same for both accounts, so the normal cost lines can be used here too.
    Balance premium = BalanceOf(summary.PremiumValues(), summary.AmmoValues(), summary.ConsumablesValues(), fee);
    summary.SetFeePremiumValues(premium.fee);
    summary.SetResultPremiumValues(premium.result);
}

// Multiplies the base points by the currency's ratio, the performance ratio and the victory bonus.
// 100 points with ratios of 1 and 1.6 and a victory weight of 0.5 give 100 × 1 × 1.6 × 1.5 = 240.
void Awards::EstimateAward(const Amounts& base, double ratio, IUIBattleResult& summary) const
{
    // Without a victory this is 0, and the factor victory + 1 changes nothing.
    float victory = summary.BattleResult() == BattleResult::Victory ? RatioOf(StatisticParameter::Victories) : 0;
    Lines normal, premium;
    for (const auto& [currency, points] : base)
    {
        Decimal amount =
            points * Decimal(double(m_currencyRatios.Get(currency, 1))) * Decimal(ratio) * Decimal(double(victory + 1));
        normal.push_back(Line(currency, amount.Rounded()));
        // Starts from the rounded normal amount, so the two columns differ by exactly the premium
        // factor: 240 with a factor of 1.5 gives 360.
        premium.push_back((*normal.back() * Decimal(double(m_vipRatios.Get(currency, 1)))).Clone());
        if (m_debug)
            Log::Warning(Format("Award {0}: {1}/{2}", currency, normal.back()->Amount(), premium.back()->Amount()));
    }
    summary.SetNormalValues(normal);
    summary.SetPremiumValues(premium);
}

/// The server's award includes the premium factor when the player had a premium account as the battle began.
void Awards::TakeServerAward(IUIBattleResult& summary) const
{
    // The answer may contain several values of one currency; they are added up to get one line for
    // each.
    Amounts sums;
    for (const Ref<CurrencyValue>& value : *m_lastServerAward)
        sums[value->Type()] += value->Amount();

    Lines normal, premium;
    for (const auto& [currency, sum] : sums)
    {
        // A sum of 300 with a factor of 1.5 gives 200 normal and 300 premium if the factor is
        // included, otherwise 300 and 450.
        Decimal factor(m_vipRatios.Get(currency, 1));
        // A factor of 0 can't be divided out, so the sum is then used as it is.
        bool isIncluded = summary.IsVip() && !factor.IsZero();
        normal.push_back(Line(currency, (isIncluded ? sum / factor : sum).ToLong()));
        premium.push_back(Line(currency, (summary.IsVip() ? sum : sum * factor).ToLong()));
    }
    // The rating goes into both lists unchanged, as the premium factor doesn't apply to it.
    if (m_lastServerRating)
    {
        normal.push_back(m_lastServerRating);
        premium.push_back(m_lastServerRating);
    }
    summary.SetNormalValues(normal);
    summary.SetPremiumValues(premium);
}

std::vector<std::string> Awards::DoubledCars() const
{
    std::vector<std::string> names;
    // IDs for which no vehicle is found are left out, so there can be fewer names than IDs.
    for (int id : m_lastServerDoubled)
        if (Ref<IUnitHangar> car = m_mainData->GetUnitHangar(id))
            names.push_back(car->Name());
    return names;
}
}
