#pragma once

#include "engine/base/maths/Decimal.h"
#include "server/battles/BattleTotals.h"

namespace server
{

/// What a battle earns. The client estimates the same from the same tables when it gets no answer.
class BattleAward
{
public:
    BattleAward(const engine::Json& tables, const Catalogue& goods) : m_tables(tables), m_goods(goods) {}

    /// Without the extra of a premium account.
    std::vector<Amount> Normal(const BattleTotals& totals, const Player& player, bool isVictory) const;
    std::vector<Amount> Premium(const std::vector<Amount>& normal) const;

    using Points = std::map<KV::CurrencyType, engine::Decimal>;
    /// What one vehicle has done, in each currency, before all factors.
    Points PointsOf(const BattleTotals& totals, int vehicle) const;

private:
    const engine::Json& m_tables;   // the options' "Awards"
    const Catalogue& m_goods;
};

}
