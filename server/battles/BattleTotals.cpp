/*
 * Keeps the running totals of a battle in one JSON object, which ToStore hands out and the
 * constructor takes back, so that counting can go on with later events. Add is the only way in: it
 * checks the vehicle and the used item, then updates the odometer, the statistics and the task
 * counters in this order. Statistics and actions are limited by MostOf while they are counted,
 * whereas the distance is stored as reported and limited when it is read. Sums are kept twice, for
 * the whole battle to check the limit and by vehicle for the award.
 */
#include "server/battles/BattleTotals.h"

using namespace engine;
using KV::BattleEventType;
using KV::StatisticParameter;
using KV::TaskAction;

namespace server
{

namespace
{

constexpr double MostAtOnce = 1e6;   // far beyond any vehicle's health
// The largest factor that modules, golden shells, bonuses and splash add to a car's values.
constexpr double BestCase = 2.5;
constexpr double RammingPerSecond = 200;   // damage
constexpr double ShortestBattle = 15;   // seconds, from its registration
constexpr double SecondsPerKill = 2;
constexpr double SecondsPerCapture = 5;
// The limit for statistics without a case of their own in MostOf, and for actions that CountAction
// measures as shots.
constexpr double OtherEventsPerSecond = 30;

// A counter that doesn't exist yet starts from 0, so the totals may begin as an empty object.
void Grow(Json& counters, const std::string& key, double amount = 1)
{
    counters.Set(key, counters[key].Number() + amount);
}

BattleEventType EventTypeOf(const Json& event) { return BattleEventType(event["type"].Int()); }

/// Barrel damage is reported with the victim as attacker, and earns nothing.
bool IsBarrelHit(const Json& event) { return std::ranges::count(event["debuffs"].Items(), Json("DamageBarrel")) > 0; }

// Statistics without a value in the event count how often they occur, so each such event adds 1.
double ValueOf(const Json& event, StatisticParameter parameter)
{
    switch (parameter)
    {
    case StatisticParameter::Damage:
        return IsBarrelHit(event) ? 0 : event["damage"].Number();
    case StatisticParameter::Capture:
        return event["capture"].Number();
    case StatisticParameter::Defense:
        return event["defend"].Number();
    default:
        return 1;
    }
}

}

void BattleTotals::Add(const Json& event)
{
    bool isChoice = EventTypeOf(event) == BattleEventType::SetUnit;
    int vehicle = event[isChoice ? "setUnitId" : "unitId"].Int(-1);
    // Spend has to come last, since it already writes to the totals of the vehicle. The catalogue
    // is asked here because MostOf later uses GetVehicle, which throws for an unknown id.
    if (!m_player.Owns(vehicle) || !m_goods.FindVehicle(vehicle) || !Spend(event, vehicle))
        return;

    m_totals.Set("lastVehicle", vehicle);
    Drive(event["odometr"].Number());
    auto parameter = StatisticParameter(event["parameterId"].Int(-1));
    double value = ValueOf(event, parameter);
    // A value out of range is dropped, not cut to the limit, and so is NaN, for which both
    // comparisons are false. The event still counts for the tasks below.
    if (IsMember(parameter) && value >= 0 && value <= MostAtOnce)
        CountParameter(parameter, value, vehicle);
    CountForTasks(event, vehicle);
}

/// Returns the upper bound of a statistic for the battle's time so far, if all of it was fought in this vehicle.
double BattleTotals::MostOf(StatisticParameter parameter, int vehicle) const
{
    const VehicleModel& model = m_goods.GetVehicle(vehicle);
    switch (parameter)
    {
    // After 60 seconds in a car with 40 damage per second, the limit is 60 * (40 * 2.5 + 200) =
    // 18000.
    case StatisticParameter::Damage:
        return m_seconds * (model.DamagePerSecond * BestCase + RammingPerSecond);
    case StatisticParameter::Distance:
        return m_seconds * model.Speed * BestCase;
    case StatisticParameter::Kills:
        // Rounded down to whole kills: 15 seconds allow 7.
        return std::floor(m_seconds / SecondsPerKill);
    case StatisticParameter::Capture:
        return std::floor(m_seconds / SecondsPerCapture);
    default:
        return m_seconds * OtherEventsPerSecond;
    }
}

void BattleTotals::CountParameter(StatisticParameter parameter, double value, int vehicle)
{
    const std::string key = std::to_string(int(parameter));
    // The limit comes from this event's vehicle, but is compared with the sum over all vehicles,
    // so that changing cars doesn't open a new allowance. After a change to a weaker car the rest
    // can be negative, and then nothing is counted. With a limit of 18000 and a sum of 17900, a
    // hit of 300 counts as 100. The clamp needs a value of at least 0, which Add has checked.
    const double left = MostOf(parameter, vehicle) - m_totals["sums"][key].Number();
    const double counted = std::clamp(left, 0.0, value);
    Grow(m_totals.At("sums"), key, counted);
    Grow(TotalsOf(vehicle).At("sums"), key, counted);
}

double BattleTotals::Distance() const
{
    // Adds up the finished lives and the current one. The limit takes the speed of the last
    // vehicle for the whole battle, whichever cars were driven before.
    const double reported = m_totals["earlierDistance"].Number() + m_totals["distance"].Number();
    return m_player.Owns(LastVehicle()) ? std::min(reported, MostOf(StatisticParameter::Distance, LastVehicle())) : 0;
}

bool BattleTotals::IsPlayed() const
{
    // A death alone doesn't make a battle count, because it is kept outside the actions.
    return m_seconds >= ShortestBattle && (Distance() > 0 || m_totals["actions"].Count() > 0);
}

std::vector<int> BattleTotals::Vehicles() const
{
    std::vector<int> vehicles;
    // Ids are the names of JSON members and therefore texts. A vehicle is listed once a statistic
    // or a shot or use was handled for it; merely choosing it isn't enough.
    for (const auto& [id, totals] : m_totals["vehicles"].Members())
        vehicles.push_back(std::stoi(id));
    return vehicles;
}

std::vector<std::pair<StatisticParameter, double>> BattleTotals::Sums(int vehicle) const
{
    std::vector<std::pair<StatisticParameter, double>> sums;
    for (const auto& [parameter, sum] : m_totals["vehicles"][std::to_string(vehicle)]["sums"].Members())
        sums.emplace_back(StatisticParameter(std::stoi(parameter)), sum.Number());
    return sums;
}

std::vector<std::pair<int, int>> BattleTotals::Spent(int vehicle) const
{
    std::vector<std::pair<int, int>> spent;
    for (const auto& [item, count] : m_totals["vehicles"][std::to_string(vehicle)]["spent"].Members())
        spent.emplace_back(std::stoi(item), count.Int());
    return spent;
}

Json& BattleTotals::TotalsOf(int vehicle) { return m_totals.At("vehicles").At(std::to_string(vehicle)); }

/// Counts a used shell or item. Returns false when the vehicle doesn't carry it, or the catalogue has it no longer. One
/// piece of a supply lasts the whole battle, however often it is used.
bool BattleTotals::Spend(const Json& event, int vehicle)
{
    if (EventTypeOf(event) != BattleEventType::Shot && EventTypeOf(event) != BattleEventType::UseConsumable)
        return true;
    const int id = event["consumableId"].Int();
    const Item* item = m_goods.FindItem(id);
    const int stock = item ? m_player.StockOf(vehicle, id) : 0;
    const bool isShell = item && item->SlotType == KV::ConsumableSlotType::Ammunition;
    Json& spent = TotalsOf(vehicle).At("spent");
    const std::string key = std::to_string(id);
    // The limit is the whole stock for shells and one piece for other supplies. With 3 shells in
    // stock the fourth shot returns false, and Add drops the event. The second use of a supply
    // returns true without being counted again, so that it still reaches the statistics and tasks.
    // An unknown item has a stock of 0 and is refused.
    if (spent[key].Int() >= (isShell ? stock : std::min(stock, 1)))
        return stock > 0 && !isShell;
    Grow(spent, key);
    return true;
}

void BattleTotals::CountForTasks(const Json& event, int vehicle)
{
    int id = event["consumableId"].Int(-1);
    const Item* item = m_player.StockOf(vehicle, id) > 0 ? m_goods.FindItem(id) : nullptr;
    switch (EventTypeOf(event))
    {
    case BattleEventType::Shot:
        return CountAction(item->IsGolden() ? TaskAction::ShootGold : TaskAction::ShootSilver, vehicle);
    case BattleEventType::Hit:
        // Spend doesn't check hits, so the item may be missing here. Then neither gold nor silver
        // is counted, but a debuff still is if the event names an id.
        if (item)
            CountAction(item->IsGolden() ? TaskAction::HitGold : TaskAction::HitSilver, vehicle);
        if (id >= 0 && event["debuffs"].Count() > 0)
            CountAction(TaskAction::DebuffEnemy, vehicle);
        return;
    case BattleEventType::UseConsumable:
        if (item->SlotType == KV::ConsumableSlotType::Consumables)
            CountAction(TaskAction::UseConsumable, vehicle);
        return;
    case BattleEventType::Capture:
        return CountAction(TaskAction::WinCapture, vehicle);
    case BattleEventType::Kill:
        return CountAction(TaskAction::Kill, vehicle);
    case BattleEventType::Detection:
        return CountAction(TaskAction::Reveal, vehicle);
    case BattleEventType::Death:
        return Grow(m_totals, "deaths");
    default:
        return;
    }
}

void BattleTotals::CountAction(TaskAction action, int vehicle)
{
    // Kills and captures have limits of their own in MostOf. The other actions share the one of
    // Shots, which falls under its default case.
    const StatisticParameter measure = action == TaskAction::Kill ? StatisticParameter::Kills
        : action == TaskAction::WinCapture                        ? StatisticParameter::Capture
                                                                  : StatisticParameter::Shots;
    // At the limit further actions are dropped: in 15 seconds the seventh kill still counts, the
    // eighth doesn't.
    if (Count(action) < MostOf(measure, vehicle))
        Grow(m_totals.At("actions"), NameOf(action));
}

/// The odometer starts from 0 with each life.
void BattleTotals::Drive(double odometer)
{
    double before = m_totals["distance"].Number();
    // A lower reading means a new life, so the last one is put aside first. Readings of 500, 800
    // and 100 leave 800 as the earlier distance and 100 as the current one, 900 together.
    if (odometer < before)
        Grow(m_totals, "earlierDistance", before);
    m_totals.Set("distance", std::max(odometer, 0.0));
}

}
