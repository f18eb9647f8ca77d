#pragma once

#include "game/interfaces/battle/events/BattleEventType.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/progression/TaskAction.h"
#include "server/books/Catalogue.h"
#include "server/players/Player.h"

namespace server
{

/// The player's totals in one battle, summed from the events that the client reports. The server can't see the battle,
/// so it drops only what contradicts the player's record, or exceeds what the car can have done in the battle's time by
/// the server's clock.
class BattleTotals
{
public:
    BattleTotals(engine::Json stored, const Player& player, const Catalogue& goods, double seconds)
        : m_totals(std::move(stored)),
          m_player(player),
          m_goods(goods),
          m_seconds(seconds)
    {
    }

    void Add(const engine::Json& event);
    const engine::Json& ToStore() const { return m_totals; }

    std::vector<int> Vehicles() const;
    int LastVehicle() const { return m_totals["lastVehicle"].Int(); }
    /// Sums by parameter: damage, captured and defended points, for the others how often.
    std::vector<std::pair<KV::StatisticParameter, double>> Sums(int vehicle) const;
    /// How many pieces of which item were fired or used.
    std::vector<std::pair<int, int>> Spent(int vehicle) const;

    int Count(KV::TaskAction action) const { return m_totals["actions"][engine::NameOf(action)].Int(); }
    /// Whether the player has driven or fought, so that the battle counts as one.
    bool IsPlayed() const;
    bool HasDied() const { return m_totals["deaths"].Int() > 0; }
    double Distance() const;

private:
    engine::Json& TotalsOf(int vehicle);
    bool Spend(const engine::Json& event, int vehicle);
    void CountForTasks(const engine::Json& event, int vehicle);
    double MostOf(KV::StatisticParameter parameter, int vehicle) const;
    void CountParameter(KV::StatisticParameter parameter, double value, int vehicle);
    void CountAction(KV::TaskAction action, int vehicle);
    void Drive(double odometer);

    engine::Json m_totals;
    const Player& m_player;
    const Catalogue& m_goods;
    double m_seconds;
};

}
