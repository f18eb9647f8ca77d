/*
 * Turns the counted sums of a battle into amounts of currency. PointsOf weighs one vehicle's sums
 * by an award table; Normal adds these points up over the vehicles and scales each currency by its
 * ratio, by a performance factor of the whole battle and by a factor for victory. Premium works on
 * the finished result of Normal, so Normal has to run first.
 */
#include "server/battles/BattleAward.h"

using namespace engine;
using KV::CurrencyType;
using KV::StatisticParameter;

namespace server
{

namespace
{

// Reads the number's own text, so that it doesn't pass through a binary double. What can't be
// parsed counts as 0.
Decimal Exact(const Json& number) { return Decimal::Parse(number.NumberText()).value_or(Decimal()); }

CurrencyType CurrencyOf(const Json& amount) { return Amount(amount).Currency; }

/// The rate of a currency in a list of amounts; 1 when it is absent.
Decimal RateOf(const Json& rates, CurrencyType currency)
{
    for (const Json& rate : rates.Items())
        if (CurrencyOf(rate) == currency)
            return Exact(rate["value"]);
    return 1;
}

const Json& RowOf(const Json& rows, StatisticParameter parameter)
{
    // Static, because the caller gets a reference that must outlive this call.
    static const Json none;
    auto row = std::ranges::find_if(
        rows.Items(), [&](const Json& candidate) { return candidate["parameter"].Int(-1) == int(parameter); });
    return row == rows.Items().end() ? none : *row;
}

}

BattleAward::Points BattleAward::PointsOf(const BattleTotals& totals, int vehicle) const
{
    // A vehicle's own table replaces the common one as a whole; the two are not merged.
    const Json& own = m_goods.GetVehicle(vehicle).Multipliers;
    const Json& awards = own.Count() > 0 ? own : m_tables["awardParameters"];
    Points points;
    for (const auto& [parameter, sum] : totals.Sums(vehicle))
        for (const Json& award : RowOf(awards, parameter)["awardForStats"].Items())
            points[CurrencyOf(award)] += Exact(award["value"]) * Decimal(sum);
    return points;
}

std::vector<Amount> BattleAward::Normal(const BattleTotals& totals, const Player& player, bool isVictory) const
{
    Points points;
    // Grows over all vehicles before it is applied, so what was done in one car also raises what
    // another has earned.
    Decimal performance = 1;
    for (int vehicle : totals.Vehicles())
    {
        Decimal factor = player.EarnsDouble(vehicle) ? 2 : 1;
        for (const auto& [currency, earned] : PointsOf(totals, vehicle))
            points[currency] += earned * factor;
        for (const auto& [parameter, sum] : totals.Sums(vehicle))
            if (parameter != StatisticParameter::Victories && parameter != StatisticParameter::Defeats)
                performance += Exact(RowOf(m_tables["awardRatios"], parameter)["value"]) * Decimal(sum);
    }

    Decimal victory = isVictory ? Exact(RowOf(m_tables["awardRatios"], StatisticParameter::Victories)["value"]) : 0;
    std::vector<Amount> award;
    for (const auto& [currency, base] : points)
    {
        // A base of 100, a currency ratio of 2, a performance of 1.5 and a victory ratio of 0.5
        // give 100 * 2 * 1.5 * 1.5 = 450. Without a victory the last factor is 1, which gives 300.
        Decimal earned = base * RateOf(m_tables["currencyRatios"], currency) * performance * (victory + 1);
        award.emplace_back(currency, earned.Rounded().ToLong());
    }
    return award;
}

std::vector<Amount> BattleAward::Premium(const std::vector<Amount>& normal) const
{
    std::vector<Amount> award = normal;
    // A currency without a ratio in the table keeps its normal value, since RateOf then returns 1.
    for (Amount& amount : award)
        amount.Value = (Decimal(amount.Value) * RateOf(m_tables["currencyVIPRatios"], amount.Currency)).ToLong();
    return award;
}

}
