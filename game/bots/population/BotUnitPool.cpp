/*
 * Filters the battle's vehicles once, then narrows them on each request by exclusion, by level and
 * last by class. Each request that gets past the first check moves the scenario on by one place,
 * whether or not it finds a vehicle.
 */
#include "game/bots/population/BotUnitPool.h"

#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankOwner.h"

using namespace engine;

namespace KV
{
BotUnitPool::BotUnitPool(const Units& battleUnits, UnitsForBotsScenario scenario) : m_scenario(std::move(scenario))
{
    std::ranges::copy_if(battleUnits, std::back_inserter(m_units), [](const Ref<IUnitBattle>& unit) {
        // Only vehicles of Side1 are kept.
        return !unit->IsUnderdone() && !unit.As<IUnitHangar>()->IsPremium() && unit->Bloc() == TankOwner::Side1;
    });
}

BotUnitPool::Units BotUnitPool::NextCandidates(int level, const std::vector<int>& exclude)
{
    // Returns before the position moves, so the pairing is not disturbed.
    if (m_units.empty() || m_scenario.Count() == 0)
        return {};
    Units unused = m_units;
    std::erase_if(unused, [&](const Ref<IUnitBattle>& unit) { return std::ranges::count(exclude, unit->ID()) > 0; });
    if (unused.empty())
        unused = m_units;
    const auto distance = [&](const Ref<IUnitBattle>& unit) { return std::abs(unit->Level() - level); };
    // For level 5 and vehicles of levels 4, 6 and 7 the nearest distance is 1, so 4 and 6 stay.
    // Level thus outranks class.
    const int nearest = distance(*std::ranges::min_element(unused, {}, distance));
    std::erase_if(unused, [&](const Ref<IUnitBattle>& unit) { return distance(unit) > nearest; });

    Units candidates;
    for (UnitClass wanted :
        {m_scenario[++m_lastSelectedUnitClass], UnitClass::Heavy, UnitClass::Medium, UnitClass::Light})
        if (candidates.empty())
            std::ranges::copy_if(unused, std::back_inserter(candidates),
                [&](const Ref<IUnitBattle>& unit) { return unit->UnitClass() == wanted; });
    return candidates;
}
}
